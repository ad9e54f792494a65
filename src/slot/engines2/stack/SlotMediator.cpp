/*
 * Passes the events of a mediator on to content in the scene. On enabling, each component ties the
 * mediator's events to its own of the same names, so that listeners need to know the mediator but
 * not the machine.
 */
#include "slot/engines2/stack/SlotMediator.h"

#include "slot/engines2/mediators/EventRelay.h"

namespace RedoDoror::Zerad {

DESCRIBE(SlotMediator, Asset)

class SlotBehaviour : public EventRelay {
    OBJECT(SlotBehaviour)

    Ref<SlotMediator> slot;
    SceneEvent<Ref<SlotInstance>> onSpinning, onStopping, onStopped;

    // The slot has to be set by now, since it is dereferenced here.
    void OnEnable() override {
        Relay(*slot, slot->onSpinning, onSpinning);
        Relay(*slot, slot->onStopping, onStopping);
        Relay(*slot, slot->onStopped, onStopped);
    }
};
DESCRIBE(SlotBehaviour, EventRelay, FIELDS(slot, onSpinning, onStopping, onStopped))

class ReelBehaviour : public EventRelay {
    OBJECT(ReelBehaviour)

    Ref<SlotMediator> slot;
    // Raised for any reel of the slot, which comes as the argument.
    SceneEvent<Ref<ReelInstance>> onSpinningReel, onStoppingReel, onPrepareStoppedReel, onStoppedReel;

    void OnEnable() override {
        Relay(*slot, slot->onSpinningReel, onSpinningReel);
        Relay(*slot, slot->onStoppingReel, onStoppingReel);
        Relay(*slot, slot->onPrepareStoppedReel, onPrepareStoppedReel);
        Relay(*slot, slot->onStoppedReel, onStoppedReel);
    }
};
DESCRIBE(ReelBehaviour, EventRelay, FIELDS(slot, onSpinningReel, onStoppingReel, onPrepareStoppedReel, onStoppedReel))

}
