#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// What those who run the game have to say to the player, "/noticeList": popups, banners, and reminders for who has
// switched notifications off. A notice may rest for a while after it was shown, and may end some time after the player
// has seen it first. The device remembers both.
namespace Korvane::BlackboardQueryUtils {

inline bool CheckNoticeType(const List<ClientModels::NoticeTypes>& types, ClientModels::NoticeTypes type) {
    return types.Contains(type);
}
bool IsBannerType(ClientModels::NoticeTypes type);
bool IsValidNotice(Blackboard* notice);  // on this device

inline constexpr StateValue<BlackboardList> NOTICE_LIST{"/noticeList"};
inline Blackboard* GetNoticeFromID(int id) { return FindElement(NOTICE_LIST(), "id", id); }
inline void UpdateNoticeList(const BlackboardList& notices) { NOTICE_LIST.Set(notices); }
void UpdatePartialNoticeList(const ClientModels::MessageList<ClientModels::Notice>& notices);
void RemoveNoticeItem(Blackboard* notice);

// What can be shown now.
BlackboardList GetNoticeListFromType(const List<ClientModels::NoticeTypes>& types);
// Those that are shown at once, which rest from now on: who asks shows them.
BlackboardList GetNoticeMaxExposureAndCooltime(const BlackboardList& notices);
BlackboardList GetPopupNoticeList();
BlackboardList GetAllNoticeList(bool ignoreCooltime, bool ignoreNotification);

void SetCooltime(Blackboard* notice);
void SetCooltime(const BlackboardList& notices);
bool HasUserTimer(Blackboard* notice);
void SetNoticeUserTimer(Blackboard* notice);        // starts it, once
int64_t GetNoticeEndTimestamp(Blackboard* notice);  // 0 for one that doesn't end

// A notice may have a limit to how often it shows. One without is never worn out, whatever its end.
void CountNoticeExposure(Blackboard* notice);
bool IsNoticeWornOut(Blackboard* notice);

}
