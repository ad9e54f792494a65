#include <gtest/gtest.h>

#include <fmt/format.h>

#include "engine/object/World.h"
#include "graph/runtime/tasks/ActionTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/strips/ReelStrip.h"
#include "slot/engine/reels/strips/ReelStrips.h"

using namespace RedoDoror;

namespace {

// A slot whose deck a test writes column by column, from the top: S is a scatter, s carries the sub-symbol 2, x does so
// too but is out of play.
struct DeckTasksTest : testing::Test {
    void Run(std::string_view type, std::string_view fields = "") {
        Content content("graph.json");
        Owned<ActionTask> task;
        const std::string json = fmt::format(R"({{"type": "Korvane.Tasks.Actions.Contents.{}"{}{}}})", type,
                                             fields.empty() ? "" : ", ", fields);
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(json), content);
        ASSERT_EQ(content.GetFaults(), 0) << json;
        EXPECT_EQ(task->Execute(nullptr, &blackboard), Status::Success) << json;
    }

    void SetDeck(const std::vector<std::string>& columns) {
        slot.column = static_cast<int>(columns.size());
        slot.row = static_cast<int>(columns[0].size());
        slot.visibleCounts = List(std::vector<int>(slot.column, slot.row));
        slot.deck->deck = List<SymbolList>::Empty();
        for (const std::string& column : columns) {
            slot.deck->deck.push_back(SymbolList::Empty());
            for (const char c : column) {
                Shared symbol(SymbolInfo{.symbol = c == 'S'});
                if (c == 'S') symbol->mask = SymbolAttribute::Scatter1;
                if (c == 'x') symbol->mask = SymbolAttribute::Reject;
                if (c == 's' || c == 'x') symbol->subSymbol = Shared(SubSymbolInfo{2});
                slot.deck->deck.back().push_back(symbol);
            }
        }
        Run("ClearDeckMask");
    }

    // The flags of the reels, then the cells that land with an effect: "01 0:00,02".
    std::string Expected(int reels, std::string_view type, std::string_view fields) {
        Run("InitExpectation", fmt::format(R"("column": {})", reels));
        Run(type, fields);
        std::string text;
        for (const bool flag : slot.expectation.expectations) text += flag ? '1' : '0';
        for (int i = 0; i < reels; ++i) {
            std::string separator = fmt::format(" {}:", i);
            for (const Cell& cell : slot.expectation.expectationSpots[i])
                text += fmt::format("{}{}{}", std::exchange(separator, ","), cell.column, cell.row);
        }
        return text;
    }

    World world;
    Blackboard blackboard;
    SceneObject& game = SceneObject::Create("Game");
    SlotData& slot = game.Add<SlotData>();
    ContentCustomData& data =
        game.Add<ContentCustomData>([&](ContentCustomData& data) { data.slotDataList = {&slot}; });
};

}

TEST_F(DeckTasksTest, ReelsAreAwaitedWhileTheScattersCanStillComplete) {
    const std::tuple<std::vector<std::string>, const char*, const char*> cases[] = {
        {{"..S", "...", "S..", "...", "..."}, "", "00011 0:02 2:20"},
        {{"..S", "...", "...", "...", "S.."}, "", "00000 0:02"},
        {{"S..", "S..", "...", "S..", "..."}, R"(, "continuous": true)", "00100 0:00 1:10"},
        {{"S.S", "...", "...", "...", "..."}, "", "00000 0:00,02"},
        {{"S.S", "...", "...", "...", "..."}, R"(, "multipleSpot": true)", "01111 0:00,02"},
        {{"...", "...", "...", "...", "..."}, R"(, "minimumSymbolCount": 0)", "01100"},
        {{"S..", "S..", "S..", "...", "S.."},
         R"(, "checkAll": false, "masks": [true, false, true, false, true])",
         "00001 0:00 2:20 4:40"},
        {{"S..", "S..", "...", "...", "..."}, R"(, "ignoreExpectation": true)", "00000 0:00 1:10"},
    };
    for (const auto& [deck, fields, expected] : cases) {
        SetDeck(deck);
        const std::string all = fmt::format(
            R"("column": 5, "row": 3, "visibleCounts": [3, 3, 3, 3, 3], "symbolMask": "Scatter1", "symbolCount": 3,
            "minimumSymbolCount": 2, "multipleSpot": false, "checkAll": true{})",
            fields);
        EXPECT_EQ(Expected(5, "UpdateExpectationSpot", all), expected) << fields;
    }

    SetDeck({"s.x", "s..", "..."});
    EXPECT_EQ(Expected(3, "UpdateExpectationSpotBySubSymbol", R"("column": 3, "row": 3, "visibleCounts": [3, 3, 3],
        "subSymbolIndex": 2, "symbolCount": 3, "minimumSymbolCount": 2, "checkAll": true)"),
              "001 0:00 1:10");
    SetDeck({"S.S", "S.."});
    EXPECT_EQ(Expected(2, "UpdateExpectationAllSpot", R"("column": 2, "row": 3, "symbolMask": "Scatter1")"),
              "00 0:00,02 1:10");
    EXPECT_EQ(Expected(2, "UpdateExpectationSpecialSpot", R"("symbolMask": "Scatter1",
        "specialSpots": [{"column": 1, "row": 0}, {"column": 0, "row": 1}, {"column": 0, "row": 2}])"),
              "00 0:02 1:10");
}

