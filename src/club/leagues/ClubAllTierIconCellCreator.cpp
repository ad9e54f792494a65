/*
 * Builds the row of tier icons by cloning a template once for each tier, from the first open one
 * to the end of the list. Each clone gets its tier and the club's own tier as values and then
 * draws itself from them. The clones are remembered, so that a refresh can remove them before it
 * makes new ones.
 */
#include "club/leagues/ClubAllTierIconCellCreator.h"

#include "club/ClubRowList.h"
#include "state/Lists.h"
#include "views/icons/MetaIconUtils.h"

namespace Korvane {

class ClubAllTierIconCell : public ClubRow {
    OBJECT(ClubAllTierIconCell)

    void UpdateCellData() override {
        const int tier = Read<int>("tierInfo/leagueTier");
        // The -1 stands for a club without a tier, so that no icon is marked as its own.
        ShowBackground(tier == Read<int>("clubTierInfo/leagueTier", -1));
        MetaIconUtils::MakeClubTierIconSmallObject(tier, Find("Icon Area").GetObject());
    }
};
DESCRIBE(ClubAllTierIconCell, ClubRow)

void ClubAllTierIconCellCreator::InitList() {
    // The member is emptied before the icons are destroyed, so it doesn't hold on to any of them.
    for (const Ref<SceneObject>& icon : std::exchange(tierObjects, {})) Destroy(icon);
}

void ClubAllTierIconCellCreator::RefreshInfo(Ref<Blackboard> agent) {
    using namespace BlackboardQueryUtils;
    InitList();
    const auto tiers = ReadValue<BlackboardList>(agent, "clubAllTierResponse/tierList");
    // If the third tier is the first with "opened", this is 2 and two tiers are left out. If none
    // is open the search gives a negative index, which becomes 0, and the whole list is shown.
    const int firstOpen = std::max(tiers.IndexOf(FindElement(tiers, "opened", true)), 0);
    for (int index = firstOpen; index < std::ssize(tiers); ++index) {
        const Element icon = Element::Of(tierObjects.emplace_back(&Clone(*cellTemplate, sceneObject)));
        icon.SetValue("tierInfo", tiers[index]);
        icon.SetValue("clubTierInfo", ReadValue<Ref<Blackboard>>(agent, "clubTierInfo"));
        // The place in the full list, so the first icon shown has firstOpen here and not 0.
        icon.SetValue("cellIndex", index);
        icon.Get<ClubRow>()->UpdateCellData();
    }
}

DESCRIBE(ClubAllTierIconCellCreator, View, FIELDS(cellTemplate), OPERATIONS(InitList, RefreshInfo))

}
