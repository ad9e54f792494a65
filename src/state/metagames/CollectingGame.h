#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/messages/Forward.h"

namespace Engine {
class Picture;
}

// The collecting game, "/collectingGameInfo": spins earn packs, also called chests, which hold pieces, and a full set
// of pieces makes a scratcher. What isn't there is null, or -1 as a number.
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<Ref<Blackboard>> GetCollectingGameInfo{"/collectingGameInfo"};
inline constexpr StateValue<BlackboardList> GetScratcherList{"/collectingGameInfo/scratcherList"};
inline constexpr StateValue<BlackboardList> GetResultPieceList{"/collectingGameInfo/packOpenResultList"};
inline constexpr StateValue<BlackboardList> GetSharePieceList{"/collectingGameInfo/sharePieceList"};
inline constexpr StateValue<BlackboardList> GetConverterPieceList{"/collectingGameInfo/converterPieceList"};
inline constexpr StateValue<BlackboardList> GetChestList{"/collectingGameInfo/packList"};
inline constexpr StateValue<int64_t> GetFreePackCollectCoolTime{"/collectingGameInfo/freeChestCooltime"};
inline constexpr StateValue<int64_t> GetLastFreePackCollectTimestamp{"/collectingGameInfo/lastFreePackCollectTimestamp",
                                                                     -1};
inline constexpr StateValue<int64_t> GetLastFreePackVideoAdsCollectingTimestamp{
    "/collectingGameInfo/lastFreeChestVideoAdsClaimTimestamp", -1};
// From when on the player may ask the club for pieces again.
inline constexpr StateValue<int64_t> GetCollectingGameRequestResetTimestamp{
    "/collectingGameInfo/metaGameRequestResetTimestamp", -1};
void SetCollectingGameRequestResetTimestamp(int64_t resetTimestamp);

inline Blackboard* GetScratcher(int id) { return FindElement(GetScratcherList(), "scratcherId", id); }
Blackboard* GetScratcherByItem(int id);  // that is made of this piece
int GetScratcherCount();
int GetScratcherFirstPieceId();
int GetIndexOfScratcher(int id);
inline Blackboard* GetScratcherOfIndex(int index) { return ItemAt(GetScratcherList(), index); }
int GetAdjacentScratcherId(int id, bool next);  // the last one is beside the first
// Of a piece that several scratchers need, the first one's counts.
inline Blackboard* GetPieceInfo(int pieceId) {
    return FindInLists(GetScratcherList(), "pieceList", "pieceId", pieceId);
}
inline Blackboard* GetPackInfo(int packId) { return FindElement(GetChestList(), "packId", packId); }

int GetAllPackPossessions();
// How often the player has all pieces of a scratcher.
int GetMakableScratcherCount(int scratcherId);
int GetAllMakableScratcherCount();
List<std::string> GetCollectingGameImageUrlList();

void UpdateCollectingGameScratcher(int scratcherId,
                                   const ClientModels::CollectingGameScratcherInfo& updatedScratcherInfo);
void UpdatePiecePossessions(int pieceId, Blackboard* pieceInfo);
// The sums that the buttons of the game show stand in "/metaGameEnterInfo".
void AddPackPossessions(int packId, int count);
void AddTotalPossessions(int count);
void UpdateCollectingGameStatus();

// How far the bet reaches: the level, and as a fraction the step within it.
float GetCurrentGaugeLevelAsFloat();
int GetCountOfGaugeLevel(int gaugeLevel);

std::string GetScratcherName(ClientModels::ScratcherName scratcherName);
// There are four kinds of chests, from bronze to diamond.
constexpr int GetChestIndex(int chestId) { return (chestId - 1) % 4; }
std::string GetChestName(int chestId);
std::string GetChestNameForReward(int chestId);
// The place of a piece among those of the game that is on. The ids go on from one game to the next.
int GetIndexOfItem(int pieceId);
Picture* GetAssetOfItem(int pieceId);

inline BlackboardList GetPieces(Blackboard* scratcher) { return ReadValue<BlackboardList>(scratcher, "pieceList"); }

}
