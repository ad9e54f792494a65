#pragma once

#include "state/Lists.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// Jackpots that grow before the player's eyes: those of the machines in the lobby, and those of the daily wheels,
// "/metaJackpotInfoDict". Each is the copy of a JackpotInfo.
namespace Korvane::BlackboardQueryUtils {

void InitJackpotInfo(Blackboard* jackpotInfo);   // before it is shown
void ResetJackpotInfo(Blackboard* jackpotInfo);  // after it was won

// The entry of a game that has jackpots, and these.
Blackboard* GetJackpotBlackboardForLobby(const BlackboardList& bb, int gameID);
BlackboardList GetJackpotListForLobby(const BlackboardList& bb, int gameID);

Blackboard* GetMetaJackpotInfo(ClientModels::MetaJackpotType type);
// Nothing that is older than what is known. The chase of the first one goes on.
void UpdateMetaJackpotInfo(ClientModels::MetaJackpotType type,
                           const ClientModels::MessageList<ClientModels::JackpotInfo>& updateInfo,
                           int64_t serverTimestamp);
// Stands there until the server tells the real one.
void CreateDummyJackpotInfo(ClientModels::MetaJackpotType type);

}
