#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The seats around a machine, for the other players in its room. Each keeps his seat as long as he stays; who comes
// when all are taken has none.
namespace Korvane::BlackboardQueryUtils {

// With every answer that tells who is in the room. Without a room all seats are free.
void UpdateSeat(const ClientModels::Nested<ClientModels::Room>& room);

int GetSeatIndex(const std::string& userID);  // -1 for none
// What "./room" says of a player.
Blackboard* GetSeatBlackboard(const std::string& findUserID);
Blackboard* GetSeatBlackboard(int index);
// Whether somebody of the player's club has a seat.
bool IsRoomInClubMember();

}
