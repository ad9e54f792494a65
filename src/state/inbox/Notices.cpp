/*
 * Chooses which notices of "/noticeList" can show now, and keeps on the device when each was last
 * shown, when its user timer began and how often it was exposed, under keys that end in the
 * notice's id. FindValid filters by type and cooltime. The list for popups, and the list of all
 * unless it ignores the cooltime, then go through GetNoticeMaxExposureAndCooltime, which shortens
 * them and starts the cooltime of what is left. Asking for those lists therefore changes what the
 * next call finds. A user timer counts towards a notice's end only after SetNoticeUserTimer has
 * started it.
 */
#include "state/inbox/Notices.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/files/PlayerPrefsUtils.h"
#include "device/NativeHelper.h"
#include "engine/files/Preferences.h"
#include "state/Features.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Notice.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using namespace PlayerPrefsUtils;
using ClientModels::ActionType;
using ClientModels::NoticeTypes;
using enum ClientModels::NoticeTypes;

namespace {

std::string GetExposureKey(Blackboard* notice) {
    return "noticeExposureCount:" + std::to_string(ReadValue<int>(notice, "id"));
}

std::string GetKey(const char* key, Blackboard* notice) { return key + std::to_string(ReadValue<int>(notice, "id")); }
std::string GetShownKey(Blackboard* notice) { return GetKey("NoticeGlobalTriggeredTime:", notice); }
std::string GetUserTimerKey(Blackboard* notice) { return GetKey("NoticeUserTriggeredTime:", notice); }

// The factor is 64 bits wide because milliseconds soon outgrow an int: 30 days are 2,592,000
// seconds, but 2,592,000,000 milliseconds.
int64_t GetCooltime(Blackboard* notice) { return ReadValue<int>(notice, "constraints/cooltimeSec") * int64_t{1000}; }

NoticeTypes GetNoticeType(Blackboard* notice) { return ReadValue(notice, "type", NoticeTypes::UNKNOWN); }

// The reminder for a player who gets no notifications, by what keeps them from him. UNKNOWN for one who gets them.
NoticeTypes GetPushReminder() {
    // Both the game's own option and the device have to agree. Which of the two says no decides
    // the reminder, and there is a third one for when both do.
    const bool isWanted = UserOptionsPushNotification();
    const bool isAllowed = NativeHelper::GetPushNotificationSubscribed();
    if (isWanted) return isAllowed ? NoticeTypes::UNKNOWN : POPUP_PUSH_DEVICE_OFF;
    return isAllowed ? POPUP_PUSH_SETTING_OFF : POPUP_PUSH_OFF;
}

// Keeps the order of "/noticeList", on which the cut in GetNoticeMaxExposureAndCooltime depends.
template <class F>
BlackboardList FindValid(bool ignoreCooltime, const F& fits) {
    auto found = BlackboardList::Empty();
    for (Blackboard* const notice : NOTICE_LIST()) {
        if (!IsValidNotice(notice) || !fits(GetNoticeType(notice))) continue;
        const int64_t rest = ignoreCooltime ? 0 : GetCooltime(notice);
        // A notice without a cooltime is tested against 0, and the device isn't asked for its
        // time.
        const int64_t shown = rest == 0 ? 0 : GetInt64(GetShownKey(notice), 0);
        if (TimeUtils::HasPassed(rest + 1, shown)) found.push_back(notice);
    }
    return found;
}

}

bool IsBannerType(NoticeTypes type) {
    return type == FRIEND_BANNER || type == FRIEND_BANNER_VIP_CLUB || type == FRIEND_BANNER_FACEBOOK || type == INBOX ||
           type == INBOX_PUSH_OFF || type == INBOX_PUSH_DEVICE_OFF || type == INBOX_PUSH_SETTING_OFF;
}

bool IsValidNotice(Blackboard* notice) {
    // A phone has no taskbar.
    return ReadValue(notice, "action/type", ActionType::UNKNOWN) != ActionType::PIN_TO_TASKBAR;
}

void UpdatePartialNoticeList(const ClientModels::MessageList<ClientModels::Notice>& notices) {
    for (const auto& notice : notices) {
        // A known notice is written over in place and keeps its position in the list. Notices that
        // the message doesn't name stay as they are.
        Blackboard* known = GetNoticeFromID(notice.id);
        if (!known) {
            known = CreateBlackboard("noticeInfo");
            AddToBlackboardList(MainBlackboard::Get(), "noticeList", known);
        }
        ClientAPI2Blackboard::Serialize(known, notice);
    }
}

