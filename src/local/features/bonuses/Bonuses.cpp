/*
 * Pays the bonuses that need no bet and tells the client when the next are due. The time bonus,
 * the daily wheel and the refill are requests, while the daily bonus and the welcome gift are paid
 * during the login. Each keeps its last day or time in the player's store or record and tests it
 * before it pays. The login has to fill in the distance from the last one before WelcomeBack reads
 * it. The lobby reports the time bonus and the spins that are left.
 */
#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "local/features/Missions.h"
#include "local/features/Rewards.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/bonuses/TimeBonus.h"
#include "local/features/bonuses/WheelJackpots.h"
#include "local/features/metagames/VipLounge.h"
#include "local/features/social/Friends.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"

// Coins for nothing: the time bonus after each wait, a spin of the wheel each day, another for who comes back on a
// later day, and a gift for who was away for long. The amounts are those that the login tells the client.
namespace Korvane::Local {

namespace {

const Json& BonusValues(const Call& call, std::string_view name) {
    return call.catalogue.GetAnswer("LoginResponse")["values"][name];
}

void CollectTimeBonus(Call& call, const TimeBonusCollectRequest& request, TimeBonusCollectResponse& answer) {
    // Throws if it is too early, before anything is paid or changed.
    NeedTimeBonus(call);
    const auto rules = FromJson<TimeBonus>(BonusValues(call, "timeBonus"));
    const int64_t level = call.player.me.level;
    // The second part grows with each level, the third in steps, as the division drops the rest.
    // At level 25, with 100 a level and 5000 for every 10 levels, they add 24 * 100 + 2 * 5000 =
    // 12400.
    const int64_t coins = WithLevel(call, WithTier(call, rules.BASE_CREDIT), "timeBonus") +
                          (level - 1) * rules.BONUS_LEVEL_MULTIPLIER +
                          level / rules.SPECIAL_BONUS_LEVEL_FACTOR * rules.SPECIAL_BONUS_CREDIT;
    const int64_t event = GetShownNumerator(call, EventInfoType::TIME_BONUS, request.timeBonusEventId);
    answer.earnCredit = WithLounge(call, Hundredths(coins, event), &VipLoungeBenefitInfo::LOBBY_BONUS);
    answer.multiplier = 1;
    // The next wait starts here, for RefillTimeBonus and NeedTimeBonus too.
    answer.lastCollectTimestamp = LastTimeBonus(call) = call.now;
    answer.timeBonusCooltime = rules.COOLTIME;
    answer.timebonusConsecutive = ++call.player.me.timebonusConsecutive;
    Earn(call, answer.earnCredit);
    Tell(call, {Deed::TIME_BONUS});
}

// For an advertisement, once a day.
void RefillTimeBonus(Call& call, const SimpleRequest&, VideoAdsClaimResponse& answer) {
    UserInfoMe& me = call.player.me;
    // Days are compared, not hours: a claim shortly before the day changes allows another shortly
    // after it.
    if (Past(call, me.lastVideoAdsClaimTimestamp) / DAY >= Today(call))
        throw Refusal{Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR};
    const int64_t wait = Whole(BonusValues(call, "timeBonus")["COOLTIME"]);
    answer.lastVideoAdsClaimTimestamp = me.lastVideoAdsClaimTimestamp = call.now;
    // Sets the last collection back by a whole wait, so that the bonus is ready now. The smaller
    // value is taken so that it can't move forward: with a wait of an hour, 10 minutes ago becomes
    // an hour ago, but 3 hours ago stays.
    answer.lastCollectTimestamp = LastTimeBonus(call) = std::min(LastTimeBonus(call), call.now - wait);
    answer.timeBonusCooltime = wait;
    answer.timebonusConsecutive = me.timebonusConsecutive;
}

DailyWheelBonus Describe(const WheelStop& stop) {
    return {.rewardType = stop.isJackpot ? DailyBonusWheelRewardType::JACKPOT : DailyBonusWheelRewardType::CREDIT,
            .rewardIndex = stop.index,
            .baseCredit = stop.base};
}

// Each new day gives one.
int64_t& DailySpinsLeft(Call& call) {
    int64_t& left = call.player.Number("dailySpin/left");
    // Adds to the spins that are left, so unused ones aren't lost. Whoever reads or changes the
    // number comes through here, which puts the new day's spin in first.
    if (BeginsAnew(call.player.Number("dailySpin/day"), Today(call))) ++left;
    return left;
}

// Also beside a machine, as the client counts them.
const EndRule DAILY_SPINS{[](Call& call) { DailySpinsLeft(call); }};

void SpinDailyWheel(Call& call, const DailyBonusWheelSpinRequest& request, DailyBonusWheelSpinResponse& answer) {
    // A reference, so that the decrement below changes the kept number.
    int64_t& left = DailySpinsLeft(call);
    // Stands before the wheel turns, so a refused spin has no result and takes nothing.
    if (left < 1) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    const auto rules = FromJson<DailySpin>(BonusValues(call, "dailySpin"));
    const WheelStop stop =
        TurnWheel(call, DAILY_WHEEL, rules.purchasedWheelBaseCreditList, rules.purchasedWheelBaseCreditProbability,
                  "wheel", GetShownNumerator(call, EventInfoType::DAILY_WHEEL_MULTIPLY, request.dailyWheelEventId));
    answer.wheelBonus = Describe(stop);
    answer.jackpotList = DescribeJackpot(call, DAILY_WHEEL);
    answer.multiplier = stop.event;
    answer.remainSpinCount = static_cast<int>(--left);
    Earn(call, answer.earnCredit = stop.coins);
    Tell(call, {Deed::DAILY_SPIN});
}

RewardResultDailyBonusWheelSpin GiveDailySpins(Call& call, const RewardInfoValueDailyBonusWheelSpin& promise) {
    // The new day's spin, if due, comes first, then the promised ones. The total is the sum after
    // both.
    const int64_t total = DailySpinsLeft(call) += promise.spinCount;
    return {.addedSpinCount = promise.spinCount, .totalSpinCount = static_cast<int>(total)};
}

void GiveDailyBonus(Call& call, LoginResponse& login) {
    // Before the return below, so that the day counts for the missions even if no bonus is due, as
    // on the day of registration.
    if (BeginsAnew(call.player.Number("login/day"), Today(call))) Tell(call, {Deed::LOGIN_DAY});
    UserInfoMe& me = call.player.me;
    // The later of the two, so that a new player gets his first bonus on the day after he
    // registered.
    const int64_t last = std::max(Past(call, me.dailybonusTimestamp), Past(call, me.registerTimestamp));
    const int64_t days = Today(call) - last / DAY;
    if (days < 1) return;
    const auto rules = FromJson<DailyBonus>(BonusValues(call, "dailyBonus"));
    me.dailybonusTimestamp = call.now;
    // Exactly one day later the row goes on, up to the maximum; after a longer gap it starts again
    // at 1. With a maximum of 7, a 7 stays 7 the next day and falls to 1 after three days.
    me.dailybonusConsecutive = days == 1 ? std::min(me.dailybonusConsecutive + 1, rules.consecutiveMax) : 1;

    DailyBonusResult& result = Made(login.dailyBonusResult);
    const WheelStop stop = TurnWheel(call, DAILY_WHEEL, rules.wheelBaseCreditList, rules.wheelBaseCreditProbability,
                                     "dailySpin", GetEventNumerator(call, EventInfoType::DAILY_WHEEL_MULTIPLY_FREEBIE));
    result.wheelBonus = Describe(stop);
    // The player doesn't know yet whether he has won it, so it stands still.
    result.jackpotList.push_back({.current = stop.jackpot, .prev = stop.jackpot});
    // Friends beyond the maximum bring nothing more.
    const int friends = std::min(static_cast<int>(GetFriends(call).size()), rules.friendBonusMaxCount);
    // The row counts from 1 and the list from 0, so the third day reads entry 2. The list needs as
    // many entries as the maximum of the row.
    result.extraBonus = ExtraBonus{
        .friendCount = friends,
        .friendBonusCredit = friends * WithLevel(call, rules.friendBonusCredit, "friendsBonus"),
        .consecutiveCount = me.dailybonusConsecutive,
        .consecutiveCredit = WithLevel(call, rules.consecutiveCredit[me.dailybonusConsecutive - 1], "dailySpin")};
    // The event's numerator went to the wheel alone: what friends and the row bring is added below
    // without it.
    result.multiplier = stop.event;
    Earn(call,
         result.earnCredit = stop.coins + result.extraBonus->consecutiveCredit + result.extraBonus->friendBonusCredit);
}

int64_t& LastPlay(Call& call) { return Past(call, call.player.Number("welcomeBack/lastPlay")); }
// Each turn sets it, so a long session after the last login counts as being here.
void NotePlay(Call& call) { LastPlay(call) = call.now; }

void WelcomeBack(Call& call, LoginResponse& login) {
    const Json& rules = call.catalogue["bonuses"]["welcomeBack"];
    // The smaller of the two absences: who logged in 10 days ago but played until 8 days ago was
    // away for 8. The very first login has a distance of 0.
    const int64_t away = std::min(login.distanceFromLastLoginTimestamp, call.now - LastPlay(call));
    if (away < Whole(rules["days"]) * DAY) return;
    const int64_t coins = WithLevel(call, Whole(rules["coins"]), "welcomeBackBonus");
    // The client gets the sum before the tier and the one with it. The second is what is paid.
    login.welcomeBackRewardInfo = WelcomeBackRewardInfo{.prevLoginTimestamp = call.now - away,
                                                        .currentLoginTimestamp = call.now,
                                                        .earnCredit = coins,
                                                        .totalEarnCredit = WithTier(call, coins)};
    Earn(call, login.welcomeBackRewardInfo->totalEarnCredit);
}

void TellBonuses(Call& call, LobbyResponseV8& lobby) {
    lobby.lastCollectTimestamp = LastTimeBonus(call);
    lobby.timeBonusCooltime = Whole(BonusValues(call, "timeBonus")["COOLTIME"]);
    lobby.dailyBonusSpinCount = static_cast<int>(DailySpinsLeft(call));
}

const RewardKinds BONUS_REWARDS{{RewardType::DAILY_BONUS_WHEEL_SPIN, GiveDailySpins}};
const TurnRule PLAYS{NotePlay};
const Feature BONUSES{
    {"/v0/main/time_bonus/collect", CollectTimeBonus},
    {"/v0/main/video_acls/claim", RefillTimeBonus},
    {"/v0/main/daily_bonus_wheel/spin", SpinDailyWheel},
    {GiveDailyBonus},
    {WelcomeBack},
    {TellBonuses},
};

}

int64_t& LastTimeBonus(Call& call) { return Past(call, call.player.Number("timeBonus/last")); }

// Throws if the bonus isn't ready and otherwise changes nothing, so whoever pays has to set
// LastTimeBonus himself.
void NeedTimeBonus(Call& call) {
    const auto rules = FromJson<TimeBonus>(BonusValues(call, "timeBonus"));
    int64_t wait = rules.COOLTIME;
    // The shortest wait wins: with 60 minutes as the rule and events of 45 and 30, it is 30. An
    // event with a longer wait than the rule changes nothing.
    for (const EventInfo& event : GetShownEvents(call))
        if (const auto* const shorter = event.constraints.As<EventDataTimeBonusCooltime>())
            wait = std::min(wait, shorter->cooltimeMin * MINUTE);
    // Accepts a request that comes early by up to the epsilon: with a wait of 30 minutes and 5
    // seconds of it, from 29:55 on.
    if (call.now + rules.COOLTIME_EPSILON < LastTimeBonus(call) + wait) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
}

}
