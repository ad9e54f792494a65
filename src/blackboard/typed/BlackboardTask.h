#pragma once

#include <fmt/format.h>

#include "blackboard/BlackboardUtils.h"
#include "engine/base/Log.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

// The frame of the tasks that move data between blackboards. They do their work within the update that starts them, and
// resolve their paths from the agent blackboard on every run.
class BlackboardTask : public InstantOn<Blackboard> {
    OBJECT(BlackboardTask)

protected:
    // Does the work; returns whether it succeeded.
    virtual bool Run() = 0;
    void Perform() override { FailUnless(Run()); }

    // The variable at a path if it is of that kind. If not, says so in the log.
    Variable* Find(const Parameter<std::string>& path, const Type& type, LogLevel level = LogLevel::Error) const;
    template <class T>
    const T* Find(const Parameter<std::string>& path) const {
        const Variable* const found = Find(path, TypeOf<T>());
        return found ? &found->Get<T>() : nullptr;
    }
    bool ReportMissing(const Parameter<std::string>& path, LogLevel level = LogLevel::Error) const;
};

}
