/*
 * Notes when a spin state is entered, passes the change on to the subclass, and scales the clock's
 * steps by timeScale.
 */
#include "slot/engines2/stack/Spinnable.h"

#include "engine/object/World.h"
#include "slot/engines2/stack/SlotMediator.h"

namespace RedoDoror::Zerad {

void Spinnable::SetSpinState(SpinState state) {
    if (state == spinState) return;
    // Written before OnSpinState, so that a handler can already ask for the time of the new state.
    stateTimes.at(static_cast<size_t>(state)) = World::Current().clock.time;
    OnSpinState(spinState = state);
}

float Spinnable::deltaTime() const { return World::Current().clock.delta * (timeScale ? timeScale->value : 1); }

float Spinnable::fixedDeltaTime() const {
    return World::Current().clock.fixedDelta * (timeScale ? timeScale->value : 1);
}

DESCRIBE(Spinnable, Component, FIELDS(mediator, timeScale), OPERATIONS(SendEvent, Skip, Spin, Stop))

}
