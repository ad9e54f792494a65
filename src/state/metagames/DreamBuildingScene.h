#pragma once

#include "state/Lists.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// What the open scene of dream building shows: depots, buildings, daily chests, and the rivod, a building by which
// players are ranked. While the scene isn't open, none of it is there to be updated.

namespace Korvane::DorodOvuzuz::Utils {

Blackboard* MainSceneBlackboard();

// A variable of the scene; the default of its type while there is none.
template <class T>
struct SceneValue {
    const char* path;
    T operator()() const { return BlackboardQueryUtils::ReadValue<T>(MainSceneBlackboard(), path); }
};
inline constexpr SceneValue<std::string> SeasonName{"buildDreamSeason/name"};
inline constexpr SceneValue<int> BuildingMaxLevel{"buildDreamConstants/BUILDING_LEVEL_MAX"};
inline constexpr SceneValue<int> RivodBuildingIndex{"buildDreamConstants/RIVOD_BUILDING_INDEX"};
inline constexpr SceneValue<int64_t> SeasonFinalRewardCredit{"buildDreamConstants/SEASON_FINAL_REWARD_CREDIT"};
inline constexpr SceneValue<int64_t> SeasonFinalRewardGem{"buildDreamConstants/SEASON_FINAL_REWARD_GEM"};
inline constexpr SceneValue<int64_t> WildDepotExp{"buildDreamConstants/WILD_DEPOT_EXP"};
inline constexpr SceneValue<int> WildPuzzleCountMax{"buildDreamConstants/WILD_PUZZLE_COUNT_MAX"};
inline constexpr SceneValue<int> WildPuzzleCount{"wildPuzzleCount"};
inline constexpr SceneValue<int64_t> DailyChestCooltime{"buildDreamConstants/DAILY_CHEST_COOLTIME_MILLISEC"};
inline constexpr SceneValue<int> DailyChestUnlockLevel{"buildDreamConstants/DAILY_CHEST_UNLOCK_BUILDING_LEVEL"};
inline constexpr SceneValue<int64_t> FreeDepotCooltime{"buildDreamConstants/FREE_DEPOT_COOLTIME_MILLISEC"};
inline constexpr SceneValue<int64_t> FreeDepotLastCollectTimestamp{"freeDepotLastCollectTimestamp"};
inline constexpr SceneValue<bool> DepotBundleShopActive{"depotBundleShopActive"};
inline constexpr SceneValue<int> RivodRank{"rivodRankPercentile/rank"};
inline constexpr SceneValue<int> RivodPercentile{"rivodRankPercentile/percentile"};
inline constexpr SceneValue<Ref<Blackboard>> Depot{"depot"}, EarnedDepot{"earnedDepot"}, UsedDepot{"usedDepot"};
inline constexpr SceneValue<Ref<Blackboard>> RivodBuilding{"rivodBuilding"};  // none until all others are complete
inline constexpr SceneValue<Ref<Blackboard>> RivodBuildingPreset{"rivodBuildingPreset"};  // its next level
inline constexpr SceneValue<BlackboardList> BuildingList{"buildingList"}, BuildingPresetList{"buildingPresetList"};
inline constexpr SceneValue<BlackboardList> SeasonBuildingPresetList{"buildDreamSeason/preset/buildingPresetList"};
inline constexpr SceneValue<BlackboardList> DailyChestList{"dailyChestList"};
inline constexpr SceneValue<BlackboardList> ExhibitionSeasonList{"exhibitionSeasonList"};
inline constexpr SceneValue<BlackboardList> DepotOpenResultList{"depotOpenResultList"};

// Buildings count from 0 here, and from 1 in what the server says. The rivod comes after all others.
std::string GetBuildingName(int index);
ClientModels::BuildingRankType GetBuildingRank(int index);
int GetBuildingLevel(int index);  // -1 when there is none
int64_t GetBuildingExp(int index);
// "exp" and "levelUpReward" of a level; -1 when the building has no such level.
int64_t GetBuildingPresetData(int index, int level, std::string_view key);
bool IsComplete();  // each building has its chest

}

namespace Korvane::BlackboardQueryUtils {

// By the kind of depot, such as "rare"; or as a reward tells it.
void UpdateDepotCount(std::string_view type, int count);
void UpdateDepotCount(Blackboard* updateInfoBB);
void UpdateWildPuzzleCount(Blackboard* rewardResultBB);

void UpdateBuildingList(Blackboard* updatedBuilding);
void UpdateRivodBuilding(Blackboard* updatedRivodBuilding);  // nothing for another building
void UpdateRivodBuildingPreset(Blackboard* updatedRivodBuildingPreset);
void UpdateRivodRanking(const ClientModels::RivodRankPercentile& rivodRankPercentile, bool forcedUpdate);

void UpdateDailyChestList(const ClientModels::MessageList<ClientModels::BuildDreamDailyChestPersonal>& dailyChestList);
void UpdateDailyChestResponse(const ClientModels::BuildDreamCollectDailyChestResponse& response);
void UpdateExhibitionSeasonList();

// What opened depots, a puzzle and chests bring: the coins and gems, once, and all that the scene shows, if it is open.
// Each of the "depotOpenResultList" then knows how its building stood before, by "levelBefore" and "expBefore".
void TakeDepotResults(const ClientModels::BuildDreamOpenDepotResponse& response);
void TakeDepotResults(const ClientModels::BuildDreamCollectWildPuzzleResponse& response);
void TakeFreeDepot(const ClientModels::BuildDreamCollectFreeDepotResponse& response);
void TakeDailyChests(const ClientModels::BuildDreamCollectDailyChestResponse& response);

}
