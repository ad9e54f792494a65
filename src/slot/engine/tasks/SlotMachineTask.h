#pragma once

#include "graph/tasks/InstantTask.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"

namespace RedoDoror::Tasks::Actions {

// Does something at once to the slot machine on a scene object that the graph names.
class SlotMachineTask : public InstantTask {
    OBJECT(SlotMachineTask)

    Parameter<Ref<SceneObject>> slotMachine;

protected:
    SlotMachineTask() = default;

    virtual void Run(BaseSlotMachine& machine) = 0;
    void Perform() override { Run(*Ref(slotMachine.Get()->Get<BaseSlotMachine>())); }
};

}
