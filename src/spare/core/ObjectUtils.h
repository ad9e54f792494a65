#pragma once

#include "core/Namespaces.h"
#include "engine/object/CloneMap.h"

namespace RedoDoror::ObjectUtils {

// A copy that shares no list with the value, however deep in it.
template <class T>
T DeepClone(const T& value) {
    T clone = value;
    TypeOf<T>().Detach(&clone, CloneMap());
    return clone;
}

}
