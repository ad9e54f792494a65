/*
 * Edits reel strips through tasks written as JSON and compares the strips, turned into text, with
 * what is expected. The fixture gives three strips the digits 0 to 9, so that a symbol's number is
 * also its place until an edit moves it. RunTask puts the JSON together and expects success, after
 * which Symbols shows the symbol numbers and Rows the parts of tall symbols. Objects and lists
 * that don't fit into JSON are handed over as blackboard variables. Tests that undo depend on the
 * number and order of the edits before.
 */
#include "slot/TestMachine.h"

#include <fmt/format.h>

#include "blackboard/BlackboardTree.h"
#include "slot/engine/reels/strips/ReelStrip.h"
#include "spare/slot/engine/ProbabilityReelStrip.h"

using namespace RedoDoror;

namespace {

struct StripTasksTest : TestMachine {
    StripTasksTest() { Fill("0123456789"); }

    void Fill(std::string_view symbols) {
        for (int reel = 0; reel < 3; ++reel) FillStrip(reel, symbols);
    }
    // The fields go in as raw JSON text. The comma depends on them, since a task without fields
    // would otherwise end in a stray one. Success is demanded of tasks that have nothing to do as
    // well.
    void RunTask(std::string_view type, std::string_view fields = "") {
        const std::string task = fmt::format(R"({{"type": "Korvane.Tasks.Actions.Contents.{}"{}{}}})", type,
                                             fields.empty() ? "" : ", ", fields);
        EXPECT_EQ(Run(task), Status::Success) << task;
    }

    // One digit stands for one place only as long as the symbol numbers stay below 10.
    static std::string Symbols(const BaseReelStrip& strip) {
        std::string text;
        for (const auto& symbol : strip.strip) text += std::to_string(symbol->symbol);
        return text;
    }
    // The rows that are above each place, "." for a symbol of a single cell.
    std::string Rows(int reel) {
        std::string text;
        // A symbol of three rows reads 210: the offset is the distance down to its pivot, which
        // has 0.
        for (const auto& symbol : Strip(reel).strip)
            text += symbol->link->rowCount == 1 ? "." : std::to_string(symbol->link->rowOffset);
        return text;
    }
    // The pointer is dereferenced at once, so the variable has to exist.
    const Variable& Get(std::string_view name) { return *Blackboard::Of(game)->GetVariable(name); }
};

}

// Indices run around the strip: inserting at 10 in a strip of 10 lands at the front, and replacing
// from 27 in a strip of 14 starts at 27 % 14 = 13 and goes on at 0 and 1. InsertReelStripSymbol at
// 12 in a strip of 12 adds to the end instead. An empty strip takes an insertion at any index,
// here 5.
TEST_F(StripTasksTest, EditsCanBeUndoneOneByOne) {
    const std::tuple<const char*, const char*, const char*> edits[] = {
        {"InsertReelStrip", R"("beginIndex": 10, "insertList": [7, 7])", "770123456789"},
        {"InsertReelStripSymbol", R"("beginRowIndex": 12, "symbolIndex": 4, "symbolCount": 2)", "77012345678944"},
        {"ReplaceReelStrip", R"("beginIndex": 27, "replaceList": [1, 2, 3])", "23012345678941"},
        {"ReplaceReelStrip", R"("beginIndex": 3, "replaceList": [])", "23012345678941"},
        {"ClearReelStrip", "", ""},
        {"InsertReelStrip", R"("beginIndex": 5, "insertList": [6])", "6"},
    };
    std::vector<std::string> before;
    for (const auto& [type, fields, after] : edits) {
        // Taken before each edit, also before the empty replacement that changes nothing. That one
        // counts as a step of its own, or the undos below would be one state ahead.
        before.push_back(Symbols(Strip(1)));
        RunTask(type, fmt::format(R"("reelIndex": 1{}{})", *fields ? ", " : "", fields));
        EXPECT_EQ(Symbols(Strip(1)), after);
    }
    for (; !before.empty(); before.pop_back()) {
        RunTask("UndoReelStrip", R"("reelIndex": 1)");
        EXPECT_EQ(Symbols(Strip(1)), before.back());
    }
    // Nothing is left to undo by now, and the task still has to succeed.
    RunTask("UndoReelStrip", R"("reelIndex": 1)");

    // Without a reelIndex the tasks work on strip 0. One UndoReelStripAll takes back both the
    // clearing and the insertion.
    RunTask("ClearReelStrip");
    RunTask("InsertReelStrip", R"("insertList": [6])");
    RunTask("UndoReelStripAll");
    EXPECT_EQ(Symbols(Strip(0)), "0123456789");
}

