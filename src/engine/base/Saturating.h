#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

// Sums and shares of amounts: exact wherever the result fits, and otherwise the nearest number that does.
namespace Engine::Saturating {

constexpr int64_t Narrow(__int128 wide) {
    using Limits = std::numeric_limits<int64_t>;
    return static_cast<int64_t>(std::clamp<__int128>(wide, Limits::min(), Limits::max()));
}

constexpr int64_t Sum(int64_t first, int64_t second) { return Narrow(__int128{first} + second); }

// Cut towards zero. By a denominator that nobody has told, 0, there is none: 0.
constexpr int64_t Share(int64_t amount, int64_t numerator, int64_t denominator) {
    return denominator == 0 ? 0 : Narrow(__int128{amount} * numerator / denominator);
}

}
