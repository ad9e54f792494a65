/*
 * Finds the tier for a number of points and works out the coins that a tier brings. A tier is an
 * index into the tables under /values/tier, and the player's own is kept at /me/tier, which
 * SetTier writes. Coins are multiplied through NumberUtils, and the daily and time bonuses then
 * grow with the level through FreebieLevelUtils.
 */
#include "state/rules/TierUtils.h"

#include <algorithm>
#include <cmath>

#include "blackboard/BlackboardUtils.h"
#include "engine/base/Saturating.h"
#include "state/Changes.h"
#include "state/Lists.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/NumberUtils.h"

namespace Korvane::TierUtils {

using BlackboardUtils::FindValue;

namespace {

List<int64_t> GetRpTable() { return FindValue<List<int64_t>>("/values/tier/RP_TABLE"); }

// Of a tier beyond the table, the last one.
int64_t GetTableValue(int tier, std::string_view path) {
    const auto table = FindValue<List<int64_t>>(path);
    // In a table of three, tier 5 reads index 2. An empty table makes the index -1, and a negative
    // tier passes unchanged, so both are left to ItemAt.
    return BlackboardQueryUtils::ItemAt(table, std::min(tier, static_cast<int>(table.size()) - 1));
}

int64_t GetMultiplierNumerator(int tier) { return GetTableValue(tier, "/values/tier/TIER_MULTIPLIER_NUMERATOR_TABLE"); }

int64_t GetTimeBonus() { return FindValue<int64_t>("/values/timeBonus/BASE_CREDIT"); }

}

int GetMeTier() { return FindValue<int>("/me/tier"); }

void SetTier(int tier) {
    const auto known = BlackboardUtils::GetOrCreateVariable<int>("/me/tier");
    // The same tier again leaves a rise that hasn't been told yet marked as new.
    if (*known == tier) return;
    // Has to come before the new tier is stored, while the old one can still be compared. A fall
    // clears the mark.
    IsTierNew.Set(tier > *known);
    known.Set(tier);
    Changes::Tell();
}

int GetMaxTier() { return FindValue<int>("/values/tier/MAX_TIER"); }

int GetTier(int64_t accRp) {
    const auto table = GetRpTable();
    // Both limits keep table[tier + 1] inside the table, and an empty table leaves the tier at 0.
    // The table has to ascend, since the search stops at the first tier not reached: with 0, 100
    // and 300, 250 points give tier 1, and exactly 300 give tier 2.
    const int last = std::min(GetMaxTier(), static_cast<int>(table.size()) - 1);
    int tier = 0;
    while (tier < last && accRp >= table[tier + 1]) ++tier;
    return tier;
}

int64_t GetTotalRP(int tier) { return BlackboardQueryUtils::ItemAt(GetRpTable(), tier); }

int64_t GetRequireRP(int tier) {
    // Nothing is required at the top or where the table ends. With 0, 100 and 300, tier 1 requires
    // 200.
    const bool hasNext = tier >= 0 && !IsMaxTier(tier) && tier + 1 < static_cast<int>(GetRpTable().size());
    return hasNext ? GetTotalRP(tier + 1) - GetTotalRP(tier) : 0;
}

double GetTierMultiplier(int tier) { return NumberUtils::GetMultiplierFromNumerator(GetMultiplierNumerator(tier)); }

std::string GetFrationMultiplierText(int tier) { return Value(GetTierMultiplier(tier)).Text(); }

int64_t GetTierFractionCoin(int64_t coin, int tier) {
    return NumberUtils::GetMultiplierNumeratorValue(coin, GetMultiplierNumerator(tier));
}

int64_t GetCurrentTierMultiplierValue(int64_t originCredit) { return GetTierFractionCoin(originCredit, GetMeTier()); }

int64_t GetVipCoins(int tier) {
    return NumberUtils::GetMultiplierNumeratorValue(
        GetVipCoinsWithoutLounge(tier), BlackboardQueryUtils::GetVIPLoungeVelmoraRewardActiveNumerator("SHOP_BONUS"));
}

int64_t GetVipCoinsWithoutLounge(int tier) {
    return FreebieLevelUtils::GetLevelMultiplierNumeratorValue(
        GetTableValue(tier, "/values/tier/VIP_DAILY_BONUS_CREDIT"), FreebieLevelUtils::FreebieType::VIP_BONUS);
}

int64_t GetTimeBonusCoins(int tier) {
    return FreebieLevelUtils::GetLevelMultiplierNumeratorValue(GetTierFractionCoin(GetTimeBonus(), tier),
                                                               FreebieLevelUtils::FreebieType::TIME_BONUS);
}

int64_t GetTimeBonusCoins(int tier, int level) {
    const int factor = FindValue<int>("/values/timeBonus/SPECIAL_BONUS_LEVEL_FACTOR");
    // A factor of 0 can't divide the level, and it leaves out both parts that grow with it.
    if (factor == 0) return GetTimeBonusCoins(tier);
    // With a factor of 10, level 25 adds the level multiplier 24 times and the special credit
    // twice. The products are made in 64 bits, so that they don't overflow an int.
    return GetTimeBonusCoins(tier) + int64_t{level - 1} * FindValue<int>("/values/timeBonus/BONUS_LEVEL_MULTIPLIER") +
           int64_t{level / factor} * FindValue<int>("/values/timeBonus/SPECIAL_BONUS_CREDIT");
}

int64_t GetDiffTimeBonusCoins(int fromTier, int targetTier) {
    // Compares the tiers' shares before the level multiplier that GetTimeBonusCoins applies. It is
    // negative for a lower target.
    return GetTierFractionCoin(GetTimeBonus(), targetTier) - GetTierFractionCoin(GetTimeBonus(), fromTier);
}

int64_t GetRewardCoin(int64_t coin, double multiplier) {
    const auto denominator = static_cast<double>(NumberUtils::GetGlobalDenominator());
    // With a denominator of 100, 1.5 becomes 150.001 and rounds to 150. Negative multipliers count
    // as 0. Share is called directly, because GetMultiplierNumeratorValue would return the whole
    // coin for a numerator of 0.
    const auto numerator = std::max<int64_t>(std::llrint((multiplier + 0.00001) * denominator), 0);
    return Saturating::Share(coin, numerator, NumberUtils::GetGlobalDenominator());
}

}
