#include "state/metagames/DreamBuildingScene.h"

#include "copiers/ClientAPI2Blackboard.h"
#include "engine/describe/Value.h"
#include "engine/object/World.h"
#include "engine/text/Utf8.h"
#include "events/EventSender.h"
#include "graph/BlackboardHolder.h"
#include "state/Lists.h"
#include "state/metagames/VipLounge.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace BlackboardUtils;
using namespace ClientModels;

Blackboard* DorodOvuzuz::Utils::MainSceneBlackboard() {
    SceneObject* const scene = World::Current().Find("Main Canvas/Area/Dorod Ovuzuz");
    auto* const holder = scene ? scene->Get<BlackboardHolder>() : nullptr;
    return holder ? &holder->GetBlackboard() : nullptr;
}

namespace BlackboardQueryUtils {

using DorodOvuzuz::Utils::MainSceneBlackboard;

namespace {

void CopyTo(std::string_view key, const MessageTable& fields, Blackboard* from) {
    if (from) ClientAPI2Blackboard::CopyFields(fields, from, GetOrCreateBlackboard(MainSceneBlackboard(), key));
}

}

void UpdateDepotCount(std::string_view type, int count) {
    SetOrCreateValue(ReadValue<Ref<Blackboard>>(MainSceneBlackboard(), "depot"), type, count);
    EventSender::SendGlobalEvent({"OnUpdateDepot"});
}

void UpdateDepotCount(Blackboard* updateInfoBB) {
    const Value type(ReadValue(updateInfoBB, "depotType", DepotType::UNKNOWN));
    UpdateDepotCount(ToLower(type.Text()), ReadValue<int>(updateInfoBB, "totalCount"));
}

void UpdateWildPuzzleCount(Blackboard* rewardResultBB) {
    Blackboard* const scene = MainSceneBlackboard();
    if (!scene) return;
    SetOrCreateValue(scene, "wildPuzzleCount", ReadValue<int>(rewardResultBB, "totalCount"));
    EventSender::SendGlobalEvent({"OnUpdateWildPuzzleCount"});
}

void UpdateBuildingList(Blackboard* updatedBuilding) {
    const auto buildings = ReadValue<BlackboardList>(MainSceneBlackboard(), "buildingList");
    if (Blackboard* const building =
            FindElement(buildings, "buildingIndex", ReadValue<int>(updatedBuilding, "buildingIndex")))
        ClientAPI2Blackboard::CopyFields(RivodBuilding::TABLE, updatedBuilding, building);
    EventSender::SendGlobalEvent({"OnUpdateBuilding"});
}

void UpdateRivodBuilding(Blackboard* updatedRivodBuilding) {
    const int rivod = ReadValue<int>(MainSceneBlackboard(), "buildDreamConstants/RIVOD_BUILDING_INDEX");
    if (ReadValue(updatedRivodBuilding, "buildingIndex", rivod) != rivod) return;
    CopyTo("rivodBuilding", RivodBuilding::TABLE, updatedRivodBuilding);
    EventSender::SendGlobalEvent({"OnUpdateRivodBuilding"});
}

void UpdateRivodBuildingPreset(Blackboard* updatedRivodBuildingPreset) {
    CopyTo("rivodBuildingPreset", BuildingReward::TABLE, updatedRivodBuildingPreset);
}

void UpdateRivodRanking(const RivodRankPercentile& rivodRankPercentile, bool forcedUpdate) {
    Blackboard* const scene = MainSceneBlackboard();
    const bool isKnown =
        ReadValue<int>(scene, "rivodRankPercentile/rank") == ReadValue<int>(scene, "newRivodRankPercentile/rank");
    if (!ReadValue<Ref<Blackboard>>(scene, "rivodBuilding") || (isKnown && !forcedUpdate)) return;
    ClientAPI2Blackboard::SerializeChild(scene, "rivodRankPercentile", rivodRankPercentile);
    EventSender::SendGlobalEvent({"OnUpdateRivodRanking"});
}

void UpdateDailyChestList(const MessageList<BuildDreamDailyChestPersonal>& dailyChestList) {
    ClientAPI2Blackboard::SerializeList(MainSceneBlackboard(), "dailyChestList", dailyChestList);
}

void UpdateDailyChestResponse(const BuildDreamCollectDailyChestResponse& response) {
    UpdateVIPLoungeInfo(response.vipLoungeInfo, response.serverTime);
    UpdateDailyChestList(response.dailyChestList);
    EventSender::SendGlobalEvent({"OnUpdateDepot"});
    EventSender::SendGlobalEvent({"OnUpdateDailyChest"});
}

void UpdateExhibitionSeasonList() {
    if (!ReadValue<BlackboardList>(MainSceneBlackboard(), "exhibitionSeasonList").empty())
        EventSender::SendGlobalEvent({"OnUpdateExhibitionSeasonList"});
}

}

}
