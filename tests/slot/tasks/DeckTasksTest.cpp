/*
 * Tasks that decide which reels are to be awaited, and which landed cells get an effect, are run
 * on decks written as strings, one per column. Expected resets the expectation, runs one task and
 * turns flags and cells into a short text, so a case is a deck, some fields and that text. The
 * variants count by reel, by single cell, by split column, by pay line or by stack. The last tests
 * cover flags set from a list, the layer above the deck and attribute changes on whole strips.
 */
#include "slot/engine/reels/strips/ReelStrip.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/tasks/DeckWorld.h"

using namespace RedoDoror;

namespace {

struct DeckTasksTest : DeckWorld {
    // The flags of the reels, then the cells that land with an effect: "01 0:00,02".
    std::string Expected(int reels, std::string_view type, std::string_view fields) {
        // Clears what an earlier case has left, so that the cases do not depend on their order.
        Run("InitExpectation", fmt::format(R"("column": {})", reels));
        Run(type, fields);
        std::string text;
        for (const bool flag : slot.expectation.expectations) text += flag ? '1' : '0';
        for (int i = 0; i < reels; ++i) {
            std::string separator = fmt::format(" {}:", i);
            // The first cell is preceded by the reel's number and the following ones by a comma; a
            // reel without cells leaves no trace in the text. The number before the colon is the
            // reel, which can differ from the column of the cell.
            for (const Cell& cell : slot.expectation.expectationSpots[i])
                text += fmt::format("{}{}{}", std::exchange(separator, ","), cell.column, cell.row);
        }
        return text;
    }
};

}

TEST_F(DeckTasksTest, ReelsAreAwaitedWhileTheScattersCanStillComplete) {
    // Three scatters are needed, and a reel is awaited once two are there. In the first deck the
    // second one lands on reel 2, so reels 3 and 4 are awaited. In the second deck reel 4 brings
    // just the second of three, too late to complete, so it gets no effect. With a minimum of 0,
    // reel 3 is not awaited, because reels 3 and 4 can give only two.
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
        // The fields of a case come last and can repeat a key from above, such as multipleSpot or
        // checkAll. The expected texts rely on the later value being the one that counts.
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
    // No count is asked for here: the cells with a scatter are listed and no reel is awaited.
    SetDeck({"S.S", "S.."});
    EXPECT_EQ(Expected(2, "UpdateExpectationAllSpot", R"("column": 2, "row": 3, "symbolMask": "Scatter1")"),
              "00 0:00,02 1:10");
    // Of the three special spots, column 0, row 1 holds no scatter and is left out.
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
    // Without "continuous" the count ends at reel 2, the first without a scatter, so reels 5 and 6
    // get no effect. With it the count goes on over the gaps, which is the opposite of what the
    // field does in UpdateExpectationSpot.
    EXPECT_EQ(run("UpdateExpectationSpotReel", R"(, "reelCount": 9, "checkAll": true)"), "001000000 0:00 1:10");
    EXPECT_EQ(run("UpdateExpectationSpotReel", R"(, "reelCount": 9, "checkAll": true, "continuous": true)"),
              "001111111 0:00 1:10 5:21 6:02");
    EXPECT_EQ(run("UpdateExpectationSpotReel",
                  R"(, "reelCount": 9, "checkAll": true, "ignoreStop": true, "minimumSymbolCount": 0)"),
              "000000000");
    // The flags follow the given order and not the numbers: reels 6 and 0 bring two scatters, so 5
    // and 1, which come after them, are awaited.
    EXPECT_EQ(run("UpdateExpectationSpotReelCustomOrder", R"(, "reelIndices": [6, 0, 5, 1], "continuous": true)"),
              "010001000 0:00 1:10 5:21 6:02");
    EXPECT_EQ(run("UpdateExpectationSpotReelCustomOrder", R"(, "reelIndices": [6, 5, 0, 4, 1], "ignoreStopEffect": true,
        "ignoreCheckSpots": [false, false, false, false, true, false, false, false, false])"),
              "010000000");
    // The order starts with reel 4, whose cell is empty, and the count ends there; the scatter on
    // reel 0 is not listed.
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
    // The cells are given with the reel as their column: the scatter in row 2 of the middle column
    // is 32, as it belongs to reel 3. Reels 0 and 1 bring the first two, so the rest is awaited.
    EXPECT_EQ(run(R"(, "checkAll": true)"), "00111 0:00 1:10 3:32 4:41");
    EXPECT_EQ(run(R"(, "checkAll": true, "continuous": true)"), "00100 0:00 1:10");
    // Without reel 0 the second scatter is the one on reel 3, which leaves reel 4 as the one to be
    // awaited.
    EXPECT_EQ(run(R"(, "masks": [false, true, true])"), "00001 1:10 3:32 4:41") << "the first column takes no part";
}

