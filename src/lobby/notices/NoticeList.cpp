/*
 * Stacks the popup notices that haven't ended and shows them one at a time. Initialize makes an
 * inactive item for each, and ShowNext removes the top one and activates the one below. When none
 * is left, "OnCloseNotice" closes the popup.
 */
#include "lobby/notices/NoticeList.h"

#include <ranges>

#include "state/inbox/Notices.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

void NoticeList::Initialize() {
    // Both must be subscribed before ShowTop, which sends "OnCloseNotice" itself if the stack is
    // empty.
    OnMetaEvent("OnNextNotice", &NoticeList::ShowNext);
    OnMetaEvent("OnCloseNotice", &NoticeList::Close);
    SetNoticeList(BlackboardQueryUtils::GetPopupNoticeList());
    if (!noticeStack.empty()) MetaPopupUtils::OpenPopup(sceneObject);
    ShowTop();
}

void NoticeList::SetNoticeList(const BlackboardList& notices) {
    // The top of the stack is its back, so the list is pushed in reverse: A, B, C is stored as C,
    // B, A, and A shows first.
    for (Blackboard* const notice : notices | std::views::reverse) {
        BlackboardQueryUtils::SetNoticeUserTimer(notice);
        const int64_t end = BlackboardQueryUtils::GetNoticeEndTimestamp(notice);
        // An end of 0 never expires. A notice whose end is this very moment is already left out.
        if (end != 0 && TimeUtils::GetTimeStamp() >= end) continue;
        SceneObject& item = Clone(*noticeItemScene, sceneObject);
        item.name = "Notice Item";
        // The item is still inactive, so its board is filled before ShowTop activates it.
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(item), "noticeInfo", notice);
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(item), "endTimestamp", end);
        noticeStack.push_back(&item);
    }
}

void NoticeList::ShowTop() {
    if (noticeStack.empty()) return EventSender::SendGlobalMetaEvent({"OnCloseNotice"});
    noticeStack.back()->SetActive(true);
}

void NoticeList::ShowNext() {
    // A further "OnNextNotice" after the last notice finds nothing to remove.
    if (noticeStack.empty()) return;
    noticeStack.back()->SetActive(false);
    Destroy(noticeStack.back());
    noticeStack.pop_back();
    ShowTop();
}

DESCRIBE(NoticeList, PopupView, FIELDS(noticeItemScene), OPERATIONS(Initialize))

}
