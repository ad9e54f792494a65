/*
 * Checks the plain records of the slot engine: cells, wins, symbols, decks, links and grids, and
 * how they are packed, sorted, cloned and merged. Much of it is about sharing, that is, which
 * parts of a clone are its own and which changes reach everyone who holds a link. SlotDataTest
 * adds a small world with slot data, a strip of four symbols and published content. With it the
 * tests follow a symbol from the strip through mystery replacements to what is shown.
 */
#include <gtest/gtest.h>

#include "blackboard/BlackboardUtils.h"
#include "blackboard/ContentBlackboard.h"
#include "slot/engine/records/CellOrder.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/Grid.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/strips/ReelStrip.h"

using namespace RedoDoror;

TEST(RecordsTest, CellsPackAndSortByTheirMajorCoordinate) {
    // A cell is {column, row}. Column by column this is 2 * 3 + 1, row by row 1 * 5 + 2, and both
    // happen to be 7. The two orders part at 8, which is 2 * 3 + 2 or 1 * 5 + 3.
    EXPECT_EQ(Cell::Pack(5, 3, {2, 1}, MajorOrder::ColumnMajor), 7);
    EXPECT_EQ(Cell::Pack(5, 3, {2, 1}, MajorOrder::RowMajor), 7);
    EXPECT_EQ(Cell::UnPack(5, 3, 8, MajorOrder::ColumnMajor), (Cell{2, 2}));
    EXPECT_EQ(Cell::UnPack(5, 3, 8, MajorOrder::RowMajor), (Cell{3, 1}));
    // Without sizes, the major coordinate comes first: 4 is the row here and 1 the column.
    EXPECT_EQ(Cell::UnPack(4, 1, MajorOrder::RowMajor), (Cell{1, 4}));

    using enum MajorSortOrder;
    // Descending turns both coordinates around, not just the major one.
    const std::pair<MajorSortOrder, std::vector<Cell>> cases[] = {
        {ColumnMajorAscendingOrder, {{0, 1}, {0, 2}, {1, 0}}},
        {ColumnMajorDescendingOrder, {{1, 0}, {0, 2}, {0, 1}}},
        {RowMajorAscendingOrder, {{1, 0}, {0, 1}, {0, 2}}},
        {RowMajorDescendingOrder, {{0, 2}, {0, 1}, {1, 0}}},
    };
    for (const auto& [order, sorted] : cases) {
        std::vector<Cell> cells{{0, 2}, {1, 0}, {0, 1}};
        std::sort(cells.begin(), cells.end(), *MajorSortOrderCellComparer::Get(order));
        EXPECT_EQ(cells, sorted) << int(order);
    }
    // No order means no comparer, so callers have to check for null before they sort.
    EXPECT_EQ(MajorSortOrderCellComparer::Get(DoNothing), nullptr);
}

TEST(RecordsTest, WinsSortByCreditsLineAndDirection) {
    const auto win = [](int64_t credit, std::optional<int> line, int direction = 0) {
        return SymbolWin{.earnCredit = credit, .lineIndex = line, .direction = direction};
    };
    // Higher credits come first, then wins without a line, then lower lines, then direction 1
    // before -1. Comparing every pair both ways, and each win with itself, shows that the order is
    // consistent enough for sorting.
    const SymbolWin sorted[] = {win(500, std::nullopt), win(500, 1, 1), win(500, 1, -1), win(500, 3), win(200, 0)};
    for (int i = 0; i < 5; ++i)
        for (int j = 0; j < 5; ++j) EXPECT_EQ(sorted[i].CompareTo(sorted[j]), i < j ? -1 : i > j) << i << " " << j;
}

