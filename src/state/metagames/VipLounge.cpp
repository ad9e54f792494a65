/*
 * Keeps "/vipLoungeInfo" on the blackboard and answers from it whether the lounge is open and what
 * its benefits are worth. Both forms of UpdateVIPLoungeInfo go through UpdateInfo, which drops
 * what isn't news, copies the rest, corrects the badge count that the player knows of and then
 * tells the listeners. The questions read the state values afresh at each call. The mode decides
 * whether the lounge's flag or the end of its event counts.
 */
#include "state/metagames/VipLounge.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "events/EventSender.h"
#include "state/Changes.h"
#include "state/Lists.h"
#include "state/Recency.h"
#include "state/Screens.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace BlackboardUtils;
using ClientModels::EventInfoType;
using ClientModels::Nested;
using ClientModels::VipLoungeMode;

namespace VipLounge::Utils {

Blackboard* VipLoungeInfo() { return GetOrCreateBlackboard(MainBlackboard::Get(), "vipLoungeInfo"); }
// Without a stored count the present one stands in, so that no badge looks new.
int PrevBadgeCount() { return StateValue<int>{"/vipLoungeInfo/prevBadgeCount", BadgeCount()}(); }
int GetExtendedValue() {
    using namespace BlackboardQueryUtils;
    // Outside both times the stored index is ignored, even if it is still there.
    return IsVIPLoungeEventActive() || IsVipLoungeUserActive() ? StateValue<int>{"/vipLoungeInfo/extendedBetIndex"}()
                                                               : 0;
}

float GetGaugeFill() {
    // With two badges the points are read from ExcessLoungePoint, so the gauge no longer follows
    // LoungePoint and stays full.
    if (BadgeCount() == 2) return 1;
    return NumberUtils::GetShare(LoungePoint(), MaxLoungePoint());
}

bool IsLoungeJackpotCoolTime() { return TimeUtils::GetTimeStamp() < LoungeJackpotActiveTimestamp(); }
// Zero means that no time is set. Without that test it would pass for a time long gone, and the
// popup would count as open.
bool IsActiveJackpotPopup() { return LoungeJackpotActiveTimestamp() != 0 && !IsLoungeJackpotCoolTime(); }

bool IsCashbackActive() { return TimeUtils::GetTimeStamp() < CashbackEndTimestamp(); }
bool IsEnded() { return BenefitEndTimestamp() < TimeUtils::GetTimeStamp(); }
std::string GetExpireDate() {
    // With 1 ms left the sum is 60000, which reads as one minute and not as none. Once the time is
    // over, 0 gives an empty text.
    const int64_t left = BenefitEndTimestamp() - TimeUtils::GetTimeStamp();
    // A minute that has begun counts: a day that begins now is no 23 hours.
    return BlackboardQueryUtils::GetTimeStampToTimeString(left < 1 ? 0 : left + TimeUtils::ONE_MIN_MS - 1);
}

}

