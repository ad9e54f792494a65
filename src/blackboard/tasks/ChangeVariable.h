#pragma once

#include <fmt/format.h>

#include "blackboard/BlackboardTree.h"
#include "engine/base/Log.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

// Says that the variable at a path can't be had, and returns false.
inline bool ReportMissing(const Blackboard* agent, const char* which, const Parameter<std::string>& path,
                          const char* in = "in ") {
    Log::Error("[Blackboard] Null {} founded in {}{}{}", which, path.Get(), in, agent->GetName());
    return false;
}

// An action that gives the variable at a path a new value, at once. The path is resolved from the agent blackboard, and
// the variable made where it is missing. When it can't be had, the task says so and fails.
template <class T>
class ChangeVariable : public InstantOn<Blackboard> {
public:
    Parameter<std::string> valueA;

protected:
    // Stands in the log between the path and the name of the blackboard.
    virtual const char* GetIn() const { return "in "; }
    // The new value. None ends the task with failure.
    virtual std::optional<T> Change(const T& value) const = 0;

    void Perform() override {
        const auto variable = BlackboardUtils::GetOrCreateVariable<T>(agent, valueA.Get());
        if (!variable) ReportMissing(agent, "variableA", valueA, GetIn());
        const std::optional<T> changed = variable ? Change(*variable) : std::nullopt;
        if (changed) variable.Set(*changed);
        FailUnless(changed.has_value());
    }
};

}
