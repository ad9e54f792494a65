/*
 * Scales an amount by level, then by tier, then by one last numerator, each step working on the
 * result of the one before. GetMultiplierValue uses the player's own multipliers, while
 * GetRewardMultiplierValue lets the reward's blackboard replace them or switch them off.
 * GetTotalRewardMultiplierValue passes that result on as a bet.
 */
#include "state/rules/MultiplierUtils.h"

#include "state/Lists.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/BonusPrices.h"

namespace Korvane::MultiplierUtils {

using BlackboardQueryUtils::ReadValue;
using NumberUtils::GetMultiplierNumeratorValue;

namespace {

int64_t ByLevel(int64_t value, const Multipliers& by) {
    return by.usePrevLevel ? LevelUtils::GetPrevLevelMultiplierNumeratorValue(value, by.type)
                           : LevelUtils::GetLevelMultiplierNumeratorValue(value, by.type);
}

}

int64_t GetMultiplierValue(int64_t origin, const Multipliers& by, int64_t eventMultiplierNumerator) {
    if (by.level) origin = ByLevel(origin, by);
    if (by.tier) origin = TierUtils::GetCurrentTierMultiplierValue(origin);
    return GetMultiplierNumeratorValue(origin, eventMultiplierNumerator);
}

int64_t GetRewardMultiplierValue(int64_t origin, Blackboard* rewardBB, const Multipliers& by) {
    // Without a type or a reward the amount comes back unmultiplied, even if the level isn't asked
    // for.
    if (by.type.empty() || !rewardBB) {
        Log::Warning("MultiplierUtils.GetRewardMultiplierValue failure. typeValue:{}, rewardBB:{}", by.type,
                     rewardBB ? rewardBB->Path() : "");
        return origin;
    }
    // A reward that doesn't state its version counts as version 1.
    if (by.applyVersion && ReadValue(rewardBB, "version", 1) == 0) return 0;
    if (by.level) {
        // The reward's own numerator wins, and applyLevelMultiplier isn't read then. If it is
        // below 1, the amount stays as it is and the player's level still doesn't count.
        if (const auto own = BlackboardUtils::FindVariable<int64_t>(rewardBB, "levelMultiplierNumerator"))
            origin = GetMultiplierNumeratorValue(origin, *own);
        else if (ReadValue(rewardBB, "applyLevelMultiplier", true)) origin = ByLevel(origin, by);
    }
    if (by.tier) {
        if (const auto own = BlackboardUtils::FindVariable<int64_t>(rewardBB, "tierMultiplierNumerator"))
            origin = GetMultiplierNumeratorValue(origin, *own);
        else if (ReadValue(rewardBB, "applyTierMultiplier", true))
            origin = TierUtils::GetCurrentTierMultiplierValue(origin);
    }
    return GetMultiplierNumeratorValue(origin, ReadValue<int64_t>(rewardBB, "scratcherMultiplierNumerator"));
}

int64_t GetTotalRewardMultiplierValue(int64_t baseBet, Blackboard* rewardBB, const Multipliers& by,
                                      int64_t winxNumerator) {
    // Level and tier are already in the amount, so they are turned off here, or they would count
    // twice.
    return IAMUtils::CalculateBet(GetRewardMultiplierValue(baseBet, rewardBB, by), ReadValue<int>(rewardBB, "gameId"),
                                  {.level = false, .tier = false}, winxNumerator);
}

}
