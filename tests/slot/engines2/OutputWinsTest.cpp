/*
 * Checks how a spin's output is turned into line wins, scatter wins and expected reels, and how
 * graph tasks change or announce these. Symbols are put into the Output asset, a task run by
 * Perform calculates on the asset that reads it, and the result comes back through the blackboard
 * or the asset's fields. Assets keep their state within a test, so layers, remaps and settings
 * changed by one step still count in the next.
 */
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engines2/StackStage.h"
#include "slot/engines2/wins/ExpectationSubsets.h"
#include "slot/engines2/wins/WinningSubsets.h"

namespace RedoDoror::Zerad {

struct OutputWinsTest : StackStage {
    // Five reels of two rows, and an empty layer over them.
    SpinOutput& output = assets.Add<SpinOutput>("Output", R"({"xMax": 5, "yMax": 2, "zMax": 2,
        "layers": [{"active": true, "reels": [{"xMax": 5, "yMax": 2}]}, {"active": true, "reels": [{"xMax": 5, "yMax": 2}]}],
        "visibleAreas": [{"xMin": 0, "yMax": 2}, {"xMin": 1, "yMax": 2}, {"xMin": 2, "yMax": 2}, {"xMin": 3, "yMax": 2},
                         {"xMin": 4, "yMax": 2}]})");

    // Writes a row of digits as symbols, so "22323" puts entities 2, 2, 3, 2, 3 into the upper
    // row. The lower row defaults to 9, which has no entry in the line paytable. Only layer 0 is
    // written: what lies on layer 1 stays there through later calls.
    void Show(std::string_view top, std::string_view bottom = "99999") {
        for (int x = 0; x < 5; ++x)
            for (int y = 0; y < 2; ++y)
                output.SetSymbol(x, y, 0, {.master = entities.value[(y ? bottom : top)[x] - '0']});
    }
    // One payline along the upper row. A list in the paytable is read by the length of the run, so
    // three of S2 pay the third number, 5, and two pay 0. The entries stand in the order of the
    // symbols, with an empty one holding the place of symbol 1. Symbol 3 pays only for tasks that
    // ask for Combination2.
    SpinOutputLineWin& MakeLineWins() {
        return assets.Add<SpinOutputLineWin>("Lines",
                                             R"({"source": "Output", "paylines": {"overridenValue": [[0, 0, 0, 0, 0]]},
            "winningStrategy": {"type": "SpinOutputIndexBasedLineWinStrategy"}, "paytable": {"overridenValue": [
                {"symbol": "S0", "overridenValue": [0, 10, 50, 60, 500]}, {}, {"symbol": "S2", "overridenValue": [0, 0, 5, 10, 100]},
                {"overridenValue": [0, 0, 7, 70, 90], "combinationMask": "Combination2"}, {"overridenValue": [0, 0, 1, 2, 3]}]}})");
    }
    // Returns the pay as it stands in the table. A bet of 25 at a base wager of 10 counts as 2
    // whole wagers, so a pay of 5 earns 10 and is divided back to 5. Extra fields are pasted into
    // the JSON and must end with a comma.
    int64_t CountLines(const std::string& fields = "") {
        Perform(R"({"type": "Zerad.CalcLineWin", "target": "Lines", "betCredit": 25, "baseWager": 10, )" + fields +
                R"("earnCredit": {"$": "win"}})");
        return board.GetValue<int64_t>("win") / 2;
    }
};

TEST_F(OutputWinsTest, LinesPayTheirRunOrTheirWilds) {
    SpinOutputLineWin& lines = MakeLineWins();
    const char* const bothWays = R"("combinationRule": 3,)";
    // S0 is wild, and the better reading of a line counts. "00023" pays 50 for three wilds, not 10
    // for four 2s; in "00223" both pay 10 and the longer run gives the spots. Each symbol 4
    // doubles its win: "44042" has three of them, so the pay of 2 becomes 2 * 8, then times the
    // task's 3. Read both ways, "22044" adds 5 for 220 and 1 * 4 for 440, sharing the wild. A full
    // line counts once both ways unless excludeBidFullLineWin is false.
    for (const auto& [row, fields, pay, spots] :
         {std::tuple{"22232", "", 5, 3u},
          {"20202", "", 100, 5u},
          {"00023", "", 50, 3u},
          {"00223", "", 10, 4u},
          {"00000", "", 500, 5u},
          {"33332", "", 0, 0u},
          {"00332", "", 10, 2u},
          {"33332", R"("combinationMask": "Combination2",)", 70, 4u},
          {"44042", R"("multiplier": 3,)", 2 * 8 * 3, 4u},
          {"22222", bothWays, 100, 5u},
          {"22044", bothWays, 5 + 4, 5u},
          {"22222", R"("combinationRule": 3, "excludeBidFullLineWin": false,)", 200, 5u}}) {
        Show(row);
        EXPECT_EQ(CountLines(fields), pay) << row << fields;
        EXPECT_EQ(lines.spots.size(), spots) << row;
    }
    // Now the multipliers are summed: "44432" pays 1 * (2 + 2 + 2) = 6, where multiplying would
    // give 8.
    lines.symbolMultiplierOperationMethod = OperationMethod::Add;
    Show("44432");
    EXPECT_EQ(CountLines(), 6);
    Show("22232");
    EXPECT_EQ(CountLines(), 5) << "no multiplier is not a multiplier of 0";
}

