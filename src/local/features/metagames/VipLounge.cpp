/*
 * Keeps a player's lounge state and lets requests, rewards, turns and deeds work on it. A Lounge
 * is built afresh wherever one is needed and refers straight to the player's stored numbers, so
 * several of them within one call share what they change. Spins and deeds go through Earn, which
 * turns full gauges into time by Open; stepping up to the second badge there starts the jackpot's
 * timer. SpinWheel leaves its prize in owed, from where CollectJackpot or PayLater takes it once.
 * Answers carry the state through TellLounge, which also notes the higher bets the client was told
 * of.
 */
#include "local/features/metagames/VipLounge.h"

#include <algorithm>

#include "engine/base/Saturating.h"
#include "local/features/Doors.h"
#include "local/features/Events.h"
#include "local/features/Growth.h"
#include "local/features/Inbox.h"
#include "local/features/Missions.h"
#include "local/features/Rewards.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/competitions/Competition.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Shop.h"

// What the player does earns points, a full gauge of points is a badge, and a badge gives benefits for some time. There
// are two at most. The second one brings a spin of the jackpot's wheel, some time later; the points that come meanwhile
// raise its prizes. One that comes while another waits follows it. A prize that the client doesn't collect goes to the
// inbox.
//
// It is always open, or by an event of its type. That ends for the lounge some hours before its own end: until then,
// badges go on, but no points are earned.
namespace Korvane::Local {

namespace {

constexpr int MOST_BADGES = 2;

class Lounge {
public:
    explicit Lounge(Call& call) : call(call) {}

    bool IsOn() const { return rules["isOn"] == Json(true); }
    bool IsOpen() const { return IsOn() && Local::IsOpen(call, LockedFeatureType::VIP_LOUNGE); }
    // Each lasts its time, one after the other.
    int CountBadges() const {
        // A badge that has begun counts as a whole one: with a badge time of 24 hours, 30 hours
        // left are one and a remainder, so 2. Time beyond that still counts as two. The badge time
        // divides here, so the catalogue has to give one above zero.
        const int64_t left = std::max<int64_t>(benefitEnd - call.now, 0), each = GetBadgeTime();
        return static_cast<int>(std::min<int64_t>(left / each + (left % each > 0), MOST_BADGES));
    }

    // Returns how many it has taken.
    int64_t Earn(int64_t earned) const {
        if (earned <= 0 || !IsOpen() || IsInGracePeriod()) return 0;
        // With both badges the gauge stands still, and the whole amount raises the jackpot
        // instead.
        if (CountBadges() == MOST_BADGES) return AddTo(excess, earned), earned;
        AddTo(points, earned);
        const int64_t gauge = Whole(rules["gauge"]);
        // With a gauge of 100, 80 points and 150 earned, the sum of 230 opens two badges from none
        // and leaves 30. As that is the most there can be, the 30 move on to the excess and the
        // gauge begins at 0 again.
        for (; points >= gauge && CountBadges() < MOST_BADGES; points -= gauge) Open(GetBadgeTime());
        if (CountBadges() == MOST_BADGES) AddTo(excess, std::exchange(points, 0));
        return earned;
    }
    void EarnFor(std::string_view challenge) const { Earn(Whole(misc["CHALLENGE_VALUES"][challenge])); }
    // Lengthens the benefits.
    void Open(int64_t milliseconds) const {
        // Counted before the time changes, since a wheel comes only with the step up to two
        // badges. A ticket that leads from none to two at once brings one wheel, and lengthening
        // two badges brings none.
        const int before = CountBadges();
        // Benefits that have run out start again from now, not from their old end; otherwise part
        // of the new time would already be over.
        benefitEnd = std::max(benefitEnd, call.now) + milliseconds;
        if (before == MOST_BADGES || CountBadges() < MOST_BADGES) return;
        // A jackpot that is due but not yet spun still counts as waiting, so a further wheel only
        // raises the counter and SpinWheel starts its timer later.
        if (jackpotAt == 0) jackpotAt = call.now + GetTimeToJackpot();
        else ++moreWheels;
    }
    void CountSpin(int64_t bet) const {
        // The counter is raised in the last condition, so spins below the least bet, or made while
        // no points are earned, don't count. With a maximum of 10, nine spins return here and the
        // tenth goes on to reset the counter and earn.
        if (bet < Whole(rules["leastBet"]) || !IsOpen() || IsInGracePeriod() ||
            ++spins < Whole(misc["CUMULATIVE_SPIN_MAX"]))
            return;
        spins = 0;
        EarnFor("QUALIFIED_SPINS");
    }

