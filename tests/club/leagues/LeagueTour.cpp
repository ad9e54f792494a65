/*
 * Walks through the league pages of the club as a player would, against a local server whose state
 * each test arranges. Amend changes the league's setup before Start, while Prepare reaches into
 * the player's and the club's data, also in the middle of a tour. After that the tests tap, drag
 * and wait by the paths of scene objects, and judge by the texts and rows that appear. One test
 * leaves the pages aside and performs single tasks on a bare view, reading their results from its
 * board.
 */
#include <gmock/gmock.h>

#include "HttpServer.h"
#include "club/ClubTour.h"
#include "engine/draw/ImageFile.h"
#include "local/features/league/League.h"
#include "tasks/PerformTask.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Game.h"

namespace Korvane {

using ::Test::Perform;
using testing::HasSubstr;

class LeagueTour : public ClubTour {
protected:
    LeagueTour() { BeMember(); }

    // The points go to the player's own member entry, so he must be in a club, which the
    // constructor sees to. UpdateLeague runs first, so that nothing it does to the league can
    // overwrite them.
    void SetMyPoints(int64_t points) {
        Prepare([points](Local::Call& call) {
            Local::UpdateLeague(call);
            Local::FindMember(*Local::FindMyClub(call), call.player.me.userId)->leaguePoint = points;
        });
    }
    void OpenTab(const std::string& tab) {
        Tap("Button Club");
        Tap("Bottom Tab/" + tab);
    }
    // Waits until the popup is gone, because a tap that follows at once could still meet it.
    void Close(const std::string& popup) {
        Tap(popup + "/Button Close");
        WaitUntilGone(popup);
    }
    RecyclingList& ListAt(std::string_view path) { return *WaitFor(path).Get<RecyclingList>(); }
    // Drags it beyond an end, and waits for the rows that this brings.
    void PullForMore(std::string_view path, bool atEnd = true) {
        // The list needs at least one row to move to and must have more to bring: the wait ends
        // only when the count grows past the one taken before the drag.
        RecyclingList& list = ListAt(path);
        const int before = list.GetItemCount();
        list.MoveToIndex(atEnd ? before - 1 : 0);
        Drag(path, {0, atEnd ? 120.0f : -120.0f});
        WaitUntil("more rows", [&] { return list.GetItemCount() > before; });
        Run(1);
    }
};

TEST_F(LeagueTour, ShowsTheUnitItsRewardsAndAllClubs) {
    // With 70 rivals and his own club the full ranking has 71 rows, and with no points from the
    // residents his club stays at its bottom.
    Amend("league", R"({"residentsWeeklyPoints": 0, "rivals": {"count": 70}})");
    Start();
    OpenTab("Tab League");
    WaitFor("League/Demote");
    EXPECT_THAT(Text("League/Standing"), HasSubstr("Rank 10"));
    EXPECT_THAT(Text("League/Outlook"), testing::AllOf(HasSubstr("Minor"), HasSubstr("30,000")));
    EXPECT_THAT(Text("League/List"), testing::AllOf(HasSubstr("Lucky Stars"), HasSubstr("These go down")));
    Stop("league");

    Tap("League/Button Rewards");
    WaitForText("The top 3 go up a tier");
    EXPECT_THAT(Text("Reward Group 03"), testing::AllOf(testing::StartsWith("6\n–\n8"), HasSubstr("60")));
    Stop("rewards");
    Close("Popup Club League Rewards");
    Tap("League/Button Tiers");
    WaitFor("Tier Prize/Mark");
    Stop("tiers");
    Close("Popup Club All Tiers");

    Tap("League/Button Top");
    WaitFor("Popup Club Top List/Club League Cell");
    Stop("top clubs");
    Tap("Popup Club Top List/Club League Cell");
    Stop("a rival");
    Tap("Club Member Cell");
    WaitFor("Profile Popup/Text Name");
    EXPECT_NE(Text("Profile Popup/Text Name"), "Guest");
    Close("Profile Popup");
    Tap("Info Tab Area/Tab Trophies");
    WaitFor("Club Trophies/Trophy Base");
    Stop("a rival's trophies");
    PullForMore("Trophies Scroll View");
    Back();
    Close("Popup Club Top List");

    // His club is the last of 71. The rows before it come in pages, and it floats while its own is out of sight.
    constexpr const char* CLUBS = "Club Cell Layout";
    Tap("League/Button Ranking");
    // The ranking opens around his own club: the 30 rows before it and its own make 31.
    WaitUntil("a full window", [&] { return ListAt(CLUBS).GetItemCount() == 31; });
    EXPECT_TRUE(Find("Club Cell Layout/Base My"));
    EXPECT_FALSE(Find("Floating Area"));
    // Each pull at the top brings up to 30 earlier rows: 31 becomes 61, and then only 10 are left,
    // which makes 71.
    for (const int rows : {61, 71}) {
        PullForMore(CLUBS, false);
        EXPECT_EQ(ListAt(CLUBS).GetItemCount(), rows);
    }
    ListAt(CLUBS).MoveToIndex(0);
    EXPECT_TRUE(Find("Club Cell Layout/Rank 1st"));
    EXPECT_THAT(Text("Floating Area"), HasSubstr("71\nLucky Stars"));
    Stop("ranking");

    Tap("Club League Button");
    // This page starts at rank 1 and holds 30 rows without his club, yet nothing floats here,
    // unlike in the window around his own row.
    WaitUntil("the first page", [&] { return ListAt(CLUBS).GetItemCount() == 30; });
    EXPECT_FALSE(Find("Floating Area"));
    // After an hour the loaded page belongs to an outdated ranking, so asking for the next one
    // brings a question instead of rows. Yes leads back to his own club.
    Skip(Local::HOUR);
    ListAt(CLUBS).MoveToIndex(29);
    Drag(CLUBS, {0, 120});
    WaitForText("ranked anew");
    Tap("Button Yes");
    WaitFor("Club Cell Layout/Base My");
}

TEST_F(LeagueTour, AWeekEndsWithPromotionTrophiesAndRewards) {
    SetMyPoints(100'000);
    Start();
    Tap("Button Club");
    WaitFor("Tab Trophies/Badge");
    Tap("Bottom Tab/Tab Trophies");
    WaitForText("to win a League Trophy");
    Stop("about trophies");
    Close("Popup Information");
    // Opening the trophies once and closing their explanation is enough to clear the badge.
    EXPECT_FALSE(Find("Tab Trophies/Badge"));
    Stop("this week");

    Back();
    // Six days carry the clock past the end of the league week, so the next visit to the club
    // tells the result.
    Skip(6 * Local::DAY);
    Tap("Button Club");
    WaitForText("finished at rank 1 and moves to Major II.\n<style=coin>300,000 coins");
    Stop("result");
    Tap("Popup Club League Result/Button OK");
    WaitFor("Popup Club League/Club League Cell");
    Stop("the new week");
    Close("Popup Club League");

    Tap("Bottom Tab/Tab Trophies");
    WaitFor("Button Reward Area");
    Stop("a reward waits");
    // Taken before the reward is claimed, since the 50 gems are measured against it, both in Me()
    // and under /me/gem.
    const int64_t gems = Me().gem;
    Tap("League Area/Button Reward Area");
    WaitUntilGone("Button Reward Area");
    Stop("gems");
    Tap("Popup Common Reward/Button Collect");
    Run(3);
    EXPECT_EQ(Me().gem, gems + 50);
    EXPECT_EQ(Get("/me/gem"), gems + 50);
    PullForMore("Week History Scroll View");

    Tap("Filter/Tab Best Trophies");
    Stop("best");
    Tap("League Area/Button See All");
    WaitFor("Popup Club All Trophies/Trophy Base");
    Stop("all trophies");
    PullForMore("Popup Club All Trophies/Scroll View");
    Tap("Popup Club All Trophies/Tab Challenge");
    WaitUntil("the cups", [&] { return ListAt("Popup Club All Trophies/Scroll View").GetItemCount() == 4; });
    Stop("all cups");

    Close("Popup Club All Trophies");
    Back();
    OpenTab("Tab League");
    EXPECT_FALSE(Find("Popup Club League Result")) << "it is told once";
}

TEST_F(LeagueTour, ShowsPokerTrophiesWhereTheServerHasThem) {
    const char* const trophy = R"({"receiveTimestamp": 1770000000000, "rank": 2, "tier": 11, "season": 3})";
    // Doubled braces come out of fmt::format as single ones, and {0} puts the same trophy in
    // twice: alone as the best one, and as the only entry of the history. Its tier 11 is what the
    // page calls Epic I.
    Amend("league", fmt::format(R"({{"answers": {{
        "LobbyResponseV8": {{"isVuzerOzuzeviTrophyTabEnabled": true}},
        "ClubTrophyEnterResponse": {{"bestVuzerOzuzeviTrophy": {0}}},
        "VuzerOzuzeviTrophyHistoryResponse": {{"vuzerOzuzeviTrophyList": [{0}]}}}}}})",
                                trophy));
    Start();
    OpenTab("Tab Trophies");
    Close("Popup Information");
    Tap("Filter/Tab Best Trophies");
    Stop("best");
    Tap("Vuzer Ozuzevi Area/Button See All");
    WaitFor("Popup Club All Trophies/Trophy Base");
    EXPECT_THAT(Text("Popup Club All Trophies/Trophy Area 01"), testing::AllOf(HasSubstr("Epic I"), HasSubstr("2026")));
    Stop("poker trophies");
}