TEST_F(OutputWinsTest, AHigherLayerAndARemapChangeWhatWins) {
    const SpinOutputLineWin& lines = MakeLineWins();
    Show("22323");
    // With two rows, packed spot 4 is column 2, row 0. The wild there covers the 3 below, which
    // makes four 2s, and its multiplier turns 10 into 30.
    Perform(R"({"type": "AddSymbolsToOutput", "target": "Output", "layer": 1, "packedSpots": [4],
                "symbol": {"master": "S0", "overridenMultiplier": 3}})");
    EXPECT_EQ(CountLines(), 30);
    // The spot is reported with the layer on which the winning symbol lies, here 1.
    EXPECT_EQ(lines.spots.at(2), (Cell3{2, 0, 1}));

    // Run twice to show what Add does: the credit of 60 becomes 120, while lineIndex and
    // winningSymbol are simply replaced.
    for (int i = 0; i < 2; ++i)
        Perform(
            R"({"type": "ExtractSpinWin", "target": "Lines", "earnCreditOperation": "Add", "saveAs": {"$": "sign"}})");
    auto sign = board.GetValue<Dictionary<std::string, int64_t>>("sign");
    EXPECT_EQ(std::tie(sign["earnCredit"], sign["lineIndex"], sign["winningSymbol"]), std::tuple(120, 1, 2));

    // No active flag is given and the layer is switched off, so the 3 below counts again and two
    // 2s pay nothing. Remapping 3 to 2 then makes a full line.
    Perform(R"({"type": "ActiveOutputLayer", "target": "Output", "layer": 1})");
    EXPECT_EQ(CountLines(), 0);
    Perform(R"({"type": "RemapSymbol", "target": {"symbolList": "Entities", "remap": {"3": 2}}})");
    EXPECT_EQ(CountLines(), 100);
}

TEST_F(OutputWinsTest, ScattersCountAnywhereOrFromTheTop) {
    const auto& scatter = assets.Add<SpinOutputScatterWin>("Scatter", R"({"source": "Output", "winningStrategy": {},
        "paytable": {"symbol": "S1", "overridenValue": [0, 2, 5, 20], "combinationRule": "Scatter"}})");
    const auto count = [&] {
        Perform(R"({"type": "Zerad.CalcScatterWin", "target": "Scatter", "betCredit": 10})");
        return scatter.earnCredit;
    };
    Show("22222");
    EXPECT_EQ(count(), 0);
    Show("12202", "21222");
    // Two S1 in different rows and the wild in column 3 make three scatters: 5 * 10.
    EXPECT_EQ(count(), 50);
    scatter.paytable->combinationRule = CombinationRule::LeftToRight;
    // Counted from the left, the run ends at column 2, which has neither a scatter nor a wild. Two
    // remain: 2 * 10.
    EXPECT_EQ(count(), 20);
}

