/*
 * Shows the member tab of the club screen: the club's figures, balloons that explain them, and a
 * scrolling list of members. Load draws the figures and then hands the list its settings before
 * filling it, since every row copies those settings. Both parts read the "clubInfoResponse" that
 * the surrounding screen holds, so when a member is removed, the row and the response entry go
 * together. Global meta events drive the later updates, one to redraw the figures and one to drop
 * a member. At most one balloon is remembered at a time, and it hides itself after five seconds.
 */
#include "club/ClubRowList.h"
#include "club/members/ShowClubFigures.h"
#include "club/screen/ClubContentsController.h"
#include "state/Lists.h"
#include "wire/enums/Club.h"

namespace Korvane {

using BlackboardQueryUtils::ReadValue;
using BlackboardUtils::SetOrCreateValue;
using ClientModels::ClubAuthority;

// The members of "clubInfoResponse". One who is put out leaves that too.
class DynamicScrollClubMemberCreator : public ClubRowList {
    OBJECT(DynamicScrollClubMemberCreator)

    void InitList(bool enableShare) { enableShareItem = enableShare; }
    // The two fields are set before Fill because InitSlotItem copies them into the rows. Without
    // the leader menu the authority stays UNKNOWN, whatever the response says, so rows in a popup
    // don't carry the player's real rank.
    void RefreshList(std::string fromType, bool showLeaderMenu) {
        cellFromType = std::move(fromType);
        myAuthority = showLeaderMenu
                          ? ReadValue(Agent(), "clubInfoResponse/myClubInfo/authority", ClubAuthority::UNKNOWN)
                          : ClubAuthority::UNKNOWN;
        Fill(GetSource("clubInfoResponse/clubMemberList"));
    }
    // The index found among the rows is used again on "clubMemberList", so both must keep the same
    // order. A negative index means that no row has this user, and then the response is left
    // alone.
    void RemoveClubMember(std::string userId) {
        if (const int index = RemoveRowWith("userId", userId); index >= 0)
            BlackboardUtils::RemoveAtBlackboardList(ReadValue<Ref<Blackboard>>(Agent(), "clubInfoResponse"),
                                                    "clubMemberList", index);
    }

protected:
    void SetUp() override {
        OnMetaEvent("OnRemoveClubMember", [this](const EventData& event) {
            // An event whose value is not a string gives null here and is ignored.
            if (const auto* const userId = event.value.As<std::string>()) RemoveClubMember(*userId);
        });
    }

    void InitSlotItem(Blackboard* record, Blackboard* row) const override {
        SetOrCreateValue(row, "memberInfo", record);
        SetOrCreateValue(row, "myAuthority", myAuthority);
        SetOrCreateValue(row, "fromType", cellFromType);
        SetOrCreateValue(row, "enableShareItem", enableShareItem);
        SetOrCreateValue(row, "clubID", ReadValue<int64_t>(Agent(), "clubInfoResponse/clubInfo/id"));
        SetOrCreateValue(row, "clubLevel", ReadValue(Agent(), "clubInfoResponse/clubInfo/level", 1));
    }

private:
    ClubAuthority myAuthority = ClubAuthority::UNKNOWN;
    std::string cellFromType;
    bool enableShareItem = false;
};
DESCRIBE(DynamicScrollClubMemberCreator, ClubRowList, OPERATIONS(InitList, RefreshList, RemoveClubMember))

// The club's figures, each with a balloon that explains it, and its members.
class ClubMemberPage : public ClubPage {
    OBJECT(ClubMemberPage)

    Routine Load(Ref<Blackboard> clubInfoResponse) override {
        // The screen must have worked out its figures by now, since ShowFigures only reads them.
        // Its Refresh does so before it calls Load.
        ShowFigures();
        SetActive("Text Rank", bool(ReadValue<Ref<Blackboard>>(clubInfoResponse, "leagueInfo")));
        const bool shares = ReadValue<bool>(&Screen().Board(), "enableShare");
        SetActive("Columns/Text Gifts", shares);
        const auto list = Find("List").Get<DynamicScrollClubMemberCreator>();
        list->caller = Screen().sceneObject;
        // InitList comes before RefreshList, or the rows would be filled with the old share
        // setting.
        list->InitList(shares);
        list->RefreshList("club", !Screen().IsPopup());
        co_return;
    }

    void OnDisable() override {
        ClubPage::OnDisable();
        // The balloon is forgotten as well as hidden, so the next Toggle starts from an empty
        // Element.
        std::exchange(balloon, {}).SetActive(false);
    }

protected:
    void SetUp() override {
        ExplainBy("Club Information Area", "Club Information Area/Club Information Speech Bubble");
        ExplainBy("Donation Area", "Donation Area/Donation Speech Bubble");
        ExplainBy("Contribution Area", "Contribution Area/Contribution Speech Bubble");
        ExplainBy("Gifts Sent/Gifts Sent Area", "Gifts Sent/Gifts Sent Area/Gifts Sent Speech Bubble");
        OnClick("League Point Area", &ClubMemberPage::ExplainLeaguePoints);
        OnMetaEvent("OnClubMembersChanged", &ClubMemberPage::ShowFigures);
        // Redraws the rows that are there and does not fill the list again.
        FollowChanges([this] { Find("List").Get<RecyclingList>()->Redraw(); });  // he is among them
    }

private:
    void ShowFigures() const {
        const ClubContentsController& screen = Screen();
        const auto members = ReadValue<BlackboardList>(screen.GetInfo(), "clubMemberList");
        ShowClubFigures(screen.Root(), screen.GetFigures(), DescribeClubMembers(screen.GetInfo("clubInfo"), members),
                        ReadValue<bool>(&screen.Board(), "enableShare"));
        // Gifts are counted from the member list itself, not taken from the figures.
        SetGlobalText("Gifts Sent/Text Gifts Sent", "CLUB_INFO_GIVING_COUNT", CountClubGifts(members));
        SetText("Text Rank", GetClubRankText(screen.GetInfo()));
        SetGlobalText("Text Members", "A_PER_B", static_cast<int>(members.size()), screen.GetFigures().maxMemberCount);
    }

    // The handler keeps the bare pointer, so path must outlive the page's handlers. String
    // literals do.
    void ExplainBy(const char* button, const char* path) {
        OnClick(button, [this, path] { Toggle(Find(path)); });
    }

    // With a table of the boosts, where there are any.
    void ExplainLeaguePoints() {
        if (Screen().GetInfo("lpBoostInfo") && !Screen().GetFigures().areBoostsDisabled)
            return Toggle(Find("League Point Table Area/Club Speech Balloon League Points"));
        const Element plain = Find("League Point Area/League Points Speech Bubble");
        // ShowClubFigures writes another text into this same element, so the plain text is put
        // back each time before the balloon opens.
        plain.Find("Text").SetGlobalText("CLUB_INFO_LEAGUE_POINT_BALLOON_TEXT");
        Toggle(plain);
    }

    void Toggle(Element wanted) {
        // Read before the old balloon is hidden, because wanted may be that very balloon. A second
        // tap on an open one reads true, hides it and leaves it hidden. A tap on another hides the
        // first and shows the new one.
        const bool wasOpen = wanted.IsActive();
        std::exchange(balloon, wanted).SetActive(false);
        balloon.SetActive(!wasOpen);
        closing = CloseBalloonLater();
    }

    Routine CloseBalloonLater() {
        co_await Seconds(5);
        balloon.SetActive(false);
    }

    Element balloon;
    SoleRoutine closing;
};
DESCRIBE(ClubMemberPage, ClubPage)

}
