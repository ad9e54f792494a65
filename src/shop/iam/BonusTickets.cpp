#include "shop/iam/BonusTickets.h"

#include "analytics/BiEventUtils.h"
#include "app/popup/Ask.h"
#include "net/KorvaneClientAPI.h"
#include "shop/purchase/Payments.h"
#include "wire/messages/Event.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

template <class Request>
Request MakeRequest(Blackboard* action, Blackboard* agent, const EventRef& event, const std::string& contextId) {
    const bool isSale =
        event && (event->type == EventInfoType::BONUS_SALE || event->type == EventInfoType::COIN_BONUS_SALE);
    const Request request{.gameId = ReadValue<int>(action, "gameId"),
                          .ticketedBonusId = ReadValue<int>(action, "ticketedBonusId"),
                          .bet = ReadValue<int64_t>(action, "bet"),
                          .extraBet = ReadValue<int64_t>(action, "extraBet"),
                          .bonusSaleEventId = isSale ? event->id : 0,
                          .bonusMultiplyEventId = event && !isSale ? event->id : 0,
                          .contextId = contextId};
    return Payments::WithMessage(agent, request);
}

template <class Request, class Response>
Task<bool> BuyTicket(Endpoint<Request, Response> endpoint, Request request, Error tooPoor, Ref<Blackboard> agent,
                     Ref<Blackboard> product) {
    const auto answer = co_await Ask(endpoint, request, {.refusals = {{tooPoor}}, .apply = TakeUserSync});
    if (!answer) co_return false;
    BiEventUtils::ItemAcquired(product, request.contextId,
                               request.bonusSaleEventId != 0 || request.bonusMultiplyEventId != 0, "");
    ClientAPI2Blackboard::Serialize(agent, *answer);
    co_return true;
}

}

Task<bool> BuyTicketForCoins(Ref<Blackboard> agent, Ref<Blackboard> action, EventRef event, Ref<Blackboard> product,
                             std::string contextId) {
    return BuyTicket(KorvaneClientAPI::TicketedBonusUseWithCoin,
                     MakeRequest<CoinUseBonusRequest>(action, agent, event, contextId), Error::NOT_ENOUGH_CREDIT_ERROR,
                     agent, product);
}

Task<bool> BuyTicketForGems(Ref<Blackboard> agent, Ref<Blackboard> action, EventRef event, Ref<Blackboard> product,
                            std::string contextId) {
    auto request = MakeRequest<GemUseBonusRequest>(action, agent, event, contextId);
    request.gemBabBoosterEventId = PassiveEventManager::GetActiveEventID(EventInfoType::GEM_BAB_BOOSTER);
    return BuyTicket(KorvaneClientAPI::TicketedBonusUseWithGem, request, Error::NOT_ENOUGH_GEM_ERROR, agent, product);
}

bool IsGemBoosterOn() { return bool(PassiveEventManager::GetActiveEventInfo(EventInfoType::GEM_BAB_BOOSTER)); }

}
