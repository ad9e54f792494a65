#pragma once

#include "blackboard/BlackboardTree.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// A player's best win at each game, as far as the lobby has those games.
class DynamicScrollRecordCreator : public RecyclingList {
    OBJECT(DynamicScrollRecordCreator)

    void Show(const BlackboardList& recordList);

private:
    void InitSlotItem(SceneObject& row, int index);

    std::vector<Ref<Blackboard>> records;
};

}