void RemoveNoticeItem(Blackboard* notice) {
    // A null notice, or one without an id, removes nothing. FindVariable tells a missing id from a
    // number, so no other notice goes by mistake.
    if (const auto id = notice ? FindVariable<int>(notice, "id") : VariableOf<int>())
        RemoveElement(MainBlackboard::Get(), "noticeList", "id", *id);
}

BlackboardList GetNoticeListFromType(const List<NoticeTypes>& types) {
    return FindValid(false, [&](NoticeTypes type) { return types.Contains(type); });
}

BlackboardList GetNoticeMaxExposureAndCooltime(const BlackboardList& notices) {
    const auto limit = FindVariable<int>("/values/misc/MAX_NOTICE_EXPOSURE_COUNT");
    // Without a limit all of them stay, and a negative one counts as 0. With a limit of 3, five
    // notices give min(3, 5) = 3, the first three.
    const size_t count = limit ? std::min<size_t>(std::max(*limit, 0), notices.size()) : notices.size();
    const BlackboardList shown(std::vector(notices.begin(), notices.begin() + count));
    // Only those that stay begin to rest. The ones cut off have no time written and can come up at
    // the next call.
    SetCooltime(shown);
    return shown;
}

BlackboardList GetPopupNoticeList() {
    const NoticeTypes reminder = GetPushReminder();
    // The reminder stands before the popups, so a limit cuts popups first.
    auto notices = reminder == NoticeTypes::UNKNOWN ? BlackboardList::Empty() : GetNoticeListFromType({reminder});
    for (Blackboard* const popup : GetNoticeListFromType({POPUP, TEXT_POPUP})) notices.push_back(popup);
    return GetNoticeMaxExposureAndCooltime(notices);
}

BlackboardList GetAllNoticeList(bool ignoreCooltime, bool ignoreNotification) {
    const NoticeTypes reminder = GetPushReminder();
    const auto notices = FindValid(ignoreCooltime, [&](NoticeTypes type) {
        // Unless notifications are ignored, a reminder passes only if it fits the present
        // settings. For a player who gets notifications that is none of the three.
        const bool isReminder =
            type == POPUP_PUSH_OFF || type == POPUP_PUSH_DEVICE_OFF || type == POPUP_PUSH_SETTING_OFF;
        return ignoreNotification || !isReminder || type == reminder;
    });
    return ignoreCooltime ? notices : GetNoticeMaxExposureAndCooltime(notices);
}

void SetCooltime(Blackboard* notice) {
    if (GetCooltime(notice) != 0) SetInt64(GetShownKey(notice), TimeUtils::GetTimeStamp());
}

void SetCooltime(const BlackboardList& notices) {
    for (Blackboard* const notice : notices) SetCooltime(notice);
}

bool HasUserTimer(Blackboard* notice) {
    return ReadValue<bool>(notice, "constraints/useUserTimer") && ReadValue<int>(notice, "constraints/userTimer") != 0;
}

void SetNoticeUserTimer(Blackboard* notice) {
    // 0 stands for a timer that hasn't begun, so later calls keep the first start and can't
    // prolong the notice.
    if (HasUserTimer(notice) && GetInt64(GetUserTimerKey(notice), 0) == 0)
        SetInt64(GetUserTimerKey(notice), TimeUtils::GetTimeStamp());
}

// The earlier of the notice's own end and the end of the user timer, which is given in minutes.
// Until the timer has begun, the notice's own end holds alone.
int64_t GetNoticeEndTimestamp(Blackboard* notice) {
    const auto end = ReadValue<int64_t>(notice, "endTimestamp");
    const int64_t start = HasUserTimer(notice) ? GetInt64(GetUserTimerKey(notice), 0) : 0;
    if (start == 0) return end;
    const int64_t userEnd = start + ReadValue<int>(notice, "constraints/userTimer") * TimeUtils::ONE_MIN_MS;
    // An end of 0 means none and must not go into the minimum, where it would win over the timer.
    return end == 0 ? userEnd : std::min(end, userEnd);
}

void CountNoticeExposure(Blackboard* notice) {
    const std::string key = GetExposureKey(notice);
    Preferences::Current().SetInt(key, Preferences::Current().GetInt(key) + 1);
}

bool IsNoticeWornOut(Blackboard* notice) {
    const int limit = ReadValue<int>(notice, "constraints/maxExposureCount");
    if (limit < 1) return false;
    const int64_t end = GetNoticeEndTimestamp(notice);
    // With a limit of 3 the notice is worn out once its count is 3, so after the third exposure.
    // An end of 0 isn't compared with the clock.
    return Preferences::Current().GetInt(GetExposureKey(notice)) >= limit ||
           (end != 0 && TimeUtils::GetTimeStamp() >= end);
}

}
