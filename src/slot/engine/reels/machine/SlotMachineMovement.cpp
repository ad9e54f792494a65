/*
 * Follows the spin of one machine from two sides. Slot events with the machine's index set the
 * state to spinning or stopping, while the reels' own calls keep the count, and the last reel to
 * stop sets the state to stopped.
 */
#include "slot/engine/reels/machine/SlotMachineMovement.h"

#include "engine/object/World.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"

namespace RedoDoror {

void SlotMachineMovement::OnEnable() {
    MessageDispatcher::Register(ON_SLOT_EVENT, Bind(this, &SlotMachineMovement::OnSlotEvent));
}

void SlotMachineMovement::OnDisable() {
    MessageDispatcher::UnRegister(ON_SLOT_EVENT, Bind(this, &SlotMachineMovement::OnSlotEvent));
}

void SlotMachineMovement::OnSlotEvent(const EventData& eventData) {
    if (eventData.id != machine().slotIndex) return;
    if (eventData.name == ON_SPIN_SLOT_EVENT || eventData.name == ON_RESPIN_SLOT_EVENT) {
        spinTime = static_cast<float>(World::Current().clock.time);
        spinState = SpinState::Spinning;
    } else if (eventData.name == ON_STOP_SLOT_EVENT) {
        spinState = SpinState::Stopping;
    }
}

void SlotMachineMovement::OnSpinReel() { ++spinning; }

void SlotMachineMovement::OnPrepareStoppedReel(int reelIndex) { onPrepareStoppedReel(reelIndex); }

void SlotMachineMovement::OnStoppedReel(int reelIndex) {
    // Counted down before the event: for the last reel, listeners already find IsStopped() true,
    // while spinState changes after them.
    --spinning;
    onStoppedReel(reelIndex);
    if (spinning == 0) spinState = SpinState::Stopped;
}

DESCRIBE(SlotMachineMovement, SlotMachinePart,
         FIELDS(spinState, spinTime, movementType, onPrepareStoppedReel, onStoppedReel, onStoppedSlotMachine),
         OPERATIONS(OnStoppedSlotMachine))

}
