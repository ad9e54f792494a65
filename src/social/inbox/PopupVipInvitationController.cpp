#include "state/text/TextDecoUtils.h"
#include "views/PopupView.h"

namespace Korvane {

// Asks whether to pass on the invitation in its "_rewardInfo". The link comes when the inbox has accepted that.
class PopupVipInvitationController : public PopupView {
    OBJECT(PopupVipInvitationController)

protected:
    void SetUp() override {
        SetGlobalText("Text", "VIP_INVITATION_TEXT",
                      TextDecoUtils::ConvertTierStyleText(Read<int>("_rewardInfo/targetTier")),
                      Read<int64_t>("_rewardInfo/snsRewardCredit"));
        OnClick("Button Invite", [this] {
            isSent = true;
            Close();
        });
    }
    void OnClose() override {
        EventSender::SendCalleeCallback(sceneObject, {isSent ? "OnSuccessInvite" : "OnCancelInvite"});
    }

private:
    bool isSent = false;
};
DESCRIBE(PopupVipInvitationController, PopupView)

}
