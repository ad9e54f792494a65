#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"

namespace RedoDoror {

class BaseSlotMachine;

// Works for the slot machine on the same scene object.
class SlotMachinePart : public Component {
    OBJECT(SlotMachinePart)

protected:
    SlotMachinePart() = default;

    BaseSlotMachine& machine() const;

private:
    mutable Ref<BaseSlotMachine> slotMachine;
};

}
