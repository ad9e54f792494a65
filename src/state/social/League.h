#pragma once

#include "core/Namespaces.h"
#include "state/StateValue.h"

namespace Korvane {

enum class LeagueZone { Promote, Remain, Demote };

// The clubs of one tier that compete with each other for a week. Tiers and places count from 0.
struct LeagueUnit {
    int tier = 0;
    int indexPromote = -1;  // the last place that goes up
    int indexDemote = 999;  // the first that goes down
    int maxOpenedTier = 0;

    // That of a ClubLeagueResponse.
    static LeagueUnit Of(Blackboard* leagueResponse);

    bool CanPromote() const;
    bool CanDemote() const { return tier != 0; }
    LeagueZone GetZone(int place) const;
    // For the club that ends the week there.
    int GetNextTier(int place) const { return tier + 1 - static_cast<int>(GetZone(place)); }
};

namespace BlackboardQueryUtils {
inline constexpr StateValue<int> ClubLeagueMaxTier{"/values/club/LEAGUE/MAX_TIER"};
}

}
