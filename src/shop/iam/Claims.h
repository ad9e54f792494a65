#pragma once

#include "views/View.h"

// What links, messages and notifications bring for nothing: gifts, a tier, a place in a group of players.
namespace Korvane::IAMUtils {

// False for an action of another kind. Otherwise the server is asked, and the player told of what has come of it.
bool Claim(SceneObject* owner, Blackboard* action);

}