TEST_F(LeagueTour, WinsEarnPointsAndALowTierNoTrophies) {
    Prepare([](Local::Call& call) { Local::FindMyClub(call)->tierInfo->leagueTier = 1; });
    // Without points from the residents, the club's points can come only from the player's own
    // wins, which the sum below relies on.
    Amend("league", R"({"residentsWeeklyPoints": 0})");
    Start();
    Enter("golden");
    NextRound(R"({"wins": true})");
    Spin();
    Leave();
    OpenTab("Tab League");
    WaitFor("League/Base My");
    Prepare([](Local::Call& call) {
        const int64_t points = Local::FindMyClub(call)->tierInfo->leaguePoint;
        EXPECT_GT(call.player.me.totalWinCredit, 0);
        const int64_t unit = Local::GetClubRules(call).LEAGUE->LEAGUE_POINT_UNIT_WIN_CREDIT;
        // No coin may get lost: whole units have become points and the rest is kept for later
        // wins. If a unit were 1,000 coins, a win of 2,500 would give 2 points and keep 500.
        EXPECT_EQ(points * unit + call.player.Number("league/coins"), call.player.me.totalWinCredit);
    });
    Tap("Bottom Tab/Tab Trophies");
    Close("Popup Information");
    EXPECT_THAT(Text("Inactive Base"), HasSubstr("Major I"));
    EXPECT_FALSE(Find("Trophies/Filter"));
    Stop("no trophies");
}

