#pragma once

#include "events/EventSender.h"
#include "tasks/ViewTask.h"

// For the tasks of the collecting game and its scratch cards.
namespace Korvane::Scratcher::Tasks::Actions {

using namespace MetaTasks;

inline constexpr std::string_view TASK_NAMESPACE = "Korvane.Scratcher.Tasks.Actions";

// Its click reaches the graph that runs the task.
inline void SendOnClick(const TaskCall& task, const Element& button, const char* event, Value value = {}) {
    button.OnClick([agent = task.sceneObject, event, value] { EventSender::SendEvent(agent, {event, 0, value}); });
}

}
