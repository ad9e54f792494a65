#pragma once

#include "graph/tasks/GraphTask.h"

namespace Engine {

// A task that answers true or false whenever its graph asks.
//
// One that waits for an event gives its answer when the event comes, with Answer. The answer holds for one check, until
// the routines of the next frame have run.
class ConditionTask : public GraphTask {
    OBJECT(ConditionTask)

    bool invert = false;

    // A node enables its conditions when it starts and disables them when it is left. In between it can check them.
    void Enable(Component* runner, Blackboard* with);
    void Disable();
    bool Check(Component* runner, Blackboard* with);
    // Enables it where nothing does, checks it, and disables it again.
    bool CheckOnce(Component* runner, Blackboard* with);

    bool IsActive() const { return active; }

protected:
    virtual bool OnCheck() { return false; }
    virtual void OnEnable() {}
    virtual void OnDisable() {}

    // Nothing while the condition is inactive.
    void Answer(bool value);

private:
    bool active = false;
    int64_t answerEnds = -1;  // the frame whose routines end a held answer
    bool answer = false;
};

template <class T>
using ConditionOn = TaskOn<ConditionTask, T>;

}
