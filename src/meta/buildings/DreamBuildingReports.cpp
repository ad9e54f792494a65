/*
 * Builds three analytics events and hands each to AEUtils::SendAE. What they report is read from
 * the shared state at the moment of the call, except for the exhibition's presets and season id,
 * which the caller passes in. Column turns a list of records into a list of one field in the same
 * order, so entry n of two columns from one list speaks of the same record.
 */
#include "meta/buildings/DreamBuildingReports.h"

#include "analytics/AEUtils.h"
#include "state/metagames/DreamBuilding.h"
#include "state/metagames/DreamBuildingScene.h"
#include "state/metagames/VipLounge.h"

namespace Korvane {

using namespace DorodOvuzuz::Utils;
using BlackboardQueryUtils::ReadValue;

template <class T>
static List<T> Column(const BlackboardList& records, const char* key) {
    auto column = List<T>::Empty();
    for (Blackboard* const record : records) column.push_back(ReadValue<T>(record, key));
    return column;
}

void SendClickEvent(const std::string& contextId, const std::string& button) {
    AEUtils::SendAE("client_click_button", {{"button_name", button}, {"context_id", contextId}});
}

void ReportBuildings(const std::string& contextId) {
    // Null while the rivod does not exist. The event tells the two cases apart by
    // is_rivod_building_opened, so keep that field beside the rivod's experience and level.
    Blackboard* const rivod = RivodBuilding();
    Dictionary<std::string, int> depots;
    for (const char* const kind : {"common", "rare", "epic", "legendary"}) depots[kind] = ReadValue<int>(Depot(), kind);
    auto needed = List<int64_t>::Empty();
    // Asks for the level after the present one: a building at level 2 gives the experience set for
    // level 3. The order follows BuildingList(), so the entries line up with building_exp_list.
    for (int i = 0; i < std::ssize(BuildingList()); ++i)
        needed.push_back(GetBuildingPresetData(i, GetBuildingLevel(i) + 1, "exp"));
    AEUtils::SendAE("client_build_dream_building_information",
                    {{"context_id", contextId},
                     {"build_reward_star_level", Column<int>(BuildingList(), "level")},
                     {"depots", depots},
                     {"wild_puzzle", WildPuzzleCount()},
                     {"season_id", SeasonId()},
                     {"theme_id", SeasonThemeId()},
                     {"theme_name", SeasonName()},
                     {"is_rivod_building_opened", rivod != nullptr},
                     {"building_name_list", Column<std::string>(SeasonBuildingPresetList(), "name")},
                     {"building_exp_list", Column<int64_t>(BuildingList(), "exp")},
                     {"building_max_exp_list", needed},
                     {"rivod_building_exp", ReadValue<int64_t>(rivod, "exp")},
                     {"rivod_building_level", ReadValue<int>(rivod, "level")},
                     {"is_event_active", BlackboardQueryUtils::IsVIPLoungeEventActive()}});
}

// The presets and the id must belong to the same season, as nothing here compares them.
void ReportExhibition(const std::string& contextId, const BlackboardList& buildingPresets, int seasonId) {
    AEUtils::SendAE("client_build_dream_exhibition_hall",
                    {{"context_id", contextId},
                     {"building_name_list", Column<std::string>(buildingPresets, "name")},
                     {"season_id", seasonId}});
}

}
