/*
 * Counts a delay down frame by frame and runs the action when it is used up. The countdown rests
 * while the action runs, so a repeat takes the delay plus the action's time.
 */
#include "events/ScheduledEvent.h"

#include "engine/object/World.h"

namespace Korvane {

void ScheduledEventInfo::Start() {
    if (!schedule.IsRunning() && agent->sceneObject->IsActiveInScene()) schedule = Run();
}

Routine ScheduledEventInfo::Run() {
    for (;; co_await EndOfFrame())
        if (Update()) co_await RunToEnd(agent, action);
}

bool ScheduledEventInfo::Update() {
    if (triggered && !repeat) return false;
    // With a delay of 1 and frames of 0.5, two calls count down and the third fires.
    if (remain > 0) {
        remain -= World::Current().clock.delta;
        return false;
    }
    remain = delay;
    return triggered = true;
}

}
