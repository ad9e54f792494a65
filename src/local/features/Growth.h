#pragma once

#include "local/Feature.h"

// The catalogue says what a reward is worth at the first level. Who tells of it and who pays it let it grow by the same
// word, so that the player gets what he has read.
namespace Korvane::Local {

enum class Growth {
    GIFT,    // with the player's level, as the coins in the shop do
    BOUGHT,  // with his tier too, so that it is never worth less than what the shop has for that price
    STAKES,  // along with the bets of his level
};

int64_t Grow(const Call& call, int64_t coins, Growth growth);
// All rewards in it, however deep they lie: their coins, and the bets of free spins, which go from bet to bet. Those of
// deals and bonuses, their "baseBet", grow where they are given.
Json Grow(const Call& call, Json rewards, Growth growth);

}
