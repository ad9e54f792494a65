#pragma once

#include "state/shop/BonusOffers.h"
#include "views/View.h"

// What the buttons of messages sell. The view lends its "iamId", "triggerType" and context id, and has to stay active.
namespace Korvane::IAMUtils {

// A bonus that was paid for, and is still to be played.
struct Ticket {
    int gameId = 0, ticketId = 0;
};
// In its machine: at once in the open one, else after entering it. Nothing without a ticket.
void PlayTicket(Ticket ticket);
inline constexpr const char* ON_PLAY_TICKET = "OnPlayTicket";  // on "OnMetaUIEvent", with its id

// The bonus of an action BUY_BONUS or BUY_COIN_BONUS at the terms that it was shown with, then its booster if there is
// one. None when it wasn't bought.
Task<std::optional<Ticket>> BuyBonus(Ref<View> view, Ref<Blackboard> action, BonusTerms terms);
// The product that a button or its action has. An empty ticket when that was no bonus to be played now.
Task<std::optional<Ticket>> BuyProduct(Ref<View> view, Ref<Blackboard> holder);

// Offers to multiply the bet of a bonus that gems have paid for. Ends once the popup is open; none if it can't be.
Task<Ref<SceneObject>> OpenGemBooster(Ref<SceneObject> caller, BonusTerms terms, int ticketId, std::string contextId,
                                      List<int64_t> multiplierNumeratorList);

}