namespace BlackboardQueryUtils {

using namespace VipLounge::Utils;

namespace {

constexpr const char* PREV_BADGE_COUNT = "prevBadgeCount";

EventRef FindLoungeEvent(bool allowInactive = false) {
    return PassiveEventManager::GetActiveEventInfo(EventInfoType::VIP_LOUNGE, allowInactive);
}

// By the lounge's own flag, or as long as its event lasts by that measure.
bool IsOpenUntil(int64_t (*getEnd)(const EventRef&)) {
    // In the active mode the event isn't looked at. In the passive one a missing event has the end
    // 0, which is always past, and other modes count as closed.
    if (Mode() == VipLoungeMode::ACTIVE) return Active();
    return Mode() == VipLoungeMode::PASSIVE && TimeUtils::GetTimeStamp() < getEnd(FindLoungeEvent());
}

template <class F>
void UpdateInfo(int64_t serverTimestamp, F copyTo) {
    // Both must be read before the rest: VipLoungeInfo() creates the blackboard when it is
    // missing, and the copy may change the benefits.
    const bool isFirst = !StateValue<Ref<Blackboard>>{"/vipLoungeInfo"}(), hadBenefits = IsVipLoungeActiveBenefit();
    if (!Recency::IsNews(VipLounge::Utils::VipLoungeInfo())) return;
    copyTo(VipLounge::Utils::VipLoungeInfo());
    // Who has lost a badge is told of the next one again.
    const int known = isFirst ? 0 : std::min(PrevBadgeCount(), BadgeCount());
    // Follows the copy, since the new badge count is needed. Known 2 with 1 left becomes 1, so a
    // return to 2 is news. On the first answer the known count is 0, and all badges held are new.
    SetOrCreateValue(VipLounge::Utils::VipLoungeInfo(), PREV_BADGE_COUNT, known);
    UpdateOtherGamesLastServerTimestamp(serverTimestamp);
    EventSender::SendGlobalMetaEvent({"OnUpdateVipLoungeInfo"});
    // The general change is told only when the benefits start or stop, unlike the event above.
    if (IsVipLoungeActiveBenefit() != hadBenefits) Changes::Tell();
}

}

void UpdateVIPLoungeInfo(const Nested<ClientModels::VipLoungeInfo>& vipLoungeInfo, int64_t serverTimestamp) {
    if (!vipLoungeInfo) return;
    UpdateInfo(serverTimestamp, [&](Blackboard* info) { ClientAPI2Blackboard::Serialize(info, vipLoungeInfo); });
}

void UpdateVIPLoungeInfo(Blackboard* updateInfoBB, int64_t serverTimestamp) {
    if (!updateInfoBB) return;
    UpdateInfo(serverTimestamp, [&](Blackboard* info) {
        // Goes by the message's table of fields, so other keys in the source aren't taken over.
        ClientAPI2Blackboard::CopyFields(ClientModels::VipLoungeInfo::TABLE, updateInfoBB, info);
    });
}

void UpdateResponseVIPLounge(ClientModels::Error error, const Nested<ClientModels::CommonResponse>& common,
                             int64_t serverTime, const Nested<ClientModels::VipLoungeInfo>& vipLoungeInfo) {
    Blackboard* const main = MainBlackboard::Get();
    SetOrCreateValue(main, "error", error);
    SetOrCreateValue(main, "serverTime", serverTime);
    ClientAPI2Blackboard::SerializeChild(main, "common", common);
    // Copies without the steps of UpdateInfo: no test for news, no change to the known badges and
    // no event.
    if (vipLoungeInfo) ClientAPI2Blackboard::Serialize(VipLounge::Utils::VipLoungeInfo(), vipLoungeInfo);
}

void SetVipLoungeEnabled(bool state) {
    Active.Set(state);
    // IsVipLoungeActive may call this again and again for an event that is over. Only the call
    // that changes the player's flag tells anyone, and the flag is set before the event goes out.
    if (ActiveForUser() == state) return;
    ActiveForUser.Set(state);
    EventSender::SendGlobalMetaEvent({"OnUpdateVipLoungeInfo", 0, state});
    Changes::Tell();
}

void SetBadgeCount(int count) {
    if (BadgeCount() == count) return;
    BadgeCount.Set(count);
    EventSender::SendGlobalMetaEvent({"OnUpdateVipLoungeInfo"});
    Changes::Tell();
}

bool IsVipLoungeActive() {
    if (Mode() == VipLoungeMode::ACTIVE) return Active();
    if (Mode() != VipLoungeMode::PASSIVE) return false;
    if (FindLoungeEvent()) return true;
    // The question has a side effect: an event that is found only among the inactive ones switches
    // the lounge off.
    if (FindLoungeEvent(true)) SetVipLoungeEnabled(false);
    return false;
}

bool IsVipLoungeUserActive() { return IsOpenUntil(GetVIPLoungeEventUserEndedTimestamp); }
bool IsVIPLoungeEventActive() { return IsOpenUntil(GetVIPLoungeEventEndedTimestamp); }

bool IsVipLoungeEndedTimestamp() {
    const EventRef event = FindLoungeEvent(true);
    // Uses the event's own end, without EndTimestampOffset. Without an event nothing has ended, so
    // the benefits aren't blocked.
    return event && event->endTimestamp < TimeUtils::GetTimeStamp();
}

int64_t GetVIPLoungeEventUserEndedTimestamp(const EventRef& eventInfo) {
    // The later end counts: with the event until 1000 and the benefits until 1500, it is 1500.
    // Without an event it is 0, even if benefits still run.
    return eventInfo ? std::max(GetVIPLoungeEventEndedTimestamp(eventInfo), BenefitEndTimestamp()) : 0;
}

int64_t GetVIPLoungeEventEndedTimestamp(const EventRef& eventInfo) {
    // The offset moves the end forward: 10000 with an offset of 2000 gives 8000.
    return eventInfo ? eventInfo->endTimestamp - EndTimestampOffset() : 0;
}

bool IsVipLoungeBadgeEarned(bool updatePrev) {
    // Both are read before the update, or the comparison would find them equal. With updatePrev a
    // second call gives false until another badge comes.
    const int known = PrevBadgeCount(), count = BadgeCount();
    if (updatePrev) SetOrCreateValue(VipLounge::Utils::VipLoungeInfo(), PREV_BADGE_COUNT, count);
    return known < count;
}

void CreateVIPLoungePrevBadgeCount() {
    // Keeps a stored count, and otherwise stores the present one, so that only later badges are
    // new.
    SetOrCreateValue(VipLounge::Utils::VipLoungeInfo(), PREV_BADGE_COUNT, PrevBadgeCount());
}

int64_t GetVIPLoungeVelmoraRewardNumerator(std::string_view key) {
    Blackboard* const benefits = StateValue<Ref<Blackboard>>{"/vipLoungeInfo/benefitInfo"}();
    // A missing key gives the denominator itself, which is a factor of one.
    return ReadValue<int64_t>(benefits, key, NumberUtils::GetGlobalDenominator());
}

int64_t GetVIPLoungeVelmoraRewardActiveNumerator(std::string_view key) {
    return IsEnded() ? NumberUtils::GetGlobalDenominator() : GetVIPLoungeVelmoraRewardNumerator(key);
}

int64_t ApplyVipLoungeBenefit(int64_t coin, std::string_view key) {
    if (!HasVipLoungeBadge()) return coin;
    return NumberUtils::GetMultiplierNumeratorValue(coin, GetVIPLoungeVelmoraRewardActiveNumerator(key));
}

int64_t GetVIPLoungeVelmoraRewardAdditionalPercent() {
    // Doesn't ask whether the benefits have ended, so the percentage can still be shown then.
    return NumberUtils::GetAdditionalPercent(GetVIPLoungeVelmoraRewardNumerator("REWARD_INCREASE_PERCENTAGE"));
}

// Takes a duration in milliseconds, not a point in time. Units are cut off: 25 hours are 1 day,
// and 59999 ms are 0 minutes, which is why GetExpireDate adds to it first.
std::string GetTimeStampToTimeString(int64_t timestamp) {
    if (timestamp < 1) return "";
    const auto getText = [timestamp](const char* key, int64_t unit) {
        return StringTableUtils::GetGlobalText(key, {static_cast<int>(timestamp / unit)});
    };
    if (timestamp >= TimeUtils::ONE_DAY_MS) return getText("VIP_LOUNGE_COOLTIME_TO_DAY", TimeUtils::ONE_DAY_MS);
    if (timestamp >= TimeUtils::ONE_HOUR_MS) return getText("VIP_LOUNGE_COOLTIME_TO_HOUR", TimeUtils::ONE_HOUR_MS);
    return getText("VIP_LOUNGE_COOLTIME_TO_MINUTE", TimeUtils::ONE_MIN_MS);
}

}

}
