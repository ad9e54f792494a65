/*
 * Fits the classic reel machine to a meta-game by replacing where it gets its data and strips, and
 * by letting a reel move while it is stopped.
 */
#include "slot/engines2/meta/MetaSlotMachine.h"

#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/reels/movement/VerticalReelMovement.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/engines2/meta/MetaSlots.h"

namespace RedoDoror {

Ref<SlotData> MetaSlotMachine::GetSlotData() const { return MetaSlots::GetSlotData(slotIndex); }
DESCRIBE(MetaSlotMachine, SlotMachine)

Ref<BaseReelStrip> MetaSlotMachineReel::strip() const {
    // The strip is looked up at each call, so a newly selected set counts from the next one.
    // Without a strip of its own, the reel needs the global strips to exist.
    return ownStrip ? ownStrip : MetaSlotMachineGlobalReelStrips::Instance()->GetReelStrips()->GetReelStrip(reelIndex);
}
DESCRIBE(MetaSlotMachineReel, Reel)

DESCRIBE(MetaSlotMachineSymbol, Symbol, FIELDS(onStop), OPERATIONS(Stop))

class MetaSlotMachineReelLayoutGroup : public ReelLayoutGroup {
    OBJECT(MetaSlotMachineReelLayoutGroup)
};
DESCRIBE(MetaSlotMachineReelLayoutGroup, ReelLayoutGroup)

class MetaSlotMachineReelMovement : public VerticalReelMovement {
    OBJECT(MetaSlotMachineReelMovement)

    bool freeMove = false;  // its lists may also move it while it stands; no symbols come or go then

    void UpdateStopDisplacement() { UpdateFrontStopDisplacement(); }
    void UpdateManualDisplacement(int count) { ForceUpdateDisplacement(count, 0); }

protected:
    void Move(float seconds) override {
        // A stopped reel with freeMove is only translated; in every other case the base class
        // moves it.
        if (freeMove && IsStopped()) Translate(seconds);
        else VerticalReelMovement::Move(seconds);
    }
    // With freeMove a stopped reel doesn't count as resting, in keeping with Move, which still has
    // work to do then.
    bool IsResting() const override { return IsStopped() && !freeMove; }
};
DESCRIBE(MetaSlotMachineReelMovement, VerticalReelMovement, FIELDS(freeMove),
         OPERATIONS(UpdateStopDisplacement, UpdateManualDisplacement))

}
