#pragma once

#include "core/Namespaces.h"
#include "engine/time/Routine.h"
#include "graph/Blackboard.h"
#include "state/shop/BonusOffers.h"

// Buys the ticket for a bonus of the open game at the terms with which the player has seen it. The answer goes into the
// agent's blackboard, which also tells the message that has led there. The product is for the reports.
namespace Korvane::IAMUtils {

Task<bool> BuyTicketForCoins(Ref<Blackboard> agent, BonusTerms terms, Ref<Blackboard> product, std::string contextId);
Task<bool> BuyTicketForGems(Ref<Blackboard> agent, BonusTerms terms, Ref<Blackboard> product, std::string contextId);
// Whether a ticket for gems can be raised.
bool IsGemBoosterOn();

}
