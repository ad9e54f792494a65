#pragma once

#include "events/RoutineAction.h"
#include "events/Trigger.h"

namespace Korvane {

// Runs an action when its trigger has fired, one at a time: while an action's routine runs, the others wait. Each frame
// it takes the first fired trigger in the order in which they were registered.
class PreemptiveEventHandler {
public:
    explicit PreemptiveEventHandler(Component* agent) : agent(agent) { EnableHandler(); }
    ~PreemptiveEventHandler() { DisableHandler(); }
    PreemptiveEventHandler(const PreemptiveEventHandler&) = delete;
    PreemptiveEventHandler& operator=(const PreemptiveEventHandler&) = delete;

    // Another action for a trigger that it has takes the place of the first.
    void Register(Trigger& trigger, TriggerAction action);
    bool UnRegister(Trigger& trigger);
    void ClearEvents() { triggerActions.clear(); }
    void InitHandler();
    void EnableHandler();
    // Stops looking and resets all triggers. An action that runs goes on to its end.
    void DisableHandler();

    Component* RoutineOwner() const { return agent; }

private:
    Routine Poll();

    struct Handled {
        Ref<Trigger> trigger;
        TriggerAction action;
    };
    Component* const agent;
    std::vector<Handled> triggerActions;
    SoleRoutine polling;
};

}
