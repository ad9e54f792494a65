/*
 * Succeeds at the first update whose elapsed time has reached the parameter, read anew each time.
 */
#include "graph/tasks/ActionTask.h"

namespace Engine::Actions {

class Wait : public ActionTask {
    OBJECT(Wait)

    Parameter<float> seconds;

protected:
    void OnUpdate() override {
        if (GetElapsedTime() >= seconds) EndAction();
    }
};
DESCRIBE(Wait, ActionTask, FIELDS(seconds))

}
