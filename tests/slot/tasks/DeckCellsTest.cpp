/*
 * Tasks that read or change single cells of the deck are run on small decks written as strings,
 * one string per column with the top row first. Beside plain edits this covers inserting and
 * cascading, linked stacks, mystery symbols, searches for symbols and the numbering of cells.
 * SetDeck lays out the symbols, a task runs with its fields as JSON, and the result is read from
 * the slot or from the key it was saved to. Several tests run more than one task on the same deck,
 * so the order of their steps matters.
 */
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/strips/ReelStrip.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/tasks/DeckWorld.h"

using namespace RedoDoror;
using enum SymbolAttribute;

namespace {

// The extra fields follow the cell directly and so have to begin with a comma. They are passed as
// an argument and not as part of the format, so their braces are not doubled.
std::string At(int column, int row, std::string_view more = "") {
    return fmt::format(R"("cell": {{"column": {}, "row": {}}}{})", column, row, more);
}

struct DeckCellsTest : DeckWorld {
    // The links of a column: how many rows it has and how far above the pivot it is.
    std::string Links(int column) const {
        std::string text;
        // Four digits per cell: columns, distance from the pivot's column, rows, distance from the
        // pivot's row. The column offset is negative to the right of the pivot, hence the minus.
        // For example, 2121 is a cell of a 2 by 2 block, one column right of its pivot and one row
        // above it.
        for (const auto& symbol : slot.deck->deck.at(column))
            text += fmt::format("{}{}{}{} ", symbol->link->columnCount, -symbol->link->columnOffset,
                                symbol->link->rowCount, symbol->link->rowOffset);
        return text;
    }
};

}

TEST_F(DeckCellsTest, ACellCanBeEdited) {
    SetDeck({"123", "456"});
    // The edits have to change this very object, since the mask and the multiplier are read
    // through the reference after four tasks have run.
    const SymbolInfo& symbol = *slot.deck->deck[1][2];
    Run("SetDeckSymbol", At(1, 2, R"(, "symbolIndex": 8, "Operation": "Set", "attribute": "Bar")"));
    // Both edits replace the symbol, but Or keeps the Bar that Set has put there. The multiplier
    // starts at 1, so adding 4 makes 5.
    Run("SetDeckSymbol", At(1, 2, R"(, "symbolIndex": 9, "Operation": "Or", "attribute": "Wild")"));
    Run("SetDeckMultiplier", At(1, 2, R"(, "multiplier": 4, "Operation": "Add")"));
    Run("SetDeckSubSymbol", At(1, 2, R"(, "subSymbolIndex": 7)"));
    EXPECT_EQ(Column(1), "459");
    EXPECT_EQ(symbol.mask, Bar | Wild);
    EXPECT_EQ(symbol.multiplier, 5);
    Run("GetDeckSymbolIndex", At(1, 2, R"(, "saveAs": {"$": "symbol"})"));
    Run("GetDeckSubSymbolIndex", At(1, 2, R"(, "saveAs": {"$": "subSymbol"})"));
    EXPECT_EQ(Result<int>("symbol"), 9);
    EXPECT_EQ(Result<int>("subSymbol"), 7);
    // The cell exists but has no sub symbol, which is a failure and not an index of 0.
    Run("GetDeckSubSymbolIndex", At(0, 0, R"(, "saveAs": {"$": "subSymbol"})"), Status::Failure);
    Run("SetDeckSymbol", At(2, 0), Status::Failure);
}

TEST_F(DeckCellsTest, NewSymbolsPushTheOthersUp) {
    // The table gives the attribute of a symbol by its index and needs ten entries, as symbol 9 is
    // inserted. Its Bar is then joined with the extra Wild.
    slot.symbolMask.mask = List<SymbolAttribute>(std::vector(10, Bar));
    const auto inserted = [&](int row, int count) {
        SetDeck({"1234"});
        Run("InsertDeckSymbol", At(0, row,
                                   fmt::format(R"(, "symbolCount": {}, "symbolIndex": 9, "Operation": "Or",
            "extraAttribute": "Wild")",
                                               count)));
        return Column(0);
    };
    // The new symbol goes in above row 2 and what was there moves up: 1 leaves at the top, 2 takes
    // its place and 9 stands in row 1, while 3 and 4 stay. At row 0 there is nothing above, so the
    // deck is unchanged. Row 4, just past the end, is allowed and fills from the bottom; row 5
    // fails.
    EXPECT_EQ(inserted(2, 1), "2934");
    EXPECT_EQ(slot.deck->deck[0][1]->mask, Bar | Wild);
    EXPECT_EQ(inserted(0, 1), "1234");
    EXPECT_EQ(inserted(4, 2), "3499");
    Run("InsertDeckSymbol", At(0, 5, R"(, "symbolCount": 1)"), Status::Failure);
}

