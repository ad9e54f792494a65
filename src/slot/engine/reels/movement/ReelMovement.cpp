#include "slot/engine/reels/movement/ReelMovement.h"

#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"

namespace RedoDoror {

BaseReel& ReelMovement::reel() const {
    if (!itsReel) itsReel = Get<BaseReel>();
    return *itsReel;
}

void ReelMovement::TellSpin() {
    if (!std::exchange(counted, true)) reel().slotMachine->movement->OnSpinReel();
}

void ReelMovement::TellPrepareStopped() { reel().slotMachine->movement->OnPrepareStoppedReel(reel().reelIndex); }

void ReelMovement::TellStopped() {
    if (std::exchange(counted, false)) reel().slotMachine->movement->OnStoppedReel(reel().reelIndex);
}

DESCRIBE(SpinMovement, Component)
DESCRIBE(ReelMovement, SpinMovement)

}
