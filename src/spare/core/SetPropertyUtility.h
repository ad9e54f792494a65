#pragma once

#include <type_traits>

#include "core/Namespaces.h"

namespace RedoDoror::SetPropertyUtility {

// Stores a value only when it differs, and tells whether it did.
template <class T>
bool Set(T& currentValue, const std::type_identity_t<T>& newValue) {
    if (currentValue == newValue) return false;
    currentValue = newValue;
    return true;
}

}
