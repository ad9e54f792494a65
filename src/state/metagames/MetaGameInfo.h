#pragma once

#include "blackboard/BlackboardTree.h"
#include "state/metagames/MetaGames.h"

// The state of the common meta-game that is on, "/metaGameEnterInfo": as the server gave it when the player came into a
// game, with what each spin changes. And what spins earn for any meta-game, which the buttons in the game show.
namespace Korvane::BlackboardQueryUtils {

Blackboard* GetMetaGameEnterInfo();
// Null while another one is on.
Blackboard* GetMetaGameEnterInfo(ClientModels::EventInfoType type);
void UpdateMetaGameEnterInfo(const ClientModels::Nested<ClientModels::MetaGameEnterInfo>& metaGameEnterInfo);
// Returns whether it was newer than what is known.
bool UpdateMetaGameInfo(const ClientModels::Nested<ClientModels::MetaGameInfoV1>& metaGameInfo,
                        int64_t serverTimestamp);
// The same at the end of a turn, which is told in any case.
void UpdateMetaGameInfoEndTurn(const ClientModels::Nested<ClientModels::MetaGameInfoV1>& metaGameInfo,
                               int64_t serverTimestamp);
int64_t GetMetaGameWithOhtherGamesLastServerTimestamp();

// The season pass that is always on.
bool UpdateVivoDizuAlwaysInfo(
    const ClientModels::Nested<ClientModels::SeasonPassPointUpdateInfoV2>& seasonPassUpdateInfo,
    int64_t serverTimestamp);
void UpdateSeasonPassEnterInfo(const ClientModels::Nested<ClientModels::SeasonPassEnterInfoV2>& seasonPassEnterInfo);

// What the last spin has earned. A button copies it into its own blackboard and clears it, then shows it.
int64_t GetEarnMetaGameItemCount(MetaGameType metaGameType);
inline bool CheckEarnMetaGameItem(MetaGameType metaGameType) { return GetEarnMetaGameItemCount(metaGameType) > 0; }
// Whether the server has told of any that no button has taken yet, as while the spin still plays.
bool IsEarningWaiting(MetaGameType metaGameType);
void CopyEarningMetaGameItem(MetaGameType metaGameType, Blackboard* bb);
void ClearEarningMetaGameItem(MetaGameType metaGameType);

// The lowest bet of the open game that earns something, or -1.
int64_t GetMinEligibleBet(MetaGameType metaGameType);
// The bets from which on a spin earns more of an item. Only hidden objects have them.
List<int64_t> GetMinEligibleBetList(ClientModels::ItemType itemType);
int64_t GetNextEligibleBet(ClientModels::ItemType itemType);

}
