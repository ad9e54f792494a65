#include "state/Lists.h"
#include "views/list/ItemList.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

// The missions of an event's challenge, from the first that is open. Three of them stand still in the middle.
class Recycling_EventChallengeCells : public ItemList {
    OBJECT(Recycling_EventChallengeCells)

    // Missions in order open one after the other.
    void CreateItemList(Ref<SceneObject> owner, BlackboardList missions, bool inOrder, bool arePersonal) {
        caller = owner;
        isCompleteToUnlock = inOrder;
        isPersonal = arePersonal;
        if (isCompleteToUnlock) MarkNextMissions(missions);
        SetScrollEnabled(missions.size() != 3);
        if (missions.size() == 3) {
            SetData(BlackboardList{nullptr, missions[0], missions[1], missions[2], nullptr});
            return Rows().ScrollTo(2, 0.5f, 0.5f);
        }
        SetData(missions);
        const int done = static_cast<int>(std::ranges::count_if(missions, IsDone));
        if (done == 0) return;
        if (isCompleteToUnlock) Rows().ScrollTo(done, 0.5f, 0.5f);
        else Rows().ScrollTo(done, 0, -0.25f);
    }
    void SetScrollEnabled(bool isEnabled) const { Rows().dragEnabled = Rows().scrollEnabled = isEnabled; }

protected:
    void Draw(SceneObject& row, int index) const override {
        Give(row, {{"caller", caller},
                   {"isPersonal", isPersonal},
                   {"isCompleteToUnlock", isCompleteToUnlock},
                   {"isDummy", !data[index].To<Ref<Blackboard>>()}});
        Tell(row, "UpdateView", {data[index]});
    }

private:
    static bool IsDone(Blackboard* mission) { return ReadValue<bool>(mission, "done"); }

    static void MarkNextMissions(const BlackboardList& missions) {
        const int open = static_cast<int>(std::ranges::find_if_not(missions, IsDone) - missions.begin());
        BlackboardUtils::SetOrCreateValue(BlackboardQueryUtils::ItemAt(missions, open), "isUnlock", true);
        BlackboardUtils::SetOrCreateValue(BlackboardQueryUtils::ItemAt(missions, open + 1), "isArrowEnable", true);
    }

    Ref<SceneObject> caller;
    bool isPersonal = true, isCompleteToUnlock = false;
};
DESCRIBE(Recycling_EventChallengeCells, ItemList, OPERATIONS(CreateItemList, SetScrollEnabled))

}
