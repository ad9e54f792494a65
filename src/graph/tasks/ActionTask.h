#pragma once

#include "graph/tasks/GraphTask.h"

namespace Engine {

// A task that does something, at once or over several updates of its graph, and ends with success or failure.
//
//     class Wait : public ActionTask {
//         OBJECT(Wait)
//         Parameter<float> seconds = 1;
//         void OnUpdate() override { if (GetElapsedTime() >= seconds) EndAction(); }
//     };
class ActionTask : public GraphTask {
    OBJECT(ActionTask)

    // One step: starts the task, or goes on with it. Once it has ended, the next step starts it anew.
    Status Execute(Component* runner, Blackboard* with);
    // Ends it from outside, neither with success nor with failure.
    void Stop();
    void Pause();
    bool IsRunning() const { return status == Status::Running; }
    // Game time since it started.
    float GetElapsedTime() const;

protected:
    virtual void OnExecute() {}
    virtual void OnUpdate() {}
    // After every end; interrupted: before the task was done.
    virtual void OnStop(bool /*interrupted*/) {}
    virtual void OnPause() {}

    // Nothing when the task isn't running: an answer may come after its node was left.
    void EndAction(bool success = true);

private:
    Status status = Status::Resting;
    bool answered = false;  // ended between two steps: the next one reports it
    double startTime = 0;
};

template <class T>
using ActionOn = TaskOn<ActionTask, T>;

}
