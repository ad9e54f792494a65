#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// What the open scene of dream building shows: depots, buildings, daily chests, and the rivod, a building by which
// players are ranked. While the scene isn't open, none of it is there to be updated.

namespace Korvane::DorodOvuzuz::Utils {

Blackboard* MainSceneBlackboard();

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

}
