/*
 * Shows the early access slots as tiles, with a text and locks that depend on whether the player
 * is a member. SetUp reports the visit and subscribes to two events, one that leads to an offer
 * and one that opens the locks. Fill, an operation of the graph, makes the tiles and starts the
 * countdown to the day's end. The locks that Fill gathers are shared with WelcomeMember, which
 * switches them off without building the tiles again.
 */
#include "analytics/BICustomEvents.h"
#include "app/messages/IAMRouter.h"
#include "app/objects/MetaObjectUtils.h"
#include "blackboard/BlackboardTree.h"
#include "state/games/EarlyAccess.h"
#include "state/rules/TimeUtils.h"
#include "views/PopupView.h"
#include "views/entry/EnterGameInfoBehaviour.h"
#include "views/icons/MetaIconUtils.h"
#include "views/timers/Countdown.h"

namespace Korvane {

namespace {

// The machines that members play before they are released. Its graph looks them up.
class EarlyAccessPopup : public PopupView {
    OBJECT(EarlyAccessPopup)

    void Fill() {
        const bool isMember = Read<bool>("isAvailable");
        // The text and its number are chosen by the same flag, so they must change together: a
        // member sees "spinsLeft", the others see "mostSpins".
        SetGlobalText("Text Info", isMember ? "EARLY_ACCESS_MEMBER" : "EARLY_ACCESS_OFFER",
                      Read<int>(isMember ? "spinsLeft" : "mostSpins"));
        // The whole days that have passed, plus one, give the next boundary. Halfway through day
        // 10 this is the start of day 11, and exactly at the start of day 10 it is day 11 too, so
        // the target is never the present moment.
        untilNextDay.Start(*this, (TimeUtils::GetTimeStamp() / TimeUtils::ONE_DAY_MS + 1) * TimeUtils::ONE_DAY_MS, {},
                           Act<>(&EarlyAccessPopup::EndDay));
        SetActive("Text None", Read<BlackboardList>("slots").empty());
        for (Blackboard* const slot : Read<BlackboardList>("slots")) {
            const Ref tile =
                MetaObjectUtils::MakePrefab<EnterEarlyAccessBehaviour>("Early Access Tile", Find("Tiles").GetObject());
            tile->gameId = slot->GetValue<int>("gameId");
            tile->status = BlackboardUtils::FindValue<ClientModels::SlotFlagStatusType>(slot, "flags/status");
            const Element button = Element::Of(tile->sceneObject);
            MetaIconUtils::MakeSlotThumbnailIconObject(tile->gameId, button.Find("Thumbnail").GetObject());
            locks.push_back(button.Find("Lock"));
            locks.back().SetActive(!isMember);
            // A tap only hands over to the tile. Closing the popup hangs on the tile's own
            // onClick, not on the button.
            button.OnClick([tile] { tile->SetEnterGameInfo(); });
            tile->onClick.listeners.Add(Act<>([this] {
                Close();
                EventSender::SendGlobalEvent({"OnEnterGame"});
            }));
        }
    }

protected:
    void SetUp() override {
        BICustomEvents::EarlyAccessEnter(Read<std::string>("enterType", "lobby"));
        OnMetaEvent("OnTriggerSlotEnterIAM", &EarlyAccessPopup::OfferMembership);
        OnEvent("OnEarlyAccessAvailable", &EarlyAccessPopup::WelcomeMember);
        IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::EARLY_ACCESS_LOBBY_ENTER, {.caller = sceneObject});
    }

private:
    // Its free spins were those of one day, and perhaps of the last.
    void EndDay() {
        // Asks anew instead of keeping what Fill read, so who became a member while the popup was
        // open is counted as one. For the others it stays open.
        if (!BlackboardQueryUtils::IsEarlyAccessAvailable()) return;
        GlobalErrorHandler::OpenAlertPopup("EARLY_ACCESS_DAY_OVER");
        Close();
    }
    void OfferMembership() {
        // If no message is triggered, the text that the popup already shows is repeated as a
        // message, so the tap still gets an answer.
        if (!IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::EARLY_ACCESS_NON_SUBSCRIBER_SLOT_ENTER,
                                               {.caller = sceneObject}))
            ShowMessage(Find("Text Info").GetText());
    }
    void WelcomeMember() {
        SetGlobalText("Text Info", "EARLY_ACCESS_MEMBER", BlackboardQueryUtils::GetEarlyAccessRemainTotalSpinCount());
        for (const Element& lock : locks) lock.SetActive(false);
    }

    std::vector<Element> locks;  // of the tiles
    Countdown untilNextDay;
};
DESCRIBE(EarlyAccessPopup, PopupView, OPERATIONS(Fill))

}

}