TEST_F(DeckTasksTest, SymbolsCanCountOnPayLinesOnly) {
    // A line gives one row per column. The second goes through the top row twice, then the middle
    // one, then the bottom one twice.
    AddLists(ContentBlackboard::Get(), "lines", {{0, 0, 0, 0, 0}, {0, 0, 1, 2, 2}});
    const auto run = [&](const std::vector<std::string>& deck, const char* fields) {
        SetDeck(deck);
        return Expected(5, "UpdateExpectationSpotLine",
                        fmt::format(R"("column": 5, "row": 3, "payLine": {{"$": "lines"}}, "symbolMask": "Scatter1",
            "symbolCount": 3, "minimumSymbolCount": 2, "checkAll": true{})",
                                    fields));
    };
    EXPECT_EQ(run({"S..", "S..", "S..", "..S", "..."}, ""), "00111 0:00 1:10 2:20 3:32")
        << "cells of both lines count once";
    // The scatters lie on the second line in columns 0, 2 and 3. Two are there after reel 2, so
    // reels 3 and 4 are awaited; with "continuous" the gap on reel 1 ends the line.
    EXPECT_EQ(run({"S..", "...", ".S.", "..S", "..."}, ""), "00011 0:00 2:21 3:32") << "no line has three at first";
    EXPECT_EQ(run({"S..", "...", ".S.", "..S", "..."}, R"(, "continuous": true)"), "00000 0:00");
    // Read from right to left, the second line has the rows 2, 2, 1, 0, 0, and the three scatters
    // lie on that.
    EXPECT_EQ(run({"..S", "..S", ".S.", "...", "..."}, R"(, "bidirectional": true)"), "00111 0:02 1:12 2:21");
    EXPECT_EQ(run({"S..", "S..", "...", "...", "..."}, R"(, "ignoreStopEffect": true, "ignoreExpectation": true)"),
              "00000");
    EXPECT_EQ(
        run({"S..", "S..", "...", "...", "..."}, R"(, "checkAll": false, "masks": [true, true, false, false, true])"),
        "00001 0:00 1:10");

    const auto runAdjacent = [&](const std::vector<std::string>& deck) {
        SetDeck(deck);
        return Expected(5, "UpdateExpectationSpotAdjacentLine", R"("column": 5, "payLines": {"$": "lines"},
            "symbolMask": "Scatter1", "symbolCount": 3, "minimumSymbolCount": 2, "checkAll": true)");
    };
    EXPECT_EQ(runAdjacent({"S..", "S..", "...", "S..", "..."}), "00100 0:00 1:10")
        << "the fourth begins anew, too late";
    // The run may start on any reel: the ones on reels 2 and 3 make two, so the last reel is
    // awaited.
    EXPECT_EQ(runAdjacent({"...", "...", "S..", "S..", "S.."}), "00001 2:20 3:30 4:40");
}

