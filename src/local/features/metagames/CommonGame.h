#pragma once

#include "local/features/Events.h"
#include "wire/messages/Common.h"

// The common meta-games: timed events that share their place in the lobby and beside the machines, so that only one of
// them is on at a time. Each has a row that describes how it stands for the player, which the client learns when he
// comes into the lobby or a machine. What turns change is told by a share in SlotSpinResponseV3 or
// ReportTurnEndResponseV3.
//
//     const CommonGame LUCKY_FIVE{EventInfoType::LUCKY_FIVE, DescribeHand};
namespace Korvane::Local {

struct CommonGame {
    template <class Info>
    CommonGame(EventInfoType type, Info (*describe)(Call&))
        : CommonGame(type, [describe](Call& call) -> AnyMessage { return describe(call); }) {}

private:
    CommonGame(EventInfoType type, std::function<AnyMessage(Call&)> describe);
};

// The event that a request names by its id. Refuses one that is over.
EventInfo NeedEvent(Call& call, EventInfoType type, int eventId);

}
