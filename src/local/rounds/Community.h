#pragma once

#include <optional>

#include "local/rounds/Deal.h"

// What the players of a room play together.
namespace Korvane::Local::Rounds {

// Who sits there beside the player. A machine whose rules ask for them says "hasNeighbours".
void SeatNeighbours(Table table, Json::List userIds);
const Json::List& GetNeighbours(Table table);

// The board of 24 spots that they fill, where the machine has one: what "/v0/room/store_info" tells of it.
Json TellCommunity(Table table);
// Whose spots are the player's own.
void SetPlayer(Table table, const std::string& userId);

enum class SpotTaking { NONE, TAKEN, BOARD_CLEARED };
// Another player takes one, at a bet and a worth by chance.
SpotTaking TakeSpot(Table table, const std::string& userId);

}
