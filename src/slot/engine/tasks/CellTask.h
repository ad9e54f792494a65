#pragma once

#include "blackboard/BlackboardUtils.h"
#include "slot/engine/tasks/SlotMachineTask.h"

namespace RedoDoror::Tasks::Actions::Contents {

// Works on one cell of a machine.
class CellTask : public SlotMachineTask {
    OBJECT(CellTask)

    Parameter<Cell> cell;

protected:
    CellTask() = default;

    // The reel and row where the cell is.
    virtual Cell GetAddress() const { return cell; }
    const Ref<BaseSymbol>& SymbolOf(const BaseSlotMachine& machine) const {
        const Cell at = GetAddress();
        return machine.GetSymbol(at.column, at.row);
    }
    Ref<BaseSymbol> OverlaySymbolOf(const BaseSlotMachine& machine) const {
        return machine.GetOverlaySymbol(cell.Get().GetHashCode());
    }

    // Of a machine that has a reel for each cell, row by row.
    static Cell GetSpotAddress(Cell cell, int columns) { return {cell.column + cell.row * columns, cell.row}; }
};

// The machine that the game shows.
inline BaseSlotMachine& GetContentMachine() {
    return *Ref(BlackboardUtils::FindValue<Ref<SceneObject>>("./slotMachine")->Get<BaseSlotMachine>());
}

}
