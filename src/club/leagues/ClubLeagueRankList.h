#pragma once

#include "blackboard/BlackboardTree.h"
#include "state/social/League.h"
#include "views/View.h"

namespace Korvane {

enum class ClubLeagueRankCellType { Club, Promote, Demote };

// A row of a ranking: the club at a place, or the line below that place.
struct ClubLeagueRankModel {
    ClubLeagueRankCellType cellType = ClubLeagueRankCellType::Club;
    int rank = 0;

    bool operator==(const ClubLeagueRankModel&) const = default;
};
// With a line below those that go up, and one above those that go down.
std::vector<ClubLeagueRankModel> ArrangeLeagueRanks(const LeagueUnit& unit, int clubCount);

// Clubs by their places, in the list beside it.
class ClubLeagueRankList : public View {
    OBJECT(ClubLeagueRankList)

    // Those of a ClubLeagueResponse, from a little above the player's club on.
    void ShowUnit(Blackboard* leagueResponse, bool isFromLeaguePopup);
    // Without zones.
    void ShowTop(const BlackboardList& topClubList);

private:
    void Fill(std::vector<ClubLeagueRankModel> models);
    void Draw(SceneObject& row, int index);
    int GetKind(int index) const { return data[index].cellType != ClubLeagueRankCellType::Club; }

    LeagueUnit unit;
    BlackboardList clubs;
    std::vector<ClubLeagueRankModel> data;
    bool isLeaguePopup = false;
};

}
