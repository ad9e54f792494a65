#pragma once

#include "state/rules/MultiplierUtils.h"

// The bets at which bonuses are sold and given.
namespace Korvane::IAMUtils {

constexpr int64_t RemoveUnitOfDigit(int64_t number) { return number < 100 ? number : number / 10 * 10; }

// Multiplied, with the game's extra bet, and rounded down to a bet that the game takes. As it is without a game.
int64_t CalculateBet(int64_t baseBet, int gameId, const MultiplierUtils::Multipliers& by, int64_t winx = 0);

}
