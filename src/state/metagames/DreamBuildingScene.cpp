/*
 * Keeps the blackboard of the dream building scene up to date and answers questions about its
 * buildings. The Take functions credit the player's coins and gems where an answer brings them,
 * refresh the shared dream info, then write the answer into the scene and send events so that its
 * views redraw. The smaller update functions each handle one part of the scene and are also what
 * the larger ones are built from. The scene may not be loaded, so the blackboard can be null, and
 * the rewards are credited before that is checked.
 */
#include "state/metagames/DreamBuildingScene.h"

#include "copiers/ClientAPI2Blackboard.h"
#include "engine/describe/Value.h"
#include "engine/object/World.h"
#include "engine/text/Utf8.h"
#include "events/EventSender.h"
#include "graph/BlackboardHolder.h"
#include "state/PlayerRecord.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/VipLounge.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace BlackboardUtils;
using namespace ClientModels;

namespace DorodOvuzuz::Utils {

using namespace BlackboardQueryUtils;

Blackboard* MainSceneBlackboard() {
    // The scene object is kept between calls and searched for by name only while the reference is
    // empty. Without the scene or its holder the result is null.
    static Ref<SceneObject> scene;
    if (!scene) scene = World::Current().Find("Dorod Ovuzuz");
    auto* const holder = scene ? scene->Get<BlackboardHolder>() : nullptr;
    return holder ? &holder->GetBlackboard() : nullptr;
}

// Callers count buildings from 0, the state from 1, hence the + 1 here and in the functions below.
// The rivod building has its name in a preset of its own: if its index is 5, index 4 reads from
// there.
std::string GetBuildingName(int index) {
    if (index + 1 == RivodBuildingIndex())
        return ReadValue<std::string>(MainSceneBlackboard(), "buildDreamSeason/preset/rivodPreset/name");
    return ReadValue<std::string>(FindElement(SeasonBuildingPresetList(), "buildingIndex", index + 1), "name");
}

BuildingRankType GetBuildingRank(int index) {
    return ReadValue(FindElement(BuildingPresetList(), "buildingIndex", index + 1), "rank", BuildingRankType::UNKNOWN);
}

// Gives -1 for a building that is not in the list, which keeps it apart from one at level 0.
int GetBuildingLevel(int index) {
    return ReadValue(FindElement(BuildingList(), "buildingIndex", index + 1), "level", -1);
}

int64_t GetBuildingExp(int index) {
    return ReadValue<int64_t>(FindElement(BuildingList(), "buildingIndex", index + 1), "exp", -1);
}

// Looks up the building first and then the entry for the level, which is matched by its value and
// not by its position. If either is missing the result is -1.
int64_t GetBuildingPresetData(int index, int level, std::string_view key) {
    const auto levels =
        ReadValue<BlackboardList>(FindElement(BuildingPresetList(), "buildingIndex", index + 1), "levelList");
    return ReadValue<int64_t>(FindElement(levels, "level", level), key, -1);
}

bool IsComplete() {
    // The rivod building's index is one past the ordinary ones, so with index 6 five chests make
    // it complete. The check for an empty list keeps an index of 1 from matching 0 chests.
    return !DailyChestList().empty() && static_cast<int>(DailyChestList().size()) == RivodBuildingIndex() - 1;
}

}