TEST_F(DeckCellsTest, WonSymbolsFallOutAndTheStripsGoOn) {
    ReelStrip& strip = game.Add<ReelStrip>();
    // Symbol and position on the strip are equal, so the digits in the deck tell where a new
    // symbol was taken from.
    for (int i = 0; i < 10; ++i) strip.strip.push_back(Shared(SymbolInfo{.symbol = i}));
    ReelStrips& strips = game.Add<ReelStrips>([&](ReelStrips& strips) { strips.reelStrips = {&strip, &strip}; });
    game.Add<GlobalReelStrips>([&](GlobalReelStrips& sets) { sets.stripsList = {&strips}; });
    SetDeck({"345", "111"});
    slot.deck->stripIndices = {3, 0};
    const Shared<Deck> before = slot.deck;
    // Column 0 loses 3 and 5. The 4 falls to the bottom and two symbols come from the strip ahead
    // of index 3, which are 1 and 2, so the index becomes 1. Column 1 loses one symbol, and its
    // index wraps from 0 to 9.
    Run("CascadingDeckSymbols",
        R"("cells": [{"column": 0, "row": 0}, {"column": 0, "row": 2}, {"column": 1, "row": 1}])");
    EXPECT_EQ(Column(0), "124");
    EXPECT_EQ(Column(1), "911");
    EXPECT_EQ(slot.deck->stripIndices[0], 1);
    EXPECT_EQ(slot.deck->stripIndices[1], 9);
    // The slot gets a new deck, so whoever still holds the old one goes on seeing the old state.
    EXPECT_NE(slot.deck, before);
    // Symbols taken from the strip must be copies, or an edit of the deck would change the strip
    // as well.
    EXPECT_NE(slot.deck->deck[0][0], strip.strip[1]) << "shared with the strip";
}

TEST_F(DeckCellsTest, SeveralCellsCanBeOneSymbol) {
    SetDeck({"1111", "1111", "1111"});
    // The given cell is the bottom of the stack, which reaches up over rows 1 to 3. The row offset
    // counts upwards from it: 2, 1, 0.
    Run("LinkStackingDeckSymbol", At(0, 3, R"(, "stackingCount": 3)"));
    EXPECT_EQ(Links(0), "1010 1032 1031 1030 ");
    // Here the pivot is the bottom left cell: the block covers rows 1 and 2 of columns 1 and 2.
    Run("LinkSuperStackingDeckSymbol", At(1, 2, R"(, "stackingColCount": 2, "stackingRowCount": 2)"));
    EXPECT_EQ(Links(1), "1010 2021 2020 1010 ");
    EXPECT_EQ(Links(2), "1010 2121 2120 1010 ");
    Run("UnlinkDeckSymbols");
    for (int column = 0; column < 3; ++column) EXPECT_EQ(Links(column), "1010 1010 1010 1010 ");
}

TEST_F(DeckCellsTest, TheServerPicksWhatMysteriesBecome) {
    slot.symbolMask.mask = {Wild, Bar, Seven};
    Blackboard* const spin = BlackboardUtils::GetOrCreateBlackboard(ContentBlackboard::Get(), "spin");
    // Stores the values and returns the rest of the JSON field, from the colon on. As it is called
    // within the argument of Run, the values are in place before the task starts.
    const auto set = [&](const char* name, Dictionary<int, int> values) {
        BlackboardUtils::SetOrCreateValue(spin, name, values);
        return fmt::format(R"(: "./spin/{}")", name);
    };
    const auto shown = [&](int reel, int mystery) {
        const auto symbol = slot.mysterySymbolTable.GetSymbol(reel, {.symbol = mystery});
        return fmt::format("{} {} x{}", symbol->symbol, int(symbol->mask), symbol->multiplier);
    };
    Run("CreateMysterySymbolTable", R"("reelCount": 3)");
    Run("UpdateMysterySymbolTable", R"("reelCount": 3)");
    Run("UpdateMysterySymbolTable", R"("reelCount": 3, "mysterySymbolPath")" + set("first", {{12, 2}, {13, 0}}));
    Run("UpdateMysterySymbolMultipliers", R"("mysterySymbolMultiplierPath")" + set("multipliers", {{12, 5}, {14, 5}}));
    // The updates add up: symbol 12 changes from 2 to 1 but keeps its multiplier of 5, and 13
    // stays 0 although the second dictionary does not name it. The mask is looked up by the new
    // symbol, so 1 brings Bar, which prints as 2.
    Run("UpdateMysterySymbolTable", R"("mysterySymbolPath")" + set("second", {{12, 1}}));
    EXPECT_EQ(shown(2, 12), "1 2 x5");
    EXPECT_EQ(shown(2, 13), "0 1 x1");
    EXPECT_EQ(shown(2, 14), "14 0 x1") << "a multiplier alone makes no mystery";

    for (const int symbol : {1, 2}) {
        Blackboard* const reel = BlackboardUtils::CreateBlackboard("reel");
        BlackboardUtils::SetOrCreateValue(reel, "value", Dictionary<int, int>{{12, symbol}});
        BlackboardUtils::AddToBlackboardList(spin, "reels", reel);
    }
    // Creating the table again drops the multiplier, so x1 is expected now. With a table per reel,
    // the same mystery 12 becomes 1 on the first reel and 2 on the second.
    Run("CreateMysterySymbolTable", R"("reelCount": 2, "useSingleMysteryTable": false)");
    Run("UpdateMysterySymbolTableAtReel", R"("reelCount": 2, "mysterySymbolPath": "./spin/reels")");
    EXPECT_EQ(shown(0, 12), "1 2 x1");
    EXPECT_EQ(shown(1, 12), "2 4 x1");
}

