#pragma once

#include <optional>

#include "local/rounds/Deal.h"

// The board of 24 spots that the players of a room fill together.
namespace Korvane::Local::Rounds {

// Where the machine has one: what is kept of it, as "/v0/room/store_info" tells.
Json TellCommunity(Table table);
// Whose spots are the player's own.
void SetPlayer(Table table, const std::string& userId);

enum class SpotTaking { NONE, TAKEN, BOARD_CLEARED };
// Another player takes one, at a bet and a worth by chance.
SpotTaking TakeSpot(Table table, const std::string& userId);

}
