#pragma once

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"

namespace RedoDoror {

enum class ContentNodeType { Turn, Spin, Bonus };
ENUM_NAMES(ContentNodeType, Turn, Spin, Bonus)

// The game as the content blackboard records it: a tree of turns, their spin, and the bonuses and spins within. Each
// node names the one around it as its "parent". "current" is the innermost node that is open.
//
// Who opens or closes a node also tells of it (ContentEvent.h). Each of these throws std::runtime_error where a node
// that it needs is missing.
namespace GameTree {

void BeginGame();
void EndGame();

// Takes the bet. The turn before joins the "history", which keeps no more than so many.
void BeginTurn(int historyLimit);
// Gives the player what the turn has won.
void ApplyTurnCredit();
void EndTurn();

// In the turn, or in the open bonus.
void BeginSpin();
void EndSpin();

// In the open spin, on a result of the server. A bonus may count spins of its own.
enum class BonusKind { Plain, WithSpins };
void BeginBonus(int bonusId, Blackboard* result, BonusKind kind);
void EndBonus();

// Ends all that is still open inside the turn's own spin.
void EndAllInSpin();

// Stakes the win of the turn, which no longer counts as won.
void BeginGamble(int64_t credit);
void EndGamble();

// The content blackboard, and a node that it or another one names.
Blackboard* Root();
Blackboard* OpenNode(std::string_view name, const Blackboard* from = Root());
Blackboard* FindNode(std::string_view path, Blackboard* from);
// The same for who can go on without it.
inline Blackboard* GetNode(const Blackboard* node, std::string_view name) {
    return node ? node->GetValue<Ref<Blackboard>>(name).Get() : nullptr;
}

}

}
