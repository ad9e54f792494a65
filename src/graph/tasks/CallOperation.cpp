/*
 * Calls an operation by name on every component of the agent that has it. Arguments are read for
 * each called operation by its parameter types, the results are gathered, and a routine then
 * starts or awaits those that take time. That routine ends the action.
 */
#include "graph/tasks/CallOperation.h"

#include "engine/base/Log.h"
#include "engine/object/Guard.h"
#include "engine/object/SceneEvent.h"

namespace Engine {

std::string CallOperation::info() const {
    std::string text = with.IsNull() ? "" : with.Write();
    for (const Json& argument : arguments) text += (text.empty() ? "" : ", ") + argument.Write();
    return "Call " + operation + "(" + text + ")";
}

std::vector<Value> CallOperation::GetArguments(const Operation& called) {
    // A value in with takes precedence over the list of arguments.
    const std::span<const Json> written = with.IsNull() ? std::span<const Json>(arguments) : std::span(&with, 1);
    // When nothing is written, the given value is passed on, if there is one.
    if (written.empty()) return given.IsNone() ? std::vector<Value>() : std::vector{given};
    Content content(Path());
    if (written.size() > called.parameters.size()) content.Fault("too many arguments");
    std::vector<Value> values;
    for (size_t i = 0; i < std::min(written.size(), called.parameters.size()); ++i) {
        // {"$": "x"} passes the value of the variable x; anything else is read as the parameter's
        // type.
        if (written[i].Find("$")) {
            FreeParameter variable;
            variable.Attach(this);
            TypeOf<FreeParameter>().Read(&variable, written[i], content);
            values.push_back(variable.Get());
        } else {
            called.parameters[i]->Read(values.emplace_back(*called.parameters[i]).Data(), written[i], content);
        }
    }
    return values;
}

void CallOperation::OnExecute() {
    std::vector<Value> results;
    // By index: a call may add components.
    for (size_t i = 0; agent && i < agent->GetComponents().size(); ++i) {
        Component& component = *agent->GetComponents()[i];
        if (const Operation* const called = component.GetClass().FindOperation(operation))
            results.push_back(CallFitting(component, *called, GetArguments(*called)));
    }
    // Each call adds an entry, even one without a value, so an empty list means that no component
    // knew the operation.
    if (results.empty()) {
        Fault("unknown operation", "{}: nothing here can do {}", agent->Path(), operation);
        return EndAction(false);
    }
    waiting = Await(std::move(results));
    waiting.Start();
}

Routine CallOperation::Await(std::vector<Value> results) {
    // A routine that no component owns yet belongs to the graph's.
    const auto begin = [this](const auto& routine) { routine.Start(GetAgent()); };
    try {
        for (const Value& each : results) {
            if (const Routine* const routine = each.As<Routine>()) {
                begin(*routine);
                // Without waits the routine is started but not awaited, and the action can end
                // while it still runs.
                if (waits) co_await *routine;
            } else if (const Task<Value>* const task = each.As<Task<Value>>()) {
                begin(*task);
                if (waits) result.Set(co_await *task);
            } else if (!each.IsNone()) {
                // With several values the last one stays in result.
                result.Set(each);
            }
        }
    } catch (const Cancelled&) {
        co_return EndAction(false);
    } catch (...) {
        LogFailure(*this);
        co_return EndAction(false);
    }
    // Reached only when nothing was cancelled or thrown; both of those end the action as a
    // failure.
    EndAction();
}

DESCRIBE(CallOperation, ActionTask, FIELDS(operation, with, arguments, result, waits))

}
