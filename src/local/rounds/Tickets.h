#pragma once

#include "local/rounds/Deal.h"

// The tickets that the players of a room earn together, until all of them play one game for theirs.
namespace Korvane::Local::Rounds {

// Another player earns one. False where the machine has none.
bool EarnTicket(Table table);

}
