/*
 * Works out from the filled deck which reels are awaited and which cells land with an effect. One
 * family derives from ExpectationOfSymbols: its virtual methods list the reels, recognise a symbol
 * and set the counting rules, and Update passes these to AwaitSymbols. The other tasks count
 * nothing and append matching cells to expectationSpots directly. Both read the deck, so it has to
 * be filled first, and the lists they index must already be large enough.
 */
#include <fmt/format.h>

#include "slot/engine/reels/Suspense.h"
#include "slot/tasks/OnMetaSlot.h"
#include "slot/tasks/expectations/ExpectationTask.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Follows symbols that count anywhere, such as scatters, from reel to reel.
class ExpectationOfSymbols : public ExpectationTask {
    OBJECT(ExpectationOfSymbols)

    Parameter<int> column, row;
    Parameter<List<int>> visibleCounts;  // the most that a reel can add
    Parameter<int> symbolCount, minimumSymbolCount;
    Parameter<bool> continuous, ignoreExpectation;

protected:
    using Reel = AwaitedSymbols::Reel;
    // Those that take part, in their order.
    virtual std::vector<Reel> GetReels() const = 0;
    virtual bool IsTarget(const SymbolInfo& symbol) const = 0;
    // Looked up by the index of the reel, not by its position among those that take part, so
    // leaving out a reel does not shift the counts.
    virtual int MostOf(int reel) const { return visibleCounts.Get().at(reel); }
    virtual bool CountsEach() const { return true; }
    virtual bool HasEffects() const { return true; }
    // Whether a reel without a symbol ends it.
    virtual bool EndsWithout() const { return continuous; }

    // The parameter goes unused because AwaitSymbols receives the whole slot.
    void Update(Expectation&) override {
        std::vector<Reel> reels = GetReels();
        // Filled in here for each reel, so a GetReels override need not set it.
        for (Reel& reel : reels) reel.most = MostOf(reel.index);
        AwaitSymbols(*slot, {.reels = std::move(reels),
                             .isAwaited = [this](const SymbolInfo& symbol) { return IsTarget(symbol); },
                             .needed = symbolCount,
                             .fewest = minimumSymbolCount,
                             .isQuiet = ignoreExpectation,
                             .hasEffects = HasEffects(),
                             .countsEach = CountsEach(),
                             .endsWithout = EndsWithout()});
    }
};
DESCRIBE(ExpectationOfSymbols, ExpectationTask,
         FIELDS(column, row, visibleCounts, symbolCount, minimumSymbolCount, continuous, ignoreExpectation))

class ExpectationOfColumns : public ExpectationOfSymbols {
    OBJECT(ExpectationOfColumns)

    bool multipleSpot = true;  // several in one column count
    bool checkAll = false;     // else masks tells which columns take part
    List<bool> masks;

protected:
    // The masks are not read when checkAll is on and may then be empty. What the number means
    // depends on the caller: a column, or a spot where each cell is a reel.
    bool TakesPart(int reel) const { return checkAll || masks.at(reel); }
    // When several symbols in a column count as one, a column can add no more than 1, even if its
    // entry in visibleCounts is 3.
    int MostOf(int reel) const override { return multipleSpot ? ExpectationOfSymbols::MostOf(reel) : 1; }
    bool CountsEach() const override { return multipleSpot; }

    std::vector<Reel> GetReels() const override {
        std::vector<Reel> reels;
        // Each reel begins at the top cell of its column and spans row cells. With 5 columns and
        // masks set for 0, 2 and 4, the result is those three reels from left to right.
        for (int c = 0; c < column; ++c)
            if (TakesPart(c)) reels.push_back({c, {c, 0}, row});
        return reels;
    }
};
DESCRIBE(ExpectationOfColumns, ExpectationOfSymbols, FIELDS(multipleSpot, checkAll, masks))

class UpdateExpectationSpot : public ExpectationOfColumns {
    OBJECT(UpdateExpectationSpot)

    SymbolAttribute symbolMask{};

    std::string info() const override { return Info("UpdateExpectationSpot({0}, {1})"); }

protected:
    // The format text is checked at compile time against two strings, the attribute and the symbol
    // count, so a derived task just passes its own title with the placeholders.
    std::string Info(fmt::format_string<std::string, std::string> text) const {
        return fmt::format(text, TypeOf<SymbolAttribute>().Text(&symbolMask), symbolCount.Text());
    }
    bool IsTarget(const SymbolInfo& symbol) const override { return SymbolMask::HasAttribute(symbol, symbolMask); }
};
DESCRIBE(UpdateExpectationSpot, ExpectationOfColumns, FIELDS(symbolMask))