TEST_F(DeckTasksTest, EachCellCanHaveItsOwnReel) {
    // Reels 0 to 2 are the first row, 3 to 5 the second, 6 to 8 the third.
    SetDeck({"S.S", "S..", ".S."});
    const auto run = [&](const char* type, const char* fields) {
        return Expected(9, type,
                        fmt::format(R"("column": 3, "row": 3, "symbolMask": "Scatter1", "symbolCount": 3,
            "minimumSymbolCount": 2, "visibleCounts": [1, 1, 1, 1, 1, 1, 1, 1, 1]{})",
                                    fields));
    };
    EXPECT_EQ(run("UpdateExpectationSpotReel", R"(, "reelCount": 9, "checkAll": true)"), "001000000 0:00 1:10");
    EXPECT_EQ(run("UpdateExpectationSpotReel", R"(, "reelCount": 9, "checkAll": true, "continuous": true)"),
              "001111111 0:00 1:10 5:21 6:02");
    EXPECT_EQ(run("UpdateExpectationSpotReel",
                  R"(, "reelCount": 9, "checkAll": true, "ignoreStop": true, "minimumSymbolCount": 0)"),
              "000000000");
    EXPECT_EQ(run("UpdateExpectationSpotReelCustomOrder", R"(, "reelIndices": [6, 0, 5, 1], "continuous": true)"),
              "010001000 0:00 1:10 5:21 6:02");
    EXPECT_EQ(run("UpdateExpectationSpotReelCustomOrder", R"(, "reelIndices": [6, 5, 0, 4, 1], "ignoreStopEffect": true,
        "ignoreCheckSpots": [false, false, false, false, true, false, false, false, false])"),
              "010000000");
    EXPECT_EQ(run("UpdateExpectationSpotReelCustomOrder", R"(, "reelIndices": [4, 0, 8])"), "000000000");
    EXPECT_EQ(Expected(9, "UpdateExpectationAllSpotReelByIndex", R"("column": 3, "reelCount": 9, "symbolIndex": 1)"),
              "000000000 0:00 1:10 5:21 6:02");
}

TEST_F(DeckTasksTest, SomeColumnsCanBeSplitIntoReels) {
    // The column in the middle has the reels 1 to 3.
    SetDeck({"S..", "S.S", ".S."});
    const auto run = [&](const char* fields) {
        return Expected(5, "UpdateExpectationSpotBySplitReel",
                        fmt::format(R"("column": 3, "row": 3, "splitColumn": 5,
            "splitMasks": [false, true, true, true, false], "symbolMask": "Scatter1", "symbolCount": 4,
            "minimumSymbolCount": 2, "visibleCounts": [3, 1, 1, 1, 3]{})",
                                    fields));
    };
    EXPECT_EQ(run(R"(, "checkAll": true)"), "00111 0:00 1:10 3:32 4:41");
    EXPECT_EQ(run(R"(, "checkAll": true, "continuous": true)"), "00100 0:00 1:10");
    EXPECT_EQ(run(R"(, "masks": [false, true, true])"), "00001 1:10 3:32 4:41") << "the first column takes no part";
}

