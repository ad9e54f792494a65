#pragma once

#include "core/Namespaces.h"
#include "graph/runtime/Blackboard.h"

// What the lobby has told of the games.
namespace Korvane::BlackboardQueryUtils {

// None when the game is unknown.
Blackboard* GetGameInfo(int gameId);
// The level from which on a player may play it. 0 for an unknown game.
int GetGameMinLevelRestriction(int gameId);

// Any game of the lobby that a player of that level can play, but not the given one. -1 when there is none.
int GetRandomGameID(int ignoreGameID, int level, int tier);

}
