/*
 * Switches its own late update on when the machine spins or it is enabled, and off once all reels
 * have stopped.
 */
#include "slot/machine/ReelFollower.h"

#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/movement/ReelMovement.h"

namespace ZaruDovido::Slot {

ReelFollower::ReelFollower()
    : SlotChannelBehaviour("OnSlotEvent",
                           {{"SpinSlotMachine", [this](const EventData&) { SetCalled(Moment::LateUpdate, true); }}}) {}

void ReelFollower::OnEnable() {
    SlotChannelBehaviour::OnEnable();
    SetCalled(Moment::LateUpdate, true);
}

void ReelFollower::OnLateUpdate() {
    const BaseSlotMachine& machine = FindMachine();
    Follow(machine);
    // Asked only after Follow, so the frame in which the last reel stops is still followed.
    SetCalled(Moment::LateUpdate,
              !std::ranges::all_of(machine.reels, [](const auto& reel) { return reel->movement->IsStopped(); }));
}

DESCRIBE(ReelFollower, SlotChannelBehaviour)

}