TEST(RecordsTest, ClonesOfSymbolsShareOnlyTheValuesOfTheirCustomData) {
    const Shared symbol(SymbolInfo{.symbol = 4, .subSymbol = Shared(SubSymbolInfo{2})});
    symbol->customData["coins"] = Value(List{1, 2});
    const auto clone = symbol->Clone();
    // Link, sub symbol and the table of custom data belong to the clone, so these changes must not
    // show in the original.
    clone->link->rowCount = 3;
    clone->subSymbol->symbol = 5;
    clone->customData["more"] = Value(1);
    EXPECT_EQ(symbol->link->rowCount, 1);
    EXPECT_EQ(symbol->subSymbol->symbol, 2);
    EXPECT_EQ(symbol->customData.size(), 1u);
    EXPECT_EQ(symbol->customData["coins"], clone->customData["coins"]);
    // Cloning a record without custom data does not create an empty table for it.
    EXPECT_TRUE(SymbolInfo().Clone()->customData.IsNone());
}

TEST(RecordsTest, TheDeckLooksThroughItsLayers) {
    using enum SymbolAttribute;
    const auto column = [](std::initializer_list<SymbolAttribute> masks) {
        SymbolList list;
        for (const auto mask : masks) list.push_back(Shared(SymbolInfo{.mask = mask}));
        return list;
    };
    // One column: strip index 7, three wilds below, the mask layer above them, and the hit map.
    const Shared deck(
        Deck{{7}, {column({Wild, Wild, Wild})}, {column({{}, Overlay, Reject})}, {{false, false, false}}});
    const auto& below = deck->deck[0];
    const auto& above = deck->mask[0];
    // Where the mask has no attributes, the symbol below counts. An overlay is what is shown, but
    // as a deck symbol its place gives Deck::reject. A rejecting mask hides the symbol below in
    // both views.
    const Shared<SymbolInfo> shown[] = {below[0], above[1], above[2]}, symbols[] = {below[0], Deck::reject, above[2]};
    for (int row = 0; row < 3; ++row) {
        EXPECT_EQ(deck->GetSymbol(0, row), shown[row]);
        EXPECT_EQ(deck->GetDeckSymbol(0, row), symbols[row]);
        EXPECT_EQ(deck->GetOriginalSymbol(0, row), below[row]);
    }
    // Reject wins over Wild when a record carries both.
    EXPECT_FALSE(SymbolMask::HasWild(SymbolInfo{.mask = Wild | Reject}));

    const auto clone = deck->Clone();
    // The star unwraps the list into the cells it holds; the cell is column 0, row 1.
    clone->UpdateHitMap(List<Cell>{{0, 1}}.operator*());
    clone->stripIndices[0] = 8;
    EXPECT_TRUE(clone->hitMap[0][1]);
    EXPECT_FALSE(deck->hitMap[0][1]);
    EXPECT_EQ(deck->stripIndices[0], 7);
    EXPECT_THROW(deck->GetSymbol(1, 0), std::out_of_range);
}

struct SlotDataTest : testing::Test {
    World world;
    SceneObject& game = SceneObject::Create("Game");
    SlotData& slot = game.Add<SlotData>([](SlotData& slot) {
        // Indexed by symbol: 0 is wild, 1 has no attributes.
        slot.symbolMask.mask = {SymbolAttribute::Wild, {}, SymbolAttribute::Bar, SymbolAttribute::Scatter1};
    });
    ReelStrip& strip = game.Add<ReelStrip>();

    SlotDataTest() {
        game.Add<ContentBlackboard>([&](auto& content) { content.blackboard = &game.Add<BlackboardHolder>(); });
        SceneObject& data = SceneObject::Create("Data", &game);
        data.Add<BlackboardHolder>();
        data.Add<ContentCustomData>([&](ContentCustomData& data) { data.slotDataList = {&slot}; });
        // Place i on the strip holds symbol i, so a test can read an index as a symbol.
        for (int i = 0; i < 4; ++i) strip.strip.push_back(SlotUtils::CreateSymbolInfo(i, slot.symbolMask));
    }
    int Shown(int reel, int index) { return SlotUtils::GetSymbol(0, reel, strip, index)->symbol; }
};

