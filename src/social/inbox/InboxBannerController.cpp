#include "analytics/BiEventUtils.h"
#include "analytics/VipClubFunnel.h"
#include "device/NativeHelper.h"
#include "social/friends/FacebookInvite.h"
#include "state/inbox/Notices.h"
#include "views/View.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

// Chooses the notice above the inbox's list, once for each visit, or stays away. Its "Notice Banner" shows the notice,
// reports it, and does all actions but Facebook's.
class InboxBannerController : public View {
    OBJECT(InboxBannerController)

protected:
    void SetUp() override {
        Blackboard* const notice = GetBannerNoticeInfo();
        sceneObject->SetActive(notice);
        if (!notice) return;
        const Element banner = Find("Notice Banner");
        banner.SetValue("noticeInfo", Ref(notice));
        banner.SetValue("caller", Ref(sceneObject));
        banner.SetActive(true);
        OnEvent("OnBannerShown", [notice = Ref(notice)] {
            if (ReadValue<int>(notice, "constraints/maxExposureCount") > 0) CountNoticeExposure(notice);
            SetCooltime(notice);
        });
        OnEvent("OnBannerFailed", [this] { Destroy(sceneObject); });
        OnEvent("OnClickBanner", [this](const EventData& event) { DoAction(event.value.To<Ref<Blackboard>>()); });
    }

private:
    // Who has switched notifications off is asked for them first.
    static Blackboard* GetBannerNoticeInfo() {
        const bool isWanted = StateValue<bool>{"/userOptions/pushNotification"}();
        const bool isAllowed = NativeHelper::GetPushNotificationSubscribed();
        std::vector<NoticeTypes> types{NoticeTypes::INBOX};
        if (!isWanted || !isAllowed)
            types.insert(types.begin(), isWanted    ? NoticeTypes::INBOX_PUSH_DEVICE_OFF
                                        : isAllowed ? NoticeTypes::INBOX_PUSH_SETTING_OFF
                                                    : NoticeTypes::INBOX_PUSH_OFF);
        for (const NoticeTypes type : types)
            for (Blackboard* const notice : GetNoticeListFromType({type}))
                if (!IsNoticeWornOut(notice)) return notice;
        return nullptr;
    }

    void DoAction(Blackboard* action) {
        const auto type = ReadValue<ActionType>(action, "type");
        if (type == ActionType::FACEBOOK_CONNECT) {
            BiEventUtils::SetVIPClubFunnelType(BiEventUtils::BIVIPClubFunnelType::FB_CONNECT_ACTION);
            OpenPopup("Popup Account Join Scene");
        } else if (type == ActionType::FACEBOOK_INVITE) {
            InviteFacebookFriends();
        }
    }
};
DESCRIBE(InboxBannerController, View)

}
