/*
 * Drives an action through its steps. Execute starts or continues it, EndAction records the
 * result, and the result is handed out once before the task rests again.
 */
#include "graph/tasks/ActionTask.h"

#include "engine/object/Guard.h"
#include "engine/object/World.h"

namespace Engine {

Status ActionTask::Execute(Component* runner, Blackboard* with) {
    // The task ended between two steps: its result is returned now, without starting it anew.
    if (answered) {
        answered = false;
        return std::exchange(status, Status::Resting);
    }
    try {
        if (status != Status::Running) {
            if (!Prepare(runner, with)) return Status::Failure;
            status = Status::Running;
            startTime = World::Current().clock.time;
            OnExecute();
        } else {
            Prepare(runner, with);
        }
        if (status == Status::Running) OnUpdate();
    } catch (...) {
        LogFailure(*this);
        EndAction(false);
    }
    // An end within this step is returned right below and must not be reported again.
    answered = false;
    return status == Status::Running ? status : std::exchange(status, Status::Resting);
}

void ActionTask::EndAction(bool success) {
    if (status != Status::Running) return;
    status = success ? Status::Success : Status::Failure;
    answered = true;
    Guarded(*this, [&] { OnStop(false); });
}

void ActionTask::Stop() {
    answered = false;
    // Already resting when OnStop is called, so an EndAction from there is ignored.
    if (std::exchange(status, Status::Resting) == Status::Running) Guarded(*this, [&] { OnStop(true); });
}

void ActionTask::Pause() {
    if (status == Status::Running) Guarded(*this, [&] { OnPause(); });
}

float ActionTask::GetElapsedTime() const { return static_cast<float>(World::Current().clock.time - startTime); }

DESCRIBE(ActionTask, GraphTask)

}