TEST_F(DeckCellsTest, StacksOfTheStripsCanBeCut) {
    SymbolRefLinkTable& table = slot.symbolRefLinkTable;
    Run("CreateSymbolRefLinkTable", R"("linkTableCount": 1)");
    table.CreateSymbolRefLink(6);
    const auto cut = [&](int rows) {
        Run("UpdateSymbolRefLink", fmt::format(R"("linkTableIndex": 1, "linkCount": {})", rows));
        std::string text;
        for (const auto& link : table.linkTable[1]) text += fmt::format("{}{} ", link->rowCount, link->rowOffset);
        return text;
    };
    // Six links cut into stacks of three: the offset counts 0, 1, 2 from the start of a stack and
    // then begins again. A stack of no rows is refused.
    EXPECT_EQ(cut(3), "30 31 32 30 31 32 ");
    EXPECT_EQ(cut(1), "10 10 10 10 10 10 ");
    Run("UpdateSymbolRefLink", R"("linkTableIndex": 1, "linkCount": 0)", Status::Failure);
}

TEST_F(DeckCellsTest, ScattersAreFound) {
    SetDeck({".S.", "S.S", "...", "..S"});
    using enum SymbolAttribute;
    // Overlay is added to one scatter so that ignoreOverlay has a cell to leave out.
    slot.deck->deck[1][0]->mask = Scatter1 | Overlay;
    slot.deck->deck[3][2]->mask = Scatter1;
    const auto find = [&](const char* type, const char* fields = "") {
        Run(type,
            fmt::format(R"("column": 4, "row": 3, "symbolMask": "Scatter1", "saveAs": {{"$": "win"}}{})", fields));
        std::string text;
        for (const Cell& cell : Result<SymbolWin>("win").cells) text += fmt::format("{}{} ", cell.column, cell.row);
        return text;
    };
    EXPECT_EQ(find("FindScatterSymbol"), "01 10 12 32 ");
    EXPECT_EQ(find("FindScatterSymbol", R"(, "ignoreOverlay": true)"), "01 12 32 ");
    // Column 2 has no scatter, so the continuous search ends there and never gets to the one in
    // column 3.
    EXPECT_EQ(find("FindContinuousScatterSymbol"), "01 10 12 ");
    Run("FindScatterSymbolAtReel", R"("column": 1, "row": 2, "symbolMask": "Scatter1", "saveAs": {"$": "cells"})");
    EXPECT_EQ(Result<List<Cell>>("cells").size(), 1u);

    // The column is a count here: 2 covers columns 0 and 1, with three cells of symbol 1. Over
    // four columns there are four.
    Run("FindSymbol", R"("column": 2, "row": 3, "symbolIndex": 1, "saveAs": {"$": "win"})");
    Run("GetSymbolCellList", R"("symbolWin": {"$": "win"}, "saveAs": {"$": "cells"})");
    EXPECT_EQ(Result<List<Cell>>("cells").size(), 3u);
    EXPECT_EQ(Result<List<Cell>>("cells"), Result<SymbolWin>("win").cells);
    Run("GetSymbolCount", R"("column": 4, "row": 3, "symbolIndex": 1, "saveAs": {"$": "result"})");
    EXPECT_EQ(Result<int>(), 4);
}

