#pragma once

#include "blackboard/BlackboardTree.h"
#include "views/View.h"

namespace Korvane {

// The jackpots that grow on a tile, below the sign of their kind.
class LobbySlotControllerJackpotBoard : public View {
    OBJECT(LobbySlotControllerJackpotBoard)

    std::vector<Ref<SceneObject>> jackpotBoardList;      // the rows, from the top
    std::vector<Ref<SceneObject>> jackpotBoardTextList;  // and their counters

    // The list begins with the least.
    void SetJackpot(Blackboard* slot, Blackboard* jackpotInfo, const BlackboardList& jackpotList);

private:
    Ref<SceneObject> jackpotIconObject;
};

}
