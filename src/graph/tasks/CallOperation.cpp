#include "engine/object/SceneEvent.h"
#include "graph/tasks/ActionTask.h"

namespace Engine {

// Calls an operation on each component of the agent's scene object that has it, with an argument or none. Fails where
// none has it.
class CallOperation : public ActionOn<SceneObject> {
    OBJECT(CallOperation)

    std::string operation;
    Json with;

    std::string info() const override {
        return "Call " + operation + "(" + (with.IsNull() ? std::string() : with.Write()) + ")";
    }

protected:
    void OnExecute() override { EndAction(Send(*agent, operation, with) > 0); }
};

DESCRIBE(CallOperation, ActionTask, FIELDS(operation, with))

}
