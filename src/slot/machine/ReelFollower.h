#pragma once

#include "core/events/ChannelBehaviour.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"

namespace ZaruDovido::Slot {

// Is called in each frame in which the reels of a slot machine move, once all have changed them, and once when it is
// enabled.
class ReelFollower : public SlotChannelBehaviour {
    OBJECT(ReelFollower)

    void OnEnable() override;
    void OnLateUpdate() final;

protected:
    ReelFollower();

    virtual BaseSlotMachine& FindMachine() const = 0;
    virtual void Follow(const BaseSlotMachine& machine) = 0;
};

}