class UpdateMetaGameSlotMachineExpectationSpot : public OnMetaSlot<UpdateExpectationSpot> {
    OBJECT(UpdateMetaGameSlotMachineExpectationSpot)

    std::string info() const override { return Info("UpdateMetaGameSlotMachineExpectationSpot({0}, {1})"); }
};
DESCRIBE(UpdateMetaGameSlotMachineExpectationSpot, UpdateExpectationSpot)

class UpdateExpectationSpotBySubSymbol : public ExpectationOfColumns {
    OBJECT(UpdateExpectationSpotBySubSymbol)

    int subSymbolIndex = 0;

    std::string info() const override { return fmt::format("UpdateExpectationSpot(SubSymbol, {})", subSymbolIndex); }

protected:
    bool IsTarget(const SymbolInfo& symbol) const override {
        // The test for a sub symbol has to come before its number is read, as a symbol may have
        // none; such a symbol does not count.
        return !SymbolMask::HasReject(symbol) && symbol.subSymbol && symbol.subSymbol->symbol == subSymbolIndex;
    }
    // Holds whatever multipleSpot says.
    bool CountsEach() const override { return true; }
};
DESCRIBE(UpdateExpectationSpotBySubSymbol, ExpectationOfColumns, FIELDS(subSymbolIndex))

// A reel for each cell.
class UpdateExpectationSpotReel : public UpdateExpectationSpot {
    OBJECT(UpdateExpectationSpotReel)

    Parameter<int> reelCount;
    bool ignoreStop = false;  // no reel counts

    std::string info() const override { return Info("UpdateExpectationSpotReel({0}, {1})"); }

protected:
    std::vector<Reel> GetReels() const override {
        std::vector<Reel> reels;
        // Spots run row by row: with 5 columns, spot 7 is column 2, row 1. The masks and
        // visibleCounts are therefore read by spot here, not by column.
        for (int spot = 0; spot < reelCount; ++spot)
            if (TakesPart(spot)) reels.push_back({spot, CellOfSpot(spot, column)});
        return reels;
    }
    bool IsTarget(const SymbolInfo& symbol) const override {
        // With ignoreStop on, no symbol matches, though the reels are still listed and passed on.
        return !ignoreStop && UpdateExpectationSpot::IsTarget(symbol);
    }
    // Here the content means the opposite by it.
    bool EndsWithout() const override { return !continuous; }
};
DESCRIBE(UpdateExpectationSpotReel, UpdateExpectationSpot, FIELDS(reelCount, ignoreStop))

// The same for reels that stop in an order of their own.
class UpdateExpectationSpotReelCustomOrder : public ExpectationOfSymbols {
    OBJECT(UpdateExpectationSpotReelCustomOrder)

    Parameter<List<int>> reelIndices;
    Parameter<bool> ignoreStopEffect;
    Parameter<List<bool>> ignoreCheckSpots;  // may be none
    SymbolAttribute symbolMask{};

    std::string info() const override {
        return fmt::format("UpdateExpectationCustomSpotReel({0}, {1})", TypeOf<SymbolAttribute>().Text(&symbolMask),
                           symbolCount.Text());
    }

protected:
    std::vector<Reel> GetReels() const override {
        const List<bool> ignored = ignoreCheckSpots;
        std::vector<Reel> reels;
        // The order of reelIndices is kept, while ignored is read by spot number: {4, 0, 2} with
        // spot 0 ignored gives reel 4, then reel 2. Without a list of ignored spots, each listed
        // reel takes part.
        for (const int spot : reelIndices.Get())
            if (ignored.IsNone() || !ignored.at(spot)) reels.push_back({spot, CellOfSpot(spot, column)});
        return reels;
    }
    bool IsTarget(const SymbolInfo& symbol) const override { return SymbolMask::HasAttribute(symbol, symbolMask); }
    bool HasEffects() const override { return !ignoreStopEffect; }
    // Reversed as in UpdateExpectationSpotReel: with continuous on, a reel without a symbol does
    // not end the run.
    bool EndsWithout() const override { return !continuous; }
};
DESCRIBE(UpdateExpectationSpotReelCustomOrder, ExpectationOfSymbols,
         FIELDS(reelIndices, ignoreStopEffect, ignoreCheckSpots, symbolMask))

// Some columns, or all, have a reel for each of their cells.
class UpdateExpectationSpotBySplitReel : public UpdateExpectationSpot {
    OBJECT(UpdateExpectationSpotBySplitReel)

    Parameter<int> splitColumn;  // all reels
    bool splitCheckAll = false;
    List<bool> splitMasks;  // by reel

