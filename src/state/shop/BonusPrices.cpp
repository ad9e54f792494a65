/*
 * Turns a base bet into one that a game takes, by a multiplier, the game's extra bet ratio and its
 * bet step.
 */
#include "state/shop/BonusPrices.h"

#include "state/games/Bets.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;

namespace {

// The highest that the game has, unless it ties the ratio to the bet.
Blackboard* GetExtraBetRatio(Blackboard* info, int64_t bet) {
    const auto ratios = ReadValue<BlackboardList>(info, "extraBetRatioList");
    const int last = static_cast<int>(ratios.size()) - 1;
    if (!ReadValue<bool>(info, "useForcedExtraBet")) return ItemAt(ratios, last);
    const auto bounds = ReadValue<List<int64_t>>(info, "forcedExtraBetList");
    // With bounds 100, 500 and 1000, a bet of 600 has passed two and takes the ratio at index 1;
    // one below 100 takes index 0.
    const auto passed =
        std::find_if(bounds.begin(), bounds.end(), [&](int64_t bound) { return bet < bound; }) - bounds.begin();
    return ItemAt(ratios, std::min(std::max(static_cast<int>(passed) - 1, 0), last));
}

}

int64_t CalculateBet(int64_t baseBet, int gameId, const MultiplierUtils::Multipliers& by, int64_t winx) {
    if (gameId < 1) return baseBet;
    int64_t step = GetRawBaseBet(gameId);
    int64_t bet = MultiplierUtils::GetMultiplierValue(baseBet, by, winx);
    Blackboard* const ratio = GetExtraBetRatio(GetExtraBetInfo(gameId), bet);
    const int64_t numerator = ReadValue<int64_t>(ratio, "numerator"),
                  denominator = ReadValue<int64_t>(ratio, "denominator");
    if (numerator > 0 && denominator > 0) {
        // Step and bet grow by the same ratio: a step of 100 and a bet of 1250 at 1/2 become 150
        // and 1875, which rounds down to 1800.
        step += step * numerator / denominator;
        bet += bet * numerator / denominator;
    }
    return step == 0 ? 0 : bet / step * step;
}

}
