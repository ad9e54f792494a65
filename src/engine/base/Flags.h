#pragma once

#include <type_traits>

namespace Engine {

// Whether a value of an enumeration of bits has all those of another.
template <class E>
requires std::is_enum_v<E>
constexpr bool HasFlags(E value, E flags) {
    using Bits = std::underlying_type_t<E>;
    return (static_cast<Bits>(value) & static_cast<Bits>(flags)) == static_cast<Bits>(flags);
}

}