TEST_F(StripTasksTest, NewSymbolsHaveTheAttributesOfTheSlot) {
    using enum SymbolAttribute;
    RunTask("ReplaceReelStrip", R"("beginIndex": 3, "replaceList": [1])");
    EXPECT_EQ(Strip(0).strip[3]->mask, Bar);
    // No place is given, so the symbol goes to the front. "Or" adds Wild to the Bar that symbol 1
    // has from the slot, while the insertion below, with neither field, ends up with no attribute.
    RunTask("InsertReelStripSymbol",
            R"("symbolCount": 1, "symbolIndex": 1, "Operation": "Or", "extraAttribute": "Wild")");
    EXPECT_EQ(Strip(0).strip[0]->mask, Bar | Wild);
    RunTask("InsertReelStripSymbol", R"("symbolCount": 1, "symbolIndex": 1)");
    EXPECT_EQ(int(Strip(0).strip[0]->mask), 0);
}

TEST_F(StripTasksTest, ReplacingWhatSymbolsCarryLeavesTheOldOnesAlone) {
    const auto data = [&](int place) {
        std::string text;
        for (const auto& [key, value] : Strip(0).strip[place]->customData)
            text += fmt::format("{}{}={}", text.empty() ? "" : ",", key, value.Text());
        return text;
    };
    // Keeps hold of the symbol itself, so that the end of the test can tell the same object from
    // an equal copy.
    const auto old = Strip(0).strip[9];
    old->customData = {{"a", Value(1)}, {"b", Value(2)}};

    // Two values from place 9 on: 5 goes to place 9, and 6 wraps around to place 0.
    RunTask("ReplaceCustomDatasOnReelStrip",
            R"("beginIndex": 9, "customDataKey": "a", "customDataValues": {"List<long>": [5, 6]})");
    EXPECT_EQ(data(9) + " " + data(0), "a=5,b=2 a=6");
    EXPECT_EQ(Strip(0).strip[9]->customData.Find("a")->To<int64_t>(), 5);
    // Clearing drops a and b before c is set. With a single value the first of the list, 7, goes
    // to both places and 8 is unused.
    RunTask("ReplaceCustomDatasOnReelStrip", R"("beginIndex": 9, "customDataKey": "c", "clearCustomData": true,
            "customDataValues": {"List<int>": [7, 8]}, "useSingleCustomData": true)");
    EXPECT_EQ(data(9) + " " + data(0), "c=7 c=7");
    RunTask("ReplaceReelStripSubSymbol", R"("beginIndex": 9, "replaceList": [3, 4])");
    EXPECT_EQ(Strip(0).strip[0]->subSymbol->symbol, 4);
    EXPECT_EQ(Symbols(Strip(0)), "0123456789");

    RunTask("UndoReelStripAll");
    // Compares the pointers: the tasks put changed copies into the strip, so undoing brings back
    // the very symbol with its data untouched.
    EXPECT_EQ(Strip(0).strip[9], old);
    EXPECT_EQ(data(9), "a=1,b=2");
}

TEST_F(StripTasksTest, ARunOfCopiesKeepsAValue) {
    Strip(0).strip[9]->multiplier = 5;
    Strip(0).strip[9]->customData = {{"a", Value(1)}, {"b", Value(2)}};
    // The text in more follows other fields and has to start with a comma. The three symbols go to
    // places 9, 0 and 1, so the last one replaces symbol 1 but carries the multiplier of the first
    // one replaced, symbol 9.
    const auto run = [&](std::string_view more) {
        RunTask("ReplaceReelStripWithCustomData<long>",
                fmt::format(R"("beginIndex": 9, "replaceList": [1, 1, 2], "customDataKey": "a",
                               "customDataValue": 100{})",
                            more));
        EXPECT_EQ(Symbols(Strip(0)), "1223456781");
        const SymbolInfo& last = *Strip(0).strip[1];
        EXPECT_EQ(last.multiplier, 5);
        EXPECT_EQ(last.mask, SymbolAttribute::Seven);
        EXPECT_EQ(*last.customData.Find("a"), Value(int64_t{100}));
        // Two entries mean that b was copied along with a, one that only the new a is there.
        return last.customData.size();
    };
    EXPECT_EQ(run(""), 2);
    // Brings symbol 9 back with both of its entries, so that the second run has a b to clear.
    RunTask("UndoReelStrip");
    EXPECT_EQ(run(R"(, "clearCustomData": true)"), 1);
}

