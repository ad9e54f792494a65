#pragma once

#include "graph/runtime/tasks/ActionTask.h"
#include "slot/engine/records/SlotData.h"

namespace Korvane::Tasks::Actions::Contents {

// Works on the data of one slot of the game, and ends at once.
class SlotTask : public ActionTask {
    OBJECT(SlotTask)

    Parameter<int> slotIndex;

protected:
    virtual void Update() = 0;
    void OnExecute() override;

    Ref<SlotData> slot;
};

}
