/*
 * Draws buildings, their stars and gauges for the popups, out of the state of the season.
 * PutThemed fills an area with a theme's template, Make adds the level on top of that, and
 * BuildingCard joins both with name and stars. Buildings are counted from 0 here, but from 1 in
 * templates and records, hence the many index + 1.
 */
#include "meta/buildings/Buildings.h"

#include "app/objects/MetaObjectUtils.h"
#include "engine/text/Utf8.h"
#include "state/metagames/DreamBuilding.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace DorodOvuzuz::Utils;
using BlackboardQueryUtils::ReadValue;

SceneObject* PutThemed(const Element& area, int themeId, const std::string& name) {
    constexpr const char* BUNDLE = DorodOvuzuzBuildingController::BUNDLE;
    SceneObject* const place = area.GetObject();
    if (!place) return nullptr;
    for (const auto& former : place->GetChildren()) {
        // Switched off as well, so that the old template doesn't show beside the new one, whenever
        // Destroy takes effect.
        former->SetActive(false);
        Destroy(*former);
    }
    const std::string themed = fmt::format("Theme {} {}", themeId, name);
    // Asked for each template by itself: if theme 7 has a background but no "Building 2", only the
    // building comes from theme 1.
    const bool isKnown = MetaObjectUtils::ExistPrefab(BUNDLE, themed);
    return MetaObjectUtils::MakePrefab(BUNDLE, isKnown ? themed : "Theme 1 " + name, place);
}

Ref<DorodOvuzuzBuildingController> DorodOvuzuzBuildingController::Make(const Element& area, int themeId,
                                                                       int buildingIndex, int level) {
    SceneObject* const made = PutThemed(area, themeId, fmt::format("Building {}", buildingIndex));
    // Null if the area, the template or its controller is absent, so callers have to check what
    // they get.
    auto* const building = made ? made->Get<DorodOvuzuzBuildingController>() : nullptr;
    if (building) building->Show(level);
    return building;
}

void DorodOvuzuzBuildingController::Show(int level) const {
    works->SetActive(level < 1);
    // The parts add up: level 3 shows the first three, and a level beyond the last part shows all.
    for (int i = 0; i < std::ssize(levels); ++i) levels[i]->SetActive(i < level);
}

void DorodOvuzuzBuildingController::Grow(int level) const {
    Show(level);
    // Without parts, or below level 1, the index below would wrap around.
    if (levels.empty() || level < 1) return;
    // With 5 parts, level 7 still triggers the fifth. Show has switched that part on before.
    levels[std::min<size_t>(level, levels.size()) - 1]->Get<Animator>()->SetTrigger("Grow");
}

DESCRIBE(DorodOvuzuzBuildingController, Component, FIELDS(works, levels))

void BuildingCard::Show(int index) {
    // The rivod has a record of its own, so its level is read from there.
    const bool isRivod = index + 1 == RivodBuildingIndex();
    Show(SeasonThemeId(), index + 1, GetBuildingName(index),
         isRivod ? ReadValue<int>(RivodBuilding(), "level") : GetBuildingLevel(index));
}

void BuildingCard::Show(int themeId, int buildingIndex, const std::string& name, int level) {
    InitProperty();
    DorodOvuzuzBuildingController::Make(Find("Building"), themeId, buildingIndex, level);
    SetText("Text Name", name);
    ShowStars(Find("Stars"), level);
}

DESCRIBE(BuildingCard, View)

void ShowStars(const Element& row, int level) {
    const std::vector<Element> stars = row.GetChildren();
    for (int i = 0; i < std::ssize(stars); ++i) stars[i].Find("On").SetActive(i < level);
}

BuildingProgress BuildingProgress::Of(int index) {
    const int level = GetBuildingLevel(index);
    // The need is that of the next level, not of the one reached.
    return {level, GetBuildingExp(index), GetBuildingPresetData(index, level + 1, "exp")};
}

BuildingProgress BuildingProgress::OfRivod() {
    Blackboard* const rivod = RivodBuilding();
    return {ReadValue<int>(rivod, "level"), ReadValue<int64_t>(rivod, "exp"),
            ReadValue<int64_t>(RivodBuildingPreset(), "exp")};
}

static void ShowInGauge(const Element& gauge, int64_t count, int64_t needed, bool isFull) {
    if (isFull) gauge.Find("Text").SetGlobalText("DOROD_OVUZUZ_MAX");
    else gauge.Find("Text").SetGlobalText("A_PER_B", count, needed);
    // A full gauge is set to 1 directly, because its need may be negative and gives no share.
    gauge.SetFloat(isFull ? 1 : NumberUtils::GetShare(count, needed));
}

void BuildingProgress::ShowIn(const Element& gauge) const { ShowInGauge(gauge, exp, needed, needed < 0); }

bool IsPuzzleFull() { return WildPuzzleCount() >= WildPuzzleCountMax(); }
void ShowPuzzleIn(const Element& gauge) { ShowInGauge(gauge, WildPuzzleCount(), WildPuzzleCountMax(), IsPuzzleFull()); }

std::string GetChestName(int index) {
    // Ranks below silver get the silver chest.
    const auto rank = std::max(GetBuildingRank(index), ClientModels::BuildingRankType::SILVER);
    return "Chest " + Value(rank).Text();
}
int64_t GetNextTime(Blackboard* chest) {
    return ReadValue<int64_t>(chest, "lastCollectTimestamp") + DailyChestCooltime();
}
// Ready from the very second on at which the cooltime ends. A missing chest is never ready.
bool IsChestReady(Blackboard* chest) { return chest && GetNextTime(chest) <= TimeUtils::GetTimeStamp(); }

// The records name the kinds in lower case: "COMMON" is read as "common".
int CountDepots(Blackboard* depots, const char* kind) { return ReadValue<int>(depots, ToLower(kind)); }

}
