#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"

// Which pieces of the collecting game are new to the player: "/collectingGameNewBadgeInfo", as long as its event is on.
namespace Korvane::BlackboardQueryUtils {

// With none that is new, unless it knows the event already.
void InitCollectingGameNewBadgeInfoBlackboard();

inline constexpr StateValue<BlackboardList> GetScratcherNewBadgeList{"/collectingGameNewBadgeInfo/scratcherList"};
inline Blackboard* GetScratcherNewBadge(int id) { return FindElement(GetScratcherNewBadgeList(), "scratcherId", id); }
inline Blackboard* GetPieceNewBadge(int id) {
    return FindInLists(GetScratcherNewBadgeList(), "pieceList", "pieceId", id);
}
bool CheckNewExistInScratcher(int scratcherId);

// The player has seen them all, or those of a scratcher.
void InitPieceNewBadgeInfo();
void InitScratcherNewBadgeInfo(int scratcherId);

}