    VipLoungeInfo Describe() const {
        // A lounge that is on may still be closed to this player, hence the two flags. The higher
        // bets are 0 without a badge.
        return {.active = IsOn(),
                .activeForUser = IsOpen(),
                .loungePoint = points,
                .excessLoungePoint = excess,
                .gaugeMax = Whole(rules["gauge"]),
                .extendedBetIndex = CountBadges() > 0 ? static_cast<int>(Whole(rules["higherBets"])) : 0,
                .benefitEndTimestamp = benefitEnd,
                .badgeCount = CountBadges(),
                .benefitInfo = FromJson<VipLoungeBenefitInfo>(rules["benefits"]),
                .loungeJackpotActivateTimestamp = jackpotAt,
                .inGracePeriod = IsInGracePeriod(),
                .endTimestampOffset = GetGracePeriod(),
                .mode = !IsOn() ? VipLoungeMode::DISABLED
                        : event ? VipLoungeMode::PASSIVE
                                : VipLoungeMode::ACTIVE};
    }
    LoungeJackpotInfo DescribeJackpot() const {
        using Engine::Saturating::Share;
        // The points are the jackpot's base, and the community's part grows by the hour since the
        // last grand jackpot: at 1,000 coins per hour, 90 minutes make 1,500.
        LoungeJackpotInfo info{.baseWinCredit = Share(excess, GetGift(rules["coinsPerPoint"]), 1),
                               .grandJackpotCommunityCredit =
                                   Share(GetGift(rules["communityCoinsPerHour"]), call.now - GetGrandSince(), HOUR)};
        for (const Json& prize : rules["jackpots"].Items()) info.jackpotTableList.push_back(ReadItem(prize));
        // The wheel names a jackpot by its type alone.
        for (const Json& field : rules["wheel"].Items()) {
            // A field takes over the whole entry of the jackpot with its type, so the table has to
            // be filled before the wheel is read. A field whose type isn't in the table stays as
            // it was read.
            LoungeJackpotWheelItem item = ReadItem(field);
            for (const LoungeJackpotWheelItem& prize : info.jackpotTableList)
                if (prize.winType == item.winType) item = prize;
            info.wheelPreset.push_back(item);
        }
        return info;
    }

    int64_t GetTimeToJackpot() const { return Whole(misc["LOUNGE_JACKPOT_TIMER_MILLISEC"]); }
    bool IsJackpotDue() const { return jackpotAt != 0 && jackpotAt <= call.now; }
    int SpinWheel(const LoungeJackpotInfo& info) const {
        // The drawn number indexes the wheel, so the chances and the wheel in the catalogue have
        // to agree in length and order.
        const int field = DrawField(call, "vipLounge", rules["chances"]);
        const LoungeJackpotWheelItem& prize = info.wheelPreset[field];
        // Overwrites what was owed before, so the caller has to pay that out first. The prize
        // comes from the info made before the spin, and so the excess may be cleared below.
        owed = GetPrize(info, prize);
        if (prize.winType == LoungeJackpotWinType::GRAND) grandSince = call.now;
        excess = 0;
        // A wheel in the queue gets the full timer from this spin on, not from when its badge
        // came. With two more waiting, one is started here and one stays in the counter.
        jackpotAt = moreWheels > 0 ? call.now + GetTimeToJackpot() : 0;
        moreWheels = std::max<int64_t>(moreWheels - 1, 0);
        return field;
    }

