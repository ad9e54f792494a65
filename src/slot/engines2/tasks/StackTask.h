#pragma once

#include "blackboard/tasks/TaskFunction.h"
#include "slot/engine/records/Cell.h"

// A task whose target is missing, or of another kind than it needs, fails.
namespace RedoDoror::Zerad {

inline constexpr std::string_view TASK_NAMESPACE = "RedoDoror.Zerad";

}