TEST_F(OutputWinsTest, ReelsAreExpectedWhileTheScattersCanStillWin) {
    auto& expected = assets.Add<SpinOutputScatterExpectation>("Expected", R"({"source": "Output", "scatter": "S1",
        "winningCount": 3, "minimumCount": 2, "possibleReels": [true, true, true, true, true]})");
    // Runs the steps in the order in which they build on each other: scatters are found on layer
    // 0, those covered on layer 1 are taken out, and the counts, reels and spots follow from the
    // rest.
    const auto find = [&](const char* row, bool inverse = false) {
        Show(row);
        expected.FindScatter(0);
        expected.ExcludeScatter(1);
        expected.CalcPossibleMaximumScatterCountsFromReel(false, false, inverse);
        expected.CalcExpectedReels(inverse);
        expected.CalcExpectedSymbols(inverse);
        std::string marks;
        for (int reel = 0; reel < 5; ++reel)
            marks += ".*!#"[2 * expected.GetExpectedReels()[reel] + !expected.GetExpectedSpots()[reel].empty()];
        return marks;
    };
    // Two scatters have come by reel 2, so the last two reels may bring the third. In "22211" the
    // second one comes on the last reel, with nothing left to wait for, unless the reels are read
    // from the right.
    EXPECT_EQ(find("12122"), "*.*!!");
    EXPECT_EQ(find("22211"), ".....");
    EXPECT_EQ(find("22211", true), ".!!**");
    EXPECT_EQ(find("11221"), "**!!#");

    std::string told;
    expected.onBeginFirstExpectation.Add([&](int reel) { told += std::to_string(reel); });
    expected.onEndLastExpectation.Add([&](int reel) { told += std::to_string(reel); });
    // Reels 2, 3 and 4 are expected after the last find, so the first event fires only at 2 and
    // the last only at 4.
    for (const int reel : {2, 3, 4}) expected.BeginExpectation(reel), expected.EndExpectation(reel);
    EXPECT_EQ(told, "24");

    expected.continuous = true;
    // When continuous, a reel without a scatter breaks the chain: reel 2 is still awaited, but
    // since it shows none, nothing after it is.
    EXPECT_EQ(find("11221"), "**!..");
    // Covers the scatter of reel 1 from layer 1. One is left, which is less than the minimum of 2.
    output.SetSymbol(1, 0, 1, {.master = entities.value[2]});
    EXPECT_EQ(find("11221"), "*....");
}

TEST_F(OutputWinsTest, RowsSpellNumbers) {
    SlotData& slot = holder.sceneObject->Add<SlotData>();
    holder.sceneObject->Add<ContentCustomData>([&](ContentCustomData& data) { data.slotDataList = {&slot}; });
    // The deck is filled column by column, so the upper row reads 0, 3, 2, 1 and the lower one 1,
    // 0, 0, 0. The hit map needs the same shape.
    for (const auto& column : {std::array{0, 1}, {3, 0}, {2, 0}, {1, 0}}) {
        slot.deck->deck.push_back({Shared(SymbolInfo{.symbol = column[0]}), Shared(SymbolInfo{.symbol = column[1]})});
        slot.deck->hitMap.push_back({false, false});
    }
    Perform(R"({"type": "CalcNumberCombinationPerRowWin", "row": 2, "column": 4, "baseBet": 20, "baseWager": 10,
        "combinationRule": "RightToLeft", "multiplierPerRow": [3], "numberValuePerSymbol": [0, 5, 9, 12],
        "digitNumberPerSymbol": [1, 1, 1, 2], "ignoreFlagPerSymbol": [false, false, true], "saveAs": {"$": "wins"}})");
    const auto wins = board.GetValue<List<SymbolWin>>("wins");
    // From the right: symbol 1 gives 5, symbol 2 is ignored, symbol 3 gives the two digits 12, and
    // the leading 0 adds nothing, hence 125. The bet is 2 wagers and the first row has a
    // multiplier of 3. Only the two cells that form the number are listed.
    EXPECT_EQ(wins.at(0).earnCredit, 125 * 2 * 3);
    EXPECT_EQ(wins.at(0).cells.size(), 2u);
    // 5 followed by three zeros. The multiplier list has no entry for this row, so only the 2
    // wagers count.
    EXPECT_EQ(wins.at(1).earnCredit, 5000 * 2);
}

TEST_F(OutputWinsTest, TasksChangeSymbolsAndLayers) {
    MakeLineWins();
    assets.Add<SymbolRemap>("First", R"({"symbolList": "Entities"})");
    assets.Add<SymbolRemap>("Second", R"({"symbolList": "Entities"})");
    Dictionary<int, int> ids;
    ids[7] = 2;
    board.SetValue("ids", ids);
    // The first three tasks only prepare, and the 7 still breaks the line. Once Second is applied,
    // 7 counts as 2, and 3 and 8 are copies of S2, so four 2s pay 10. Packed spot 8 is column 4 of
    // the upper row, where a wild completes the line until its layer is reset.
    Show("27389");
    for (
        const auto& [task, pay] :
        {std::pair{R"({"type": "SetSymbolRemap", "target": "First", "path": "ids"})", 0},
         {R"({"type": "CopySymbolRemap", "from": "First", "to": "Second"})", 0},
         {R"({"type": "CopySymbolEntity", "source": "S2", "targets": ["S3", "S8"]})", 0},
         {R"({"type": "RemapSymbol", "target": "Second"})", 10},
         {R"({"type": "AddSymbolsToOutput", "target": "Output", "layer": 1, "packedSpots": [8], "symbol": {"master": "S0"}})",
          100},
         {R"({"type": "ResetOutputLayer", "target": "Output", "layer": 1})", 10}}) {
        Perform(task);
        EXPECT_EQ(CountLines(), pay) << task;
    }
}

