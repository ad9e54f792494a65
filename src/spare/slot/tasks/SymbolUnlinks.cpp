/*
 * Resets the links of symbols, for one cell, a stack or a whole machine. Most tasks work on the
 * symbols of a machine, or on the overlays found through them, while UnlinkStackingDeckSymbols
 * works on the deck of the slot. Reset is called on the link itself, so whatever shares that link
 * changes with it.
 */
#include "slot/engine/tasks/CellTask.h"
#include "slot/tasks/SlotTask.h"

// Tasks that take large symbols apart: each of their cells shows a symbol of its own again.
namespace Korvane::Tasks::Actions::Contents {

using RedoDoror::Tasks::Actions::SlotMachineTask;
using RedoDoror::Tasks::Actions::Contents::CellTask;

namespace {

// The overlay is found by the hash code of the symbol that it covers. A symbol without one is
// passed over, so callers needn't check.
void UnlinkOverlay(const BaseSlotMachine& machine, const BaseSymbol& covered) {
    if (const auto overlay = machine.GetOverlaySymbol(covered.GetHashCode())) overlay->symbolInfo->link->Reset();
}

class UnlinkSlotSymbol : public CellTask {
    OBJECT(UnlinkSlotSymbol)

protected:
    void Run(BaseSlotMachine& machine) override { SymbolOf(machine)->symbolInfo->link->Reset(); }
};
DESCRIBE(UnlinkSlotSymbol, CellTask)

class UnlinkSlotSymbols : public SlotMachineTask {
    OBJECT(UnlinkSlotSymbols)

protected:
    void Run(BaseSlotMachine& machine) override {
        machine.Visit([](BaseSymbol& symbol) { symbol.symbolInfo->link->Reset(); });
    }
};
DESCRIBE(UnlinkSlotSymbols, SlotMachineTask)

class UnlinkSlotOverlaySymbols : public SlotMachineTask {
    OBJECT(UnlinkSlotOverlaySymbols)

protected:
    void Run(BaseSlotMachine& machine) override {
        machine.Visit([&](BaseSymbol& symbol) { UnlinkOverlay(machine, symbol); });
    }
};
DESCRIBE(UnlinkSlotOverlaySymbols, SlotMachineTask)

// The overlays of a stack, from its lowest cell upwards.
class UnlinkStackingSlotOverlaySymbols : public CellTask {
    OBJECT(UnlinkStackingSlotOverlaySymbols)

    Parameter<int> stackingCount;

protected:
    void Run(BaseSlotMachine& machine) override {
        const Cell lowest = cell;
        // Rows are numbered downwards, so going up subtracts: from row 3 with a count of 3, rows
        // 3, 2 and 1 are done. A count of 0 does nothing.
        for (int up = 0; up < stackingCount; ++up)
            UnlinkOverlay(machine, *machine.GetSymbol(lowest.column, lowest.row - up));
    }
};
DESCRIBE(UnlinkStackingSlotOverlaySymbols, CellTask, FIELDS(stackingCount))

class UnlinkStackingDeckSymbols : public SlotTask {
    OBJECT(UnlinkStackingDeckSymbols)

    Parameter<Ref<SceneObject>> slotMachine;  // kept in content, not needed
    Parameter<Cell> cell;
    Parameter<int> stackingCount;

protected:
    void Update() override {
        const Cell lowest = cell;
        // Takes the original symbol of the deck, not the one that GetSymbol gives. Each of the
        // rows going up from the cell must have one.
        for (int up = 0; up < stackingCount; ++up)
            slot->deck->GetOriginalSymbol(lowest.column, lowest.row - up)->link->Reset();
    }
};
DESCRIBE(UnlinkStackingDeckSymbols, SlotTask, FIELDS(slotMachine, cell, stackingCount))

}

}