TEST_F(DeckTasksTest, SymbolsCanCountInStacksOnly) {
    const auto run = [&](const std::vector<std::string>& deck, const char* fields) {
        SetDeck(deck);
        // Replaces the masks that SetDeck has given, so that digits above 0 can stack and 0 is a
        // gap. It has to come after SetDeck and before the task runs.
        for (const SymbolList& column : slot.deck->deck)
            for (const auto& symbol : column)
                symbol->mask = symbol->symbol > 0 ? SymbolAttribute::Wild : SymbolAttribute();
        std::string text = Expected(3, "UpdateExpectationStack",
                                    fmt::format(R"("column": 3, "row": 4, "saveAs": {{"$": "result"}},
            "symbolMask": "Wild", "checkAll": true, "stackingCount": 2{})",
                                                fields));
        // The saved cells are the bottom cells of the stacks: 02 for rows 0 to 2 of the first
        // column.
        for (const Cell& cell : Result<List<Cell>>()) text += fmt::format(" {}{}", cell.column, cell.row);
        return text;
    };
    EXPECT_EQ(run({"1110", "1122", "1012"}, ""), "011 0:00,01,02 1:10,11 02 11") << "what ends a stack begins none";
    // Different symbols may now share a stack, so 1122 is a single stack of four that ends in 13,
    // and the 12 in the last column becomes one that ends in 23.
    EXPECT_EQ(run({"1110", "1122", "1012"}, R"(, "allowCombination": true)"),
              "011 0:00,01,02 1:10,11,12,13 2:22,23 02 13 23");
    // An effect is set on the bottom cell of a stack instead of on its whole length.
    EXPECT_EQ(run({"1110", "1101", "0011"}, R"(, "needAllSpots": false)"), "011 0:02 1:11 2:23 02 11 23");
    // The middle column has no two equal symbols in a row. It is still awaited after the first
    // stack, but the count ends with it.
    EXPECT_EQ(run({"1110", "1010", "0011"}, R"(, "continuous": true)"), "010 0:00,01,02 02");

    const auto runFull = [&](const std::vector<std::string>& deck, const char* fields) {
        SetDeck(deck);
        return Expected(
            5, "UpdateExpectationFullStackReel",
            fmt::format(R"("column": 5, "row": 2, "minFullStackedReelCount": 3, "symbolMask": "Scatter1"{})", fields));
    };
    // A reel counts when both rows are scatters, so the S. on reel 3 gets no effect. Two full
    // reels of the needed three make the others awaited.
    EXPECT_EQ(runFull({"SS", "SS", "..", "S.", ".."}, ""), "00111 0:00,01 1:10,11");
    EXPECT_EQ(runFull({"SS", "..", "S.", "..", "SS"}, ""), "00000 0:00,01") << "the last one can't complete them";
    // The empty reel 1 breaks the run, and the three full reels after it no longer count.
    EXPECT_EQ(runFull({"SS", "..", "SS", "SS", "SS"}, R"(, "continuous": true)"), "00000 0:00,01");
    EXPECT_EQ(runFull({"SS", "..", "SS", "..", "SS"},
                      R"(, "checkSpecificReels": true, "masks": [true, false, true, false, true])"),
              "00001 0:00,01 2:20,21 4:40,41");
}

