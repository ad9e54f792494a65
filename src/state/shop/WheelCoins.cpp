/*
 * Turns the base credits of a wheel into what this player gets, keeping the order of the segments.
 */
#include "state/shop/WheelCoins.h"

#include "state/StateValue.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/TierUtils.h"

namespace Korvane::BlackboardQueryUtils {

List<int64_t> GetWheelCoins(const char* path, bool isFreebie) {
    using FreebieLevelUtils::FreebieType;
    auto coins = List<int64_t>::Empty();
    for (const int64_t base : StateValue<List<int64_t>>{path}()) {
        // The tier comes first for both sorts of spin; what differs is the level table applied to
        // that result.
        const int64_t withTier = TierUtils::GetTierFractionCoin(base, TierUtils::GetMeTier());
        coins.push_back(
            isFreebie ? FreebieLevelUtils::GetLevelMultiplierNumeratorValue(withTier, FreebieType::DAILY_BONUS_SPIN)
                      : LevelUtils::GetLevelMultiplierNumeratorValue(withTier, "wheel"));
    }
    return coins;
}

}
