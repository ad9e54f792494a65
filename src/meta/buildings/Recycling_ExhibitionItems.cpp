/*
 * Fills a scrolling list from an exhibition's blackboard and steps it from whichever row stands in
 * the middle. Theme and presets are stored ahead of SetData, because Draw hands both to a row
 * together with its building.
 */
#include "state/Lists.h"
#include "views/list/ItemList.h"

namespace Korvane {

// The buildings of a season, looked at one by one. A row gets its building, that one's preset and the theme.
class Recycling_ExhibitionItems : public ItemList {
    OBJECT(Recycling_ExhibitionItems)

    void CreateItemList(Ref<Blackboard> exhibition, int theme) {
        using BlackboardQueryUtils::ReadValue;
        themeId = theme;
        presets = ReadValue<BlackboardList>(exhibition, "season/preset/buildingPresetList");
        SetData(ReadValue<BlackboardList>(exhibition, "buildingList"));
    }
    void ScrollToNext() const { Center(Rows().GetMiddleIndex() + 1); }
    void ScrollToPrev() const { Center(Rows().GetMiddleIndex() - 1); }
    void Refresh() const { Rows().Redraw(); }

protected:
    void Draw(SceneObject& row, int index) const override {
        Tell(row, "UpdateView", {data[index], BlackboardQueryUtils::ItemAt(presets, index), themeId});
    }

private:
    void Center(int index) const {
        // A step past either end is dropped. With 5 rows and row 4 in the middle, ScrollToNext
        // asks for 5 and nothing moves.
        if (index >= 0 && index < GetCount()) Rows().ScrollTo(index, 0.5f, 0.5f);
    }

    BlackboardList presets;
    int themeId = 0;
};
DESCRIBE(Recycling_ExhibitionItems, ItemList, OPERATIONS(CreateItemList, ScrollToNext, ScrollToPrev, Refresh))

}
