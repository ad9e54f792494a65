#pragma once

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"

// The accounts of the game being played. Its nodes, turns with spins and bonuses in them, count what was won in them
// and below; so do the game and the session.
namespace RedoDoror::ContentBlackboardUtils {

// Counts a new turn, and gives the node its index in the game.
void AddTurnCount(Blackboard* bb);
// Adds a win to the node, to all around it, and to the game.
void AddEarnCredit(Blackboard* bb, int64_t earnCredit);
// Takes a stake: from the player's balance, for which he gets experience, and adds it to the node and the game.
void AddSpentCredit(Blackboard* bb, int64_t spentCredit);

// The first bonus result of a spin with that kind of bonus, and the one with that uid.
Blackboard* GetBonusResponse(Blackboard* spin, int id);
Blackboard* GetBonusResponse1(Blackboard* spin, std::string_view uid);
BlackboardList GetBonusResponseList(Blackboard* spin, int id);
// The first one that hasn't been played yet: of any kind, or of that.
Blackboard* GetNextUnusedBonusResponse(Blackboard* spin);
Blackboard* GetNextUnusedBonusResponse(Blackboard* spin, int id);

// A variable by its path in the response to the current spin.
template <class T>
VariableOf<T> GetSpinResponseValue(std::string_view key) {
    const Blackboard* const spin = ContentBlackboard::Spin();
    Blackboard* const response = spin ? spin->GetValue<Ref<Blackboard>>("response") : nullptr;
    return response ? BlackboardUtils::FindVariable<T>(response, key) : VariableOf<T>();
}

}
