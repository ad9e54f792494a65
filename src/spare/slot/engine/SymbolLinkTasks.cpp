/*
 * Writes the links that tie the cells of a block to its pivot. Run walks over the columns and rows
 * of the block, LinkAt turns each pair of steps into a cell and returns the link of its symbol by
 * reference, and Run fills in the size of the block and the way back. Subclasses replace single
 * steps of this: Find chooses between the symbol and its overlay, and IsOnMachine leaves cells
 * out.
 */
#include "slot/engine/tasks/CellTask.h"

// Tasks that make one large symbol of several cells. The given cell is its lower left one, and its pivot.
namespace RedoDoror::Tasks::Actions::Contents {

namespace {

class LinkTask : public CellTask {
    OBJECT(LinkTask)

protected:
    LinkTask() = default;

    // The link of the cell that many columns to the right and rows upwards.
    SymbolLink& LinkAt(const BaseSlotMachine& machine, int right, int up) const {
        // Row numbers grow downwards, so going up subtracts. From a pivot at column 1, row 2, one
        // to the right and two up is column 2, row 0. A symbol has to be there.
        const Cell pivot = cell;
        return *Find(machine, {pivot.column + right, pivot.row - up})->symbolInfo->link;
    }
    virtual Ref<BaseSymbol> Find(const BaseSlotMachine& machine, Cell at) const {
        return machine.GetSymbol(at.column, at.row);
    }
    static Ref<BaseSymbol> FindOverlay(const BaseSlotMachine& machine, Cell at) {
        return machine.GetOverlaySymbol(at.GetHashCode());
    }
};
DESCRIBE(LinkTask, CellTask)

class LinkStackingSlotSymbol : public LinkTask {
    OBJECT(LinkStackingSlotSymbol)

    Parameter<int> stackingCount;

protected:
    void Run(BaseSlotMachine& machine) override {
        // With a count of 3 and the pivot in row 2, the rows 2, 1 and 0 get the offsets 0, 1 and
        // 2. The column part of the link stays as it was.
        for (int up = 0; up < stackingCount; ++up) {
            SymbolLink& link = LinkAt(machine, 0, up);
            link.rowCount = stackingCount;
            link.rowOffset = up;
        }
    }
};
DESCRIBE(LinkStackingSlotSymbol, LinkTask, FIELDS(stackingCount))

class LinkStackingSlotOverlaySymbol : public LinkStackingSlotSymbol {
    OBJECT(LinkStackingSlotOverlaySymbol)

protected:
    Ref<BaseSymbol> Find(const BaseSlotMachine& machine, Cell at) const override { return FindOverlay(machine, at); }
};
DESCRIBE(LinkStackingSlotOverlaySymbol, LinkStackingSlotSymbol)

class LinkSuperStackingSlotSymbol : public LinkTask {
    OBJECT(LinkSuperStackingSlotSymbol)

    Parameter<int> stackingRowCount, stackingColCount;

protected:
    // Is asked before LinkAt, so no symbol is looked up at a cell that is refused.
    virtual bool IsOnMachine(const BaseSlotMachine&, Cell) const { return true; }

    void Run(BaseSlotMachine& machine) override {
        const Cell pivot = cell;
        // In a block of 2 columns and 3 rows, the cell one to the right and two up gets {2, -1, 3,
        // 2}: one column back and two rows down lead to the pivot.
        for (int right = 0; right < stackingColCount; ++right)
            for (int up = 0; up < stackingRowCount; ++up)
                if (IsOnMachine(machine, {pivot.column + right, pivot.row - up}))
                    LinkAt(machine, right, up) = {stackingColCount, -right, stackingRowCount, up};
    }
};
DESCRIBE(LinkSuperStackingSlotSymbol, LinkTask, FIELDS(stackingRowCount, stackingColCount))

class LinkSuperStackingSlotOverlaySymbol : public LinkSuperStackingSlotSymbol {
    OBJECT(LinkSuperStackingSlotOverlaySymbol)

protected:
    Ref<BaseSymbol> Find(const BaseSlotMachine& machine, Cell at) const override { return FindOverlay(machine, at); }
};
DESCRIBE(LinkSuperStackingSlotOverlaySymbol, LinkSuperStackingSlotSymbol)

// Leaves out what would be beside the machine or above the buffers of its reels.
class LinkSuperStackingSlotSymbolSafe : public LinkSuperStackingSlotSymbol {
    OBJECT(LinkSuperStackingSlotSymbolSafe)

protected:
    bool IsOnMachine(const BaseSlotMachine& machine, Cell at) const override {
        // The column is tested first because GetReel needs a valid one. With a topBuffer of 2, row
        // -2 still passes and row -3 does not. The steps only go right and up, so the other two
        // sides need no test.
        return at.column < machine.ColumnCount() && at.row >= -machine.GetReel(at.column).topBuffer;
    }
};
DESCRIBE(LinkSuperStackingSlotSymbolSafe, LinkSuperStackingSlotSymbol)

// Of columns that needn't be side by side. Each leads to the one before it.
class LinkColumnsSlotSymbol : public LinkTask {
    OBJECT(LinkColumnsSlotSymbol)

    Parameter<int> stackingRowCount, stackingColCount;
    // Columns of the machine, not distances from the pivot.
    Parameter<List<int>> linkedColumns;

protected:
    void Run(BaseSlotMachine& machine) override {
        const List<int> columns = linkedColumns;
        const int first = cell.Get().column;
        // LinkAt adds the pivot's column again, so the cell lies in columns[i] itself. For the
        // columns 0, 2 and 3 the offsets are 0, -2 and -1, so the way back from column 3 takes two
        // steps. The column count comes from stackingColCount, not from the length of the list.
        for (size_t i = 0; i < columns.size(); ++i)
            for (int up = 0; up < stackingRowCount; ++up)
                LinkAt(machine, columns[i] - first, up) = {stackingColCount, i == 0 ? 0 : columns[i - 1] - columns[i],
                                                           stackingRowCount, up};
    }
};
DESCRIBE(LinkColumnsSlotSymbol, LinkTask, FIELDS(stackingRowCount, stackingColCount, linkedColumns))

}

}
