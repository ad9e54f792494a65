/*
 * Gives graphs access to the coin arithmetic of the rules. Most of these actions unwrap their
 * variables, call one function and save its result, keeping no state of their own. GetRewardCoin
 * chains two of the rules, and GetTimeBonus is the one that can report failure.
 */
#include "engine/base/Log.h"
#include "lobby/bonus/TimeBonus.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "tasks/MetaTask.h"

// How coins grow with multipliers, level and tier.
namespace Korvane::MetaTasks {

ACTION(GetFreebieMultipliedCoin, "{0} = Get Freebie({1}) Multiplied Coin({2})", Out<int64_t> saveValue,
       FreebieLevelUtils::FreebieType freebieType, int64_t coin) {
    saveValue = FreebieLevelUtils::GetLevelMultiplierNumeratorValue(coin, freebieType);
};

ACTION(GetTimeBonus, "{0} = TimeBonus", Out<int64_t> saveAs, At<int> level, At<int> tier, int64_t eventNumerator) {
    // Both level and tier must be present before they are read. A missing one leads to the same
    // empty result as a calculation that gives no coins.
    const auto coins = level && tier ? TimeBonusUtils::GetCoins(*level, *tier, eventNumerator) : std::nullopt;
    // On failure saveAs keeps its old value, so a graph should rely on it only after success.
    if (coins) saveAs = *coins;
    else Log::Error("TimeBonus Failed");
    return coins.has_value();
};

namespace TaskActions {

ACTION(GetMultiplierFromNumerator, "{0} = NumberUtils.GetMultiplierFromNumerator({1})", Out<double> saveValue,
       At<int64_t> numeratorValue) {
    saveValue = NumberUtils::GetMultiplierFromNumerator(*numeratorValue);
};

ACTION(GetMultiplierNumeratorCoin, "{0} = NumberUtils.GetMultiplierNumeratorValue({1}, {2}){3:Additional}",
       Out<int64_t> saveValue, At<int64_t> coinValue, At<int64_t> numeratorValue, bool isAdditional) {
    // Both functions take the coins first and the numerator second, and the flag only chooses
    // between them.
    saveValue = isAdditional ? NumberUtils::GetAdditionalMultiplierNumeratorValue(*coinValue, *numeratorValue)
                             : NumberUtils::GetMultiplierNumeratorValue(*coinValue, *numeratorValue);
};

ACTION(GetRewardCoin, "{0} = TierUtils.GetRewardCoin({1}, {2})", Out<int64_t> saveValue, At<int64_t> coinValue,
       At<double> multiplierValue, Text typeValue) {
    // The tier's reward is worked out first, and the level multiplier then acts on that amount,
    // not on the bare coins.
    saveValue =
        LevelUtils::GetLevelMultiplierNumeratorValue(TierUtils::GetRewardCoin(*coinValue, *multiplierValue), typeValue);
};

ACTION(GetLevelMultiplierNumerator, "{0} = Get Level Multiplier Numerator({1}, LM type:{2})", Out<int64_t> saveValue,
       int64_t valueA, Text valueB) {
    // What is saved is the amount valueA after scaling for the type in valueB, by the same
    // function that ends GetRewardCoin.
    saveValue = LevelUtils::GetLevelMultiplierNumeratorValue(valueA, valueB);
};

ACTION(GetTierMultiplier, "{0} = Get Tier Multiplier({1})", Out<double> saveValue, At<int> valueA) {
    saveValue = TierUtils::GetTierMultiplier(*valueA);
};

}

}
