#pragma once

#include "app/objects/MetaObjectUtils.h"
#include "app/objects/MetaStringDefine.h"
#include "tasks/MetaTask.h"
#include "views/Element.h"
#include "views/MetaContextElementUtils.h"

// More words for the tasks that fill a view.
namespace Korvane::MetaTasks {

using ElementRef = Ref<ContextElement>;
using ObjectRef = Ref<SceneObject>;

inline Element RootOf(const TaskCall& task) { return Element::Of(task.sceneObject); }

// Destroys what a task has made the last time.
inline void Discard(const Out<ObjectRef>& made) {
    if (const ObjectRef before = made.Get()) Destroy(*before);
    made = nullptr;
}

}
