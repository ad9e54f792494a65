/*
 * Fills the scrolling list of clubs from one of two places on the caller's board, the last answer
 * or the invitations, and draws a row for each club. The list keeps which of the two it shows and
 * where the clubs came from, and copies that to the rows. A row therefore needs nothing from the
 * list when it is tapped: it reports the tap and opens the club from its own values.
 */
#include "club/finding/DynamicScrollClubListCreator.h"

#include "analytics/SocialEvents.h"
#include "club/Club.h"
#include "club/leagues/LeagueViews.h"
#include "core/text/PlayerText.h"
#include "state/social/ClubRows.h"

namespace Korvane {

void DynamicScrollClubListCreator::SetJoinClubList(std::string contextID, std::string openType) {
    // What the list remembers is set before Fill, because InitSlotItem copies it to the rows.
    showsInvites = false;
    biContextID = std::move(contextID);
    biOpenType = std::move(openType);
    Rows().ForgetPlace();
    Fill(GetSource("response/clubList"));
}

void DynamicScrollClubListCreator::SetInviteList() {
    showsInvites = true;
    // Overwrites what the last join list left, so that invitations aren't reported under the
    // context of a search.
    biContextID = biOpenType = "";
    Rows().ForgetPlace();
    Fill(GetSource("invitedClubList"));
}

void DynamicScrollClubListCreator::InitSlotItem(Blackboard* record, Blackboard* row) const {
    using BlackboardUtils::SetOrCreateValue;
    SetOrCreateValue(row, "clubInfo", record);
    // A 1 marks an invitation. Visit turns it into fromInvite when it opens the club.
    SetOrCreateValue(row, "cellType", showsInvites ? 1 : 0);
    SetOrCreateValue(row, "biListType", std::string(showsInvites ? "invites" : "join_club"));
    SetOrCreateValue(row, "biContextID", biContextID);
    SetOrCreateValue(row, "biOpenType", biOpenType);
}

DESCRIBE(DynamicScrollClubListCreator, ClubRowList, OPERATIONS(SetJoinClubList, SetInviteList))

class ClubListCellController : public ClubRow {
    OBJECT(ClubListCellController)

    void UpdateCellData() override {
        const ClubRowInfo info = ClubRowInfo::Of(GetRecord("clubInfo"));
        ShowClubSymbol(Find("Symbol Area"), Read<std::string>("clubInfo/symbol"));
        ShowBackground();
        SetText("Text Members", info.members);
        SetText("Text Friends", info.friends);
        SetActive("Text Private", info.isPrivate);
        // A required level of 1 keeps nobody out, so it isn't shown; the text appears from 2 on.
        SetActive("Text Required", info.requiredLevel > 1);
        SetText("Text Name", AsLetters(Read<std::string>("clubInfo/name")));
        SetText("Text Message", AsLetters(Read<std::string>("clubInfo/motd")));
        SetGlobalText("Text Level", "CLUB_INFO_CLUB_LEVEL", Read<int>("clubInfo/level"));
        SetGlobalText("Text Required", "CLUB_CELL_REQUIRED_LEVEL", info.requiredLevel);
    }

protected:
    void SetUp() override {
        // Both targets lead to the same Visit, so they are reported alike.
        for (const char* const button : {"", "Button View"}) OnClick(button, &ClubListCellController::Visit);
    }

private:
    void Visit() {
        const auto context = Read<std::string>("biContextID");
        BiEventUtils::SendClubClick(BiEventUtils::ClickedClub::Of(GetRecord("clubInfo")), Read<int>("cellIndex"),
                                    Read<std::string>("biListType"), context);
        OpenClub(Read<int64_t>("clubInfo/id"), GetCaller(),
                 {.fromInvite = Read<int>("cellType") == 1, .contextID = context});
    }
};
DESCRIBE(ClubListCellController, ClubRow)

}
