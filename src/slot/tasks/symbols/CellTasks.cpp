/*
 * Small graph tasks that read one thing and store it in the variables that the graph gives them:
 * the symbol or sub-symbol in a cell, a reel, the cells of a win, or the parts of a cell. Those
 * built on SlotTask read the deck or the machine of their slot in Update; those built on
 * InstantTask do their work in Perform. Where a task takes a column, a row and an index,
 * GetPosition chooses between them.
 */
#include <fmt/format.h>

#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/tasks/CellTask.h"
#include "slot/tasks/symbols/Position.h"

// Tasks that tell what is in a cell of a slot, and where a cell is.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class GetSymbolIndex : public SlotTask {
    OBJECT(GetSymbolIndex)

    Parameter<int> column, row, index;
    Parameter<int> saveAs;

    std::string info() const override {
        return fmt::format("GetSymbolIndex({0},{1} or GetSymbolIndex({2}))", column.Text(), row.Text(), index.Text());
    }

protected:
    void Update() override {
        // The index decides, unless it is bound to a variable without a name; only then do column
        // and row count. With 5 columns, index 7 is column 2 of row 1.
        const Cell at = GetPosition(column, row, index, slot->column);
        saveAs = slot->deck->GetSymbol(at.column, at.row)->symbol;
    }
};
DESCRIBE(GetSymbolIndex, SlotTask, FIELDS(column, row, index, saveAs))

class GetSubSymbolIndex : public SlotTask {
    OBJECT(GetSubSymbolIndex)

    Parameter<Cell> cell;
    Parameter<int> saveAs;

    std::string info() const override { return fmt::format("Get SubSymbol Index ({0}))", cell.Text()); }

protected:
    void Update() override {
        const Cell at = cell;
        // The symbol in the cell must have a sub-symbol.
        saveAs = slot->deck->GetSymbol(at.column, at.row)->subSymbol->symbol;
    }
};
DESCRIBE(GetSubSymbolIndex, SlotTask, FIELDS(cell, saveAs))

class GetReel : public SlotTask {
    OBJECT(GetReel)

    Parameter<int> index;
    Parameter<Ref<BaseReel>> saveAs;

    std::string info() const override {
        return fmt::format("SlotMachine({0}).GetReel({1})", slotIndex.Text(), index.Text());
    }

protected:
    // Stores a reference to the machine's own reel.
    void Update() override { saveAs = &Ref(slot->slotMachine->Get<BaseSlotMachine>())->GetReel(index); }
};
DESCRIBE(GetReel, SlotTask, FIELDS(index, saveAs))

// The very list of the win.
class GetSymbolCellList : public InstantTask {
    OBJECT(GetSymbolCellList)

    Parameter<SymbolWin> symbolWin;
    Parameter<List<Cell>> saveAs;

    std::string info() const override {
        return fmt::format("Get Cell List from SymbolWin({0}) save as {1}", symbolWin.Text(), saveAs.Text());
    }

protected:
    void Perform() override { saveAs = symbolWin.Get().cells; }
};
DESCRIBE(GetSymbolCellList, InstantTask, FIELDS(symbolWin, saveAs))

// How far it is from one index to another.
class GetFromToSymbolOffset : public InstantTask {
    OBJECT(GetFromToSymbolOffset)

    Parameter<int> current, next;
    Parameter<int> column, row;

    std::string info() const override { return "[Legacy] Get From To Symbol Offset"; }

protected:
    void Perform() override {
        // Both indices are split by the column count of slot 0, so they must be counted on a grid
        // of that width.
        const int columns = ContentCustomData::GetSlotData(0)->column;
        const Cell from = CellOfSpot(current, columns);
        const Cell to = CellOfSpot(next, columns);
        // Right and down are positive. With 5 columns, from 3 to 11 leads from column 3, row 0 to
        // column 1, row 2, which gives -2 and 2. Both cells are worked out before anything is
        // stored, so the results may go to the variables that held the indices.
        column = to.column - from.column;
        row = to.row - from.row;
    }
};
DESCRIBE(GetFromToSymbolOffset, InstantTask, FIELDS(current, next, column, row))

// Either number can be left out.
class SetCellToColumnRow : public InstantTask {
    OBJECT(SetCellToColumnRow)

    Parameter<Cell> cell;
    Parameter<int> column, row;

    std::string info() const override { return fmt::format("{0}, {1} = {2}", column.Text(), row.Text(), cell.Text()); }

protected:
    void Perform() override {
        const Cell at = cell;
        column = at.column;
        row = at.row;
    }
};
DESCRIBE(SetCellToColumnRow, InstantTask, FIELDS(cell, column, row))

class UnpackCell : public SetCellToColumnRow {
    OBJECT(UnpackCell)

    std::string info() const override { return "[Legacy]" + SetCellToColumnRow::info(); }
};
DESCRIBE(UnpackCell, SetCellToColumnRow)

}

namespace Legacy {
namespace {

// As the machine of the game shows it.
class GetSymbol : public InstantTask {
    OBJECT(GetSymbol)

    Parameter<int> column, row, index;
    Parameter<Ref<BaseSymbol>> saveAs;

    std::string info() const override {
        return fmt::format("[Legacy]GetSymbol({0},{1} or GetSymbol({2}))", column.Text(), row.Text(), index.Text());
    }

protected:
    void Perform() override {
        const BaseSlotMachine& machine = RedoDoror::Tasks::Actions::Contents::GetContentMachine();
        // The column count comes from the slot of this same machine, so that an index is split by
        // the width of the grid it is looked up on.
        const int columns = ContentCustomData::GetSlotData(machine.slotIndex)->column;
        const Cell at = GetPosition(column, row, index, columns);
        // Asks the machine for the symbol object, where GetSymbolIndex reads a number from the
        // deck.
        saveAs = machine.GetSymbol(at.column, at.row);
    }
};
DESCRIBE(GetSymbol, InstantTask, FIELDS(column, row, index, saveAs))

}
}

}
