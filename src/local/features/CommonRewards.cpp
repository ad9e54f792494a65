/*
 * Pays out ten kinds of reward. Each function takes a promise, works out what it comes to for this
 * player, books it through the wallet, the personal events or the free spins, and returns a result
 * that tells what was given. For coins and bets the number booked is also the number told, so both
 * come from one local variable. The table at the end ties each RewardType to its function.
 */
#include <algorithm>

#include "local/features/Events.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/games/Slots.h"
#include "wire/messages/Event.h"

// The kinds of rewards that belong to no feature: balances, tiers, experience, and free plays at the machines.
namespace Korvane::Local {

namespace {

// The tier counts only where the promise asks for it. The result tells the coins after the tier,
// not those promised.
RewardResultCredit GiveCoins(Call& call, const RewardInfoValueCredit& promise) {
    const int64_t coins = promise.applyTierMultiplier ? WithTier(call, promise.credit) : promise.credit;
    Earn(call, coins);
    return {.credit = coins};
}

RewardResultCreditWithMultiplier GiveMultipliedCoins(Call& call, const RewardInfoValueCreditWithMultiplier& promise) {
    // First the tier, then the multiplier on what that gives. The credit in the result has the
    // multiplier in it already, so whoever shows both must not multiply again.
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
    // Has to be read before the points are booked: me is a reference to the player, and its tier
    // is read once more for the result.
    const int before = me.tier;
    const Json& starts = call.catalogue.GetAnswer("LoginResponse")["values"]["tier"]["RP_TABLE"];
    const auto start = [&](int tier) { return Whole(starts.Items().at(tier)); };
    const int64_t lacks = start(promise.targetTier) - me.accRp;
    // With tiers that start at 0, 100 and 500 points, a promise of tier 2 gives 150 to a player
    // who has 350, and 500 - 100 = 400 to one who has 600. The max keeps a promise of tier 0 from
    // looking up tier -1; it then comes to 0 points.
    EarnPoints(call, lacks > 0 ? lacks : start(promise.targetTier) - start(std::max(promise.targetTier - 1, 0)));
    return {.originalTier = before, .upgradedTier = me.tier};
}

RewardResultExpMultiply GiveExpBoost(Call& call, const RewardInfoValueExpMultiply& promise) {
    // Begins a new boost even if one is running. Timestamps are in milliseconds, and int64_t{1000}
    // makes the product 64 bits wide: 30 days are 2,592,000,000 ms, too many for an int.
    StartEvent(call, {.type = EventInfoType::EXP_MULTIPLY,
                      .endTimestamp = call.now + int64_t{1000} * promise.durationSec,
                      .constraints = EventDataExpMultiply{.multiplierNumerator = promise.multiplierNumerator}});
    return {.durationSec = promise.durationSec, .multiplierNumerator = promise.multiplierNumerator};
}

// Lengthens the player's boost of that size, or begins one.
RewardResultExpMultiplyExtendable ExtendExpBoost(Call& call, const RewardInfoValueExpMultiplyExtendable& promise) {
    const int64_t length = int64_t{1000} * promise.durationSec, numerator = promise.multiplierNumerator;
    // Boosts of different sizes are kept apart, so one of 200 doesn't lengthen one of 150. An
    // event with other constraints gives null here and is passed over.
    EventInfo* const running = FindOwnEvent(call, [numerator](const EventInfo& event) {
        const auto* const boost = event.constraints.As<EventDataExpMultiplyExtendable>();
        return boost && boost->multiplierNumerator == numerator;
    });
    if (!running) {
        StartEvent(call, {.type = EventInfoType::EXP_MULTIPLY_EXTENDABLE,
                          .endTimestamp = call.now + length,
                          .constraints = EventDataExpMultiplyExtendable{.multiplierNumerator = numerator}});
        return {.durationSec = promise.durationSec, .multiplierNumerator = numerator};
    }
    // The pointer leads into the player's kept list, so this alone changes the event. With 600
    // seconds left and 1800 promised, the answer says 2400.
    running->endTimestamp += length;
    // The client counts from now.
    return {.durationSec = static_cast<int>((running->endTimestamp - call.now) / 1000),
            .multiplierNumerator = numerator,
            .isExtended = true};
}

RewardResultGameSpin GiveSpins(Call& call, const RewardInfoValueGameSpin& promise) {
    const int64_t wished = promise.applyTierMultiplier ? WithTier(call, promise.bet) : promise.bet;
    // The bet may differ from the one promised, as it is fitted to the game after the tier has
    // been applied. The spins are stored at the fitted bet, and the result has to name that one.
    const int64_t bet = FitBet(call, promise.gameId, wished);
    const int64_t total = GiveFreeSpins(call, FreeSpin::Game, promise.gameId, bet, promise.spinCount);
    return {.gameId = promise.gameId,
            .addedSpinCount = promise.spinCount,
            .totalSpinCount = static_cast<int>(total),
            .bet = bet,
            .totalBet = bet};
}

// The player has the most hands that the game deals.
RewardResultGameDeal GiveDeals(Call& call, const RewardInfoValueGameDeal& promise) {
    // Unlike for spins, no tier is applied to the bet. The hand count is only passed on to the
    // result and doesn't change what is stored.
    const int64_t bet = FitBet(call, promise.gameId, promise.betPerHand);
    const int64_t total = GiveFreeSpins(call, FreeSpin::Game, promise.gameId, bet, promise.count);
    return {.gameId = promise.gameId,
            .addedCount = promise.count,
            .totalCount = static_cast<int>(total),
            .betPerHand = bet,
            .handCount = promise.handCount};
}

RewardResultGamePlay GiveTickets(Call& call, const RewardInfoValueGamePlay& promise) {
    const int64_t bet = FitBet(call, promise.gameId, promise.betPerTicket);
    const int64_t total = GiveFreeSpins(call, FreeSpin::Game, promise.gameId, bet, promise.count);
    return {.gameId = promise.gameId,
            .addedCount = promise.count,
            .totalCount = static_cast<int>(total),
            .betPerTicket = bet,
            .ticketCount = promise.ticketCount};
}

// A new kind needs its function and a row here. Nothing else in this namespace names the object:
// what matters is that it is constructed.
const RewardKinds COMMON_REWARDS{
    {RewardType::CREDIT, GiveCoins},
    {RewardType::CREDIT_WITH_MULTIPLIER, GiveMultipliedCoins},
    {RewardType::GEM, GiveGems},
    {RewardType::RP, GivePoints},
    {RewardType::TIER_UPGRADE, GiveTier},
    {RewardType::EXP_MULTIPLY, GiveExpBoost},
    {RewardType::EXP_MULTIPLY_EXTENDABLE, ExtendExpBoost},
    {RewardType::GAME_SPIN, GiveSpins},
    {RewardType::GAME_DEAL, GiveDeals},
    {RewardType::GAME_PLAY, GiveTickets},
};

}

}
