#pragma once

#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/SlotData.h"

namespace Korvane::Tasks::Actions::Contents {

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
