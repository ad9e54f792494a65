#pragma once

#include "slot/tasks/SlotTask.h"

namespace Korvane::Tasks::Actions::Contents {

// Marks, before the reels stop, those that are awaited with suspense and the cells that land with an effect. Several
// tasks may add to the expectation of a spin.
class ExpectationTask : public SlotTask {
    OBJECT(ExpectationTask)

protected:
    virtual void Update(Expectation& expectation) = 0;
    void Update() override { Update(slot->expectation); }
    const SymbolInfo& SymbolAt(int column, int row) const { return *slot->deck->GetDeckSymbol(column, row); }
};

}