TEST_F(DeckTasksTest, FlagsCanBeSetFromAList) {
    Run("InitExpectation", R"("column": 5)");
    const auto set = [&](const char* fields) {
        Run("SetExpectationValueAtList", fields);
        return *slot.expectation.expectations;
    };
    // Both ends belong to the range: 0 to 4 sets five flags. The calls build on each other, as the
    // expectation is reset once at the start.
    EXPECT_EQ(set(R"("begin": 0, "end": 4, "isExpectation": true)"), std::vector<bool>(5, true));
    // Without isExpectation the flags in the range are cleared, and those outside keep their
    // value.
    EXPECT_EQ(set(R"("begin": 1, "end": 3)"), (std::vector<bool>{true, false, false, false, true}));
    // The masks are read by the reel's own number and not from the start of the range: reel 2
    // takes the third entry, reels 3 and 4 the last two.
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
    // The visible rows are counted from the bottom. With 3 of 4 visible the top row is out of
    // play, with 2 of 4 the upper two.
    EXPECT_EQ(rejected, "....x...xx..");

    const auto cell = [](const char* more) { return fmt::format(R"("cell": {{"column": 0, "row": 0}}{})", more); };
    // The layer now shows 7 in this cell, and the symbol of the deck below it goes out of play so
    // that the two are not both seen.
    Run("SetDeckMask", cell(R"(, "symbolIndex": 7, "Operation": "Or", "attribute": "Overlay")"));
    EXPECT_EQ(slot.deck->GetSymbol(0, 0)->symbol, 7);
    EXPECT_TRUE(SymbolMask::HasReject(*slot.deck->GetDeckSymbol(0, 0)));
    // Copies the deck's symbol up into the layer. The cell keeps its Overlay and gains the
    // Scatter1 of the deck, but not the reject mark set a moment ago.
    Run("ProjectionSymbolMask", cell(""));
    EXPECT_EQ(slot.deck->GetSymbol(0, 0)->symbol, 1);
    EXPECT_EQ(slot.deck->GetSymbol(0, 0)->mask, Overlay | Scatter1);
    Run("SetDeckMaskSubSymbol", cell(R"(, "subSymbolIndex": 5)"));
    EXPECT_EQ(slot.deck->GetSymbol(0, 0)->subSymbol->symbol, 5);
    Run("SetDeckMask", cell(R"(, "symbolIndex": 7, "Operation": "Set", "attribute": 16385)"));
    // The other direction: the layer's 7 goes down into the deck, where Wild alone is left of the
    // attributes.
    Run("ProjectionDeckMask", cell(""));
    EXPECT_EQ(slot.deck->GetDeckSymbol(0, 0)->symbol, 7);
    EXPECT_EQ(slot.deck->GetDeckSymbol(0, 0)->mask, Wild);

    Run("ClearSpotDeckMask", R"("column": 5, "reelCount": 12)");
    std::vector<size_t> rows;
    for (const SymbolList& column : slot.deck->mask) rows.push_back(column.size());
    // Twelve reels on five columns are 2 * 5 + 2, so the first two columns have three rows and the
    // others two. Without the number of columns there is nothing to spread them over, and the task
    // fails.
    EXPECT_EQ(rows, (std::vector<size_t>{3, 3, 2, 2, 2}));
    Run("ClearSpotDeckMask", R"("reelCount": 12)", Status::Failure);
}

TEST_F(DeckTasksTest, StripsChangeTheAttributesOfAllTheirSymbols) {
    using enum SymbolAttribute;
    // The null pointer passed in just names the type T and is never read. Each call builds its own
    // strip with its own symbols, so a change to one kind of strips can't show up in the other.
    const auto add = [&]<class T>(T*) -> ReelStrip& {
        SceneObject& object = SceneObject::Create("Strips", &game);
        ReelStrip& strip = object.Add<ReelStrip>();
        for (const SymbolAttribute mask : {Wild, Scatter1}) strip.strip.push_back(Shared(SymbolInfo{.mask = mask}));
        ReelStrips& strips = object.Add<ReelStrips>([&](ReelStrips& strips) { strips.reelStrips = {&strip}; });
        // The strips sit at index 1 behind an empty entry, so the index in the tasks has to be
        // used to reach them.
        object.Add<T>([&](T& sets) { sets.stripsList = {nullptr, &strips}; });
        return strip;
    };
    const ReelStrip& strip = add(static_cast<GlobalReelStrips*>(nullptr));
    const ReelStrip& meta = add(static_cast<MetaSlotMachineGlobalReelStrips*>(nullptr));
    Run("SetReelStripMask", R"("reelStripsIndex": 1, "Operation": "Or", "attribute": "Bar")");
    EXPECT_EQ(strip.strip[0]->mask, Wild | Bar);
    EXPECT_EQ(strip.strip[1]->mask, Scatter1 | Bar);
    // And without an attribute clears the whole mask. It touches just the strips of the meta game;
    // the others keep the Bar from the step before.
    Run("SetMetaGameReelStripMask", R"("reelStripsIndex": 1, "Operation": "And")");
    EXPECT_EQ(int(meta.strip[1]->mask), 0);
    EXPECT_EQ(strip.strip[1]->mask, Scatter1 | Bar);
}
