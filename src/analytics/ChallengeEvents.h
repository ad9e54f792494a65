#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

// What is reported of the player's own challenges.
namespace Korvane::BiEventUtils {

// As the server tells of it: a mission that is done, its challenge, and what it has paid, if anything.
void SendMissionComplete(Blackboard* mission, Blackboard* challenge, Blackboard* reward);
// One for each challenge that is known.
void SendChallengeStart();

}
