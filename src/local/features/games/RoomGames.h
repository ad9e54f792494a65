#pragma once

#include "local/Feature.h"

// What the players of a room play together.
namespace Korvane::Local {

// Those who sit there beside the player.
void SeatInRoom(Call& call, const std::vector<std::string>& userIds);
// One of them plays on between the player's turns.
void PlayOnInRoom(Call& call, const std::string& userId);

}
