/*
 * Carries out the Facebook actions of a clicked banner and chooses which notices the banner place
 * asks for. A click arrives as an OnClickBanner event with the action's blackboard, and DoAction
 * goes by its type: connecting opens the account popup, inviting starts the friend invitation, and
 * other types do nothing here.
 */
#include "analytics/VipClubFunnel.h"
#include "device/NativeHelper.h"
#include "social/BannerPlace.h"
#include "social/friends/FacebookInvite.h"
#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/messages/Notice.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

// Does the banner's actions that have to do with Facebook.
class InboxBannerController : public BannerPlace {
    OBJECT(InboxBannerController)

protected:
    void SetUp() override {
        BannerPlace::SetUp();
        OnEvent("OnClickBanner", [this](const EventData& event) { DoAction(event.value.To<Ref<Blackboard>>()); });
    }
    // Who has switched notifications off is asked for them first.
    std::vector<NoticeTypes> GetNoticeTypes() const override {
        const bool isWanted = StateValue<bool>{"/userOptions/pushNotification"}();
        const bool isAllowed = NativeHelper::GetPushNotificationSubscribed();
        if (isWanted && isAllowed) return {NoticeTypes::INBOX};
        // Wanted in the options but off on the device gives INBOX_PUSH_DEVICE_OFF, allowed on the
        // device but off in the options gives INBOX_PUSH_SETTING_OFF, and off in both gives
        // INBOX_PUSH_OFF. INBOX follows as the second choice in all three.
        return {isWanted    ? NoticeTypes::INBOX_PUSH_DEVICE_OFF
                : isAllowed ? NoticeTypes::INBOX_PUSH_SETTING_OFF
                            : NoticeTypes::INBOX_PUSH_OFF,
                NoticeTypes::INBOX};
    }

private:
    void DoAction(Blackboard* action) {
        const auto type = ReadValue<ActionType>(action, "type");
        if (type == ActionType::FACEBOOK_CONNECT) {
            // Set first, so that it is in place by the time the popup opens.
            BiEventUtils::SetVIPClubFunnelType(BiEventUtils::BIVIPClubFunnelType::FB_CONNECT_ACTION);
            OpenPopup("Popup Account Join Scene");
        } else if (type == ActionType::FACEBOOK_INVITE) {
            InviteFacebookFriends();
        }
    }
};
DESCRIBE(InboxBannerController, BannerPlace)

}
