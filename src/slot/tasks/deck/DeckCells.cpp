/*
 * Changes or reads the symbols of a slot's deck, after SlotTask has found the slot. Tasks for
 * single cells reach the symbol itself through SymbolAt, inserting works on the column as a whole,
 * and cascading prepares a copy of the deck that then replaces it. Row 0 is the top of a column,
 * so everything that goes up counts rows down. The link tasks join cells into one large symbol by
 * writing to the link of each, and UnlinkDeckSymbols resets those links over the whole deck.
 */
#include <fmt/format.h>

#include "core/graph/OperationUtils.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/tasks/SlotTask.h"

// Tasks that change the deck after the strips have filled it. What its mask says makes no difference to them.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class DeckCellTask : public SlotTask {
    OBJECT(DeckCellTask)

    Parameter<Cell> cell;

protected:
    // Gives the symbol in the deck and not a copy, so assigning to it changes the deck. The cell
    // has to lie within the deck.
    SymbolInfo& SymbolAt(Cell at) const { return *slot->deck->GetOriginalSymbol(at.column, at.row); }
};
DESCRIBE(DeckCellTask, SlotTask, FIELDS(cell))

class SetDeckSymbol : public DeckCellTask {
    OBJECT(SetDeckSymbol)

    Parameter<int> symbolIndex;
    BitwiseOperationMethod Operation{};
    SymbolAttribute attribute{};

    std::string info() const override {
        return fmt::format("Set Deck Symbol({0}, {1}, ({2}){3}))", cell.Text(), symbolIndex.Text(),
                           TypeOf<BitwiseOperationMethod>().Text(&Operation),
                           TypeOf<SymbolAttribute>().Text(&attribute));
    }

protected:
    void Update() override {
        SymbolInfo& symbol = SymbolAt(cell);
        symbol.symbol = symbolIndex;
        // The symbol number is simply replaced, but the mask starts from the one the cell had
        // before; Operation decides how much of that remains.
        symbol.mask = OperationUtils::Operate(symbol.mask, attribute, Operation);
    }
};
DESCRIBE(SetDeckSymbol, DeckCellTask, FIELDS(symbolIndex, Operation, attribute))

class SetDeckSubSymbol : public DeckCellTask {
    OBJECT(SetDeckSubSymbol)

    Parameter<int> subSymbolIndex;

    std::string info() const override {
        return fmt::format("Set Deck Sub Symbol({0}, {1})", cell.Text(), subSymbolIndex.Text());
    }

protected:
    // Puts a new object in place instead of writing to the old one, so this also works for a cell
    // that had no sub-symbol, and whoever shares the old one sees no change.
    void Update() override { SymbolAt(cell).subSymbol = Shared(SubSymbolInfo{subSymbolIndex}); }
};
DESCRIBE(SetDeckSubSymbol, DeckCellTask, FIELDS(subSymbolIndex))

class SetDeckMultiplier : public DeckCellTask {
    OBJECT(SetDeckMultiplier)

    Parameter<int> multiplier;
    BitwiseOperationMethod Operation{};

    std::string info() const override {
        return fmt::format("Set Deck Symbol Multiplier({0}, {1}, {2}))", cell.Text(), multiplier.Text(),
                           TypeOf<BitwiseOperationMethod>().Text(&Operation));
    }

protected:
    void Update() override {
        SymbolInfo& symbol = SymbolAt(cell);
        // Combined with the multiplier that the cell has, by the same kind of operation as a mask,
        // and not just set.
        symbol.multiplier = OperationUtils::Operate(symbol.multiplier, multiplier, Operation);
    }
};
DESCRIBE(SetDeckMultiplier, DeckCellTask, FIELDS(multiplier, Operation))

class GetDeckSymbolIndex : public DeckCellTask {
    OBJECT(GetDeckSymbolIndex)

    Parameter<int> saveAs;

protected:
    void Update() override { saveAs = SymbolAt(cell).symbol; }
};
DESCRIBE(GetDeckSymbolIndex, DeckCellTask, FIELDS(saveAs))

class GetDeckSubSymbolIndex : public DeckCellTask {
    OBJECT(GetDeckSubSymbolIndex)

    Parameter<int> saveAs;

    std::string info() const override { return fmt::format("Get Deck SubSymbol Index ({0}))", cell.Text()); }

protected:
    // Only for a cell that has a sub-symbol.
    void Update() override { saveAs = SymbolAt(cell).subSymbol->symbol; }
};
DESCRIBE(GetDeckSubSymbolIndex, DeckCellTask, FIELDS(saveAs))

// Pushes new symbols into a column above the cell. Those that were there move up, and the top ones leave the deck.
class InsertDeckSymbol : public DeckCellTask {
    OBJECT(InsertDeckSymbol)

    Parameter<int> symbolCount, symbolIndex;
    BitwiseOperationMethod Operation{};
    SymbolAttribute extraAttribute{};