    Call& call;
    const Json& rules = call.catalogue["vip_lounge"];
    const std::optional<EventInfo> event = FindEvent(call, EventInfoType::VIP_LOUNGE);
    // Members are set up in the order of their declaration: this one has to stay ahead of
    // jackpotAt, whose timer is read from it.
    const Json& misc = call.catalogue.GetAnswer("LoginResponse")["values"]["misc"]["VIP_LOUNGE_MISC"];
    // References into the player's numbers: the const methods can write through them, and the
    // change is there for the next Lounge at once.
    int64_t &points = Number("points"), &excess = Number("excess"), &benefitEnd = Number("benefitEnd"),
            &jackpotAt = Until(call, Number("jackpotAt"), GetTimeToJackpot()), &spins = Number("spins"),
            &owed = Number("owed"), &grandSince = Past(call, Number("grandSince")), &toldBets = Number("higherBets"),
            &moreWheels = Number("moreWheels");

private:
    int64_t& Number(const char* what) const { return call.player.Number(std::string("vipLounge/") + what); }
    int64_t GetGift(const Json& coins) const { return Grow(call, Whole(coins), Growth::GIFT); }
    LoungeJackpotWheelItem ReadItem(const Json& rule) const {
        auto item = FromJson<LoungeJackpotWheelItem>(rule);
        item.minValue = GetGift(rule["minValue"]);
        return item;
    }
    static void AddTo(int64_t& sum, int64_t more) { sum = Engine::Saturating::Sum(sum, more); }
    int64_t GetGracePeriod() const { return event ? Whole(rules["graceHours"]) * HOUR : 0; }
    // With an event that ends at 20:00 and 6 grace hours, no points are earned from 14:00 on.
    // IsOpen doesn't look at this, so badges and their benefits go on.
    bool IsInGracePeriod() const { return event && event->endTimestamp - GetGracePeriod() <= call.now; }
    int64_t GetBadgeTime() const { return Whole(misc["LOUNGE_OPEN_TIME_MILLISEC"]); }
    // The first look starts the clock. Without it, the community's part would be reckoned from
    // time zero.
    int64_t GetGrandSince() const { return grandSince != 0 ? grandSince : grandSince = call.now; }

