/*
 * Announces news through the local server and checks which toast the client shows for it, in what
 * order and at what moment. The fixture turns a type and a few JSON members into an announcement,
 * and its other methods watch the text under Kudo Area until the wanted words come or go. Some
 * tests send feeds through MetaFeedUtils or amend the server's settings instead, and triggers or
 * the player's state then confirm the outcome. Start comes before the first announcement in each
 * test.
 */
#include "app/popup/MetaPopupUtils.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "club/ClubTour.h"
#include "events/Trigger.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "social/Social.h"
#include "state/StateValue.h"
#include "state/rules/MetaFeedUtils.h"
#include "wire/enums/Event.h"

namespace Korvane {

using namespace ClientModels;

namespace {

struct KudosTour : ClubTour {
    // data holds the members of a JSON object without the outer braces, because the format adds
    // them: CLUB_INVITE with "clubName": "Foxes" becomes {"__event__": "CLUB_INVITE", "data":
    // {"clubName": "Foxes"}}, and the default gives an empty object.
    void Announce(std::string_view type, std::string_view data = "") {
        const Json news = Json::Parse(fmt::format(R"({{"__event__": "{}", "data": {{{}}}}})", type, data));
        Prepare([&](Local::Call& call) {
            const auto poll = Local::FromJson<PollV1>(news);
            Local::Announce(call, poll.__event__, poll.data);
        });
    }
    std::string Toast() const { return Text("Kudo Area"); }
    void WaitForToast(std::string_view part) {
        WaitUntil(part, [&] { return Toast().find(part) != std::string::npos; });
    }
    void CloseToast() {
        Tap("Kudo Area/Button Close");
        // Waiting for the empty text keeps the next WaitForToast from matching words of the toast
        // just closed.
        WaitUntil("the toast's end", [&] { return Toast().empty(); });
    }
    void ExpectSilence() {
        for (int second = 0; second < 3; ++second) {
            Run(1);
            EXPECT_EQ(Toast(), "");
        }
    }
    // Writes just the symbol into the client's blackboard and leaves /me/clubId alone. That is
    // enough for club news: CLUB_ARENA_END has a toast in the first test, which calls this, and
    // none in the second, which doesn't.
    static void GiveClub() {
        BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "clubInfo")
            ->SetValue("symbol", std::string("Club Symbol 02"));
    }
};

}

TEST_F(KudosTour, EveryKindHasItsToast) {
    struct Case {
        const char *type, *data, *shown;
    };
    // shown is only a part of the toast. The overlong name in SOCIAL_CREDIT is cut to an ellipsis,
    // and a likeCount of 10 reads as "7 others". CLUB_REQUEST_ACCEPTED comes last and sets the
    // club id that is checked after the loop.
    constexpr Case CASES[] = {
        {"JACKPOT_WIN", R"("name": "Ada", "gameId": 2, "jackpotKudoType": "GRAND", "winCredit": 1500)",
         "GRAND JACKPOT\nAda"},
        {"META_JACKPOT_WIN", R"("type": "DAILY_MEGA_WHEEL")", "mega wheel"},
        {"META_JACKPOT_WIN", R"("type": "GEM_JACKPOT")", "gold tower"},
        {"TOURNAMENT_TOP_RANKER", R"("userId": "player", "profile": {"userId": "player"})", "You have won"},
        {"SOCIAL_CREDIT",
         R"("name": "<size=99>Wwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwww 🦊", "earnCredit": 7000)",
         "w… has sent <style=coin>7,000"},
        {"FIRST_GLOBAL_CHAT", "", "said hello"},
        {"HIDDEN_UNIVERSE_FINDER_GIFT", R"("name": "Emi")", "Emi has sent you a finder"},
        {"CLUB_DEAL", R"("earnCredit": 8000, "clubSymbol": "Club Symbol 03", "clubLeagueTier": 2)", "8,000"},
        {"CLUB_SHARE", R"("name": "Dev", "eventType": "LUCKY_FIVE")", "Dev has shared"},
        {"CLUB_INVITE", R"("clubName": "Foxes")", "Foxes"},
        {"CLUB_REQUEST", "", "asks to join"},
        {"CLUB_COLEADER_CHANGE", "", "no longer"},
        {"CLUB_ARENA_RANKING_UP", "", "climbed"},
        {"CLUB_ARENA_ONE_DAY_LEFT", "", "One day"},
        {"CLUB_ARENA_END", "", "closed"},
        {"BOSS_RAIDERS_ROUND_COMPLETE", "", "beaten"},
        {"BOSS_RAIDERS_END", "", "raid is over"},
        {"POKER_MASTERS_POINT_MULTIPLY_PHASE", "", "match's last hour: points count x2"},
        {"POKER_MASTERS_POINT_MULTIPLY_PHASE_NEAR_END", "", "Poker's last hour"},
        {"POKER_MASTERS_END", "", "masters are over"},
        {"KUDO_RECEIVE", R"("kudoLikeType": "CLUB_DEAL")", "thanks you"},
        {"PROGRAMMED_KUDO", R"("winType": "MEGA", "likeCount": 10, "profileUrlList": ["", "", "", ""])",
         "7 others like your mega"},
        {"CLUB_REQUEST_ACCEPTED", R"("clubId": 12)", "taken you in"},
    };
    Start();
    GiveClub();
    for (int count = 0; const auto& [type, data, shown] : CASES) {
        Announce(type, data);
        WaitForToast(shown);
        // count is raised before the second comparison reads it, so count == 5 picks index 4, the
        // overlong name. Together with the multiples of seven, Stop runs for indices 0, 4, 7, 14
        // and 21.
        if (count++ % 7 == 0 || count == 5) Stop(type);
        CloseToast();
    }
    EXPECT_EQ(Get("/me/clubId"), 12);
}