    std::string info() const override {
        return fmt::format("Insert Deck Symbol({0}, {1}, ({2}){3}))", cell.Text(), symbolIndex.Text(),
                           TypeOf<BitwiseOperationMethod>().Text(&Operation),
                           TypeOf<SymbolAttribute>().Text(&extraAttribute));
    }

protected:
    void Update() override {
        const Cell at = cell;
        std::vector<Shared<SymbolInfo>>& column = *slot->deck->deck.at(at.column);
        // A row equal to the size is allowed and puts the symbols in below the lowest one. Beyond
        // that the iterator would leave the column.
        if (at.row < 0 || at.row > static_cast<int>(column.size())) throw std::out_of_range("no such row");
        for (int i = 0, count = symbolCount; i < count; ++i) {
            // Made anew in each round, since cells that shared one object would change together.
            const auto inserted = SlotUtils::CreateSymbolInfo(symbolIndex, slot->symbolMask);
            inserted->mask = OperationUtils::Operate(inserted->mask, extraAttribute, Operation);
            // Inserting first and then dropping the top keeps the length and leaves the cell's own
            // symbol where it is. In A B C D, X at row 2 gives A B X C D and then B X C D; a
            // second one, Y, gives X Y C D. At row 0 nothing lies above the cell, so each new
            // symbol is dropped at once and the column stays the same.
            column.insert(column.begin() + at.row, inserted);
            column.erase(column.begin());
        }
    }
};
DESCRIBE(InsertDeckSymbol, DeckCellTask, FIELDS(symbolCount, symbolIndex, Operation, extraAttribute))

// Takes symbols out of the deck. Those above fall down, and the strips go on at the top. Several cells of a column must
// come from the top downwards.
class CascadingDeckSymbols : public SlotTask {
    OBJECT(CascadingDeckSymbols)

    Parameter<List<Cell>> cells;

    std::string info() const override { return "Cascading Deck"; }

protected:
    void Update() override {
        const Shared<Deck> next = slot->deck->Clone();
        const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips();
        for (const auto [column, row] : cells.Get()) {
            // A handle to the column and not a copy of its symbols, so what is written through it
            // lands in the new deck.
            const SymbolList symbols = next->deck.at(column);
            // Goes upwards so that each symbol is copied before it is overwritten: taking row 2
            // out of A B C D leaves A A B D, and row 0 is then filled anew. Rows below the cell
            // don't move, which is why the cells of a column come from the top downwards: those
            // still to come keep their row numbers.
            for (int r = row; r > 0; --r) symbols.at(r) = symbols.at(r - 1);
            const BaseReelStrip& strip = *strips.GetReelStrip(column);
            int& stop = next->stripIndices.at(column);
            // The stop belongs to row 0, so the symbol that comes in from above is the one before
            // it on the strip. From stop 0 that is -1, which CalcIndex has to bring back onto the
            // strip.
            stop = strip.CalcIndex(stop - 1);
            // A clone, so that later changes to this cell don't reach the strip.
            symbols.at(0) = strip.GetSymbol(stop)->Clone();
        }
        // Replaced only after the last cell, so if something throws on the way the slot keeps the
        // deck it had.
        slot->deck = next;
    }
};
DESCRIBE(CascadingDeckSymbols, SlotTask, FIELDS(cells))

// Makes one large symbol of several cells. The given one is its lower left one, and its pivot.
class LinkStackingDeckSymbol : public DeckCellTask {
    OBJECT(LinkStackingDeckSymbol)

    Parameter<int> stackingCount;

protected:
    void Update() override {
        const Cell pivot = cell;
        // With a pivot in row 3 and a count of 3, rows 3, 2 and 1 get the offsets 0, 1 and 2. The
        // pivot's row must be at least the count less one. The link's column values stay as they
        // are.
        for (int up = 0, count = stackingCount; up < count; ++up) {
            SymbolLink& link = *SymbolAt({pivot.column, pivot.row - up}).link;
            link.rowCount = count;
            link.rowOffset = up;
        }
    }
};
DESCRIBE(LinkStackingDeckSymbol, DeckCellTask, FIELDS(stackingCount))

class LinkSuperStackingDeckSymbol : public DeckCellTask {
    OBJECT(LinkSuperStackingDeckSymbol)

    Parameter<int> stackingRowCount, stackingColCount;

protected:
    void Update() override {
        const Cell pivot = cell;
        const int columns = stackingColCount, rows = stackingRowCount;
        // The offsets lead from each cell back to the pivot: with 2 columns and 2 rows from column
        // 1, row 2, the cell at column 2, row 1 gets {2, -1, 2, 1}, so one column to the left and
        // one row down. Unlike the task above, this replaces the whole link.
        for (int right = 0; right < columns; ++right)
            for (int up = 0; up < rows; ++up)
                *SymbolAt({pivot.column + right, pivot.row - up}).link = {columns, -right, rows, up};
    }
};
DESCRIBE(LinkSuperStackingDeckSymbol, DeckCellTask, FIELDS(stackingRowCount, stackingColCount))

class UnlinkDeckSymbols : public SlotTask {
    OBJECT(UnlinkDeckSymbols)

protected:
    void Update() override {
        // Goes through all cells, because each cell of a large symbol has a link of its own;
        // resetting the pivot alone would leave the others pointing to it.
        for (const SymbolList& column : slot->deck->deck)
            for (const auto& symbol : column) symbol->link->Reset();
    }
};
DESCRIBE(UnlinkDeckSymbols, SlotTask)

}

}
