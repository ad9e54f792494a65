#pragma once

#include "core/Namespaces.h"
#include "engine/time/Routine.h"
#include "graph/Blackboard.h"

// Buys the ticket for a bonus of the open game, which an action BUY_BONUS or BUY_COIN_BONUS offers. The answer goes
// into the agent's blackboard, which also tells the message that has led there.
namespace Korvane::IAMUtils {

Task<bool> BuyTicketForCoins(Ref<Blackboard> agent, Ref<Blackboard> action, Ref<Blackboard> product,
                             std::string contextId);
Task<bool> BuyTicketForGems(Ref<Blackboard> agent, Ref<Blackboard> action, Ref<Blackboard> product,
                            std::string contextId);
// Whether a ticket for gems can be raised.
bool IsGemBoosterOn();

}