TEST_F(DeckCellsTest, StacksCountWhereTheyWin) {
    SetDeck({"11222", "12345", "33111"});
    const auto find = [&] {
        Run("FindStackSymbols", R"("column": 3, "row": 5, "saveAsStackSymbols": {"$": "cells"},
            "saveAsStackSymbolCounts": {"$": "result"})");
        std::string text = ResultText() + ":";
        for (const Cell& cell : Result<List<Cell>>("cells")) text += fmt::format(" {}{}", cell.column, cell.row);
        return text;
    };
    EXPECT_EQ(find(), ":");
    // The hits touch the 11 and the 222 of the first column and the 111 of the last, each in one
    // cell. The whole stack counts, and its bottom cell is reported. The hit in the middle column
    // is on a single symbol, and the 33 is not hit, so neither is listed.
    slot.deck->UpdateHitMap(std::vector<Cell>{{0, 0}, {0, 4}, {1, 1}, {2, 2}});
    EXPECT_EQ(find(), "2 3 3: 01 04 24");
}

TEST_F(DeckCellsTest, CellsAreAlsoNumberedRowByRow) {
    SetDeck({"123", "456", "789", "000", "00s"});
    const auto index = [&](const char* fields) {
        Run("GetSymbolIndex", fmt::format(R"("column": 1, "row": 2, "saveAs": {{"$": "result"}}{})", fields));
        return Result<int>();
    };
    // The number runs along the rows of five columns: 7 = 1 * 5 + 2 is column 2, row 1, which
    // holds 8. The index goes before the column and row; those count when there is no index, and
    // then column 1, row 2 gives 6.
    EXPECT_EQ(index(R"(, "index": 7)"), 8);
    EXPECT_EQ(index(""), 1) << "the first cell";
    EXPECT_EQ(index(R"(, "index": {"$": ""})"), 6) << "no index";
    Run("GetSubSymbolIndex", At(4, 2, R"(, "saveAs": {"$": "result"})"));
    EXPECT_EQ(Result<int>(), 2);

    // With five columns, 3 is column 3 in row 0 and 11 is column 1 in row 2, so the way is two
    // columns back and two rows down.
    Run("GetFromToSymbolOffset", R"("current": 3, "next": 11, "column": {"$": "column"}, "row": {"$": "row"})");
    EXPECT_EQ(Result<int>("column"), -2);
    EXPECT_EQ(Result<int>("row"), 2);
    // The row has no output this time, so "row" still holds the 2 of the step before and not the 1
    // of the cell.
    Run("UnpackCell", At(3, 1, R"(, "column": {"$": "column"}, "row": {"$": ""})"));
    EXPECT_EQ(Result<int>("column"), 3);
    EXPECT_EQ(Result<int>("row"), 2);
}

TEST_F(DeckCellsTest, ReelsThatAreFullStay) {
    SetDeck({"...", "...", "SSS", "S.S", "SSS"});
    const auto orders = [&](const char* fields) {
        Run("CreateReelSpinOrders", fmt::format(R"("column": 5, "row": 3, "saveAs": {{"$": "result"}}{})", fields));
        return ResultText();
    };
    // Reels 2 and 4 are filled with scatters and drop out. Without direction the places are
    // mirrored: 0, 1 and 3 become 4, 3 and 1.
    EXPECT_EQ(orders(R"(, "symbolMask": ["Scatter1"])"), "0 1 3");
    EXPECT_EQ(orders(R"(, "symbolMask": ["Scatter1"], "direction": false)"), "1 3 4");
    // One mask per column, the last one serving the columns beyond the list. Reel 2 is full of
    // scatters, but Wild is asked for there, so it stays; reel 4 is measured by Scatter1 and drops
    // out.
    EXPECT_EQ(orders(R"(, "symbolMask": ["Wild", "Wild", "Wild", "Scatter1"])"), "0 1 2 3");
    Run("ClearReelSpinOrders", R"("column": 3, "saveAs": {"$": "result"})");
    EXPECT_EQ(ResultText(), "0 1 2");

    const auto sorted = [&](const char* fields) {
        Run("SortIndexListByAxis", fmt::format(R"("column": 5, "row": 3, "saveAs": {{"$": "result"}}{})", fields));
        return ResultText();
    };
    // Numbers that run along the rows are ordered column by column: 0, 5 and 10 are the first
    // column, then 1, 6 and 11.
    EXPECT_EQ(sorted(R"(, "indices": [0, 1, 5, 6, 10, 11])"), "0 5 10 1 6 11");
    // Now the numbers run down the three rows of a column, and the order is row by row: 0 and 3
    // share the top row.
    EXPECT_EQ(sorted(R"(, "indices": [0, 1, 2, 3, 4, 5], "fromAxis": "Row", "toAxis": "Column")"), "0 3 1 4 2 5");
    EXPECT_EQ(sorted(R"(, "indices": [4, 9, 2], "toAxis": "Column", "order": "Descending")"), "9 4 2");
}
