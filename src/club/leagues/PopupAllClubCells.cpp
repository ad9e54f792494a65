/*
 * Draws the two kinds of rows in the popup of all clubs, a club and a tier, from values that the
 * popup passes in. Each row remembers just the id or the tier that it was last filled with. A tap
 * sends this number as an event to the popup above, which decides what happens, so a row must be
 * filled before its tap means anything.
 */
#include "club/leagues/PopupAllClubCells.h"

#include "club/leagues/LeagueViews.h"
#include "core/text/PlayerText.h"
#include "state/PlayerRecord.h"
#include "state/rules/ClubUtils.h"
#include "views/PopupView.h"
#include "wire/messages/Club.h"

namespace Korvane {

void PopupAllClubCellItem::SetData(const ClientModels::ClubListInfo& club) {
    clubId = club.id;
    SetActive("Base My", clubId == BlackboardQueryUtils::GetMyClubId());
    SetText("Text Club Rank", club.rank == 0 ? "-" : std::to_string(club.rank));
    // The rank goes up before it is compared, so the medals stand for 1, 2 and 3. A club of rank 2
    // lights the second and turns off the other two, which matters when a row is filled again.
    for (int rank = 0; const char* const medal : {"Rank 1st", "Rank 2nd", "Rank 3rd"})
        SetActive(medal, ++rank == club.rank);
    // The number gives way to the medal for the first three. Rank 0 has no medal and shows the "-"
    // set above.
    SetActive("Text Club Rank", club.rank < 1 || club.rank > 3);
    ShowClubSymbol(Find("Club Symbol Area"), club.symbol);
    SetText("Text Club Name", AsLetters(club.name));
    SetText("Text Club Description", AsLetters(club.motd));
    SetActive("Requirement/Private", club.joinType == ClientModels::ClubJoinType::PRIVATE);
    // A least level of 1 or below counts as no requirement. The text is still set below, but stays
    // hidden.
    SetActive("Requirement/Required Level", club.minPlayerLevel > 1);
    SetGlobalText("Requirement/Required Level", "CLUB_CELL_LEVEL", club.minPlayerLevel);
    const int most = ClubUtils::GetClubMaxMemberCount(club.level);
    // A full club gets another text: with room for 30, 29 members use the first key and 30 the
    // second.
    SetGlobalText("Club Member Area/Text Member",
                  club.members < most ? "CLUB_CELL_MEMBER_COUNT" : "CLUB_CELL_MEMBER_MAX_COUNT", club.members, most);
    SetGlobalText("Text Club League Point", "SIMPLE_LP", club.leaguePoint);
}

void PopupAllClubCellItem::OnClickClubInfo() {
    sceneObject->GetAbove<PopupView>()->Dispatch({"OnClickClubInfo", 0, clubId});
}

DESCRIBE(PopupAllClubCellItem, View, OPERATIONS(OnClickClubInfo))

void PopupAllClubLeagueTierItem::UpdateVariables(int myClubLeagueTier, int clubLeagueTier, int currentTier) {
    clubTier = clubLeagueTier;
    SetGlobalText("Text Rank", "TEXT_CLUB_TIER_NAME", clubTier);
    // The colors need an entry for each group of tiers, as at() throws for a group beyond them.
    Find("Base").SetColor(groupColors.at(ClubUtils::GetClubTierGroup(clubTier)));
    SetActive("Badge My", clubTier == myClubLeagueTier);
    // The cover lies on the tiers that aren't chosen. This is apart from the badge, which marks
    // the player's own tier whichever is chosen.
    SetActive("Base Cover", clubTier != currentTier);
}

void PopupAllClubLeagueTierItem::OnClickTier() {
    sceneObject->GetAbove<PopupView>()->Dispatch({"OnClickLeague", 0, clubTier});
}

DESCRIBE(PopupAllClubLeagueTierItem, View, FIELDS(groupColors), OPERATIONS(OnClickTier))

}
