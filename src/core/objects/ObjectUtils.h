#pragma once

#include "core/Namespaces.h"
#include "engine/object/CloneMap.h"
#include "engine/object/World.h"

namespace RedoDoror::ObjectUtils {

// A copy that shares no list with the value, however deep in it.
template <class T>
T DeepClone(const T& value) {
    T clone = value;
    TypeOf<T>().Detach(&clone, CloneMap());
    return clone;
}

// Where a path of names leads: from the object, or from anywhere without one. The object itself without a path.
inline SceneObject* FindParent(SceneObject* from, const std::string& parentName) {
    if (parentName.empty()) return from;
    return from ? from->Find(parentName) : World::Current().Find(parentName);
}

}
