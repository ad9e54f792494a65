/*
 * Switches a condition on and off, and makes the result from its check, or from an answer that an
 * event gave, with invert applied.
 */
#include "graph/tasks/ConditionTask.h"

#include "engine/object/Guard.h"
#include "engine/object/World.h"

namespace Engine {

void ConditionTask::Enable(Component* runner, Blackboard* with) {
    const bool before = std::exchange(active, Prepare(runner, with));
    if (active && !before) Guarded(*this, [&] { OnEnable(); });
}

void ConditionTask::Disable() {
    if (std::exchange(active, false)) Guarded(*this, [&] { OnDisable(); });
}

bool ConditionTask::Check(Component* runner, Blackboard* with) {
    if (!active) return false;
    if (!Prepare(runner, with)) return active = false;
    // One check uses the answer up. Given in frame 10, it has answerEnds 11, so it counts while
    // the routine frame is at most 10.
    if (std::exchange(answerEnds, -1) > World::Current().GetRoutineFrame()) return answer != invert;
    bool result = false;
    // An OnCheck that throws leaves the result false, even with invert set.
    Guarded(*this, [&] { result = OnCheck() != invert; });
    return result;
}

bool ConditionTask::CheckOnce(Component* runner, Blackboard* with) {
    Enable(runner, with);
    const bool result = Check(runner, with);
    Disable();
    return result;
}

void ConditionTask::Answer(bool value) {
    if (!active) return;
    answer = value;
    answerEnds = World::Current().clock.frame + 1;
}

DESCRIBE(ConditionTask, GraphTask, FIELDS(invert))

}
