/*
 * Keeps one boost in the save as a span of whole days, from start up to but not including end,
 * with lastCollect as the last day settled. SellBoost and GiveBoost start it through BeginBoost,
 * CollectBoost pays today's share, and SendMissedDays turns skipped days into letters. They call
 * BeginDay first, as the sums that follow rely on lastCollect not lying after today.
 */
#include "engine/base/Saturating.h"
#include "local/features/Ends.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Wallet.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Bonus.h"

// Coins and gems for each of some days, the first at once. The days are those of the player's clock. Those on which he
// doesn't come wait in his inbox.
namespace Korvane::Local {

namespace {

DailyBoost& KeptBoost(Call& call) { return call.player.Kept<DailyBoost>("dailyBoost"); }

// The days of one that was last paid on a later day go on from this one.
int64_t BeginDay(Call& call, int64_t localTime) {
    const int64_t today = localTime / DAY;
    DailyBoost& boost = KeptBoost(call);
    // The three moments move back together, so the number of days left stays the same. With
    // lastCollect on day 12, end on 15 and today 10, they move by 2 days, to 10 and 13, and two
    // days are left as before.
    const int64_t ahead = std::max<int64_t>(boost.lastCollect - today * DAY, 0);
    for (int64_t* const moment : {&boost.start, &boost.end, &boost.lastCollect}) *moment -= ahead;
    return today;
}

// The days that are yet to be paid.
int64_t CountDaysLeft(const DailyBoost& boost, int64_t today) {
    // Today counts as long as it isn't paid. With end on day 13 and today 10 that makes 3 days, or
    // 2 once day 10 is paid. A boost that has run out gives 0.
    return std::max<int64_t>(boost.end / DAY - std::max(today, boost.lastCollect / DAY + 1), 0);
}

int64_t GetDailyCoins(Call& call) { return WithLevel(call, WithTier(call, KeptBoost(call).credit), "dailyBoost"); }
int64_t GetDailyGems(Call& call) { return WithTier(call, KeptBoost(call).gem); }

void SendMissedDays(Call& call) {
    const int64_t today = BeginDay(call, GetLocalTime(call));
    DailyBoost& boost = KeptBoost(call);
    // Today isn't missed while the boost runs, and end itself is no paid day. With lastCollect on
    // day 10 and end on 17, today 13 makes 2 missed days, 11 and 12.
    const int64_t missed = std::min(today, boost.end / DAY) - boost.lastCollect / DAY - 1;
    if (boost.end == 0 || missed < 1) return;
    // Moves on to the last missed day, so that the next call doesn't pay these days again and
    // today can still be collected.
    boost.lastCollect += missed * DAY;
    boost.collectCount += static_cast<int>(missed);
    const Json& letter = call.catalogue["shop"]["boostLetter"];
    // The missed days are added up into one sum, at the player's present tier and level rather
    // than those he had on each day.
    const Json pay = Json::Object{{"coins", Engine::Saturating::Share(GetDailyCoins(call), missed, 1)},
                                  {"gems", Engine::Saturating::Share(GetDailyGems(call), missed, 1)}};
    for (const RewardInfo& each : DescribeRewards(pay))
        AddToInbox(call, each, RewardCauseType::DAILY_BOOST, letter["title"].Text(), letter["message"].Text());
}

template <class Result>
Result PayBoost(Call& call, int64_t today) {
    DailyBoost& boost = KeptBoost(call);
    // The boost is brought up to date before it is copied into the result, so that the answer
    // shows today as paid.
    boost.lastCollect = today * DAY;
    ++boost.collectCount;
    Result result;
    Earn(call, result.earnCredit = GetDailyCoins(call));
    EarnGems(call, result.earnGem = GetDailyGems(call));
    result.dailyBoost = boost;
    return result;
}

// One that still runs is made longer, at the better rates.
template <class Result>
Result BeginBoost(Call& call, const auto& terms, int64_t today) {
    DailyBoost& boost = KeptBoost(call);
    const int64_t left = CountDaysLeft(boost, today), days = left + terms.totalDayCount;
    // The old rates are read before the assignment replaces them. Missed days aren't in left, so
    // SendMissedDays has to settle them beforehand. With day 10 paid, end on 13 and 7 new days,
    // left is 2 and the new 9 days end on 19. The first of them is paid at once, even if today was
    // paid already.
    boost = {.credit = std::max(terms.baseCreditPerDay, left > 0 ? boost.credit : 0),
             .start = today * DAY,
             .end = (today + days) * DAY,
             .totalCount = static_cast<int>(days),
             .gem = std::max(terms.baseGemPerDay, left > 0 ? boost.gem : 0)};
    return PayBoost<Result>(call, today);
}

ItemResultDailyBoost SellBoost(Call& call, Purchase&, const ItemDetailInfoDailyBoost& terms) {
    const int64_t today = BeginDay(call, GetLocalTime(call));
    if (CountDaysLeft(KeptBoost(call), today) > 0) throw Refusal{Error::DAILY_BOOST_ALREADY_EXIST_ERROR};
    return BeginBoost<ItemResultDailyBoost>(call, terms, today);
}

RewardResultDailyBoost GiveBoost(Call& call, const RewardInfoValueDailyBoost& terms) {
    return BeginBoost<RewardResultDailyBoost>(call, terms, BeginDay(call, GetLocalTime(call)));
}

void CollectBoost(Call& call, const DailyBoostCollectRequest&, DailyBoostCollectResponse& answer) {
    const int64_t today = BeginDay(call, GetLocalTime(call));
    const DailyBoost& boost = KeptBoost(call);
    // Without a boost end is 0, so that case is refused here too.
    if (today <= boost.lastCollect / DAY || today >= boost.end / DAY) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    answer = PayBoost<DailyBoostCollectResponse>(call, today);
}

void TellBoost(Call& call, LoginResponse& login) {
    if (KeptBoost(call).end != 0) login.dailyBoost = KeptBoost(call);
}

const EndRule BOOST_DAYS{SendMissedDays};
const ItemKinds BOOST_ITEMS{{ItemType::DAILY_BOOST, SellBoost}};
const RewardKinds BOOST_REWARDS{{RewardType::DAILY_BOOST, GiveBoost}};
const Feature DAILY_BOOST{{"/v0/main/daily_boost/collect", CollectBoost}, {TellBoost}};

}

}
