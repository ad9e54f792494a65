#include "club/ClubRowList.h"
#include "club/screen/ClubContentsController.h"
#include "core/text/PlayerText.h"
#include "core/text/StringTableUtils.h"
#include "views/Performing.h"
#include "views/Profiles.h"

namespace Korvane {

// A member. Who leads him gets a menu; the leader's own row has his call to the members.
class ClubMemberCellController : public ClubRow {
    OBJECT(ClubMemberCellController)

    void UpdateCellData() override {
        const bool shares = Read<bool>("enableShareItem");
        Perform(*this, "GetClubMemberInfoBB", {{"valueA", "memberInfo"}, {"enableShare", shares}});
        Perform(*this, "GetClubMemberCellMenuInfoBB", {{"valueA", "memberInfo"}});
        ShowVariables(*this);
        ShowPicture("memberInfo");
        SetActive("Text Gifts", shares);
        SetActive(MENU, false);
        const auto* const screen = GetCaller()->Get<ClubContentsController>();
        SetActive("Leader Push", Read<bool>("isMe") && !screen->IsPopup() && screen->LeaderPushExist());
    }

protected:
    void SetUp() override {
        OnClick("", [this] { OpenProfile(Read<std::string>("memberInfo/userId"), sceneObject, "club"); });
        OnClick("Button Leader Only Area/Button Leader Only", [this] { SetActive(MENU, !Find(MENU).IsActive()); });
        const Element menu = Find(MENU);
        menu.Find("Button Promote Area").OnClick(Act<>([this] { ChangeRank("ClubMemberPromote"); }));
        menu.Find("Button Demote Area").OnClick(Act<>([this] { ChangeRank("ClubMemberDemote"); }));
        menu.Find("Button Remove").OnClick(Act<>(&ClubMemberCellController::Remove));
    }

private:
    static constexpr const char* MENU = "Club Info Speech Bubble";

    Routine ChangeRank(std::string task) {
        co_await Request(this, task, {{"memberInfoValue", "memberInfo"}});
        UpdateCellData();
        EventSender::SendGlobalMetaEvent(
            {Read<bool>("saveAsRefreshClubList") ? "OnRefreshClubInfo" : "OnClubMembersChanged"});
    }

    Routine Remove() {
        const std::string name = AsLetters(Read<std::string>("memberInfo/name"));
        if (!co_await Confirm(StringTableUtils::GetGlobalText("POPUP_CLUB_REMOVE_MEMBER_TEXT", {name}))) co_return;
        BlackboardUtils::DestroyBlackboard(&Board(), "response");
        co_await Request(this, "ClubMemberRemove", {{"memberInfoValue", "memberInfo"}});
        // The task also ends well when the server has refused.
        if (!GetRecord("response")) co_return EventSender::SendGlobalMetaEvent({"OnRefreshClubInfo"});
        EventSender::SendGlobalMetaEvent({"OnRemoveClubMember", 0, Read<std::string>("saveAsUserID")});
        EventSender::SendGlobalMetaEvent({"OnClubMembersChanged"});
    }
};
DESCRIBE(ClubMemberCellController, ClubRow)

}
