// A machine's bonus game for a ticket, and its booster.

#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "blackboard/contents/ContentsSerializer.h"
#include "events/Trigger.h"
#include "state/PassiveEventManager.h"
#include "state/games/TicketBonus.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Play.h"
#include "wire/messages/Shop.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

ACTION(RequestTicketedBonusUse, "Request Ticketed Bonus Use", At<int> ticketIDValue,
       Text targetBBPath = "./ticketBonus") {
    const int ticketId = *ticketIDValue;
    // Looks for the board only when the answer is there, because the step before may have just
    // made it. If none is found, the reading is left out, and SyncUser still has its turn.
    const auto decode = [=](const Answer& answer) {
        if (const Board bonus = FindVariable<Board>(answer.agent, targetBBPath).Or({}))
            ReadTicketBonus(bonus, ticketId);
    };
    // The order of the steps matters: Into has to fill the board at targetBBPath before decode
    // reads it.
    return Serve(
        self, KorvaneClientAPI::TicketedBonusUse,
        {.ticketId = ticketId, .contents = ContentsSerializer::SerializeTicketedBonusStart(std::to_string(ticketId))},
        {Into(targetBBPath), decode, SyncUser});
};

// This request has no field for a multiplier: the server expects that event in the place of the sale.
ACTION(UseGemBabBoosterByTicket, "", Board actionBB, int ticketId) {
    // This may be an event of another type, or none. Only a BONUS_MULTIPLY one lends its id to the
    // request below; in the other cases 0 is sent.
    const EventRef event = PassiveEventManager::GetBonusEventInfo(ReadValue<int>(actionBB, "gameId"));
    const int boosterId = PassiveEventManager::GetActiveEventID(EventInfoType::GEM_BAB_BOOSTER);
    // An id of 0 means that no such booster event is active, so the task fails without asking.
    if (boosterId == 0) return EndNow(false);
    return Serve(self, KorvaneClientAPI::TicketedBonusBoosterUseWithGem,
                 {.ticketId = ticketId,
                  .bonusSaleEventId = event && event->type == EventInfoType::BONUS_MULTIPLY ? event->id : 0,
                  .gemBabBoosterEventId = boosterId});
};

// Gives false if the popup can't be had, and true once the caller has received the popup's
// callback. The caller comes by value, so that the coroutine keeps its own reference while it is
// suspended.
Task<bool> ShowBoosterTransition(Ref<SceneObject> caller) {
    // Also when the graph leaves the task meanwhile.
    struct WithoutBackButton {
        // Bound to the coroutine's frame, so the button comes back on every way out, the early
        // co_return included. It is switched on outright, not put back to how it stood before.
        WithoutBackButton() { MetaObjectUtils::EnableBackButton(false); }
        ~WithoutBackButton() { MetaObjectUtils::EnableBackButton(true); }
    } held;
    const auto popup = co_await MetaPopupUtils::SimpleOpenPopupCoroutine("Popup Coin Booster Transition Scene");
    if (!popup) co_return false;
    MetaObjectUtils::SetCalleeCaller(*popup, caller);
    co_await Seconds(0.5f);
    // Made before the popup opens, so that a callback sent during the opening isn't missed.
    EventTrigger done(caller.Get(), "OnCalleeCallback");
    MetaPopupUtils::OpenPopup(popup);
    co_await WaitUntilTrigger(&done);
    co_return true;
}

ACTION(OpenGemBabBoosterByTicket, "", Board actionBB, int ticketId, Text contextId,
       List<int64_t> multiplierNumeratorList)
    ->Task<bool> {
    // A ticket of 0 means there is nothing to open, which counts as success.
    if (ticketId == 0) co_return true;
    // Read before the transition, so the values are those from when the task began. The bet is the
    // sum of both parts: 1000 with an extra 500 gives a baseBet of 1500.
    const PopupValues values{
        {"purchasedProduct", ReadValue<Board>(actionBB, "product")},
        {"baseBet", ReadValue<int64_t>(actionBB, "bet") + ReadValue<int64_t>(actionBB, "extraBet")},
        {"gameId", ReadValue<int>(actionBB, "gameId")},
        {"ticketId", ticketId},
        {"contextId", contextId},
        {"multiplierNumeratorList", multiplierNumeratorList},
        {"isInbox", false}};
    // co_await binds tighter than &&, so the second popup opens only after the transition has
    // finished with true.
    co_return co_await ShowBoosterTransition(self.sceneObject) &&
        MetaPopupUtils::OpenPopup("Popup BAB Spin Booster Scene", self.sceneObject, values);
};

}

}
