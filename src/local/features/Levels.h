#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// Puts the player at the beginning of a level, without its rewards.
void SetLevel(Call& call, int level);
// The experience of a bet, as the client foresees it, and the rewards of the levels that it brings.
void AddExperience(Call& call, int64_t bet);

}
