/*
 * Runs the two popups of the wild puzzle: one shows how full it is, the other lets the player pick
 * the building that gets its experience. Each answers its opener through CloseWith. In the second,
 * UpdateSelectObject is the one place that changes the choice, so the ticks and the collect button
 * keep in step with it.
 */
#include "meta/buildings/Buildings.h"
#include "slot/engine/sound/GSManager.h"
#include "views/PopupView.h"

namespace Korvane {

using namespace DorodOvuzuz::Utils;

// How many pieces of the puzzle there are. Closed with true when the player wants what the full one gives.
class DorodOvuzuzWildPuzzleController : public PopupView {
    OBJECT(DorodOvuzuzWildPuzzleController)

protected:
    void SetUp() override {
        ShowPuzzleIn(Find("Gauge"));
        SetGlobalText("Text Contents", "DOROD_OVUZUZ_WILD_PUZZLE_TEXT", WildDepotExp());
        Find("Button Collect").SetBool(IsPuzzleFull());
        OnClick("Button Collect", [this] { CloseWith(true); });
    }
};
DESCRIBE(DorodOvuzuzWildPuzzleController, PopupView)

// Which building gets the puzzle's experience. Closed with its index, from 1 on.
class DorodOvuzuzWildPuzzleSelectController : public PopupView {
    OBJECT(DorodOvuzuzWildPuzzleSelectController)

protected:
    void SetUp() override {
        const std::vector<Element> cells = Find("Cells").GetChildren();
        for (int i = 0; i < std::ssize(cells); ++i) {
            const bool isComplete = GetBuildingLevel(i) >= BuildingMaxLevel();
            cells[i].Get<BuildingCard>()->Show(i);
            cells[i].Find("Complete").SetActive(isComplete);
            // A building at or above the highest level loses its button, so it can't be chosen.
            cells[i].Find("Button Choose").SetActive(!isComplete);
            cells[i].Find("Button Choose").OnClick(Act<>([this, i] { UpdateSelectObject(i); }));
        }
        SetGlobalText("Text Info", "DOROD_OVUZUZ_WILD_PUZZLE_SELECT_TITLE", WildDepotExp());
        // The cells count from 0 and the result from 1: the third cell, with chosen at 2, closes
        // the popup with 3.
        OnClick("Button Collect", [this] { CloseWith(chosen + 1); });
        // No cell has the index -1, so this clears ticks that the scene may have set.
        UpdateSelectObject(-1);
        GSManager::Play("Meta_DorodOvuzuz_Get_Wild_Depot");
    }

private:
    void UpdateSelectObject(int index) {
        chosen = index;
        const std::vector<Element> cells = Find("Cells").GetChildren();
        for (int i = 0; i < std::ssize(cells); ++i) cells[i].Find("Check").SetActive(i == chosen);
        Find("Button Collect").SetBool(chosen >= 0);
    }

    int chosen = -1;
};
DESCRIBE(DorodOvuzuzWildPuzzleSelectController, PopupView)

}
