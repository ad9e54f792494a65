#pragma once

#include <string>
#include <vector>

#include "local/Server.h"

namespace Korvane::Local {

// The house as tests find it: every door is open to a newcomer, he has money to spend, and levels, bets and gifts keep
// their numbers, however those that players get are tuned. A test of doors or numbers amends what it needs.
void FurnishForTests(Server& server);

// Events of these types begin together, in place of those that take turns.
void HoldEvents(Server& server, int hours, const std::vector<std::string>& types);

}
