#pragma once

#include "state/metagames/DreamBuildingScene.h"
#include "views/View.h"

namespace Korvane {

// Puts a theme's template into an area, in place of what that holds: its "Background", or a "Building 1". A theme that
// this client doesn't have looks like the first one.
SceneObject* PutThemed(const Element& area, int themeId, const std::string& name);

// A building as its theme draws it, with a part for each level.
class DorodOvuzuzBuildingController : public Component {
    OBJECT(DorodOvuzuzBuildingController)

    static constexpr const char* BUNDLE = "mgdorodovuzuzcontents";

    Ref<SceneObject> works;                // before the first level
    std::vector<Ref<SceneObject>> levels;  // each with an animator that knows "Grow"

    static Ref<DorodOvuzuzBuildingController> Make(const Element& area, int themeId, int buildingIndex, int level);

    void Show(int level) const;
    void Grow(int level) const;  // to that one
};

// A building with its name and stars, as popups show it; what else a card has, they fill.
class BuildingCard : public View {
    OBJECT(BuildingCard)

    // One of this season, as it is now, by its place from 0 on.
    void Show(int index);
    void Show(int themeId, int buildingIndex, const std::string& name, int level);
};

// One for each level.
void ShowStars(const Element& row, int level);

// How far a building is on its way to the next level.
struct BuildingProgress {
    int level = 0;
    int64_t exp = 0, needed = -1;  // below 0 after the last level

    static BuildingProgress Of(int index);
    static BuildingProgress OfRivod();
    void ShowIn(const Element& gauge) const;
};

// The picture of a building's daily chest, by its rank.
std::string GetChestName(int index);
// When that can be opened again, and whether it can be now. There is none before its building has a level.
int64_t GetNextTime(Blackboard* chest);
bool IsChestReady(Blackboard* chest);

// Of the wild puzzle, whose pieces may be more than it takes.
bool IsPuzzleFull();
void ShowPuzzleIn(const Element& gauge);

// By their DepotType, from 1 on.
inline constexpr const char* DEPOT_KINDS[] = {"COMMON", "RARE", "EPIC", "LEGENDARY"};
// How many depots of a kind a record of them has.
int CountDepots(Blackboard* depots, const char* kind);

}
