#pragma once

#include "app/objects/MetaObjectUtils.h"
#include "app/objects/MetaStringDefine.h"
#include "events/EventSender.h"
#include "tasks/MetaTask.h"
#include "views/Element.h"
#include "views/MetaContextElementUtils.h"

// More words for the tasks that fill a view.
namespace Korvane::MetaTasks {

using ElementRef = Ref<ContextElement>;
using ObjectRef = Ref<SceneObject>;

inline Element RootOf(const TaskCall& task) { return Element::Of(task.sceneObject); }

// Each click sends an event to the agent, whose graph may be the one that runs the task.
inline void TellAgentOfClick(const TaskCall& task, const Element& button, const char* event, const Value& value = {}) {
    button.OnClick([agent = task.sceneObject, event, value] { EventSender::SendEvent(agent, {event, 0, value}); });
}

// Destroys what a task has made the last time.
inline void Discard(const Out<ObjectRef>& made) {
    if (const ObjectRef before = made.Get()) Destroy(*before);
    made = nullptr;
}

}
