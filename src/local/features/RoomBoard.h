#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// What the machine of the room has to know of those who sit there beside the player. Nothing where he has no seat.
void SeatInRoom(Call& call, const std::vector<std::string>& userIds);
// One of them plays on: he fills the board of the room, or earns a ticket for its game, where the machine has these.
void PlayOnInRoom(Call& call, const std::string& userId);

}
