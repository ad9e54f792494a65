/*
 * Polls a list of triggers once a frame and runs the action of the first that has fired, waiting
 * for its end before it looks further. Register and UnRegister edit the list, also from within a
 * running action. EnableHandler starts the polling and DisableHandler stops it.
 */
#include "events/PreemptiveEventHandler.h"

#include "engine/object/SceneObject.h"

namespace Korvane {

void PreemptiveEventHandler::Register(Trigger& trigger, TriggerAction action) {
    // Registering a trigger again also moves it to the end of the order, behind those it preceded
    // before.
    UnRegister(trigger);
    triggerActions.push_back({&trigger, std::move(action)});
}

bool PreemptiveEventHandler::UnRegister(Trigger& trigger) {
    return std::erase_if(triggerActions, [&](const Handled& each) { return each.trigger == &trigger; }) > 0;
}

void PreemptiveEventHandler::InitHandler() {
    ClearEvents();
    DisableHandler();
    EnableHandler();
}

void PreemptiveEventHandler::EnableHandler() {
    // Does nothing while the scene object is inactive, so it has to be called again once that is
    // active.
    if (!polling.IsRunning() && agent->sceneObject->IsActiveInScene()) polling = Poll();
}

void PreemptiveEventHandler::DisableHandler() {
    if (!polling.IsRunning()) return;
    polling.Stop();
    for (const Handled& each : triggerActions)
        if (each.trigger) each.trigger->Reset();
}

Routine PreemptiveEventHandler::Poll() {
    for (;; co_await EndOfFrame()) {
        if (!agent->IsEnabled()) continue;
        // The search ends at the first fired trigger, so those behind it are not even updated in
        // this frame. Entries whose trigger is gone are passed over.
        const auto fired = std::find_if(triggerActions.begin(), triggerActions.end(), [](const Handled& each) {
            if (each.trigger) each.trigger->Update();
            return each.trigger && each.trigger->IsTrigger();
        });
        if (fired == triggerActions.end()) continue;
        // The action may change the list, or end the trigger.
        const Ref<Trigger> trigger = fired->trigger;
        // The action is copied because changing the list would invalidate the iterator and could
        // destroy the function while it runs.
        const TriggerAction action = fired->action;
        co_await RunToEnd(agent, [&] { return action(*trigger); });
        // Resetting only now drops whatever this trigger caught while its action ran.
        if (trigger) trigger->Reset();
    }
}

}
