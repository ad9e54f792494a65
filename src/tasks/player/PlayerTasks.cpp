/*
 * Opens the player's experience, tier, VIP lounge and reward data to task graphs. Most tasks pass
 * their inputs to a shared rule function and store the answer; a few apply rewards or sync the
 * player's record instead. Optional inputs are handled in two ways: some tasks do nothing when the
 * value is unset, while others read it directly and need it set.
 */
#include "core/host/MetaSystem.h"
#include "state/Features.h"
#include "state/PlayerRecord.h"
#include "state/games/Jackpots.h"
#include "state/metagames/VipLounge.h"
#include "state/rewards/Rewards.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Purchases.h"
#include "tasks/MetaTask.h"

// What the player has and is: experience, tier, rewards.
namespace Korvane::MetaTasks {

ACTION(GetCurrentExpRatio, "Get Current Exp Ratio as {0}", Out<float> expRatio) { expRatio = GetCurrentExpRatio(); };

ACTION(GetFtueNudgeClickCloseEnable, "Get FTUE Nudge Click Close (AB)", Out<bool> saveAs) {
    saveAs = GetFtueNudgeClickCloseEnable();
};

ACTION(GetFavoriteIdBB, "{0} = Favorite Id", Out<int> saveAs) {
    // Only the first favourite is used. Without favourites saveAs is not written, so give it a
    // default beforehand.
    if (const auto favorites = StateValue<List<int>>{"/favoriteSlotIdList"}(); !favorites.empty())
        saveAs = favorites[0];
};

ACTION(ApplyUserSyncInfo, "Apply User Sync Info") { MetaSystem::ApplyUserSyncInfo(true); };
ACTION(BackUpUserInfo, "Backup User Info") { MetaSystem::BackupUserSyncInfo(); };

ACTION(ApplyRewardResult, "Apply Reward Result Info", At<Board> rewardResult) {
    // An unset result is skipped, so the task can run without a reward.
    if (rewardResult) ApplyRewardResult(rewardResult->Get());
};

ACTION(ApplyRewardResultList, "Apply Reward Result Info List", At<BlackboardList> rewardResultListValue) {
    // Passes the whole list to the shared function in one call.
    if (rewardResultListValue) ApplyRewardResult(*rewardResultListValue);
};

ACTION(SetDailySpinCount, "Set Daily Spin Count as {0}", int count, MetaJackpotType type) {
    SetDailySpinCount(count, type);
};

// The bonus counts as present while its credit is not 0.
CONDITION(CheckBadBeatBonus, "Check BBB") { return StateValue<int64_t>{"/bbbRewardInfo/credit"}() != 0; };

CONDITION(CheckWelcomeBackBonus, "Check Welcome Back Bonus") {
    return StateValue<int64_t>{"/welcomeBackRewardInfo/totalEarnCredit"}() != 0;
};

ACTION(GetTier, "{0} = TierUtils.GetTier({1})", Out<int> saveTier, At<int64_t> valueA, Out<int> saveTierGroup) {
    // The inner assignment runs first: the tier goes to saveTier, and that same tier then gives
    // the group. The input value must be set.
    saveTierGroup = TierUtils::GetTierGroup(saveTier = TierUtils::GetTier(*valueA));
};

ACTION(IsMaxTier, "{0} = TierUtils.IsMaxTier({1})", Out<bool> saveAs, At<int> valueA) {
    saveAs = TierUtils::IsMaxTier(*valueA);
};

ACTION(GetTierBenefits, "GetTierBenefits({0})", int tier, Out<double> dailyBonusMultiplier, Out<int64_t> vipCoins,
       Out<double> purchaseMultiplier, Out<int64_t> timeBonusCoins) {
    // Purchases and the daily bonus share one multiplier, so both outputs are equal.
    purchaseMultiplier = dailyBonusMultiplier = TierUtils::GetTierMultiplier(tier);
    vipCoins = TierUtils::GetVipCoins(tier);
    timeBonusCoins = TierUtils::GetTimeBonusCoins(tier);
};

ACTION(GetTierGroup, "Get Tier Group of {1} as {0}", Out<int> saveAs, At<int> valueA) {
    // Unlike GetTier, this tolerates an unset input and then leaves saveAs alone.
    if (valueA) saveAs = TierUtils::GetTierGroup(*valueA);
};

ACTION(GetTierMultipliedCoin, "{0} = Get Tier Multiplied Coin({1}, {2})", Out<int64_t> saveValue, int64_t coin,
       int tier) {
    // Whole coins go in and come out, as 64-bit integers.
    saveValue = TierUtils::GetTierFractionCoin(coin, tier);
};

ACTION(GetDiffTimeBonusCoins, "Get Diff Time Bonus Coins", int fromTier, int targetTier, Out<int64_t> saveAs) {
    saveAs = TierUtils::GetDiffTimeBonusCoins(fromTier, targetTier);
};

ACTION(GetVIPLoungeBenefitBonusMultiplierNumerator, "{0} = Get VIP Lounge Bonus({1}) * Coin({2})",
       Out<int64_t> saveValue, Text benefitBonusName, int64_t coin) {
    // Stores the coin amount with the named benefit applied, not a numerator.
    saveValue = ApplyVipLoungeBenefit(coin, benefitBonusName);
};

ACTION(GetVIPLoungeRewardMultiplierNumerator, "Get VIP Lounge Reward Multiplier", Out<int64_t> saveAsNumerator,
       Out<double> saveAsMultiplier) {
    saveAsNumerator = GetVIPLoungeVelmoraRewardNumerator("REWARD_INCREASE_PERCENTAGE");
    // Reads the numerator back from the output just written, so this line must follow the one
    // above and the two results agree.
    saveAsMultiplier = NumberUtils::GetMultiplierFromNumerator(saveAsNumerator.Get());
};

}
