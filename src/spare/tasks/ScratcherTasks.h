#pragma once

#include "tasks/ViewTask.h"

// For the tasks of the collecting game and its scratch cards.
namespace Korvane::Scratcher::Tasks::Actions {

using namespace MetaTasks;

inline constexpr std::string_view TASK_NAMESPACE = "Korvane.Scratcher.Tasks.Actions";

}
