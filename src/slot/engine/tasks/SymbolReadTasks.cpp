/*
 * Looks up symbols, machines and positions and saves them in parameters for other tasks, converts
 * between cells and numbers, and plays animations on symbols. The symbol lookups share one flow:
 * Run calls Find and saves the scene object of what it returns, while derived tasks replace Find,
 * the address of the cell, or both. What they save is the kind of object that PlaySymbolAnimation
 * takes as its input. The other animation tasks go over the cells of a machine themselves.
 */
#include <fmt/format.h>

#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/tasks/CellTask.h"

// Tasks that find symbols on a machine, turn cells into numbers and back, and play the animations of symbols.
namespace RedoDoror::Tasks::Actions::Contents {

namespace {

// Keeps the scene object of a symbol.
class GetSymbol : public CellTask {
    OBJECT(GetSymbol)

    explicit GetSymbol(std::string_view name = "GetSymbol") : name(name) {}

    Parameter<Ref<SceneObject>> saveAs;

    std::string info() const override { return fmt::format("{} = {}({})", saveAs.Text(), name, cell.Text()); }

protected:
    // The step that derived tasks replace to pick another symbol for the same cell. It may return
    // null.
    virtual Ref<BaseSymbol> Find(const BaseSlotMachine& machine) const { return SymbolOf(machine); }
    void Run(BaseSlotMachine& machine) override {
        const auto symbol = Find(machine);
        // Null is saved when nothing was found, which also clears a result left from an earlier
        // run.
        saveAs = Ref(symbol ? symbol->sceneObject : nullptr);
    }

private:
    // Only a view, so the text must outlive the task. The constructors here pass string literals,
    // which do.
    const std::string_view name;
};
DESCRIBE(GetSymbol, CellTask, FIELDS(saveAs))

class GetSlotCell : public GetSymbol {
    OBJECT(GetSlotCell)
};
DESCRIBE(GetSlotCell, GetSymbol)

class GetPivotSymbol : public GetSymbol {
    OBJECT(GetPivotSymbol)
    GetPivotSymbol() : GetSymbol("GetPivotSymbol") {}

protected:
    Ref<BaseSymbol> Find(const BaseSlotMachine& machine) const override {
        // The cells of a large symbol share one pivot symbol, so this gives the same object for
        // each of them.
        return machine.GetPivotSymbol(SymbolOf(machine));
    }
};
DESCRIBE(GetPivotSymbol, GetSymbol)

class GetOverlaySymbol : public GetSymbol {
    OBJECT(GetOverlaySymbol)

protected:
    // An overlay cell may be empty; Run then saves null.
    Ref<BaseSymbol> Find(const BaseSlotMachine& machine) const override { return OverlaySymbolOf(machine); }
};
DESCRIBE(GetOverlaySymbol, GetSymbol)

class GetSlotSpotSymbol : public GetSymbol {
    OBJECT(GetSlotSpotSymbol)

    explicit GetSlotSpotSymbol(std::string_view name = "GetSlotSpotSymbol") : GetSymbol(name) {}

    Parameter<int> column, row;

protected:
    // Find stays as inherited, so only the address that the lookup starts from is changed by the
    // column.
    Cell GetAddress() const override { return GetSpotAddress(cell, column); }
};
DESCRIBE(GetSlotSpotSymbol, GetSymbol, FIELDS(column, row))

class GetSlotSpotPivotSymbol : public GetSlotSpotSymbol {
    OBJECT(GetSlotSpotPivotSymbol)
    GetSlotSpotPivotSymbol() : GetSlotSpotSymbol("GetSlotSpotPivotSymbol") {}

protected:
    Ref<BaseSymbol> Find(const BaseSlotMachine& machine) const override {
        // Combines both variations: the address comes from GetSlotSpotSymbol, and the symbol found
        // there is exchanged for its pivot.
        return machine.GetPivotSymbol(SymbolOf(machine));
    }
};
DESCRIBE(GetSlotSpotPivotSymbol, GetSlotSpotSymbol)

class GetSlotMachine : public InstantTask {
    OBJECT(GetSlotMachine)

    Parameter<int> slotIndex;
    Parameter<Ref<SceneObject>> saveAs;

    std::string info() const override {
        return fmt::format("{} = GetSlotMachine({})", saveAs.Text(), slotIndex.Text());
    }

protected:
    // Finds the machine by its slot number instead of through an agent. The slot data for that
    // number must exist, as it is dereferenced directly.
    void Perform() override { saveAs = ContentCustomData::GetSlotData(slotIndex)->slotMachine; }
};
DESCRIBE(GetSlotMachine, InstantTask, FIELDS(slotIndex, saveAs))

// Seen from the reel of that column, or in the world.
class GetSymbolPosition : public InstantOn<BaseSlotMachine> {
    OBJECT(GetSymbolPosition)

    Parameter<Cell> cell;  // else that of the column and row
    Parameter<int> column, row;
    bool isWorld = true;
    Parameter<Vector3> saveAs;