TEST_F(KudosTour, ToastsTakeTurnsAndLikesGather) {
    Start();
    Prepare([](Local::Call& call) { call.player.Number("kudos/count") = 2; });  // so many pieces of news were told
    const int64_t points = Me().accRp;
    Announce("JACKPOT_WIN", R"("userId": "resident-ada", "name": "Ada", "kudoId": 1)");
    // The likes have different user ids, "0" to "2", and are announced before Emi's jackpot, yet
    // hers is shown first and the likes then share one toast, "Three players". The later three
    // without an id become "3 others".
    for (int like = 0; like < 3; ++like) Announce("KUDO_RECEIVE", fmt::format(R"("userId": "{}")", like));
    Announce("JACKPOT_WIN", R"("userId": "resident-emi", "name": "Emi", "kudoId": 2)");
    WaitForToast("Ada");
    Tap("Kudo Area/Button Accept");
    WaitForToast("Sent!");
    WaitForToast("Emi");
    EXPECT_EQ(Me().accRp, points + 1);
    EXPECT_EQ(Toast().find("like your"), std::string::npos);
    WaitForToast("Three players");
    for (int like = 0; like < 3; ++like) Announce("KUDO_RECEIVE");
    WaitForToast("3 others");
    WaitUntil("its end", [&] { return Toast().empty(); }, 5);

    Announce("CLUB_ARENA_END");  // he has no club
    ExpectSilence();
    KudoEventManager::Instance()->InactiveTargetKudo(PollType::CLUB_REQUEST);
    Announce("CLUB_REQUEST");
    ExpectSilence();
    // The flag isn't set back in this test, and the maintenance warning below is expected in spite
    // of it.
    MainBlackboard::Get()->SetValue("isKudoActive", false);
    Announce("CLUB_INVITE");
    ExpectSilence();
    int64_t now = 0;
    Prepare([&](const Local::Call& call) { now = call.now; });
    // Maintenance is set 6 minutes ahead by the server's clock and the warning comes at 5, so
    // about a minute has to pass first; hence the long limit of the wait.
    Amend("login", fmt::format(R"({{"maintenance": {}}})", now + 6 * Local::MINUTE));
    WaitUntil("the warning", [&] { return Toast().find("in 5 minutes") != std::string::npos; }, 120);
    Stop("maintenance");
    // The warning is still open here, so the silence that follows shows that SystemReset takes it
    // away.
    EventSender::SendGlobalEvent("OnSystemEvent", {"SystemReset"});
    ExpectSilence();
}

TEST_F(KudosTour, NewsCanBeReadOverAPopupAndGossipComesAfterIt) {
    Start();
    Enter("golden");
    GiveClub();
    MetaPopupUtils::OpenPopup("Popup Club FAQ Scene", nullptr);
    // A like has to wait while a popup is open: this one stays hidden behind the club news, the
    // invitation and the maintenance warning, and comes out after Back.
    Announce("KUDO_RECEIVE");
    Run(5);
    EXPECT_EQ(Toast(), "");
    Announce("CLUB_REQUEST_ACCEPTED", R"("clubId": 12)");
    Announce("FRIEND_INVITE", R"("name": "Emi", "gameId": 2, "roomId": "room-2")");
    WaitUntil("the new club", [&] { return Get("/me/clubId") == 12; });
    WaitForToast("taken you in");
    Stop("over a popup");
    CloseToast();
    WaitForToast("Emi invites");
    CloseToast();
    MetaFeedUtils::SendMaintenanceFeed("5 minutes");
    WaitForToast("in 5 minutes");
    Run(0.5);
    Stop("maintenance");
    CloseToast();
    ExpectSilence();
    Back();
    WaitForToast("likes your");
}

