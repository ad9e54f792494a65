#include <algorithm>

#include "local/features/Events.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/games/Slots.h"
#include "wire/messages/Event.h"

// The kinds of rewards that belong to no feature: balances, tiers, experience, and free plays at the machines.
namespace Korvane::Local {

namespace {

RewardResultCredit GiveCoins(Call& call, const RewardInfoValueCredit& promise) {
    const int64_t coins = promise.applyTierMultiplier ? WithTier(call, promise.credit) : promise.credit;
    Earn(call, coins);
    return {.credit = coins};
}

RewardResultCreditWithMultiplier GiveMultipliedCoins(Call& call, const RewardInfoValueCreditWithMultiplier& promise) {
    const int64_t base = promise.applyTierMultiplier ? WithTier(call, promise.credit) : promise.credit;
    const int64_t coins = Hundredths(base, promise.multiplierNumerator);
    Earn(call, coins);
    return {.credit = coins, .multiplierNumerator = promise.multiplierNumerator};
}

RewardResultGem GiveGems(Call& call, const RewardInfoValueGem& promise) {
    EarnGems(call, promise.gem);
    return {.gem = promise.gem};
}

RewardResultRp GivePoints(Call& call, const RewardInfoValueRp& promise) {
    EarnPoints(call, promise.rp);
    return {.rp = promise.rp};
}

// By the points that he lacks for it. Who has come so far by himself gets as many as it takes from the tier below.
RewardResultTierUpgrade GiveTier(Call& call, const RewardInfoValueTierUpgrade& promise) {
    const UserInfoMe& me = call.player.me;
    const int before = me.tier;
    const Json& starts = call.catalogue.GetAnswer("LoginResponse")["values"]["tier"]["RP_TABLE"];
    const auto start = [&](int tier) { return Whole(starts.Items().at(tier)); };
    const int64_t lacks = start(promise.targetTier) - me.accRp;
    EarnPoints(call, lacks > 0 ? lacks : start(promise.targetTier) - start(std::max(promise.targetTier - 1, 0)));
    return {.originalTier = before, .upgradedTier = me.tier};
}

RewardResultExpMultiply GiveExpBoost(Call& call, const RewardInfoValueExpMultiply& promise) {
    StartEvent(call, {.type = EventInfoType::EXP_MULTIPLY,
                      .endTimestamp = call.now + int64_t{1000} * promise.durationSec,
                      .constraints = EventDataExpMultiply{.multiplierNumerator = promise.multiplierNumerator}});
    return {.durationSec = promise.durationSec, .multiplierNumerator = promise.multiplierNumerator};
}

RewardResultGameSpin GiveSpins(Call& call, const RewardInfoValueGameSpin& promise) {
    const int64_t wished = promise.applyTierMultiplier ? WithTier(call, promise.bet) : promise.bet;
    const int64_t bet = FitBet(call, promise.gameId, wished);
    const int64_t total = GiveFreeSpins(call, FreeSpin::Game, promise.gameId, bet, promise.spinCount);
    return {.gameId = promise.gameId,
            .addedSpinCount = promise.spinCount,
            .totalSpinCount = static_cast<int>(total),
            .bet = bet,
            .totalBet = bet};
}

const RewardKinds COMMON_REWARDS{
    {RewardType::CREDIT, GiveCoins},      {RewardType::CREDIT_WITH_MULTIPLIER, GiveMultipliedCoins},
    {RewardType::GEM, GiveGems},          {RewardType::RP, GivePoints},
    {RewardType::TIER_UPGRADE, GiveTier}, {RewardType::EXP_MULTIPLY, GiveExpBoost},
    {RewardType::GAME_SPIN, GiveSpins},
};

}

}
