/*
 * Offers the club deal when there is one, which is looked up at set-up and again at a tap. The tap
 * logs the click, opens the message by its id, waits until that is done and then sends
 * OnRefreshClubInfo, so that the club can be read again.
 */
#include "analytics/BiEventUtils.h"
#include "app/messages/IAMRouter.h"
#include "state/inbox/InAppMessages.h"
#include "views/View.h"

namespace Korvane {

// The way to the offer by which a player gives to his club, while the server has one.
class ClubDealButton : public View {
    OBJECT(ClubDealButton)

protected:
    void SetUp() override {
        OnClick("", &ClubDealButton::Open);
        sceneObject->SetActive(FindDeal());
    }

private:
    static Blackboard* FindDeal() {
        const auto deals = BlackboardQueryUtils::GetIAMListFromType(ClientModels::InAppMessageType::CLUB_DEAL_POPUP);
        return deals.empty() ? nullptr : deals[0].Get();
    }

    Routine Open() {
        // The deal may have gone since set-up. Without one the button hides and nothing is logged.
        Blackboard* const deal = FindDeal();
        if (!deal) co_return sceneObject->SetActive(false);
        const int id = BlackboardQueryUtils::ReadValue<int>(deal, "id");
        const std::string context = BiEventUtils::GenerateContextID();
        AEUtils::SendAE("client_click_club_deal", {{"context_id", context}, {"iam_id", id}});
        co_await IAMRouter::AwaitMessages(
            this,
            [id](const IamOpening& opening) {
                return IAMRouter::Instance()->TriggerIAMByID(IAMRouter::Trigger::UNKNOWN, id, opening);
            },
            context);
        EventSender::SendGlobalMetaEvent({"OnRefreshClubInfo"});  // which has more league points now
    }
};
DESCRIBE(ClubDealButton, View)

}
