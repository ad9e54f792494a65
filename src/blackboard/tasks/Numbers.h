#pragma once

#include "engine/base/Integer.h"

namespace RedoDoror::Tasks {

// An empty text counts as 0.
inline std::optional<int64_t> ParseLong(const std::string& text) {
    return text.empty() ? 0 : Engine::ParseInteger<int64_t>(text);
}

// The remainder has the sign of the value. A divisor of 0 leaves the value as it is.
template <class T>
T Modulo(T value, T divisor) {
    if (divisor == 0) return value;
    return divisor == -1 ? 0 : value % divisor;
}

}
