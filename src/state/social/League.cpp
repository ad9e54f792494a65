/*
 * Reads a league's limits from the answer and judges by them whether a place moves a club up or
 * down.
 */
#include "state/social/League.h"

#include "state/Lists.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

LeagueUnit LeagueUnit::Of(Blackboard* leagueResponse) {
    return {ReadValue<int>(leagueResponse, "tierInfo/leagueTier"), ReadValue<int>(leagueResponse, "indexPromote"),
            ReadValue<int>(leagueResponse, "indexDemote"), ReadValue<int>(leagueResponse, "maxOpenedLeagueTier")};
}

// The lowest tier can go up whatever maxOpenedTier says.
bool LeagueUnit::CanPromote() const { return tier == 0 || (tier != ClubLeagueMaxTier() && tier < maxOpenedTier); }

LeagueZone LeagueUnit::GetZone(int place) const {
    // Promotion is tested first, so it wins if the limits overlap.
    if (CanPromote() && place <= indexPromote) return LeagueZone::Promote;
    return CanDemote() && place >= indexDemote ? LeagueZone::Demote : LeagueZone::Remain;
}

}
