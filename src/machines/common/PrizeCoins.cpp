/*
 * Gives coins their tier and text, and draws them by weights that depend on the reel.
 */
#include "machines/common/PrizeCoins.h"

#include <algorithm>
#include <numeric>

#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot {

int Coin::GetTier() const {
    constexpr int JACKPOT_TIERS = 5;
    // Type -2 gives tier 2, -7 is held at 5, and 0 or more gives 0.
    return -std::clamp(type, -JACKPOT_TIERS, 0);
}

std::string Coin::GetText() const {
    return type < 0 ? CoinSymbolBehaviour::TextOf(-GetTier()) : FormatUtility::SimpleNumberFormat(value);
}

int GetRandomIndexByWeight(std::span<const int> weights) {
    // With weights {2, 3, 5}, a draw of 4 leaves 2 after the first and -1 after the second, so the
    // index is 1. The bound on index ends the walk at the last entry even if nothing falls below
    // 0.
    int left = Engine::Random::Range(0, std::accumulate(weights.begin(), weights.end(), 0)), index = 0;
    while (index + 1 < std::ssize(weights) && (left -= weights[index]) >= 0) ++index;
    return index;
}

int DrawCoinIndex(int column) {
    static constexpr int probabilities[][COIN_TYPE_COUNT] = {{0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1},
                                                             {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1},
                                                             {0, 0, 0, 0, 80, 0, 0, 0, 0, 0, 650, 350, 250},
                                                             {0, 0, 0, 250, 220, 0, 0, 0, 700, 330, 100, 0, 0},
                                                             {2, 80, 410, 0, 0, 410, 650, 750, 630, 0, 0, 0, 0}};
    // Columns past the last row of the table use that row.
    return GetRandomIndexByWeight(probabilities[std::clamp<int>(column, 0, std::size(probabilities) - 1)]);
}

}
