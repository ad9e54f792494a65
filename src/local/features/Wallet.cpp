/*
 * Changes the player's coins, gems and points. Charges go through Take, which refuses before it
 * changes anything, and gains through Add, which saturates instead of overflowing. PayBet and Win
 * keep the totals of play, while Spend and Earn share metaEarnCredit, which is thus a net sum.
 */
#include "local/features/Wallet.h"

#include "engine/base/Saturating.h"
#include "local/features/Missions.h"

namespace Korvane::Local {

namespace {

void Take(int64_t& balance, int64_t amount, Error lack) {
    // A negative charge would raise the balance.
    if (amount < 0) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    if (amount > balance) throw Refusal{lack};
    balance -= amount;
}

void Add(int64_t& balance, int64_t amount) { balance = Engine::Saturating::Sum(balance, amount); }

// Returns how many there was room for.
int64_t AddCoins(Call& call, int64_t coins) {
    // If there is room for only 30 of 100 coins, 30 is returned, so the callers' totals grow by
    // what was really added.
    int64_t& credit = call.player.me.credit;
    const int64_t before = credit;
    Add(credit, coins);
    return credit - before;
}

}

void PayBet(Call& call, int64_t coins) {
    Take(call.player.me.credit, coins, Error::NOT_ENOUGH_CREDIT_ERROR);
    Add(call.player.me.totalBetCredit, coins);
}

void Spend(Call& call, int64_t coins) {
    Take(call.player.me.credit, coins, Error::NOT_ENOUGH_CREDIT_ERROR);
    // Take has refused negative amounts by now, so the negation can't overflow.
    Add(call.player.me.metaEarnCredit, -coins);
}

void SpendGems(Call& call, int64_t gems) {
    Take(call.player.me.gem, gems, Error::NOT_ENOUGH_GEM_ERROR);
    // Told only after the payment, so refused spending counts for no mission.
    Tell(call, {Deed::GEMS_SPENT, gems});
}

void Win(Call& call, int64_t coins) { Add(call.player.me.totalWinCredit, AddCoins(call, coins)); }

void Earn(Call& call, int64_t coins) { Add(call.player.me.metaEarnCredit, AddCoins(call, coins)); }

void EarnGems(Call& call, int64_t gems) { Add(call.player.me.gem, gems); }

void EarnPoints(Call& call, int64_t points) {
    UserInfoMe& me = call.player.me;
    Add(me.rp, points);
    Add(me.accRp, points);
    // Comes last because GetReachedTier reads accRp.
    me.tier = me.origTier = GetReachedTier(call);
}

int GetReachedTier(const Call& call) {
    const Json::List& starts = call.catalogue.GetAnswer("LoginResponse")["values"]["tier"]["RP_TABLE"].Items();
    const int64_t points = call.player.me.accRp;
    // With starts at 0, 100 and 500, 250 points reach two of them, which is tier 1. The first
    // start must be 0, or a new player would get -1.
    return static_cast<int>(std::ranges::count_if(starts, [&](const Json& start) { return Whole(start) <= points; })) -
           1;
}

int64_t Hundredths(int64_t amount, int64_t numerator) { return Engine::Saturating::Share(amount, numerator, 100); }

int64_t WithTier(const Call& call, int64_t coins) {
    const Json& tiers = call.catalogue.GetAnswer("LoginResponse")["values"]["tier"];
    // A numerator of 150 makes 1500 of 1000 coins. The table needs an entry for each tier that
    // RP_TABLE can give.
    return Hundredths(coins, Whole(tiers["TIER_MULTIPLIER_NUMERATOR_TABLE"].Items().at(call.player.me.tier)));
}

UserSyncInfo GetBalances(const Call& call) {
    const UserInfoMe& me = call.player.me;
    return {.credit = me.credit,
            .requiredExp = me.requiredExp,
            .requiredExpMax = me.requiredExpMax,
            .level = me.level,
            .rp = me.rp,
            .accRp = me.accRp,
            .piggyCredit = me.piggyCredit,
            .totalSpinCount = me.totalSpinCount,
            .gem = me.gem,
            .speaker = me.speaker};
}

}
