/*
 * Picks one notice when the place is set up, hands it to the banner and hides the place once its
 * type may no longer show.
 */
#include "social/BannerPlace.h"

#include "state/inbox/Notices.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

void BannerPlace::SetUp() {
    Blackboard* notice = nullptr;
    for (const ClientModels::NoticeTypes type : GetNoticeTypes())
        for (Blackboard* const each : GetNoticeListFromType({type}))
            if (!notice && !IsNoticeWornOut(each)) notice = each;
    sceneObject->SetActive(notice);
    if (!notice) return;
    const Element banner = Find("Notice Banner");
    banner.SetValue("noticeInfo", Ref(notice));
    banner.SetValue("caller", Ref(sceneObject));
    banner.SetActive(true);
    OnEvent("OnBannerShown", [this, notice = Ref(notice)] {
        if (std::exchange(isCounted, true)) return;  // it may hide and come back
        // Only notices with a limit have their showings counted, but each one shown starts its
        // cooltime.
        if (ReadValue<int>(notice, "constraints/maxExposureCount") > 0) CountNoticeExposure(notice);
        SetCooltime(notice);
    });
    OnEvent("OnBannerFailed", [this] { Destroy(sceneObject); });
    FollowChanges([this, type = ReadValue<ClientModels::NoticeTypes>(notice, "type")] {
        if (std::ranges::count(GetNoticeTypes(), type) == 0) sceneObject->SetActive(false);
    });
}

DESCRIBE(BannerPlace, View)

}