TEST_F(OutputWinsTest, TasksAnnounceThroughRelays) {
    MakeLineWins();
    auto& expected = assets.Add<SpinOutputScatterExpectation>("Expected", R"({"source": "Output", "scatter": "S1",
        "winningCount": 3, "possibleReels": [true, true, true, true, true]})");
    const SceneObject& view = Build(R"({"name": "View", "EventDiary": {},
        "SpinOutputLineWinBehaviour": {"output": "Lines", "onTotalLineWin": [{"target": ".", "call": "Note", "with": "lines"}]},
        "SpinOutputExpectationBehaviour": {"output": "Expected",
                                           "onExpectationSpots": [{"target": ".", "call": "Note", "with": "spots"}]}})");
    // The calculation comes before the tasks, because these only announce or count what the asset
    // already holds. The count of 2 is the scatters on reels 0 and 2.
    Show("12122");
    expected.FindScatter(0);
    expected.CalcPossibleMaximumScatterCountsFromReel(false, false, false);
    expected.CalcExpectedSymbols(false);
    Perform(R"({"type": "Zerad.TotalLineWin", "target": "Lines"})");
    Perform(R"({"type": "Zerad.ExpectationSpots", "target": "Expected"})");
    Perform(R"({"type": "Zerad.GetExpectationSpotsCount", "target": "Expected", "saveAs": {"$": "count"}})");
    EXPECT_EQ(view.Get<EventDiary>()->Take(), "lines spots ");
    EXPECT_EQ(board.GetValue<int>("count"), 2);
}

TEST_F(OutputWinsTest, UtilityTasks) {
    // 250 lies in the second range, 100 to 500: index 1, 150 above its start and 250 below its
    // end. Values outside all ranges give 0.
    for (const auto& [operation, value, result] : {std::tuple{"RangeIndex", 250, 1},
                                                   {"RangeValue", 250, 150},
                                                   {"InverseRangeValue", 250, 250},
                                                   {"InverseRangeValue", 700, 0},
                                                   {"RangeValue", -5, 0}}) {
        Perform(fmt::format(R"({{"type": "GetRangeInt", "range": [0, 100, 500], "valueA": {}, "rangeOperation": "{}",
                                 "saveAs": {{"$": "range"}}}})",
                            value, operation));
        EXPECT_EQ(board.GetValue<int>("range"), result) << operation;
    }
    for (const auto& [task, result] :
         {std::pair{"MaxInt", "3"}, {"MinInt", "-2"}, {"MaxFloat", "3"}, {"MinFloat", "-2"}}) {
        Perform(fmt::format(R"({{"type": "Zerad.{0}", "a": -2, "b": 3, "saveAs": {{"$": "{0}"}}}})", task));
        EXPECT_EQ(board.GetVariable(task)->GetValue().Text(), result) << task;
    }
    board.SetValue("spots", List<int>{5, 1, 4});
    Perform(
        R"({"type": "PackSpotList", "target": "spots", "totalColumn": 5, "totalRow": 3, "majorOrderFrom": "RowMajor",
                "sortMode": "ColumnMajorDescendingOrder", "saveAs": {"$": "packed"}})");
    // Read by rows of five, 5, 1 and 4 are column 0 row 1, column 1 row 0 and column 4 row 0.
    // Packed by columns of three they become 1, 3 and 12, then are sorted downwards.
    EXPECT_EQ(*board.GetValue<List<int>>("packed"), (std::vector{12, 3, 1}));

    const SceneObject& loop = Build(R"({"name": "Loop", "BlackboardHolder": {"variables": {"text": ""}},
        "GraphOwner": {"graph": {"type": "BehaviourTree", "repeat": false, "root": {
            "type": "ForLoop", "maxIteration": 3, "inverse": true, "storeIndex": {"$": "i"}, "child": {
                "type": "ActionNode", "action": {"type": "SetFormatString", "format": "{0}{1}",
                                                 "args": [{"$": "text"}, {"$": "i"}], "saveAs": {"$": "text"}}}}}}})");
    Frames(2);
    // The inverse loop counts 2, 1, 0, and each pass appends its index to the text of the pass
    // before.
    EXPECT_EQ(Blackboard::Of(loop)->GetValue<std::string>("text"), "210");
}

}
