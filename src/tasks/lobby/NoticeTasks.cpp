/*
 * Gives task graphs the lookups and bookkeeping of notices, as thin tasks over shared notice
 * functions. Some write a notice, a list or an end timestamp into output variables; others take
 * notices in and count an exposure, start a cooltime or set user timers.
 */
#include "state/inbox/Notices.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Notice.h"

namespace Korvane::MetaTasks {

ACTION(AddNoticeExposureCount, "Add Notice Exposure Count(PlayerPrefs) => {0}", Board noticeInfo) {
    if (noticeInfo) CountNoticeExposure(noticeInfo);
};

ACTION(SetNoticeCooltime, "Set Notice Cooltime(PlayerPrefs) => {0}", Board noticeInfo) {
    if (noticeInfo) SetCooltime(noticeInfo.Get());
};

ACTION(SetNoticeListUserTimer, "", At<BlackboardList> noticeList) {
    using enum NoticeTypes;
    // An unset list counts as empty. A notice without a type reads as UNKNOWN, which the filter
    // drops.
    for (Blackboard* const notice : noticeList.Or({}))
        if (CheckNoticeType({POPUP, ACTION_POPUP, TEXT_POPUP}, ReadValue(notice, "type", UNKNOWN)))
            SetNoticeUserTimer(notice);
};

ACTION(GetNoticeFromID, "{0} = GetNotice({1})", Out<Board> saveAs, At<int> findID) {
    saveAs = GetNoticeFromID(*findID);
};

ACTION(GetNoticeEndTimestamp, "", At<Board> noticeInfo, Out<int64_t> endTimestamp) {
    if (Blackboard* const notice = noticeInfo.Or(nullptr)) endTimestamp = GetNoticeEndTimestamp(notice);
};

ACTION(GetNoticeListFromType, "{0} = GetNotice({1})", Out<BlackboardList> saveAs, NoticeTypes noticeType) {
    // Collects into a list of its own, so an empty result still replaces what saveAs held.
    auto notices = BlackboardList::Empty();
    for (Blackboard* const notice : GetNoticeListFromType({noticeType}))
        if (!IsNoticeWornOut(notice)) notices.push_back(notice);
    saveAs = notices;
};

ACTION(GetPopupNoticeList, "", Out<BlackboardList> saveAs) { saveAs = GetPopupNoticeList(); };

}
