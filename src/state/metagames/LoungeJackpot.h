#pragma once

#include "blackboard/BlackboardTree.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// The prizes of the lounge's wheel. The points that the player has earned above the gauge raise them.
class LoungeJackpot {
public:
    // As an answer has left it in a blackboard: "loungeJackpotInfo".
    explicit LoungeJackpot(Blackboard* info);

    struct Prize {
        ClientModels::LoungeJackpotWinType type;
        int64_t plain, raised;  // 0 where the points raise nothing yet, and with them
    };
    Prize GetPrize(Blackboard* item) const;
    const BlackboardList& GetJackpots() const { return jackpots; }
    const BlackboardList& GetWheel() const { return wheel; }
    // It grows with what all players bring, between its limits.
    int64_t GetGrand() const;

private:
    int64_t base, community;  // what the points are worth, and what all have brought
    BlackboardList jackpots, wheel;
};

}
