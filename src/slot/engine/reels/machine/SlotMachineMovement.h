#pragma once

#include "core/events/MessageDispatcher.h"
#include "core/spin/SpinSequenceSource.h"
#include "engine/object/SceneEvent.h"
#include "slot/engine/reels/machine/SlotMachinePart.h"

namespace RedoDoror {

// Keeps account of the spinning reels of its machine.
class SlotMachineMovement : public SlotMachinePart {
    OBJECT(SlotMachineMovement)

    static constexpr std::string_view ON_SLOT_EVENT = "OnSlotEvent", ON_SPIN_SLOT_EVENT = "SpinSlotMachine",
                                      ON_RESPIN_SLOT_EVENT = "ReSpinSlotMachine",
                                      ON_STOP_SLOT_EVENT = "StopSlotMachine",
                                      ON_STOPPED_SLOT_EVENT = "StoppedSlotMachine";

    SpinState spinState = SpinState::Stopped;
    float spinTime = 0;    // when it began to spin
    int movementType = 0;  // which of their ways of moving the reels use
    SceneEvent<int> onPrepareStoppedReel, onStoppedReel;
    SceneEvent<> onStoppedSlotMachine;

    int spinningCount() const { return spinning; }
    bool IsSpinning() const { return spinning > 0; }
    bool IsStopped() const { return spinning == 0; }

    void OnEnable() override;
    void OnDisable() override;

    // Called by the reels.
    virtual void OnSpinReel();
    virtual void OnPrepareStoppedReel(int reelIndex);
    virtual void OnStoppedReel(int reelIndex);
    // Called by content once all have stopped and all is shown that comes with it.
    void OnStoppedSlotMachine() { onStoppedSlotMachine(); }

protected:
    virtual void OnSlotEvent(const EventData& eventData);

private:
    int spinning = 0;
};

}
