#pragma once

#include "local/rounds/Deal.h"

// What the players of a room play together.
namespace Korvane::Local::Rounds {

// Who sits there. A machine whose rules ask for them says "hasNeighbours".
void SeatPlayers(Table table, const std::string& player, const std::vector<std::string>& neighbours);
const Json::List& GetNeighbours(Table table);

// Another player earns one of the tickets that they earn together, until all play one game for theirs. False where the
// machine has none.
bool EarnTicket(Table table);

// The board of 24 spots that they fill, where the machine has one: what "/v0/room/store_info" tells of it.
Json TellCommunity(Table table);

enum class SpotTaking { NONE, TAKEN, BOARD_CLEARED };
// Another player takes one, at a bet and a worth by chance.
SpotTaking TakeSpot(Table table, const std::string& userId);

}