    // As the client shows it: the points raise what is won at least, and the grand jackpot grows with what all have
    // played, between its limits.
    static int64_t GetPrize(const LoungeJackpotInfo& info, const LoungeJackpotWheelItem& prize) {
        using Engine::Saturating::Sum;
        // Multipliers are in hundredths: a base of 12,300 at 150 is raised to 18,450, and if that
        // is above the least value, the prize is cut to 18,000. The grand jackpot isn't cut to
        // thousands.
        const int64_t raised = Hundredths(info.baseWinCredit, prize.minMultiplierNumerator);
        if (prize.winType != LoungeJackpotWinType::GRAND) return std::max(raised, prize.minValue) / 1000 * 1000;
        const int64_t community = info.grandJackpotCommunityCredit;
        const int64_t mostRaised = Hundredths(info.baseWinCredit, prize.maxMultiplierNumerator);
        // The least value has no upper limit of its own, so it gets one in the same proportion as
        // the multipliers; the 1 keeps the divisor from being zero.
        const int64_t mostPlain = Engine::Saturating::Share(prize.minValue, prize.maxMultiplierNumerator,
                                                            std::max<int64_t>(prize.minMultiplierNumerator, 1));
        // With a base of 1,000, multipliers of 200 and 500, a least value of 3,000 and 4,000 from
        // the community, the raised way gives 6,000, limited to 5,000. The plain way gives 7,000,
        // under its limit of 7,500, and wins.
        return std::max(std::min(mostRaised, Sum(raised, community)),
                        std::min(mostPlain, Sum(prize.minValue, community)));
    }
};

bool PayLater(Call& call) {
    // Cleared as it is read, so that a later call finds nothing to pay. The result tells whether a
    // letter was sent.
    const int64_t coins = std::exchange(Lounge(call).owed, 0);
    if (coins == 0) return false;
    const Json& letter = call.catalogue["vip_lounge"]["letter"];
    AddToInbox(call, {.type = RewardType::CREDIT, .value = RewardInfoValueCredit{.credit = coins}},
               RewardCauseType::LOUNGE_JACKPOT_COMPENSATION, letter["title"].Text(), letter["message"].Text());
    return true;
}

void EnterLounge(Call& call, const SimpleRequest&, VipLoungeEnterResponse& answer) {
    const Lounge lounge(call);
    if (!lounge.IsOpen()) throw Refusal{Error::VIP_LOUNGE_NOT_ACTIVE_ERROR};
    answer.vipLoungeInfo = TellLounge(call);
    answer.cumulatedSpinCount = static_cast<int>(lounge.spins);
    answer.loungeJackpotInfo = lounge.DescribeJackpot();
    answer.loungeJackpotPresentationValues = FromJson<LoungeJackpotPresentationValues>(lounge.rules["presentation"]);
    int64_t& pace = answer.loungeJackpotPresentationValues->INCREASE_CREDIT_PER_SECOND;
    // The jackpots' amounts go through the same growth, so the pace at which they are shown to
    // rise has to as well.
    pace = Grow(call, pace, Growth::GIFT);
    answer.qualifiedBetAmount = Whole(lounge.rules["leastBet"]);
}

void TellJackpot(Call& call, const SimpleRequest&, LoungeJackpotInfoResponse& answer) {
    answer.loungeJackpotInfo = Lounge(call).DescribeJackpot();
}

void SpinJackpot(Call& call, const LoungeJackpotSpinRequest&, LoungeJackpotSpinResponse& answer) {
    const Lounge lounge(call);
    // Only the timer counts: a wheel already won can be spun even when the lounge has closed
    // since.
    if (!lounge.IsJackpotDue()) throw Refusal{Error::VIP_LOUNGE_BENEFIT_NOT_ACTIVE_ERROR};
    // The order matters: the old prize goes to the inbox before SpinWheel overwrites it, and the
    // info and the excess are read before the spin clears them. The lounge is told last, with the
    // state after the spin.
    PayLater(call);
    const LoungeJackpotInfo info = lounge.DescribeJackpot();
    answer.usedExcessLoungePoint = lounge.excess;
    answer.wheelIndex = lounge.SpinWheel(info);
    answer.winCredit = lounge.owed;
    answer.loungeJackpotInfo = info;
    answer.vipLoungeInfo = TellLounge(call);
}

void CollectJackpot(Call& call, const SimpleRequest&, LoungeJackpotCollectResponse& answer) {
    answer.winCredit = std::exchange(Lounge(call).owed, 0);
    if (answer.winCredit == 0) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    Earn(call, answer.winCredit);
}

RewardResultVipLoungeOpenTicket OpenByTicket(Call& call, const RewardInfoValueVipLoungeOpenTicket& promise) {
    // Doesn't ask whether the lounge is open. Where a badge lasts one day, a ticket for two days
    // makes two badges and so brings a wheel.
    Lounge(call).Open(promise.openDays * DAY);
    return {.addedDays = promise.openDays, .vipLoungeInfo = TellLounge(call)};
}

void CountSpin(Call& call) {
    if (call.turn.bet > 0) Lounge(call).CountSpin(call.turn.bet);
}

void CountDeed(Call& call, const Deed& deed) {
    const Lounge lounge(call);
    switch (deed.kind) {
    case Deed::LEVEL: return lounge.EarnFor("REACH_LEVEL");
    case Deed::TIME_BONUS: return lounge.EarnFor("COLLECT_TIME_BONUS");
    case Deed::VIP_BONUS: return lounge.EarnFor("COLLECT_SHOP_BONUS");
    case Deed::DAILY_SPIN:
    case Deed::LUCKY_SPIN: return lounge.EarnFor("COLLECT_LUCKY_SPIN");
    // An amount of 500 at 10 points per dollar earns 50: purchases come in hundredths of a dollar.
    case Deed::PURCHASE: lounge.Earn(Hundredths(deed.amount, Whole(lounge.rules["pointsPerDollar"]))); return;
    default: return;
    }
}

void TellLobby(Call& call, LobbyResponseV8& lobby) {
    // Comes before the check below, so an owed prize is paid even when the lounge has been
    // switched off. The inbox is read after the letter is in it.
    if (PayLater(call)) {
        lobby.loungeJackpotCompensation = true;
        lobby.inboxList = GetInbox(call);
    }
    if (!Lounge(call).IsOn()) return;
    // Granted before the lounge is told, so that the answer shows their time. While the lounge is
    // off, they stay kept.
    for (const RewardInfo& ticket : TakeKeptRewards(call, RewardType::VIP_LOUNGE_OPEN_TICKET)) Grant(call, ticket);
    lobby.vipLoungeInfo = TellLounge(call);
}

void TellRoom(Call& call, RoomEnterResponseV4& room) {
    const Lounge lounge(call);
    if (lounge.IsOpen())
        Made(Made(room.metaEligibleBetThreshold).vipLounge).qualifiedBetAmount = Whole(lounge.rules["leastBet"]);
}

void TellSpin(Call& call, SlotSpinResponseV3& spin) {
    if (Lounge(call).IsOn()) Made(spin.vipLoungeCompositeInfo).vipLoungeInfo = TellLounge(call);
}

template <class Response>
void TellPoints(Call& call, Response& answer) {
    if (Lounge(call).IsOn()) answer.vipLoungeInfo = TellLounge(call);
}

const TurnRule LOUNGE_SPINS{CountSpin};
const DeedRule LOUNGE_DEEDS{CountDeed};
const RewardKinds LOUNGE_REWARDS{{RewardType::VIP_LOUNGE_OPEN_TICKET, OpenByTicket}};
const Feature VIP_LOUNGE{
    {"/v0/vip_lounge/enter", EnterLounge},
    {"/v0/vip_lounge/lounge_jackpot/info", TellJackpot},
    {"/v0/vip_lounge/lounge_jackpot/spin", SpinJackpot},
    {"/v0/vip_lounge/lounge_jackpot/collect", CollectJackpot},
    {TellLobby},
    {TellRoom},
    {TellSpin},
    {TellPoints<TimeBonusCollectResponse>},
    {TellPoints<GameSpinCollectFreeResponse>},
    {TellPoints<VipDailyBonusCollectResponse>},
    {TellPoints<PurchaseCompleteResponseV2>},
};

}

VipLoungeInfo DescribeLounge(Call& call) { return Lounge(call).Describe(); }

VipLoungeInfo TellLounge(Call& call) {
    VipLoungeInfo told = DescribeLounge(call);
    // Plain DescribeLounge leaves this alone. When a badge runs out between two answers,
    // GetLoungeBets keeps to the old number until the lounge is told again.
    Lounge(call).toldBets = told.extendedBetIndex;
    return told;
}

int64_t GetLoungeBets(Call& call) { return Lounge(call).toldBets; }

int64_t EarnLoungePoints(Call& call, int64_t points) { return Lounge(call).Earn(points); }

int64_t WithLounge(Call& call, int64_t amount, int64_t VipLoungeBenefitInfo::* benefit) {
    const Lounge lounge(call);
    if (!lounge.IsOpen() || lounge.CountBadges() == 0) return amount;
    // Benefits are in hundredths: 150 makes 1,500 of 1,000, and 100 changes nothing.
    return Hundredths(amount, (*lounge.Describe().benefitInfo).*benefit);
}

int64_t GetLoungeExperience(Call& call) {
    const Lounge lounge(call);
    if (!lounge.IsOpen() || lounge.CountBadges() == 0) return 0;
    // A multiplier of 150 gives 50 more; one below 100 gives 0 and never takes experience away.
    return std::max<int64_t>(Whole(lounge.misc["VIP_LOUNGE_EXP_BOOST_MULTIPLIER_NUMERATOR"]) - 100, 0);
}

}