TEST_F(StripTasksTest, TheServersScreenIsWrittenToWhereTheReelsStop) {
    BlackboardList rows;
    // Each list is a row of the screen, so a reel takes one number from each: 1, 4, 7 for reel 0.
    for (const auto& symbols : {List{1, 2, 3}, List{4, 5, 6}, List{7, 8, 9}}) {
        Blackboard* const row = BlackboardUtils::CreateBlackboard("row");
        row->SetValue("value", symbols);
        rows.push_back(row);
    }
    Blackboard::Of(game)->SetValue("rows", rows);
    // Reel 1 stops at 8, so 2, 5, 8 go to places 8, 9 and 0. Reel 2 lies beyond the two columns
    // and stays as it was. RunTask can't be used, as its prefix doesn't fit this type.
    Run(R"({"type": "RedoDoror.ReplaceReelStripsByFinalOutputList", "reelOutputList": [0, 8, 5], "column": 2, "row": 3,
            "finalOutputList": {"$": "rows"}})");
    EXPECT_EQ(Symbols(Strip(0)) + " " + Symbols(Strip(1)) + " " + Symbols(Strip(2)),
              "1473456789 8123456725 0123456789");
}

TEST_F(StripTasksTest, StacksBecomeTallSymbols) {
    FillStrip(0, "07127775");
    FillStrip(1, "0707");
    FillStrip(2, "7");
    // The masks go by reel, so reel 1 is left out. A stack begins at a 7 and takes the next two
    // places whatever they hold, as 7, 1, 2 do. On a strip of one place just the top part is
    // there.
    RunTask("LinkReelStripsStack", R"("symbolIndex": 7, "linkCount": 3, "masks": [true, false, true])");
    EXPECT_EQ(Rows(0) + " " + Rows(1) + " " + Rows(2), ".210210. .... 2");

    // Both runs make shared links; the stacks have those of the later one.
    FillStrip(0, "0712777");
    for (const int count : {2, 3})
        RunTask("RefLinkReelStripsStack",
                fmt::format(R"("symbolIndex": 7, "linkTableIndex": 0, "checkAll": true, "linkCount": {})", count));
    EXPECT_EQ(Rows(0), ".210210");
    EXPECT_EQ(slot.symbolRefLinkTable.linkTable.size(), 2);
    // Both stacks share this link for their middle rows, so one change turns places 2 and 5 into
    // single cells.
    slot.symbolRefLinkTable.GetSymbolRefLink(0, 1)->rowCount = 1;
    EXPECT_EQ(Rows(0), ".2.02.0");

    Fill("0123456");
    // The end column is exclusive, so reels 1 and 2 are linked. Seven places hold two blocks of
    // three and the top row of a third. The pivot is in the last row of the left reel, one column
    // back from reel 2.
    RunTask("LinkReelStripsSuperStack", R"("linkRowCount": 3, "beginColumn": 1, "endColumn": 3)");
    EXPECT_EQ(Rows(0) + " " + Rows(1) + " " + Rows(2), "....... 2102102 2102102");
    EXPECT_EQ(Strip(1).strip[2]->link->columnCount, 2);
    EXPECT_TRUE(Strip(1).strip[2]->link->isPivot());
    EXPECT_EQ(Strip(2).strip[2]->link->columnOffset, -1);
}

