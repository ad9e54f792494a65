#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "graph/BlackboardHolder.h"

namespace RedoDoror {

// Holds the state of the game being played, which paths that begin with "./" address. Its spin and bonus are those
// under way: nodes that name the one around them as their "parent". Its turn stays until the next one begins.
class ContentBlackboard : public WeakComponentSingleton<ContentBlackboard> {
    OBJECT(ContentBlackboard)

    enum class EntityType { Turn, Spin, Bonus };
    static constexpr std::string_view TURN = "turn", SPIN = "spin", BONUS = "bonus";

    Ref<BlackboardHolder> blackboard;

    // None when no game is open.
    static Blackboard* Get();
    // None when there is none of that kind.
    static Blackboard* Get(EntityType entityType);
    static Blackboard* Turn() { return Get(EntityType::Turn); }
    static Blackboard* Spin() { return Get(EntityType::Spin); }
    static Blackboard* Bonus() { return Get(EntityType::Bonus); }
    // Whether a turn plays, from its stake to its end.
    static bool IsInTurn();
};

ENUM_NAMES(ContentBlackboard::EntityType, Turn, Spin, Bonus)

}
