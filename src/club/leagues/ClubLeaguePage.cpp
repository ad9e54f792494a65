/*
 * Shows the league of the player's club, as a page and in a popup that holds the same page. Load
 * hides the contents, asks the server, puts the answer on the board as "leagueResponse" and then
 * draws the standing, the list of rivals and the time left from it. The buttons hand that answer
 * on to further popups, so it must be in place before the contents can be seen.
 */
#include "analytics/AEUtils.h"
#include "app/requests/AskAsMember.h"
#include "club/leagues/ClubLeagueRankList.h"
#include "club/leagues/LeagueViews.h"
#include "club/screen/ClubPage.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/LeagueTexts.h"
#include "views/PopupView.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"

namespace Korvane {

// The unit in which the player's club competes this week: its place, what that would bring, and its rivals.
class ClubLeaguePage : public ClubPage {
    OBJECT(ClubLeaguePage)

    bool isLeaguePopup = false;

    Routine Load(Ref<Blackboard> clubInfoResponse) override {
        // Hidden until an answer has come, and left hidden if none does, so the standing of an
        // earlier load can't be taken for the current one.
        SetActive("Contents", false);
        Find("Contents/List").Get<ClubLeagueRankList>()->ShowTop({});  // its rows are of the answer before
        Write("clubInfoResponse", clubInfoResponse);
        const auto answer = co_await AskAsMember(KorvaneClientAPI::RequestClubLeague, {}, {.showsLoading = false});
        if (!answer) co_return;
        ClientAPI2Blackboard::ReplaceChild(&Board(), "leagueResponse", *answer);
        // The tier is also written into the record that the caller passed in, so whoever shares
        // that record sees the new one.
        ClientAPI2Blackboard::SerializeChild(clubInfoResponse, "tierInfo", answer->tierInfo);
        SetActive("Contents", true);
        ShowStanding();
        // Given the popup flag, the list's rows leave out the requirements and the member counts.
        Find("Contents/List").Get<ClubLeagueRankList>()->ShowUnit(GetLeague(), isLeaguePopup);
        // Started last, because it reads the end of the week from the answer stored above.
        countdown = CountDown();
    }

protected:
    void SetUp() override {
        OnClick("Contents/Button Rewards", [this] { OpenWithLeague("Popup Club League Rewards Scene"); });
        OnClick("Contents/Button Tiers", [this] { OpenWithLeague("Popup Club All Tiers Scene"); });
        OnClick("Contents/Button Top", [this] { OpenPopup("Popup Club Top List Scene"); });
        OnClick("Contents/Button Ranking", [this] {
            AEUtils::SendAE("client_click_club_league_reward_detail_popup",
                            {{"club_reward_multiplier",
                              NumberUtils::GetMultiplierFromNumerator(ClubUtils::GetClubRewardMultiplierNumerator())}});
            OpenPopup("Popup Club League Calculate Scene", {{"enterType", "club_league"}});
        });
    }

private:
    Ref<Blackboard> GetLeague() const { return Read<Ref<Blackboard>>("leagueResponse"); }
    void OpenWithLeague(const char* scene) const { OpenPopup(scene, {{"leagueResponse", GetLeague()}}); }

    void ShowStanding() {
        const int tier = Read<int>("leagueResponse/tierInfo/leagueTier");
        // The rank, the reward and the next tier come from one standing, as does the zone, so the
        // texts agree with the sign shown below them. The zone has a single value, hence at most
        // one of the three signs is on.
        const LeagueStanding standing = LeagueStanding::Of(GetLeague());
        ShowTierIcon(Find("Contents/Tier Icon Area"), tier);
        SetGlobalText("Contents/Text Tier", "POPUP_LEAGUE_CLUB_TIER_TEXT", tier);
        SetText("Contents/Text Rank", standing.rank);
        SetText("Contents/Text Reward", standing.reward);
        SetText("Contents/Text Result Tier", standing.nextTier);
        SetActive("Contents/Promote", standing.zone == LeagueZone::Promote);
        SetActive("Contents/Remain", standing.zone == LeagueZone::Remain);
        SetActive("Contents/Demote", standing.zone == LeagueZone::Demote);
    }

    Routine CountDown() {
        int64_t left;
        do {
            // With an end of 1000 and a time of 990 this gives 10. An end below 0 is raised to 0
            // first, which leaves a negative rest and ends the loop after one pass. The end is
            // read anew each second, so a newer answer counts at once.
            left = std::max<int64_t>(Read<int64_t>("leagueResponse/endTimestamp"), 0) - TimeUtils::GetTimeStamp();
            SetText("Contents/Text Time", GetLeagueTimeText(left));
            // The check comes after the text and the wait, so the text is written at least once,
            // and the last one written is that for a rest of 0 or less.
            co_await RealSeconds(1);
        } while (left > 0);
    }

    SoleRoutine countdown;
};
DESCRIBE(ClubLeaguePage, ClubPage, FIELDS(isLeaguePopup))

// The same page in a window of its own, which greets a member now and then.
class PopupClubLeagueController : public PopupView {
    OBJECT(PopupClubLeagueController)

protected:
    void SetUp() override {
        OnMetaEvent("OnRemovedClub", &PopupClubLeagueController::Close);
        // The opener must supply "clubInfoResponse", since Load also writes the tier into it.
        Find("League").Get<ClubLeaguePage>()->Load(Read<Ref<Blackboard>>("clubInfoResponse"));
    }
};
DESCRIBE(PopupClubLeagueController, PopupView)

}
