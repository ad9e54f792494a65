#pragma once

#include <array>

#include "blackboard/BlackboardTree.h"
#include "core/Namespaces.h"

namespace Korvane {

enum class LobbyZeradItemType {
    Banner_Portrait,
    Banner_LSS,
    Banner_SSL,
    Banner_LL,
    FavoriteDouble,
    SlotSingle,
    SlotDouble
};

// A column of the slot list: banners, one long tile, or two short ones.
struct LobbyZeradModel {
    struct Cell {
        Ref<Blackboard> slotInfo, gameInfo, bonusIAMBB;
    };

    LobbyZeradItemType itemType;
    std::array<Cell, 2> cells;  // from the top
    BlackboardList noticeList;
};

// All of them by what the lobby has told: the banners, then the machines in the server's order, with the favourites
// among them. Each slot learns whether it "isViewLong".
std::vector<LobbyZeradModel> ArrangeSlotList();

}
