#pragma once

#include "state/StateValue.h"

// What spins earn for the competitions between players.

namespace Korvane::DidaRuvevozUtils {

Blackboard* DidaRuvevozInfo();  // null unless a boss raid is on
void AddEnergys(int64_t addEnergy);
// Counts energy as earned when there is more of it, though the update told of none.
void RecheckEarnItemCount();

}

namespace Korvane::ClubArenaUtils {

Blackboard* ClubArenaInfo();  // null unless the arena is open
void AddEnergys(int64_t addEnergy);

}

namespace Korvane::VuzerOzuzevi::Utils {

inline constexpr BlackboardQueryUtils::StateValue<Ref<Blackboard>> MainInfo{"/vuzerOzuzeviInfo"};
inline bool IsEventActived() {
    return MainInfo() && !BlackboardQueryUtils::StateValue<bool>{"/vuzerOzuzeviInfo/isEnded"}();
}
// The player is in a club that takes part.
inline bool IsEventAvailable() {
    using Flag = BlackboardQueryUtils::StateValue<bool>;
    return IsEventActived() && Flag{"/vuzerOzuzeviInfo/isClubber"}() && Flag{"/vuzerOzuzeviInfo/isClubQualified"}();
}
inline constexpr BlackboardQueryUtils::StateValue<int> EventID{"/vuzerOzuzeviInfo/eventId"};
// The tickets that the last spin has earned. Nothing while the poker isn't on.
void AddTicketCount(int64_t earnTicket, bool isBroadcast);

}
