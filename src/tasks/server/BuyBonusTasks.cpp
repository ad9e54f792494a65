/*
 * Pays for a game's bonus ticket with coins or with gems. Both actions look up the event for the
 * game, build a request from the action's blackboard and hand it to BuyTicket, which waits for the
 * server. They differ in the event lookup, the endpoint and the error for too small a balance, and
 * the gem purchase adds a booster event. isPurchaseSuccess is written after the wait, so don't
 * read it before the routine has ended.
 */
#include "analytics/BiEventUtils.h"
#include "app/popup/Ask.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "state/PassiveEventManager.h"
#include "state/UserSync.h"
#include "tasks/server/Products.h"
#include "wire/messages/Event.h"
#include "wire/messages/Play.h"

// Buys the ticket for a bonus of the open game. The answer goes into the agent's blackboard.
namespace Korvane::MetaTasks::BuyBonus {

inline constexpr std::string_view TASK_NAMESPACE = "Korvane.Tasks.Actions.ClientAPI";

template <class Request>
Request MakeRequest(Blackboard* action, Blackboard* agent, const EventRef& event, const Text& contextId) {
    // The event fills one of two fields: a sale with id 12 gives bonusSaleEventId 12 and
    // bonusMultiplyEventId 0, another type the reverse, and no event gives 0 in both.
    const bool isSale =
        event && (event->type == EventInfoType::BONUS_SALE || event->type == EventInfoType::COIN_BONUS_SALE);
    const Request request{.gameId = ReadValue<int>(action, "gameId"),
                          .ticketedBonusId = ReadValue<int>(action, "ticketedBonusId"),
                          .bet = ReadValue<int64_t>(action, "bet"),
                          .extraBet = ReadValue<int64_t>(action, "extraBet"),
                          .bonusSaleEventId = isSale ? event->id : 0,
                          .bonusMultiplyEventId = event && !isSale ? event->id : 0,
                          .contextId = contextId};
    return Tasks::Actions::ClientAPI::WithMessage(agent, request);
}

// Takes its arguments by value, since a coroutine goes on after the wait, when what the caller's
// references point to might be gone.
template <class Request, class Response>
Task<bool> BuyTicket(Endpoint<Request, Response> endpoint, Request request, Error tooPoor, Board agent, Board product) {
    const auto sync = [](const Response& answer) {
        UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
        ApplyUserSyncInfo(true);
    };
    const auto answer = co_await Ask(endpoint, request, {.refusals = {{tooPoor}}, .apply = sync});
    if (!answer) co_return false;
    // Comes after the check of the answer, so a refused purchase isn't logged as an item acquired.
    BiEventUtils::ItemAcquired(product, request.contextId,
                               request.bonusSaleEventId != 0 || request.bonusMultiplyEventId != 0, "");
    ClientAPI2Blackboard::Serialize(agent, *answer);
    co_return true;
}

ACTION(RequestTicketedBonusUseWithCoin, "Request Ticketed Bonus Use With Coin", Board actionBB, Board productBB,
       Text contextId, Out<bool> isPurchaseSuccess)
    ->Routine {
    const EventRef event = PassiveEventManager::GetCoinBonusEventInfo(ReadValue<int>(actionBB, "gameId"));
    const auto request = MakeRequest<CoinUseBonusRequest>(actionBB, self.board, event, contextId);
    isPurchaseSuccess = co_await BuyTicket(KorvaneClientAPI::TicketedBonusUseWithCoin, request,
                                           Error::NOT_ENOUGH_CREDIT_ERROR, self.board, productBB);
};

ACTION(RequestTicketedBonusUseWithGem, "Request Ticketed Bonus Use With Gem", Board actionBB, Board productBB,
       Text contextId, Out<bool> isPurchaseSuccess, Out<bool> isBabBoosterEnabled)
    ->Routine {
    const EventRef event = PassiveEventManager::GetBonusEventInfo(ReadValue<int>(actionBB, "gameId"));
    auto request = MakeRequest<GemUseBonusRequest>(actionBB, self.board, event, contextId);
    const EventRef booster = PassiveEventManager::GetActiveEventInfo(EventInfoType::GEM_BAB_BOOSTER);
    // MakeRequest serves both currencies and doesn't set this field, which is why the request
    // isn't const here.
    request.gemBabBoosterEventId = booster ? booster->id : 0;
    // Set before the wait, so it tells of the booster whatever becomes of the purchase.
    isBabBoosterEnabled = static_cast<bool>(booster);
    isPurchaseSuccess = co_await BuyTicket(KorvaneClientAPI::TicketedBonusUseWithGem, request,
                                           Error::NOT_ENOUGH_GEM_ERROR, self.board, productBB);
};

}
