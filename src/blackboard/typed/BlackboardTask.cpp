/*
 * Resolves paths from the agent blackboard for the tasks built on this frame, and logs each lookup
 * that gives no usable variable.
 */
#include "blackboard/typed/BlackboardTask.h"

#include "engine/base/Log.h"

namespace RedoDoror::Tasks::Actions {

Variable* BlackboardTask::Find(const Parameter<std::string>& path, const Type& type, LogLevel level) const {
    Variable* const found = BlackboardUtils::FindVariable(agent, path.Get());
    // A variable of another type counts as missing too, so callers can read the result as that
    // type without checking again.
    if (found && found->GetType() == type) return found;
    ReportMissing(path, level);
    return nullptr;
}

// The result is false in every case, so that a Run can return the report as its own failure.
bool BlackboardTask::ReportMissing(const Parameter<std::string>& path, LogLevel level) const {
    Log::Write(level, fmt::format("[Blackboard]({}) Null variable founded in {}", agent->GetName(), path.Get()));
    return false;
}

DESCRIBE(BlackboardTask, InstantTask)

}
