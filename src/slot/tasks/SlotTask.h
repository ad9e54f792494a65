#pragma once

#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/SlotData.h"

namespace Korvane::Tasks::Actions::Contents {

// The cell of a slot in which each has a reel of its own: they are numbered row by row.
inline Cell CellOfSpot(int spot, int columns) {
    return columns == 0 ? Cell{spot, 0} : Cell{spot % columns, spot / columns};
}

// Works on the data of one slot of the game, and ends at once.
class SlotTask : public InstantOn<Blackboard> {
    OBJECT(SlotTask)

    Parameter<int> slotIndex;

protected:
    virtual void Update() = 0;
    void Perform() override;
    virtual Ref<SlotData> FindSlot() const;

    // Whether it counts as that symbol: it is the same, or a wild.
    static bool StandsFor(const SymbolInfo& symbol, int symbolIndex) {
        return !SymbolMask::HasReject(symbol) && (symbol.symbol == symbolIndex || SymbolMask::HasWild(symbol));
    }

    Ref<SlotData> slot;
};

}
