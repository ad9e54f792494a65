#pragma once

#include "core/Namespaces.h"
#include "engine/time/Routine.h"
#include "graph/Blackboard.h"
#include "state/PassiveEventManager.h"

// Buys the ticket for a bonus of the open game, which an action BUY_BONUS or BUY_COIN_BONUS offers. The answer goes
// into the agent's blackboard, which also tells the message that has led there. The event is that with which the player
// has seen it.
namespace Korvane::IAMUtils {

Task<bool> BuyTicketForCoins(Ref<Blackboard> agent, Ref<Blackboard> action, EventRef event, Ref<Blackboard> product,
                             std::string contextId);
Task<bool> BuyTicketForGems(Ref<Blackboard> agent, Ref<Blackboard> action, EventRef event, Ref<Blackboard> product,
                            std::string contextId);
// Whether a ticket for gems can be raised.
bool IsGemBoosterOn();

}
