#pragma once

#include "engine/time/Routine.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/ActionTask.h"

namespace Engine {

// Calls an operation on each component of the agent's scene object that has it. Where none has it, that is a fault.
//
//     {"type": "CallOperation", "operation": "Buy", "arguments": [{"$": "product"}, 2], "result": {"$": "bought"}}
//
// When the operation is a routine, the task lasts as long as that, and fails when it throws or is stopped. A task that
// is interrupted lets the routine go on.
class CallOperation : public ActionOn<SceneObject> {
    OBJECT(CallOperation)
    ~CallOperation() override { waiting.Stop(); }

    std::string operation;
    Json with;                    // a single argument
    std::vector<Json> arguments;  // constants as their parameters take them, and variables
    FreeParameter result;
    bool waits = true;

    Value given;  // by the event that it answers: its argument where content names none

    std::string info() const override;

protected:
    void OnExecute() override;
    void OnStop(bool) override { waiting.Stop(); }

private:
    std::vector<Value> GetArguments(const Operation& called);
    Routine Await(std::vector<Value> results);

    SoleRoutine waiting;
};

}
