#include "club/leagues/ClubLeagueRankList.h"
#include "club/screen/ClubPage.h"
#include "views/Performing.h"
#include "views/PopupView.h"

namespace Korvane {

// The unit in which the player's club competes this week: its place, what that would bring, and its rivals.
class ClubLeaguePage : public ClubPage {
    OBJECT(ClubLeaguePage)

    bool isLeaguePopup = false;

    Routine Load(Ref<Blackboard> clubInfoResponse) override {
        SetActive("Contents", false);
        Find("Contents/List").Get<ClubLeagueRankList>()->ShowTop({});  // its rows are of the answer before
        Write("clubInfoResponse", clubInfoResponse);
        const bool isRead =
            co_await Await(this, "RequestClubLeague", {{"updateTierInfoBBValue", "clubInfoResponse/tierInfo"}});
        if (!isRead) co_return;
        SetActive("Contents", true);
        ShowStanding();
        Find("Contents/List").Get<ClubLeagueRankList>()->ShowUnit(GetLeague(), isLeaguePopup);
        countdown.Stop();
        countdown = CountDown();
    }

protected:
    void SetUp() override {
        OnClick("Contents/Button Rewards", [this] { OpenWithLeague("Popup Club League Rewards Scene"); });
        OnClick("Contents/Button Tiers", [this] { OpenWithLeague("Popup Club All Tiers Scene"); });
        OnClick("Contents/Button Top", [this] { OpenPopup("Popup Club Top List Scene"); });
        OnClick("Contents/Button Ranking", [this] {
            OpenPopup("Popup Club League Calculate Scene", {{"enterType", "club_league"}});
        });
    }

private:
    Ref<Blackboard> GetLeague() const { return Read<Ref<Blackboard>>("leagueResponse"); }
    Ref<SceneObject> ObjectOf(std::string_view name) const { return Find("Contents").Find(name).GetObject(); }
    void OpenWithLeague(const char* scene) const { OpenPopup(scene, {{"leagueResponse", GetLeague()}}); }

    void ShowStanding() {
        constexpr const char* TIER = "leagueResponse/tierInfo/leagueTier";
        Perform(*this, "MakeClubTierIcon", {{"clubTierValue", TIER}, {"parent", ObjectOf("Tier Icon Area")}});
        SetGlobalText("Contents/Text Tier", "POPUP_LEAGUE_CLUB_TIER_TEXT", Read<int>(TIER));
        Perform(*this, "GetClubLeagueInfoBB",
                {{"leagueInfoResponse", "leagueResponse"},
                 {"promoteObject", ObjectOf("Promote")},
                 {"remainObject", ObjectOf("Remain")},
                 {"demoteObject", ObjectOf("Demote")}});
        ShowVariables(*this);
    }

    Routine CountDown() {
        do {
            Perform(*this, "GetClubLeagueRemainningTime",
                    {{"targetTime", Read<int64_t>("leagueResponse/endTimestamp")}});
            SetText("Contents/Text Time", Read<std::string>("saveLeftText"));
            co_await RealSeconds(1);
        } while (Read<int64_t>("saveLeftTimestamp") > 0);
    }

    Routine countdown;
};
DESCRIBE(ClubLeaguePage, ClubPage, FIELDS(isLeaguePopup))

// The same page in a window of its own, which greets a member now and then.
class PopupClubLeagueController : public PopupView {
    OBJECT(PopupClubLeagueController)

protected:
    void SetUp() override {
        OnMetaEvent("OnRemovedClub", &PopupClubLeagueController::Close);
        Find("League").Get<ClubLeaguePage>()->Load(Read<Ref<Blackboard>>("clubInfoResponse"));
    }
};
DESCRIBE(PopupClubLeagueController, PopupView)

}
