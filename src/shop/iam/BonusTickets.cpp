/*
 * Buys a bonus ticket for coins or for gems. Both ways build their request from the same terms in
 * MakeRequest and then go through BuyTicket, which asks the server, takes over the user's new
 * state, reports the purchase and writes the answer into the agent's blackboard. They differ in
 * the endpoint, in the error that stands for too small a balance, and in the booster event that
 * only gems have.
 */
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
Request MakeRequest(const BonusTerms& terms, Blackboard* agent, const std::string& contextId) {
    // The terms carry one event id, which goes into the field for the kind of event it is. With a
    // salePercent of 20 and a numerator of 0, bonusSaleEventId gets the id and
    // bonusMultiplyEventId stays 0. Both request types need these fields in this order, because
    // designated initializers must follow the declaration.
    const Request request{.gameId = terms.gameId,
                          .ticketedBonusId = terms.ticketedBonusId,
                          .bet = terms.plainBet,
                          .extraBet = terms.extraBet,
                          .bonusSaleEventId = terms.salePercent > 0 ? terms.eventId : 0,
                          .bonusMultiplyEventId = terms.numerator > 0 ? terms.eventId : 0,
                          .contextId = contextId};
    return Payments::WithMessage(agent, request);
}

template <class Request, class Response>
Task<bool> BuyTicket(Endpoint<Request, Response> endpoint, Request request, Error tooPoor, Ref<Blackboard> agent,
                     Ref<Blackboard> product) {
    const auto answer = co_await Ask(endpoint, request, {.refusals = {{tooPoor}}, .apply = TakeUserSync});
    // After a refusal or an error the purchase isn't reported, and no answer is written to the
    // agent.
    if (!answer) co_return false;
    BiEventUtils::ItemAcquired(product, request.contextId,
                               request.bonusSaleEventId != 0 || request.bonusMultiplyEventId != 0, "");
    ClientAPI2Blackboard::Serialize(agent, *answer);
    co_return true;
}

}

Task<bool> BuyTicketForCoins(Ref<Blackboard> agent, BonusTerms terms, Ref<Blackboard> product, std::string contextId) {
    return BuyTicket(KorvaneClientAPI::TicketedBonusUseWithCoin,
                     MakeRequest<CoinUseBonusRequest>(terms, agent, contextId), Error::NOT_ENOUGH_CREDIT_ERROR, agent,
                     product);
}

Task<bool> BuyTicketForGems(Ref<Blackboard> agent, BonusTerms terms, Ref<Blackboard> product, std::string contextId) {
    auto request = MakeRequest<GemUseBonusRequest>(terms, agent, contextId);
    // Added afterwards, since the shared MakeRequest fills only the fields that both requests
    // have.
    request.gemBabBoosterEventId = PassiveEventManager::GetActiveEventID(EventInfoType::GEM_BAB_BOOSTER);
    return BuyTicket(KorvaneClientAPI::TicketedBonusUseWithGem, request, Error::NOT_ENOUGH_GEM_ERROR, agent, product);
}

bool IsGemBoosterOn() { return bool(PassiveEventManager::GetActiveEventInfo(EventInfoType::GEM_BAB_BOOSTER)); }

}
