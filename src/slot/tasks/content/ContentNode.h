#pragma once

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "core/random/RandomUtils.h"

// The game as the content blackboard records it: a tree of turns, their spin, and the bonuses and spins within. Each
// node names the one around it as its "parent". "current" is the innermost node that is open.
namespace Korvane::Tasks::Actions::Contents {

enum class ContentNodeType { Turn, Spin, Bonus };
ENUM_NAMES(ContentNodeType, Turn, Spin, Bonus)

using RandomUtils::MakeUid;

// The blackboard that a variable of the node holds; none where there is no such variable.
inline Blackboard* GetNode(const Blackboard* node, std::string_view name) {
    return node ? node->GetValue<Ref<Blackboard>>(name).Get() : nullptr;
}

// The content blackboard, and a node that it or another one names, for who can't go on without it. These throw
// std::runtime_error.
Blackboard* Content();
Blackboard* OpenNode(std::string_view name, const Blackboard* from = Content());
Blackboard* FindNode(std::string_view path, Blackboard* from);

// Gives a new node what all have: its type, a uid and the time at which it began.
void Open(Blackboard* node, ContentNodeType type, Blackboard* parent);
void SetBeginTime(Blackboard* node);
void SetEndTime(Blackboard* node);

// Opens a bonus below the current node, on a result of the server.
Blackboard* OpenBonus(int bonusId, Blackboard* response);
// For one that has spins of its own.
void AddSpinCounts(Blackboard* bonus);
// Closes the open one, and tells of it.
void CloseBonus();

}