TEST_F(LeagueTour, WhoHasNoClubSeesTheRankingButRivalsWontHaveHim) {
    // Undoes the membership that the constructor set up, and has to come before Start so that the
    // game begins without a club.
    Prepare([](Local::Call& call) { call.player.me.clubId = 0; });
    Start();
    Tap("Button Club");
    Stop("finder");
    Tap("Club Finder/Button Ranking");
    WaitFor("Club Cell Layout/Rank 1st");
    EXPECT_THAT(Text("Popup Club League Calculate/Title Area"), HasSubstr("Epic III"));
    EXPECT_FALSE(Find("Badge My"));
    Tap("Club League Calculate Cell");
    Tap("Button Join");
    WaitForText("declined your request");
    Stop("declined");
}

TEST_F(LeagueTour, TasksTellTheTimeLeftAndTheRewardOfAPlace) {
    Start();
    auto& view = SceneObject::Create("Agent").Add<View>();
    const auto textOf = [&](const char* name) { return view.Board().GetValue<std::string>(name); };
    // The times left are in milliseconds. From a day on the text names days, hours and minutes;
    // 59'000 gives a clock down to the second.
    const std::pair<int64_t, const char*> times[] = {
        {Local::DAY + 2 * Local::HOUR + 3 * Local::MINUTE, "Ends in 1d 2h 3m"},
        {59'000, "Ends in 00:00:59"},
        {0, "This week is over"}};
    for (const auto& [left, text] : times) {
        Perform(view, "GetClubLeagueRemainningTime", {{"targetTime", Now() + left}});
        EXPECT_EQ(textOf("saveLeftText"), text);
    }

    List<Ref<SceneObject>> marks;
    for (const char* const name : {"Up", "Down", "Stay"}) marks.push_back(&SceneObject::Create(name, view.sceneObject));
    // Both borders belong to their zones: with indexPromote 2 and indexDemote 8, place 2 still
    // goes up and place 8 already goes down. From tier 5 that leads to tier 6, Mega II, or tier 4,
    // Major III. A place that stays must also clear the tier left by the case before it.
    const std::tuple<int, const char*, const char*> places[] = {
        {2, "Up", "Mega II"}, {3, "Stay", ""}, {8, "Down", "Major III"}};
    for (const auto& [place, mark, tier] : places) {
        Perform(view, "GetClubLeagueRewardCellInfoBB",
                {{"rewardCoin", int64_t{500}},
                 {"cellIndex", place},
                 {"myClubRank", 0},
                 {"indexPromote", 2},
                 {"indexDemote", 8},
                 {"leagueTier", 5},
                 {"maxOpenedTier", 13},
                 {"bgList", List<Ref<SceneObject>>()},
                 {"rankStateList", marks}});
        // The marks are shared by all cases, so the one lit before has to go out again.
        for (const auto& each : marks) EXPECT_EQ(each->IsActive(), each->name == mark) << place;
        EXPECT_EQ(textOf("saveAsClubTierText"), tier);
    }
}

TEST_F(LeagueTour, TheEndOfAnEventIsToldEvenWithoutItsPicture) {
    const std::string picture = EncodePng(Texture(64, 32));
    HttpServer pictures([&](const HttpServer::Request& request) {
        // Only the arena's picture exists; the raid's gets a 404, and its popup has to appear all
        // the same.
        return request.target == "/arena" ? HttpServer::Answer{200, picture} : HttpServer::Answer{404};
    });
    const auto endEvents = [&](int eventId) {
        Prepare([&](Local::Call& call) {
            call.player.Kept<ClientModels::DidaRuvevozRewardPopupInfo>("boss_raid/result") = {
                .totalAttack = 730, .backgroundImageUrl = pictures.GetUrl("/raid"), .eventId = eventId};
            call.player.Kept<ClientModels::ClubArenaRewardPopupInfo>("club_arena/result") = {
                .point = 12500,
                .gem = 40,
                .rank = 7,
                .percentile = 5,
                .backgroundImageUrl = pictures.GetUrl("/arena"),
                .eventId = eventId};
        });
        Tap("Button Club");
    };
    Start();
    // The first visit leaves the club without waiting for a popup. The second brings results with
    // a new event id, and both popups have to come, the raid's before the arena's.
    endEvents(1);
    Tap("Bottom Tab/Tab League");
    Back();
    endEvents(2);
    WaitForText("730 damage");
    Back();
    WaitForText("Rank 7 (top 5%)");
    EXPECT_EQ(pictures.GetRequests().front().target, "/raid");
    Stop("arena");
}

}