    std::string info() const override { return fmt::format("Get {},{} Position", column.Text(), row.Text()); }

protected:
    void Perform() override {
        const BaseReel& reel = agent->GetReel(column);
        // A bound cell counts as set whatever its value. An unbound one counts only if it differs
        // from a default Cell, so a default value typed in directly falls back to column and row.
        const bool isCellSet = cell.IsBound() || !(cell.Get() == Cell());
        const Cell target = isCellSet ? cell.Get() : Cell{column, row};
        const Vector3 position = reel.CalcSymbolPosition(reel.beginColumn, reel.beginRow, target.column, target.row);
        // CalcSymbolPosition works in the space of the reel, starting from its first column and
        // row. The matrix of the reel's own scene object therefore turns the point into a world
        // position.
        saveAs = isWorld ? reel.rectTransform->sceneObject->WorldMatrix().Point(position) : position;
    }
};
DESCRIBE(GetSymbolPosition, InstantTask, FIELDS(cell, column, row, isWorld, saveAs))

class SetCellToIndex : public InstantTask {
    OBJECT(SetCellToIndex)

    Parameter<int> totalColumn, totalRow;
    Parameter<Cell> cell;
    Parameter<int> saveAs;

    std::string info() const override { return fmt::format("SetCellToIndex({}) to {}", cell.Text(), saveAs.Text()); }

protected:
    // Row-major order puts the cells of a row next to each other. Counting from zero in a grid of
    // 5 columns, column 2 of row 1 is 1 * 5 + 2 = 7.
    void Perform() override { saveAs = Cell::Pack(totalColumn, totalRow, cell, MajorOrder::RowMajor); }
};
DESCRIBE(SetCellToIndex, InstantTask, FIELDS(totalColumn, totalRow, cell, saveAs))

class SetIndexToCell : public InstantTask {
    OBJECT(SetIndexToCell)

    Parameter<int> totalColumn, totalRow, index;
    Parameter<Cell> saveAs;

    std::string info() const override { return fmt::format("SetIndexToCell({}) to {}", index.Text(), saveAs.Text()); }

protected:
    // The reverse of SetCellToIndex, provided that both get the same totals; both use row-major
    // order. With 5 columns, 7 leads back to column 2 of row 1.
    void Perform() override { saveAs = Cell::UnPack(totalColumn, totalRow, index, MajorOrder::RowMajor); }
};
DESCRIBE(SetIndexToCell, InstantTask, FIELDS(totalColumn, totalRow, index, saveAs))

class SetColumnRowToCell : public InstantTask {
    OBJECT(SetColumnRowToCell)

    Parameter<int> column, row;
    Parameter<Cell> saveAs;

    std::string info() const override {
        return fmt::format("SetColumnRowToCell({},{}) to {}", column.Text(), row.Text(), saveAs.Text());
    }

protected:
    void Perform() override { saveAs = Cell{column, row}; }
};
DESCRIBE(SetColumnRowToCell, InstantTask, FIELDS(column, row, saveAs))

class PlaySymbolAnimation : public InstantTask {
    OBJECT(PlaySymbolAnimation)

    Parameter<Ref<SceneObject>> symbol;
    Parameter<std::string> animationName;

    std::string info() const override { return fmt::format("Play symbol {} animation", animationName.Text()); }

protected:
    // Takes the scene object, as saved by GetSymbol, and looks up the BaseSymbol on it. The
    // parameter must not be null, although GetSymbol can save null.
    void Perform() override { Ref(symbol.Get()->Get<BaseSymbol>())->Play(animationName); }
};
DESCRIBE(PlaySymbolAnimation, InstantTask, FIELDS(symbol, animationName))

class PlayAllSymbolAnimation : public InstantTask {
    OBJECT(PlayAllSymbolAnimation)

    Parameter<int> column, row;  // how many
    Parameter<std::string> animationName;

    std::string info() const override { return fmt::format("Play all symbol {} animation", animationName.Text()); }

protected:
    void Perform() override {
        // Plays on the symbol of each cell itself and not on its pivot, in contrast to
        // PlaySymbolAnimationAll. Cells run from 0 up to the counts, so with a count of 0 nothing
        // plays.
        const BaseSlotMachine& machine = GetContentMachine();
        for (int x = 0; x < column; ++x)
            for (int y = 0; y < row; ++y) machine.GetSymbol(x, y)->Play(animationName);
    }
};
DESCRIBE(PlayAllSymbolAnimation, InstantTask, FIELDS(column, row, animationName))

// A large symbol plays it once for each of its cells.
class PlaySymbolAnimationAll : public SlotMachineTask {
    OBJECT(PlaySymbolAnimationAll)

    Parameter<int> column, row;
    Parameter<std::string> animationName;
    Parameter<bool> includeBuffer;

    std::string info() const override { return fmt::format("Play symbol {} animation all", animationName.Text()); }

protected:
    void Run(BaseSlotMachine& machine) override {
        // Each visited cell is exchanged for its pivot before playing. A symbol of 2 by 2 cells,
        // all visited, thus gets four Play calls on the same pivot.
        const auto play = [&](BaseSymbol& symbol) { machine.GetPivotSymbol(&symbol)->Play(animationName); };
        // Visit is the wider walk, for content that wants the buffer symbols to play too;
        // VisitVisible keeps to the visible ones.
        if (includeBuffer) machine.Visit(play);
        else machine.VisitVisible(play);
    }
};
DESCRIBE(PlaySymbolAnimationAll, SlotMachineTask, FIELDS(column, row, animationName, includeBuffer))

}

}
