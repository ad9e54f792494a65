/*
 * Looks up the machine on first use and keeps it for later calls.
 */
#include "slot/engine/reels/machine/SlotMachinePart.h"

#include "slot/engine/reels/machine/BaseSlotMachine.h"

namespace RedoDoror {

BaseSlotMachine& SlotMachinePart::machine() const {
    if (!slotMachine) slotMachine = Get<BaseSlotMachine>();
    return *slotMachine;
}

DESCRIBE(SlotMachinePart, Component)

}
