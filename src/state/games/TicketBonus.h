#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

namespace Korvane::BlackboardQueryUtils {

// The server's answer for a ticket: its bonus is in the machine's own words, and is to be played by the open machine.
void ReadTicketBonus(Blackboard* bonus, int ticketId);

}
