#pragma once

#include "graph/tasks/ActionTask.h"

namespace Engine {

// An action that does all its work within the update that starts it. It succeeds unless it says otherwise, or throws.
class InstantTask : public ActionTask {
    OBJECT(InstantTask)

protected:
    virtual void Perform() = 0;

    void Fail() { EndAction(false); }
    void FailUnless(bool succeeded) {
        if (!succeeded) Fail();
    }

private:
    void OnExecute() final;
};

template <class T>
using InstantOn = TaskOn<InstantTask, T>;

}