TEST_F(KudosTour, TheArenaHearsWhatThePlayerChooses) {
    Start();
    SceneObject* const listener = Find("Main Canvas/Lobby");
    EventTrigger revenge(listener, "OnClubArenaTargetRevenge"), opponent(listener, "OnClubArenaTargetOpponent"),
        closed(listener, "OnClubArenaKudoRewardClose");
    for (const char* const message : {"First", "Second"}) MetaFeedUtils::SendClubArenaRevenge(message);
    WaitForToast("First");
    Tap("Kudo Area/Button Accept");
    WaitForToast("Second");
    EXPECT_TRUE(revenge.IsTrigger() && !opponent.IsTrigger());
    // Nobody answers the second toast, and the opponent event has to fire without a tap.
    WaitUntil("the other opponent", [&] { return opponent.IsTrigger(); });

    Blackboard* const arena = BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "metaGameEnterInfo");
    arena->SetValue("type", EventInfoType::CLUB_ARENA);
    // A numerator of 300 is read over 100, which gives "BET x3" and turns one shield into three.
    arena->SetValue("currentBetMultiplyNumerator", int64_t{300});
    BlackboardUtils::GetOrCreateBlackboard(arena, "result")->SetValue("type", ClubArenaSpinResultType::SHIELD);
    MetaFeedUtils::SendClubArenaReward();
    // The feed just sent must have kept its own values: its toast still has to tell of shields
    // although type becomes STEAL here. In the same way the second has to show 70 although
    // addedPoint is 0 again before its toast is awaited.
    arena->GetValue<Ref<Blackboard>>("result")->SetValue("type", ClubArenaSpinResultType::STEAL);  // by the next spin
    arena->SetValue("addedPoint", int64_t{70});
    MetaFeedUtils::SendClubArenaReward();
    arena->SetValue("addedPoint", int64_t{0});
    WaitForToast("Shields: +1");
    WaitForToast("BET x3\nShields: +3");
    WaitUntil("its end", [&] { return closed.IsTrigger(); });
    WaitForToast("70");
}

TEST_F(KudosTour, TheResidentsBringNewsOfTheirClubs) {
    Amend("kudos", R"({"script": null})");
    // CLUB_REQUEST is second in the script but is awaited last, after the promotion to co-leader.
    Amend("kudos", R"({"minutesBetween": 0, "promotedAfterDays": 0, "script": [
        {"__event__": "CLUB_INVITE", "data": {}}, {"__event__": "CLUB_REQUEST", "data": {}},
        {"__event__": "CLUB_DEAL", "data": {"earnCredit": 9000}},
        {"__event__": "CLUB_COLEADER_CHANGE", "data": {"promote": true}}]})");
    Start();
    Enter("golden");
    WaitForToast("Emi invites you to the club <b>Night Owls");
    BeMember();
    WaitForToast("has sent the club <style=coin>9,000");
    Stop("deal");
    WaitForToast("now a co-leader");
    WaitForToast("asks to join");  // which a mere member doesn't hear

    Amend("kudos", R"({"script": null, "cheeredBets": 0})");
    Spin();
    WaitForToast("8 others like your epic win");
    Stop("cheered");
}

TEST_F(KudosTour, AnInvitationLeadsToTheFriendsMachine) {
    Prepare([](Local::Call& call) { Local::SetLevel(call, 4); });
    Amend("machines/gorilla", R"({"game": {"minLevel": 50}})");
    Amend("machines/dragon", R"({"game": {"minLevel": 1}})");
    Start();
    Announce("FRIEND_INVITE", R"("name": "Too high", "gameId": 3)");
    Announce("FRIEND_INVITE", R"("name": "Ada", "gameId": 1, "roomId": "room-1")");
    WaitForText("Ada invites you to <b>Golden Reels");
    Stop("in the lobby");
    Tap("Button Join");
    WaitFor("Main Canvas/In Game");
    WaitUntilGone("Game Loading");

    Announce("FRIEND_INVITE", R"("name": "Here", "gameId": 1, "roomId": "room-1")");
    Announce("FRIEND_INVITE", R"("name": "Emi", "gameId": 2, "roomId": "room-2")");
    // Waits for any toast rather than for Emi's, so that one from "Here", who invites him to the
    // room he is already in, would be caught by the check that follows.
    WaitUntil("a toast", [&] { return !Toast().empty(); });
    EXPECT_TRUE(Toast().find("Emi invites") != std::string::npos);
    Stop("at a machine");
    Tap("Kudo Area/Button Accept");
    WaitUntil("her room", [&] { return BlackboardQueryUtils::StateValue<std::string>{"./room/roomId"}() == "room-2"; });
    WaitUntilGone("Game Loading");
    WaitUntil("what the residents do", [&] { return Toast().find("MAJOR JACKPOT") != std::string::npos; }, 130);
}

}