namespace BlackboardQueryUtils {

using DorodOvuzuz::Utils::MainSceneBlackboard;

namespace {

// A null source leaves the scene untouched and does not even create the child.
void CopyTo(std::string_view key, const MessageTable& fields, Blackboard* from) {
    if (from) ClientAPI2Blackboard::CopyFields(fields, from, GetOrCreateBlackboard(MainSceneBlackboard(), key));
}

}

void UpdateDepotCount(std::string_view type, int count) {
    SetOrCreateValue(ReadValue<Ref<Blackboard>>(MainSceneBlackboard(), "depot"), type, count);
    EventSender::SendGlobalEvent({"OnUpdateDepot"});
}

void UpdateDepotCount(Blackboard* updateInfoBB) {
    // The depot type's text in lower case is the key under which the scene keeps the count.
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
    // Sent even when no building matched.
    EventSender::SendGlobalEvent({"OnUpdateBuilding"});
}

void UpdateRivodBuilding(Blackboard* updatedRivodBuilding) {
    const int rivod = ReadValue<int>(MainSceneBlackboard(), "buildDreamConstants/RIVOD_BUILDING_INDEX");
    // An update without an index passes as one for the rivod building; one with another index is
    // ignored. TakeResults can therefore hand the same update to this and to UpdateBuildingList.
    if (ReadValue(updatedRivodBuilding, "buildingIndex", rivod) != rivod) return;
    CopyTo("rivodBuilding", RivodBuilding::TABLE, updatedRivodBuilding);
    EventSender::SendGlobalEvent({"OnUpdateRivodBuilding"});
}

void UpdateRivodBuildingPreset(Blackboard* updatedRivodBuildingPreset) {
    CopyTo("rivodBuildingPreset", BuildingReward::TABLE, updatedRivodBuildingPreset);
}

void UpdateRivodRanking(const RivodRankPercentile& rivodRankPercentile, bool forcedUpdate) {
    Blackboard* const scene = MainSceneBlackboard();
    // The rank counts as known when the shown and the new one agree, and then only a forced update
    // goes through. Without a rivod building not even that does.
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

// Coins, gems and the dream info are taken even when the scene is gone. Then the answer is written
// to the scene, so that the loop can go through the results as blackboards and add to each what
// its building was like before.
template <class Response>
static void TakeResults(const Response& response) {
    using namespace DorodOvuzuz::Utils;
    for (const DepotOpenResult& result : response.depotOpenResultList) AddCoins(result.earnedCredit);
    AddCoins(response.finalRewardCredit);
    AddGems(response.finalRewardGem);
    UpdateDorodOvuzuzInfo(response.buildDreamInfo, true);
    Blackboard* const scene = MainSceneBlackboard();
    if (!scene) return;
    ClientAPI2Blackboard::Serialize(scene, response);
    // Has to precede the loop, which looks up the rivod building to read its level and to update
    // it.
    ClientAPI2Blackboard::SerializeChild(scene, "rivodBuilding", response.createdRivodBuilding);
    for (Blackboard* const result : DepotOpenResultList()) {
        const auto updated = ReadValue<Ref<Blackboard>>(result, "updatedBuilding");
        const int index = ReadValue<int>(updated, "buildingIndex");
        // Read before the update is applied, since that overwrites the same building. Results are
        // applied one by one, so two for one building follow on: experience going from 10 to 30 to
        // 45 stores 10 and then 30 as expBefore.
        const Ref before = index == RivodBuildingIndex() ? ReadValue<Ref<Blackboard>>(scene, "rivodBuilding")
                                                         : Ref(FindElement(BuildingList(), "buildingIndex", index));
        SetOrCreateValue(result, "levelBefore", ReadValue<int>(before, "level"));
        SetOrCreateValue(result, "expBefore", ReadValue<int64_t>(before, "exp"));
        UpdateBuildingList(updated);
        UpdateRivodBuilding(updated);
    }
    ClientAPI2Blackboard::SerializeChild(scene, "rivodBuildingPreset", response.newRivodBuildingPreset);
    // Forced, so the ranking is written and announced even if the rank has stayed the same.
    if (response.newRivodRankPercentile) UpdateRivodRanking(*response.newRivodRankPercentile, true);
    UpdateExhibitionSeasonList();
}
void TakeDepotResults(const BuildDreamOpenDepotResponse& response) { TakeResults(response); }
void TakeDepotResults(const BuildDreamCollectWildPuzzleResponse& response) { TakeResults(response); }

void TakeFreeDepot(const BuildDreamCollectFreeDepotResponse& response) {
    UpdateDorodOvuzuzInfo(response.buildDreamInfo, true);
    if (Blackboard* const scene = MainSceneBlackboard()) ClientAPI2Blackboard::Serialize(scene, response);
}

void TakeDailyChests(const BuildDreamCollectDailyChestResponse& response) {
    AddCoins(response.earnedCredit);
    UpdateDorodOvuzuzInfo(response.buildDreamInfo, true);
    if (Blackboard* const scene = MainSceneBlackboard()) {
        // The depot and the puzzle count are written before UpdateDailyChestResponse sends its
        // events, so that listeners already find the new numbers.
        ClientAPI2Blackboard::SerializeChild(scene, "depot", response.depot);
        SetOrCreateValue(scene, "wildPuzzleCount", response.newWildPuzzleCount);
    }
    UpdateDailyChestResponse(response);
}

}

}
