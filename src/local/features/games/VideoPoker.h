#pragma once

#include <cstdint>
#include <span>

namespace Korvane::Local {

// From 0 for a royal flush to 8 for a pair of jacks or better; -1 for less. A card is (number - 1) * 4 + suit.
int RankJacksOrBetter(std::span<const int64_t> cards);

}
