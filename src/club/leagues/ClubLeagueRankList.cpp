#include "club/leagues/ClubLeagueRankList.h"

#include "club/Club.h"
#include "club/leagues/LeagueViews.h"
#include "core/text/StringTableUtils.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "views/Performing.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// A club at its place. A tap opens its page, unless it is the player's own.
class ClubLeagueRankCellController : public View {
    OBJECT(ClubLeagueRankCellController)

    List<Ref<SceneObject>> bgList, memberIconList;  // for another club, and for the player's
    List<Ref<SceneObject>> rankStateList;           // for each LeagueZone

    void UpdateVariables(Ref<Blackboard> club, int rank, const LeagueUnit& unit, bool isFromLeaguePopup) {
        Write("club", club);
        Write("isFromLeaguePopup", isFromLeaguePopup);
        Perform(*this, "GetClubLeagueCellInfoBB",
                {{"valueA", "club"},
                 {"cellIndex", rank},
                 {"indexPromote", unit.indexPromote},
                 {"indexDemote", unit.indexDemote},
                 {"maxOpenedTier", unit.maxOpenedTier},
                 {"bgList", bgList},
                 {"memberIconList", memberIconList},
                 {"rankStateList", rankStateList}});
        ShowVariables(*this);
        SetGlobalText("Requirement/Required Level", "CLUB_CELL_LEVEL", Read<int>("requiredLevel"));
        const int friends = ReadValue<int>(club, "friends");
        SetText("Club Member Area/Text Friends",
                friends < 1 ? "" : StringTableUtils::GetGlobalText("CLUB_CELL_FRIENDS_COUNT", {friends}));
        ShowClubSymbol(Find("Club Symbol Area"), ReadValue<std::string>(club, "symbol"));
    }

protected:
    void SetUp() override {
        OnClick("", [this] {
            if (const auto clubId = Read<int64_t>("clubID"); clubId != GetMyClubId()) OpenClub(clubId, sceneObject);
        });
    }
};
DESCRIBE(ClubLeagueRankCellController, View, FIELDS(bgList, memberIconList, rankStateList))

class ClubLeagueRankDividerController : public View {
    OBJECT(ClubLeagueRankDividerController)

    void UpdateVariables(const ClubLeagueRankModel& model) const {
        const Element text = Find("Text Club League Divider Context");
        if (model.cellType == ClubLeagueRankCellType::Promote)
            text.SetGlobalText("CLUB_LEAGUE_CELL_DIVIDER_PROMOTE_TEXT", model.rank + 1);
        else text.SetGlobalText("CLUB_LEAGUE_CELL_DIVIDER_DEMOTE_TEXT");
    }
};
DESCRIBE(ClubLeagueRankDividerController, View)

std::vector<ClubLeagueRankModel> ArrangeLeagueRanks(const LeagueUnit& unit, int clubCount) {
    using enum ClubLeagueRankCellType;
    std::vector<ClubLeagueRankModel> models;
    for (int rank = 0; rank < clubCount; ++rank) {
        models.push_back({Club, rank});
        if (unit.CanPromote() && rank == unit.indexPromote) models.push_back({Promote, rank});
        else if (unit.CanDemote() && rank == unit.indexDemote - 1) models.push_back({Demote, rank});
    }
    return models;
}

void ClubLeagueRankList::ShowUnit(Blackboard* leagueResponse, bool isFromLeaguePopup) {
    constexpr int ROWS_ABOVE = 2;
    unit = LeagueUnit::Of(leagueResponse);
    clubs = ReadValue<BlackboardList>(leagueResponse, "clubList").Copy();
    isLeaguePopup = isFromLeaguePopup;
    Fill(ArrangeLeagueRanks(unit, static_cast<int>(clubs.size())));
    const ClubLeagueRankModel mine{.rank = clubs.IndexOf(FindElement(clubs, "id", GetMyClubId()))};
    if (const auto found = std::ranges::find(data, mine); found != data.end())
        Get<RecyclingList>()->MoveToIndex(static_cast<int>(found - data.begin()) - ROWS_ABOVE);
}

void ClubLeagueRankList::ShowTop(const BlackboardList& topClubList) {
    unit = {};
    clubs = topClubList.Copy();
    Fill(ArrangeLeagueRanks(unit, static_cast<int>(clubs.size())));
}

void ClubLeagueRankList::Fill(std::vector<ClubLeagueRankModel> models) {
    data = std::move(models);
    Get<RecyclingList>()->SetItems(data.size(), Bind(this, &ClubLeagueRankList::Draw),
                                   Bind(this, &ClubLeagueRankList::GetKind));
}

void ClubLeagueRankList::Draw(SceneObject& row, int index) {
    const ClubLeagueRankModel& model = data[index];
    if (auto* const divider = row.Get<ClubLeagueRankDividerController>()) return divider->UpdateVariables(model);
    row.Get<ClubLeagueRankCellController>()->UpdateVariables(clubs[model.rank], model.rank, unit, isLeaguePopup);
}

DESCRIBE(ClubLeagueRankList, View)

}