TEST_F(StripTasksTest, ReelsUseTheirOwnStripsUntilTheyAreReset) {
    CreateReels();
    auto& local = SceneObject::Create("Local", &game).Add<ReelStrips>([&](ReelStrips& set) { set.singleStrip = true; });
    // Sits on the same object as the set, so "local" serves tasks that ask for a strip and tasks
    // that ask for a set.
    auto& strip = local.sceneObject->Add<ReelStrip>();
    local.reelStrips.push_back(&strip);
    Blackboard::Of(game)->SetValue("local", Ref(local.sceneObject));

    RunTask("SetReelStrip", R"("slotMachine": {"$": "machine"}, "reelIndex": 1, "reelStrip": {"$": "local"})");
    EXPECT_EQ(machine.reels[1]->strip(), &strip);
    EXPECT_EQ(machine.reels[2]->strip(), &Strip(2));
    RunTask("SetReelStrips", R"("slotMachine": {"$": "machine"}, "reelStripsObject": {"$": "local"})");
    // The set has a single strip, which every reel is to use, so reel 2 gets it too.
    EXPECT_EQ(machine.reels[2]->strip(), &strip);
    RunTask("ResetReelStrips", R"("slotMachine": {"$": "machine"})");
    EXPECT_EQ(machine.reels[1]->strip(), &Strip(1));

    // Shares the symbols of a strip of the machine, and its edits.
    RunTask("GetReelStripObject", R"("reelIndex": 2, "saveAs": {"$": "strip"})");
    EXPECT_EQ(Get("strip").Get<Ref<SceneObject>>(), Strip(2).sceneObject);
    RunTask("SetReelStripObject", R"("reelStripsObject": {"$": "local"}, "sourceReelStripObject": {"$": "strip"})");
    RunTask("InsertReelStrip", R"("reelStripObject": {"$": "strip"}, "insertList": [5, 5])");
    EXPECT_EQ(Symbols(strip), "550123456789");
    // The edit was made through the strip of the machine and is undone through the local one, so
    // they share the history as well.
    RunTask("UndoLocalReelStripAll", R"("reelStrips": {"$": "local"})");
    EXPECT_EQ(Symbols(Strip(2)), "0123456789");

    RunTask("GetGlobalReelStripsObject", R"("saveAs": {"$": "set"})");
    EXPECT_EQ(Get("set").Get<Ref<SceneObject>>()->name, "Set");
}

TEST_F(StripTasksTest, TheServersSubSymbolsGoToAllStrips) {
    Blackboard* const reelSet = BlackboardUtils::CreateBlackboard("set");
    for (int reel = 0; reel < 3; ++reel) {
        Blackboard* const sequence = BlackboardUtils::CreateBlackboard("sequence");
        // Eleven numbers for ten places. The last one must not wrap around to place 0, which keeps
        // the number of its reel.
        sequence->SetValue("value", List{reel, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10});
        BlackboardUtils::AddToBlackboardList(reelSet, "subSymbolReelSequenceList", sequence);
    }
    Blackboard* const content = BlackboardUtils::GetOrCreateBlackboard(Blackboard::Of(game), "game");
    BlackboardUtils::AddToBlackboardList(content, "reelSetList", reelSet);
    RunTask("SetSubSymbolInReelStrips");
    EXPECT_EQ(Strip(2).strip[0]->subSymbol->symbol, 2);
    EXPECT_EQ(Strip(2).strip[9]->subSymbol->symbol, 9);
}

TEST_F(StripTasksTest, AWeightedStripKeepsItsSymbols) {
    auto& random = SceneObject::Create("Random", &game).Add<ProbabilityReelStrip>();
    random.SetByDefault();
    const std::string before = Symbols(random);
    Blackboard::Of(game)->SetValue("random", Ref(random.sceneObject));
    // The edits are accepted with success but change nothing on this kind of strip.
    RunTask("InsertReelStrip", R"("reelStripObject": {"$": "random"}, "insertList": [5])");
    RunTask("ReplaceReelStrip", R"("reelStripObject": {"$": "random"}, "replaceList": [5])");
    RunTask("ClearReelStrip", R"("reelStripObject": {"$": "random"})");
    RunTask("UndoReelStripAll", R"("reelStripObject": {"$": "random"})");
    EXPECT_EQ(Symbols(random), before);
    // Two empty strips would be equal too and prove nothing.
    EXPECT_FALSE(before.empty());
}
