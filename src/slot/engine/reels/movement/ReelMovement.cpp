/*
 * Passes the spins and stops of a reel on to its own listeners and to the movement of the machine,
 * which counts the spinning reels.
 */
#include "slot/engine/reels/movement/ReelMovement.h"

#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"

namespace RedoDoror {

BaseReel& ReelMovement::reel() const {
    if (!itsReel) itsReel = Get<BaseReel>();
    return *itsReel;
}

void ReelMovement::OnSpin() {
    // Repeated calls before OnStopped count once, so the machine's count goes up and down in
    // pairs.
    if (!std::exchange(counted, true)) reel().slotMachine->movement->OnSpinReel();
}

void ReelMovement::OnPrepareStopped() {
    onPrepareStopped(&reel());
    reel().slotMachine->movement->OnPrepareStoppedReel(reel().reelIndex);
}

void ReelMovement::OnStopped() {
    onStopped(&reel());
    if (std::exchange(counted, false)) reel().slotMachine->movement->OnStoppedReel(reel().reelIndex);
}

DESCRIBE(SpinMovement, Component)
DESCRIBE(ReelMovement, SpinMovement, FIELDS(onPrepareStopped, onTargetPosition, onStopped))

}
