#pragma once

#include "state/StateValue.h"

// What spins earn for the competitions between players.

namespace Korvane::DidaRuvevozUtils {

Blackboard* DidaRuvevozInfo();  // null unless a boss raid is on
void AddEnergys(int64_t addEnergy);
// Counts energy as earned when there is more of it, though the update told of none.
void RecheckEarnItemCount();

}

namespace Korvane::ClubArenaUtils {

Blackboard* ClubArenaInfo();  // null unless the arena is open
void AddEnergys(int64_t addEnergy);

}
