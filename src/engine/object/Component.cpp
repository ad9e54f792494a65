/*
 * Turns two switches, the component's own and its scene object's, into the calls of its life
 * cycle. Changes of either end in UpdateActivity, which creates the component once, keeps the
 * world's call lists in step and runs OnEnable or OnDisable. Hooks run guarded, so one that throws
 * is logged and the state around it holds. End is the last step, before the destructor.
 */
#include "engine/object/Component.h"

#include "engine/object/Guard.h"
#include "engine/object/SceneObject.h"
#include "engine/object/World.h"

namespace Engine {

SceneObject* Component::beingMade = nullptr;

Component::Component() : sceneObject(beingMade) {
    if (!sceneObject) throw std::logic_error("a component is made by SceneObject::Add");
}

std::string Component::Path() const { return sceneObject->Path() + ":" + GetClass().name; }

void Component::SetEnabled(bool value) {
    enabled = value;
    sceneObject->CountChange();
    UpdateActivity();
}

void Component::UpdateActivity() {
    const bool inScene = sceneObject->IsActiveInScene();
    if (inScene && !created) {
        created = true;
        World::Current().Register(*this);
        Guarded(*this, [&] { OnCreate(); });
    }
    // Read after OnCreate, which may itself call SetEnabled; a disabled component has been created
    // all the same.
    const bool wanted = inScene && enabled;
    if (active != wanted) {
        active = wanted;
        World::Current().Listen(*this, active);
        Guarded(*this, [&] { active ? OnEnable() : OnDisable(); });
    }
    if (!inScene) StopRoutines();
}

void Component::SetCalled(Moment moment, bool called) {
    const uint8_t bit = 1 << int(moment);
    if (called == !(silenced & bit)) return;
    // Leaves the lists under the old bits and joins them again under the new.
    if (active) World::Current().Listen(*this, false);
    silenced ^= bit;
    if (active) World::Current().Listen(*this, true);
}

void Component::End() {
    StopRoutines();
    if (!created) return;
    Guarded(*this, [&] { OnDestroy(); });
    World::Current().Forget(*this);
}

void Component::StopRoutines() { routines.StopAll(); }

namespace {

// The name comes by value, so it lives in the coroutine through the wait.
Routine CallAfter(Component* component, std::string operation, float seconds) {
    co_await Seconds(seconds);
    Call(*component, operation);
}

}

void Component::CallLater(std::string operation, float seconds) {
    std::erase_if(delayedCalls, [](const DelayedCall& call) { return !call.routine.IsRunning(); });
    Routine routine = CallAfter(this, operation, seconds);
    delayedCalls.push_back({std::move(operation), std::move(routine)});
}

void Component::CancelCalls(std::string_view operation) {
    std::erase_if(delayedCalls, [&](const DelayedCall& call) {
        if (!operation.empty() && call.operation != operation) return false;
        call.routine.Stop();
        return true;
    });
}

DESCRIBE(Component, Object, OPERATIONS(SetEnabled))

}
