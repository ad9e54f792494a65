#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// Lets one of the residents do what such a step of their script says, and the player hear of it. The turn chooses among
// those who could; false where nobody can.
bool LetOneDo(Call& call, const Json& step, int64_t turn);

// How many like a win of so many bets.
int CountAdmirers(const Call& call, int64_t bets);

}
