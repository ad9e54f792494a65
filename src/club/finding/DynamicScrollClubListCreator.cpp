#include "club/finding/DynamicScrollClubListCreator.h"

#include "club/Club.h"
#include "core/text/PlayerText.h"
#include "views/Performing.h"

namespace Korvane {

void DynamicScrollClubListCreator::SetJoinClubList(std::string contextID, std::string openType) {
    showsInvites = false;
    biContextID = std::move(contextID);
    biOpenType = std::move(openType);
    Fill(GetSource("response/clubList"));
}

void DynamicScrollClubListCreator::SetInviteList() {
    showsInvites = true;
    biContextID = biOpenType = "";
    Fill(GetSource("invitedClubList"));
}

void DynamicScrollClubListCreator::InitSlotItem(Blackboard* record, Blackboard* row) const {
    using BlackboardUtils::SetOrCreateValue;
    SetOrCreateValue(row, "clubInfo", record);
    SetOrCreateValue(row, "cellType", showsInvites ? 1 : 0);
    SetOrCreateValue(row, "biListType", std::string(showsInvites ? "invites" : "join_club"));
    SetOrCreateValue(row, "biContextID", biContextID);
    SetOrCreateValue(row, "biOpenType", biOpenType);
}

DESCRIBE(DynamicScrollClubListCreator, ClubRowList, OPERATIONS(SetJoinClubList, SetInviteList))

class ClubListCellController : public ClubRow {
    OBJECT(ClubListCellController)

    void UpdateCellData() override {
        Perform(*this, "GetClubCellInfoBB", {{"valueA", "clubInfo"}});
        Perform(*this, "MakeClubIcon",
                {{"symbolNameValue", "clubInfo/symbol"}, {"parent", Ref(Find("Symbol Area").GetObject())}});
        ShowVariables(*this);
        ShowBackground();
        SetText("Text Name", AsLetters(Read<std::string>("clubInfo/name")));
        SetText("Text Message", AsLetters(Read<std::string>("clubInfo/motd")));
        SetGlobalText("Text Level", "CLUB_INFO_CLUB_LEVEL", Read<int>("clubInfo/level"));
        SetGlobalText("Text Required", "CLUB_CELL_REQUIRED_LEVEL", Read<int>("requiredLevel"));
    }

protected:
    void SetUp() override {
        for (const char* const button : {"", "Button View"}) OnClick(button, &ClubListCellController::Visit);
    }

private:
    void Visit() {
        const auto context = Read<std::string>("biContextID");
        Perform(*this, "BI_client_click_club_list",
                {{"clubIDValue", "clubInfo/id"},
                 {"clubNameValue", "clubInfo/name"},
                 {"clubLevelValue", "clubInfo/level"},
                 {"clubMemberCountValue", "clubInfo/members"},
                 {"clubJoinTypeValue", "clubInfo/joinType"},
                 {"listType", Read<std::string>("biListType")},
                 {"contextID", context}});
        OpenClub(Read<int64_t>("clubID"), GetCaller(),
                 {.fromInvite = Read<int>("cellType") == 1, .contextID = context});
    }
};
DESCRIBE(ClubListCellController, ClubRow)

}
