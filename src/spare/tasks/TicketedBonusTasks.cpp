// A machine's bonus game for a ticket, and its booster.

#include "blackboard/contents/ContentsSerializer.h"
#include "shop/iam/Sales.h"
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
    // Captures copies of the id and the path, because the answer arrives after this function has
    // returned.
    const auto decode = [=](const Answer& answer) {
        if (const Board bonus = FindVariable<Board>(answer.agent, targetBBPath).Or({}))
            ReadTicketBonus(bonus, ticketId);
    };
    // Into puts the answer at targetBBPath and decode looks for the bonus there, so decode has to
    // come after it. The id travels twice: as a number, and as text within the serialized
    // contents.
    return Serve(
        self, KorvaneClientAPI::TicketedBonusUse,
        {.ticketId = ticketId, .contents = ContentsSerializer::SerializeTicketedBonusStart(std::to_string(ticketId))},
        {Into(targetBBPath), decode, SyncUser});
};

// This request has no field for a multiplier: the server expects that event in the place of the sale.
ACTION(UseGemBabBoosterByTicket, "", Board actionBB, int ticketId) {
    const EventRef event = PassiveEventManager::GetBonusEventInfo(ReadValue<int>(actionBB, "gameId"));
    const int boosterId = PassiveEventManager::GetActiveEventID(EventInfoType::GEM_BAB_BOOSTER);
    // An id of 0 stands for no active booster event; the action then fails without sending a
    // request.
    if (boosterId == 0) return EndNow(false);
    // An event of another type than BONUS_MULTIPLY is treated like none, and 0 is sent.
    return Serve(self, KorvaneClientAPI::TicketedBonusBoosterUseWithGem,
                 {.ticketId = ticketId,
                  .bonusSaleEventId = event && event->type == EventInfoType::BONUS_MULTIPLY ? event->id : 0,
                  .gemBabBoosterEventId = boosterId});
};

ACTION(OpenGemBabBoosterByTicket, "", Board actionBB, int ticketId, Text contextId,
       List<int64_t> multiplierNumeratorList)
    ->Task<bool> {
    // Without a ticket the left side is true, so nothing opens and the action succeeds. With one,
    // the result is that of the booster popup.
    co_return ticketId == 0 || co_await IAMUtils::OpenGemBooster(self.sceneObject, IAMUtils::GetShownTerms(actionBB),
                                                                 ticketId, contextId, multiplierNumeratorList);
};

}

}