TEST_F(SlotDataTest, IsPublishedWithTheContent) {
    const auto data = BlackboardUtils::FindVariable<Ref<Blackboard>>("./customData");
    ASSERT_TRUE(data);
    EXPECT_EQ(*data, Blackboard::Of(*game.Find("Data")));
    // Or(true) stands in for a missing variable, so false proves that it exists and is not set
    // yet.
    EXPECT_FALSE(BlackboardUtils::FindVariable<bool>("./initializedContent").Or(true));
    EXPECT_EQ(ContentCustomData::GetSlotData(0), &slot);
    EXPECT_EQ(ContentCustomData::GetSlotData(1), nullptr);
}

TEST_F(SlotDataTest, MysterySymbolsShowWhatTheyTurnInto) {
    MysterySymbolTable& table = slot.mysterySymbolTable;
    EXPECT_EQ(Shown(0, 3), 3);
    // One entry for each of three reels; with false, a replacement applies to the reel it was set
    // for.
    table.Initialize(3, slot.symbolMask, false);
    table.SetSymbol(2, 3, 0, slot.symbolMask);
    table.SetSymbolMultiplier(2, 3, 5);
    table.SetSymbolMultiplier(2, 1, 5);
    EXPECT_EQ(Shown(0, 3), 3);
    const auto shown = SlotUtils::GetSymbol(0, 2, strip, 3);
    EXPECT_EQ(shown->symbol, 0);
    EXPECT_EQ(shown->multiplier, 5);
    // The attributes come from symbol 0 as well, not from the symbol that was replaced.
    EXPECT_TRUE(SymbolMask::HasWild(*shown));
    // The replacement is a record of its own; changing the strip's would show on the other reels
    // too.
    EXPECT_EQ(strip.strip[3]->symbol, 3);
    // With true, the single entry serves all reels, although the symbol is set through reel 2.
    table.Initialize(1, slot.symbolMask, true);
    table.SetSymbol(2, 3, 1, slot.symbolMask);
    for (int reel = 0; reel < 3; ++reel) EXPECT_EQ(Shown(reel, 3), 1);
}

TEST_F(SlotDataTest, StripsGiveSubSymbolsFromAfarAndNothingOutsideOfThem) {
    for (int i = 0; i < 4; ++i) strip.strip[i]->subSymbol = Shared(SubSymbolInfo{10 + i});
    strip.stripSubSymbolOffset = 3;
    // The offset wraps around the strip: (2 + 3) % 4 = 1, whose sub symbol is 10 + 1.
    EXPECT_EQ(SlotUtils::GetSymbol(0, 0, strip, 2)->subSymbol->symbol, 11);
    // Places just before and after the strip are not wrapped but give a rejecting symbol.
    for (const int outside : {-1, 4}) EXPECT_TRUE(SymbolMask::HasReject(*SlotUtils::GetSymbol(0, 0, strip, outside)));
}

TEST(RecordsTest, SharedLinksResizeAllWhoHoldThem) {
    SymbolRefLinkTable table;
    table.Initialize(2);
    table.InsertSymbolRefLink(1, 3);
    // The new entry is inserted at index 1 with three links, so the two entries become three.
    ASSERT_EQ(table.linkTable.size(), 3u);
    EXPECT_EQ(table.GetSymbolRefLinkCount(1), 3);
    const SymbolInfo symbol{.link = table.GetSymbolRefLink(1, 2)};
    EXPECT_EQ(symbol.link->rowOffset, 2);
    // The symbol holds this very link, not a copy, and sees its new size.
    table.linkTable[1][2]->rowCount = 4;
    EXPECT_EQ(symbol.link->rowCount, 4);
}

TEST(RecordsTest, GridsMergeToCoverBoth) {
    // The merged grid takes the smaller beginnings and the larger ends, and the expanded top row
    // of the first is kept.
    Grid grid{0, 0, 5, 3, 1};
    GridUtils::Merge(grid, {2, -1, 7, 3, 0});
    EXPECT_EQ(std::tie(grid.beginColumn, grid.beginRow, grid.endColumn, grid.endRow, grid.expandTopCount),
              std::make_tuple(0, -1, 7, 3, 1));
}