    std::string info() const override { return Info("Update Expectation Spot By Split({0}, {1})"); }

protected:
    std::vector<Reel> GetReels() const override {
        std::vector<Reel> reels;
        // The top cell of the next reel. It moves on for reels that do not take part too, or those
        // after them would get wrong cells.
        Cell next;
        for (int reel = 0; reel < splitColumn; ++reel) {
            // A split reel shows one cell, an unsplit one its whole column. With 3 rows and
            // splitMasks {no, yes, yes, yes, no}, reel 0 is column 0, reels 1 to 3 are the cells
            // of column 1 from the top, and reel 4 is column 2. A split column thus needs its mark
            // on each of its reels.
            const int rows = splitCheckAll || splitMasks.at(reel) ? 1 : row.Get();
            // Asked by column, whereas splitMasks goes by reel, so a split column takes part or
            // stays out as a whole.
            if (TakesPart(next.column))
                reels.push_back({.index = reel, .first = next, .rows = rows, .spotColumn = reel});
            next.row += rows;
            // Once the rows of a column are used up, the next reel starts at the top of the
            // following column.
            if (next.row >= row) next = {next.column + 1, 0};
        }
        return reels;
    }
    bool CountsEach() const override { return true; }
};
DESCRIBE(UpdateExpectationSpotBySplitReel, UpdateExpectationSpot, FIELDS(splitColumn, splitCheckAll, splitMasks))

// Every symbol of a kind lands with an effect, whatever may still come.
class UpdateExpectationAllSpot : public ExpectationTask {
    OBJECT(UpdateExpectationAllSpot)

    Parameter<int> column, row;
    Parameter<List<int>> visibleCounts;  // kept in content, not needed
    SymbolAttribute symbolMask{};

    std::string info() const override {
        return fmt::format("UpdateExpectationAllSpot({0})", TypeOf<SymbolAttribute>().Text(&symbolMask));
    }

protected:
    void Update(Expectation& expectation) override {
        // Appends without looking for cells that are already there, so a second run in the same
        // spin lists them again. No reel is marked as awaited.
        for (int c = 0; c < column; ++c)
            for (int r = 0; r < row; ++r)
                if (SymbolMask::HasAttribute(SymbolAt(c, r), symbolMask))
                    expectation.expectationSpots.at(c).push_back({c, r});
    }
};
DESCRIBE(UpdateExpectationAllSpot, ExpectationTask, FIELDS(column, row, visibleCounts, symbolMask))

// The same for one symbol, with a reel for each cell.
class UpdateExpectationAllSpotReelByIndex : public ExpectationTask {
    OBJECT(UpdateExpectationAllSpotReelByIndex)

    Parameter<int> column, reelCount, symbolIndex;
    Parameter<int> row;                  // kept in content, not needed
    Parameter<List<int>> visibleCounts;  // the same

    std::string info() const override { return fmt::format("UpdateExpectationAllSpot({0})", symbolIndex.Text()); }

protected:
    void Update(Expectation& expectation) override {
        for (int spot = 0; spot < reelCount; ++spot) {
            const Cell cell = CellOfSpot(spot, column);
            // Compares the symbol number instead of attributes. The cell goes into the list of its
            // spot, since each spot is a reel, and not into that of its column.
            if (SymbolAt(cell.column, cell.row).symbol == symbolIndex)
                expectation.expectationSpots.at(spot).push_back(cell);
        }
    }
};
DESCRIBE(UpdateExpectationAllSpotReelByIndex, ExpectationTask,
         FIELDS(column, reelCount, symbolIndex, row, visibleCounts))

// Every symbol of a kind on some cells only.
class UpdateExpectationSpecialSpot : public ExpectationTask {
    OBJECT(UpdateExpectationSpecialSpot)

    Parameter<List<Cell>> specialSpots;
    SymbolAttribute symbolMask{};

    std::string info() const override {
        return fmt::format("UpdateExpectationSpecialSpot({0})", TypeOf<SymbolAttribute>().Text(&symbolMask));
    }

protected:
    void Update(Expectation& expectation) override {
        // Cells go into the list of their column in the order given, and a cell given twice is
        // added twice. Each must lie within the deck, because its symbol is read before anything
        // is decided.
        for (const Cell& cell : specialSpots.Get())
            if (SymbolMask::HasAttribute(SymbolAt(cell.column, cell.row), symbolMask))
                expectation.expectationSpots.at(cell.column).push_back(cell);
    }
};
DESCRIBE(UpdateExpectationSpecialSpot, ExpectationTask, FIELDS(specialSpots, symbolMask))

}

}
