/*
 * Hands an event's missions to a scrolling list and opens it near the first that isn't done.
 * Missions in order first get their marks written into their own blackboards, so this has to come
 * before SetData. Draw then passes the list's settings to a row ahead of telling it to update.
 */
#include "meta/challenges/Recycling_EventChallengeCells.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;

namespace {

bool IsDone(Blackboard* mission) { return ReadValue<bool>(mission, "done"); }

// With the first two of five missions done, open is 2: the mission at 2 is unlocked and the one at
// 3 gets the arrow.
void MarkNextMissions(const BlackboardList& missions) {
    const int open = static_cast<int>(std::ranges::find_if_not(missions, IsDone) - missions.begin());
    BlackboardUtils::SetOrCreateValue(BlackboardQueryUtils::ItemAt(missions, open), "isUnlock", true);
    BlackboardUtils::SetOrCreateValue(BlackboardQueryUtils::ItemAt(missions, open + 1), "isArrowEnable", true);
}

}

void Recycling_EventChallengeCells::CreateItemList(Ref<SceneObject> owner, BlackboardList missions, bool inOrder,
                                                   bool arePersonal) {
    caller = owner;
    isCompleteToUnlock = inOrder;
    isPersonal = arePersonal;
    if (isCompleteToUnlock) MarkNextMissions(missions);
    SetScrollEnabled(missions.size() != 3);
    if (missions.size() == 3) {
        // The nulls at both ends become rows that Draw marks as dummies. They put the second
        // mission at index 2, the middle of five.
        SetData(BlackboardList{nullptr, missions[0], missions[1], missions[2], nullptr});
        return Rows().OpenAt(2, 0.5f, 0.5f);
    }
    SetData(missions);
    const int done = static_cast<int>(std::ranges::count_if(missions, IsDone));
    if (done == 0) return;
    if (isCompleteToUnlock) Rows().OpenAt(done, 0.5f, 0.5f);
    else Rows().OpenAt(done, 0, -0.25f);
}

void Recycling_EventChallengeCells::Draw(SceneObject& row, int index) const {
    Give(row, {{"caller", caller},
               {"isPersonal", isPersonal},
               {"isCompleteToUnlock", isCompleteToUnlock},
               {"isDummy", !data[index].To<Ref<Blackboard>>()}});
    Tell(row, "UpdateView", {data[index]});
}

DESCRIBE(Recycling_EventChallengeCells, ItemList, OPERATIONS(CreateItemList, SetScrollEnabled))

}