TEST_F(DeckTasksTest, FlagsCanBeSetFromAList) {
    Run("InitExpectation", R"("column": 5)");
    const auto set = [&](const char* fields) {
        Run("SetExpectationValueAtList", fields);
        return *slot.expectation.expectations;
    };
    EXPECT_EQ(set(R"("begin": 0, "end": 4, "isExpectation": true)"), std::vector<bool>(5, true));
    EXPECT_EQ(set(R"("begin": 1, "end": 3)"), (std::vector<bool>{true, false, false, false, true}));
    EXPECT_EQ(set(R"("begin": 2, "end": 4, "masks": [true, true, true, false, false])"),
              (std::vector<bool>{true, false, true, false, false}));
}

TEST_F(DeckTasksTest, TheLayerAboveTheDeckHidesAndOverlays) {
    using enum SymbolAttribute;
    SetDeck({"S...", "S...", "S..."});
    slot.visibleCounts = {4, 3, 2};
    Run("ClearDeckMask");
    std::string rejected;
    for (int column = 0; column < 3; ++column)
        for (int row = 0; row < 4; ++row)
            rejected += SymbolMask::HasReject(*slot.deck->GetSymbol(column, row)) ? 'x' : '.';
    EXPECT_EQ(rejected, "....x...xx..");

    const auto cell = [](const char* more) { return fmt::format(R"("cell": {{"column": 0, "row": 0}}{})", more); };
    Run("SetDeckMask", cell(R"(, "symbolIndex": 7, "Operation": "Or", "attribute": "Overlay")"));
    EXPECT_EQ(slot.deck->GetSymbol(0, 0)->symbol, 7);
    EXPECT_TRUE(SymbolMask::HasReject(*slot.deck->GetDeckSymbol(0, 0)));
    Run("ProjectionSymbolMask", cell(""));
    EXPECT_EQ(slot.deck->GetSymbol(0, 0)->symbol, 1);
    EXPECT_EQ(slot.deck->GetSymbol(0, 0)->mask, Overlay | Scatter1);
    Run("SetDeckMaskSubSymbol", cell(R"(, "subSymbolIndex": 5)"));
    EXPECT_EQ(slot.deck->GetSymbol(0, 0)->subSymbol->symbol, 5);
    Run("SetDeckMask", cell(R"(, "symbolIndex": 7, "Operation": "Set", "attribute": 16385)"));
    Run("ProjectionDeckMask", cell(""));
    EXPECT_EQ(slot.deck->GetDeckSymbol(0, 0)->symbol, 7);
    EXPECT_EQ(slot.deck->GetDeckSymbol(0, 0)->mask, Wild);

    Run("ClearSpotDeckMask", R"("column": 5, "reelCount": 12)");
    std::vector<size_t> rows;
    for (const SymbolList& column : slot.deck->mask) rows.push_back(column.size());
    EXPECT_EQ(rows, (std::vector<size_t>{3, 3, 2, 2, 2}));
}

TEST_F(DeckTasksTest, StripsChangeTheAttributesOfAllTheirSymbols) {
    using enum SymbolAttribute;
    const auto add = [&]<class T>(T*) -> ReelStrip& {
        SceneObject& object = SceneObject::Create("Strips", &game);
        ReelStrip& strip = object.Add<ReelStrip>();
        for (const SymbolAttribute mask : {Wild, Scatter1}) strip.strip.push_back(Shared(SymbolInfo{.mask = mask}));
        ReelStrips& strips = object.Add<ReelStrips>([&](ReelStrips& strips) { strips.reelStrips = {&strip}; });
        object.Add<T>([&](T& sets) { sets.stripsList = {nullptr, &strips}; });
        return strip;
    };
    const ReelStrip& strip = add(static_cast<GlobalReelStrips*>(nullptr));
    const ReelStrip& meta = add(static_cast<MetaSlotMachineGlobalReelStrips*>(nullptr));
    Run("SetReelStripMask", R"("reelStripsIndex": 1, "Operation": "Or", "attribute": "Bar")");
    EXPECT_EQ(strip.strip[0]->mask, Wild | Bar);
    EXPECT_EQ(strip.strip[1]->mask, Scatter1 | Bar);
    Run("SetMetaGameReelStripMask", R"("reelStripsIndex": 1, "Operation": "And")");
    EXPECT_EQ(int(meta.strip[1]->mask), 0);
    EXPECT_EQ(strip.strip[1]->mask, Scatter1 | Bar);
}
