/*
 * Lets the player look through the buildings of past seasons. Choosing a season in the dropdown
 * requests it from the server; the answer is put on the board, reported, and given to the list,
 * which draws a card for each building and moves between them by the arrows. The member wanted
 * holds the season last asked for, so that a late answer for another is dropped.
 */
#include "copiers/ClientAPI2Blackboard.h"
#include "meta/buildings/Buildings.h"
#include "meta/buildings/DreamBuildingReports.h"
#include "net/KorvaneClientAPI.h"
#include "views/MetaContextElementUtils.h"
#include "views/PopupView.h"
#include "views/list/ItemList.h"
#include "wire/messages/Common.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace DorodOvuzuz::Utils;
using namespace BlackboardQueryUtils;
using ClientModels::Error;

// The buildings of a season, looked at one by one. A row gets its building, that one's preset and the theme.
class Recycling_ExhibitionItems : public ItemList {
    OBJECT(Recycling_ExhibitionItems)

    void CreateItemList(Ref<Blackboard> exhibition, int theme) {
        // The theme and the presets are set before SetData, because Draw needs them for each row.
        // Buildings and presets are matched by index, so both lists must have the same order.
        themeId = theme;
        presets = ReadValue<BlackboardList>(exhibition, "season/preset/buildingPresetList");
        // Without this a new season could open at the place where the last one was left.
        Rows().ForgetPlace();
        SetData(ReadValue<BlackboardList>(exhibition, "buildingList"));
    }
    void ScrollToNext() const { Center(Rows().GetMiddleIndex() + 1); }
    void ScrollToPrev() const { Center(Rows().GetMiddleIndex() - 1); }
    void Refresh() const { Rows().Redraw(); }

protected:
    void Draw(SceneObject& row, int index) const override {
        // UpdateView is called by its name, so the values must keep the order of its parameters:
        // building, preset, theme.
        Tell(row, "UpdateView", {data[index], ItemAt(presets, index), themeId});
    }

private:
    void Center(int index) const {
        // A step beyond either end does nothing, so the arrows do not wrap: with 5 rows, the next
        // after index 4 would be 5, which is refused.
        if (index >= 0 && index < GetCount()) Rows().ScrollTo(index, 0.5f, 0.5f);
    }

    BlackboardList presets;
    int themeId = 0;
};
DESCRIBE(Recycling_ExhibitionItems, ItemList, OPERATIONS(CreateItemList, ScrollToNext, ScrollToPrev, Refresh))

class DorodOvuzuzExhibitionCellController : public BuildingCard {
    OBJECT(DorodOvuzuzExhibitionCellController)

    void UpdateView(Ref<Blackboard> building, Ref<Blackboard> preset, int themeId) {
        Show(themeId, ReadValue<int>(building, "buildingIndex"), ReadValue<std::string>(preset, "name"),
             ReadValue<int>(building, "level"));
    }
};
DESCRIBE(DorodOvuzuzExhibitionCellController, BuildingCard, OPERATIONS(UpdateView))

// What the player has built in past seasons.
class DorodOvuzuzExhibitionController : public PopupView {
    OBJECT(DorodOvuzuzExhibitionController)

protected:
    void SetUp() override {
        // In the order of ExhibitionSeasonList(), since LoadSeason uses the chosen index to look
        // the season up there.
        std::vector<std::string> names;
        for (Blackboard* const season : ExhibitionSeasonList()) names.push_back(ReadValue<std::string>(season, "name"));
        MetaContextElementUtils::SetDropdownStringOptions(Find("Dropdown"), names);
        // Set before the handler is attached, so the first season is loaded by the direct call
        // below and not by the dropdown.
        Find("Dropdown").SetInt(0);
        Find("Dropdown").OnChange<int>(Act<int>(&DorodOvuzuzExhibitionController::LoadSeason));
        OnClick("Left Arrow", [this] { GetList().ScrollToPrev(); });
        OnClick("Right Arrow", [this] { GetList().ScrollToNext(); });
        LoadSeason(0);
    }

private:
    Recycling_ExhibitionItems& GetList() const { return *Find("List").Get<Recycling_ExhibitionItems>(); }

    Routine LoadSeason(int index) {
        const Ref season = ItemAt(ExhibitionSeasonList(), index);
        const int id = ReadValue<int>(season, "id"), themeId = ReadValue<int>(season, "themeId");
        // Stores the new id and compares the old one in one step, so a season already shown or on
        // its way is not requested twice. An id of 0 equals the starting value and requests
        // nothing.
        if (std::exchange(wanted, id) == id) co_return;
        SetActive("Loading", true);
        const auto answer =
            co_await Ask(KorvaneClientAPI::RequestVizadDreamExhibition, {.seasonId = id},
                         {.refusals = {{Error::INVALID_BUILD_DREAM_SEASON_ID_ERROR, "DOROD_OVUZUZ_EXHIBITION_EMPTY"}},
                          .showsLoading = false});
        // Loading is left alone here, as it belongs to the newer call.
        if (wanted != id) co_return;  // another one has been chosen meanwhile
        SetActive("Loading", false);
        if (!answer) {
            // Forgotten, so that the same season can be chosen again; otherwise the test above
            // would turn the second try away.
            wanted = 0;
            co_return;
        }
        // Takes the place of the season shown before. The report and the list both read from this
        // copy on the board.
        const Ref exhibition = ClientAPI2Blackboard::ReplaceChild(&Board(), "exhibition", *answer);
        ReportExhibition(GetContextId(), ReadValue<BlackboardList>(exhibition, "season/preset/buildingPresetList"), id);
        PutThemed(Find("Background"), themeId, "Background");
        GetList().CreateItemList(exhibition, themeId);
    }

    int wanted = 0;
};
DESCRIBE(DorodOvuzuzExhibitionController, PopupView)

}
