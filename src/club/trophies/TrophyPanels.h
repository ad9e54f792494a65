#pragma once

#include "club/trophies/Trophies.h"
#include "views/View.h"

// The parts of the page on which a member sees his club's trophies.
namespace Korvane {

// What the club would win if the week ended now.
class ClubTrophiesThisWeekTopItemController : public View {
    OBJECT(ClubTrophiesThisWeekTopItemController)

    void UpdateTrophies(int tier, int todayDay, Blackboard* thisWeekInfo) const;
};

// A week of the past. A reward that waits has a button, which sends everyone "OnClickLeagueTrophiesReward" or
// "OnClickChallengeTrophiesReward".
class ClubTrophiesWeekHistoryCellController : public View {
    OBJECT(ClubTrophiesWeekHistoryCellController)

    void UpdateVariables(Blackboard* week) const;

protected:
    void SetUp() override;
};

// The club's best trophy of one kind, with the way to all others.
class ClubTrophiesBestTrophyController : public View {
    OBJECT(ClubTrophiesBestTrophyController)

    void UpdateTrophies(const ClubTrophySimpleInfo& info) const;
};

}
