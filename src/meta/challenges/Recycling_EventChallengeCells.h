#pragma once

#include "state/Lists.h"
#include "views/list/ItemList.h"

namespace Korvane {

// The missions of an event's challenge, from the first that is open. Three of them stand still in the middle.
class Recycling_EventChallengeCells : public ItemList {
    OBJECT(Recycling_EventChallengeCells)

    // Missions in order open one after the other.
    void CreateItemList(Ref<SceneObject> owner, BlackboardList missions, bool inOrder, bool arePersonal);
    void SetScrollEnabled(bool isEnabled) const { Rows().dragEnabled = Rows().scrollEnabled = isEnabled; }

protected:
    void Draw(SceneObject& row, int index) const override;

private:
    Ref<SceneObject> caller;
    bool isPersonal = true, isCompleteToUnlock = false;
};

}
