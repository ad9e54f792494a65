/*
 * Draws the clubs of a league in order of rank, with dividers where promotion ends and where
 * demotion begins. ShowUnit and ShowTop each copy their clubs and have ArrangeLeagueRanks lay out
 * the rows as models, which Fill hands to the recycling list. A model holds a rank and not a club,
 * so Draw needs the models and the clubs to match: the clubs must be replaced before Fill is
 * called.
 */
#include "club/leagues/ClubLeagueRankList.h"

#include "club/Club.h"
#include "club/leagues/LeagueViews.h"
#include "core/text/StringTableUtils.h"
#include "core/text/TextsFrom.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/social/LeagueTexts.h"

namespace Korvane {

using namespace BlackboardQueryUtils;

// A club at its place. A tap opens its page, unless it is the player's own.
class ClubLeagueRankCellController : public View {
    OBJECT(ClubLeagueRankCellController)

    List<Ref<SceneObject>> bgList, memberIconList;  // for another club, and for the player's
    List<Ref<SceneObject>> rankStateList;           // for each LeagueZone
    StringTableType tableType = StringTableType::Global;

    void UpdateVariables(Ref<Blackboard> club, int rank, const LeagueUnit& unit, bool isFromLeaguePopup) {
        // A named local, so that it lasts until the method returns. A bare temporary would be gone
        // before the first text is looked up.
        const StringTableUtils::TextsFrom texts(tableType);
        Write("club", club);
        const LeagueRow row = LeagueRow::Of(club, rank);
        SetText("Text Club Rank", row.rank);
        SetText("Text Club Name", row.name);
        SetText("Text Club Description", row.message);
        SetText("Club Member Area/Text Member", row.members);
        SetText("Text Club League Point", row.points);
        SetActive("Requirement", !isFromLeaguePopup);
        SetActive("Club Member Area", !isFromLeaguePopup);
        SetActive("Requirement/Private", row.isPrivate);
        SetActive("Requirement/Required Level", row.requiredLevel > 1);
        // The bool serves as an index: false shows the object at 0, for another club, and true the
        // one at 1, for the player's.
        ShowOnly(bgList, row.isMine);
        ShowOnly(memberIconList, row.isMine);
        // The zone depends on the tier, and the clubs of the top list don't share a unit that
        // could give it. The tier is therefore taken from the club itself, in a copy, as the unit
        // is shared by the other rows.
        LeagueUnit itsUnit = unit;
        itsUnit.tier = ReadValue<int>(club, "leagueTier");
        ShowOnly(rankStateList, static_cast<int>(itsUnit.GetZone(rank)));
        SetGlobalText("Requirement/Required Level", "CLUB_CELL_LEVEL", row.requiredLevel);
        const int friends = ReadValue<int>(club, "friends");
        SetText("Club Member Area/Text Friends",
                friends < 1 ? "" : StringTableUtils::GetGlobalText("CLUB_CELL_FRIENDS_COUNT", {friends}));
        ShowClubSymbol(Find("Club Symbol Area"), ReadValue<std::string>(club, "symbol"));
    }

protected:
    void SetUp() override {
        OnClick("", [this] {
            // The id is read at the tap, so a row that has been reused opens the club it shows
            // now.
            if (const auto clubId = Read<int64_t>("club/id"); clubId != GetMyClubId()) OpenClub(clubId, sceneObject);
        });
    }

private:
    static void ShowOnly(const List<Ref<SceneObject>>& objects, int index) {
        // An index outside the list hides all of its objects.
        for (int place = 0; const Ref<SceneObject>& object : objects) object->SetActive(place++ == index);
    }
};
DESCRIBE(ClubLeagueRankCellController, View, FIELDS(bgList, memberIconList, rankStateList, tableType))

class ClubLeagueRankDividerController : public View {
    OBJECT(ClubLeagueRankDividerController)

    void UpdateVariables(const ClubLeagueRankModel& model) const {
        const Element text = Find("Text Club League Divider Context");
        // Ranks count from 0, so the divider after rank 9 speaks of 10 clubs.
        if (model.cellType == ClubLeagueRankCellType::Promote)
            text.SetGlobalText("CLUB_LEAGUE_CELL_DIVIDER_PROMOTE_TEXT", model.rank + 1);
        else text.SetGlobalText("CLUB_LEAGUE_CELL_DIVIDER_DEMOTE_TEXT");
    }
};
DESCRIBE(ClubLeagueRankDividerController, View)

std::vector<ClubLeagueRankModel> ArrangeLeagueRanks(const LeagueUnit& unit, int clubCount) {
    using enum ClubLeagueRankCellType;
    // For 5 clubs with indexPromote 1 and indexDemote 4, and both moves possible, this gives the
    // clubs 0 and 1, the promotion divider, the clubs 2 and 3, the demotion divider and club 4. So
    // indexPromote is the last club that rises and indexDemote the first that falls. If both
    // dividers belong after the same club, just the one for promotion is added.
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
    // A list of its own, so that the rows keep their clubs in order even if the answer's list is
    // changed later.
    clubs = ReadValue<BlackboardList>(leagueResponse, "clubList").Copy();
    isLeaguePopup = isFromLeaguePopup;
    Fill(ArrangeLeagueRanks(unit, static_cast<int>(clubs.size())));
    // The player's club is looked for among the models and not by its rank alone, because dividers
    // shift the rows. In the example above rank 3 is at row 4, and the list opens at row 2 to
    // leave two rows above it. If the club isn't in the list nothing matches and the list isn't
    // moved.
    const ClubLeagueRankModel mine{.rank = clubs.IndexOf(FindElement(clubs, "id", GetMyClubId()))};
    if (const auto found = std::ranges::find(data, mine); found != data.end())
        Get<RecyclingList>()->OpenAt(static_cast<int>(found - data.begin()) - ROWS_ABOVE);
}

void ClubLeagueRankList::ShowTop(const BlackboardList& topClubList) {
    // The borders of the unit shown before must not carry over to these clubs. With an empty list
    // this clears the rows.
    unit = {};
    clubs = topClubList.Copy();
    Fill(ArrangeLeagueRanks(unit, static_cast<int>(clubs.size())));
}

void ClubLeagueRankList::Fill(std::vector<ClubLeagueRankModel> models) {
    // Stored before SetItems, because the list calls back for rows by their index in this data.
    data = std::move(models);
    Get<RecyclingList>()->SetItems(data.size(), Bind(this, &ClubLeagueRankList::Draw),
                                   Bind(this, &ClubLeagueRankList::GetKind));
}

void ClubLeagueRankList::Draw(SceneObject& row, int index) {
    const ClubLeagueRankModel& model = data[index];
    // The row's own component tells which kind it is. Both kinds use the model at the row's index,
    // but the club is found by the model's rank, since dividers make the two differ.
    if (auto* const divider = row.Get<ClubLeagueRankDividerController>()) return divider->UpdateVariables(model);
    row.Get<ClubLeagueRankCellController>()->UpdateVariables(clubs[model.rank], model.rank, unit, isLeaguePopup);
}

DESCRIBE(ClubLeagueRankList, View)

}
