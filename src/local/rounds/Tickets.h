#pragma once

#include "local/rounds/Deal.h"

// The tickets that the players of a room earn together, until all of them play one game for theirs.
namespace Korvane::Local::Rounds {

// Where the machine has them: who sits there beside the player.
void SeatNeighbours(Table table, Json::List userIds);
// Another player earns one. False where there are none.
bool EarnTicket(Table table);

}
