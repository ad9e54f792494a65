#include "engine/files/Preferences.h"
#include "state/inbox/Notices.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTask.h"

namespace Korvane::MetaTasks {

namespace {

Text GetExposureKey(Blackboard* notice) {
    return "noticeExposureCount:" + std::to_string(ReadValue<int>(notice, "id"));
}

// One without a limit never is, whatever its end.
bool IsWornOut(Blackboard* notice) {
    const int limit = ReadValue<int>(notice, "constraints/maxExposureCount");
    if (limit < 1) return false;
    const int64_t end = GetNoticeEndTimestamp(notice);
    return Preferences::Current().GetInt(GetExposureKey(notice)) >= limit ||
           (end != 0 && TimeUtils::GetTimeStamp() >= end);
}

}

ACTION(AddNoticeExposureCount, "Add Notice Exposure Count(PlayerPrefs) => {0}", Board noticeInfo) {
    if (!noticeInfo) return;
    const Text key = GetExposureKey(noticeInfo);
    Preferences::Current().SetInt(key, Preferences::Current().GetInt(key) + 1);
};

ACTION(SetNoticeCooltime, "Set Notice Cooltime(PlayerPrefs) => {0}", Board noticeInfo) {
    if (noticeInfo) SetCooltime(noticeInfo.Get());
};

ACTION(SetNoticeListUserTimer, "", At<BlackboardList> noticeList) {
    using enum NoticeTypes;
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
    auto notices = BlackboardList::Empty();
    for (Blackboard* const notice : GetNoticeListFromType({noticeType}))
        if (!IsWornOut(notice)) notices.push_back(notice);
    saveAs = notices;
};

ACTION(GetPopupNoticeList, "", Out<BlackboardList> saveAs) { saveAs = GetPopupNoticeList(); };

}
