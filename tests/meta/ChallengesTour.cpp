/*
 * Plays the challenges: missions are done in a machine, by a video or from the popup, then
 * claimed, begun again or ended by the clock. The tests set up missions and events on the local
 * server, often while the game is running, and check that the client keeps up. Several of them
 * change the server just after the client has read it, because a late or refused answer is the
 * case in question. Skip moves the clock on by milliseconds, and NativeSide::Answer plays the part
 * of the device when a video ends.
 */
#include "app/popup/MetaPopupUtils.h"
#include "club/ClubTour.h"
#include "device/Phone.h"
#include "local/features/Events.h"
#include "local/features/News.h"
#include "state/PassiveEventManager.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Session.h"

namespace Korvane {

using ClientModels::ChallengeInfoV1, ClientModels::ChallengeMissionType, ClientModels::EventInfoType;

class ChallengesTour : public ClubTour {
protected:
    // The missions of a challenge that runs, all of them to spin so often.
    void AskForSpins(const std::string& challenge, std::vector<int64_t> counts) {
        // Replaces the missions of a challenge that the server already keeps, so it comes after
        // Start. An empty list leaves the challenge without missions.
        Prepare([&](Local::Call& call) {
            auto& missions = call.player.Kept<ChallengeInfoV1>("challenges/" + challenge).missionList;
            missions = {};
            for (const int64_t count : counts)
                missions.push_back({.missionType = ChallengeMissionType::SPIN_ANY, .completeCount = count});
        });
    }
    // Makes the server believe that the daily challenge was won, with the three missions it asks
    // for. The reward popup then appears when the challenges are opened.
    void FinishDaily() {
        Prepare([](Local::Call& call) {
            auto& daily = call.player.Kept<ChallengeInfoV1>("challenges/DAILY");
            daily.done = true;
            daily.challengeProgress = 3;
        });
    }
    void ExpectServersBalance() { EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit); }
};

TEST_F(ChallengesTour, AMissionThatIsDoneFromThePopupIsDoneThere) {
    Start();
    Prepare([](Local::Call& call) {
        // The list counts from 0 and the popup from 1, so this is the popup's Mission 1.
        call.player.Kept<ChallengeInfoV1>("challenges/DAILY").missionList[0] = {
            .missionType = ChallengeMissionType::CONNECT_EMAIL, .completeCount = 1};
    });
    Tap("Button Lobby Challenge");
    Tap("Mission 1/Button Play");
    Tap("Button Email Join");
    // Two popups follow each other with the same parts, a frame to type in and a button to submit,
    // first for the address and then for the code.
    for (const auto& [popup, words] : {std::pair("Email Join", "guest@example.org"), {"Email Join Code", "bye42"}}) {
        Tap(fmt::format("{}/Frame", popup));
        Type(words);
        Tap(fmt::format("{}/Button Submit", popup));
    }
    WaitForText("Your account is linked");
    Tap("Button Yes");
    // The popup was open all the time, so the gauge has to change by itself when the account is
    // linked.
    WaitUntil("the end of the mission", [&] { return Text("Mission 1/Gauge").find("1 / 1") != std::string::npos; });
    EXPECT_FALSE(CanTap("Mission 1/Button Play"));
}

TEST_F(ChallengesTour, MissionsAreDoneInPlayAndClaimedInThePopup) {
    BeMember();
    Amend("clubs", R"({
        "events": [{"hours": 24, "info": {"id": 403, "type": "CLUB_EVENT_CHALLENGE", "constraints": {}}}],
        "challenge": {"residentsPlayAlong": 1, "event": {"missionList": [
            {"missionId": "one", "missionType": "SPIN_ANY", "info": {}, "completeCount": 2,
             "reward": {"type": "CREDIT", "value": {"credit": 777}}}]}}})");
    Start();
    // Any three missions complete the daily challenge. The first spin does the mission of one, the
    // second does both missions of two, which makes three, and the mission of nine stays open.
    AskForSpins("DAILY", {1, 2, 2, 9});
    Stop("lobby");
    Tap("Button Lobby Challenge");
    Tap("Tab Daily");
    WaitForText("Spin the reels");
    Stop("daily");
    Tap("Mission 1/Button Play");
    WaitFor("Main Canvas/In Game");
    WaitUntilGone("Game Loading");
    Stop("machine");
    Tap("Button Spin");
    WaitForText("<sprite name=Coin> 777");
    Stop("banner");
    // Covers the machine with a popup before the club's news arrives. The news has to wait behind
    // it, not be shown or dropped.
    MetaPopupUtils::OpenPopup("Popup Club FAQ Scene", nullptr);
    Prepare([](Local::Call& call) {
        using namespace ClientModels;
        // Speaks for the club: the server announces that its event challenge stands at 1 of 1,
        // though no member has played for it here.
        Announce(call, PollType::CLUB_CHALLENGE_MISSION_COMPLETE,
                 PollDataClubChallengeMissionComplete{.mission = ClubChallengeMission(),
                                                      .challenge = ClubChallengeInfoSimple{
                                                          .maxChallengeProgress = 1,
                                                          .challengeProgress = 1,
                                                          .type = ClubChallengeType::EVENT,
                                                      }});
    });
    // Long enough for the news to have arrived and shown itself if the popup didn't hold it back.
    Run(10);
    EXPECT_FALSE(Find("In Game Challenge Club Complete")) << "nobody would see it behind a popup";
    Back();
    WaitFor("In Game Challenge Club Complete");
    Stop("club's event is done");
    // The second spin, which brings the daily challenge to its three missions.
    Spin();
    WaitFor("In Game Challenge Complete");
    EXPECT_EQ(Get<BlackboardList>("/challengeEventList").size(), 1u) << "the spin's last mission has completed it";
    Stop("complete");
    Tap("In Game Challenge Complete/Button Claim");
    WaitFor("Popup Reward Challenge");
    Stop("reward");
    // The balance must agree while the reward is still on the screen, not just after it is
    // collected.
    ExpectServersBalance();
    Tap("Button Collect");
    Tap("Card Pack/Result/Button Collect");
    WaitUntilGone("Popup Reward Challenge");
    WaitForText("777");
    Stop("club's event");
    Tap("Tab Club");
    WaitForText("Finish all stages today");
    Stop("club");
    Tap("Tab Daily");
    WaitForText("The next one begins in");
    Stop("claimed");
    Back();
    Spin();
    ExpectServersBalance();
}

TEST_F(ChallengesTour, TheNewsOfAMissionMayLastLongerThanItsDay) {
    Start();
    Enter("golden");
    AskForSpins("DAILY", {1, 9, 9});
    Spin();
    WaitFor("In Game Challenge Layer");
    // The challenge that the news belongs to ends while the news is still shown. Fading out and
    // leaving the machine must both work without it.
    Skip(Local::DAY);
    Run(2.9);  // it fades
    Leave();
    WaitFor("Button Lobby Challenge");
}

TEST_F(ChallengesTour, AMissionAndANewLevelAreToldOneAfterTheOther) {
    Start();
    AskForSpins("DAILY", {1, 9, 9});
    // One point is enough for the next level, so the same spin finishes a mission and raises the
    // level.
    Prepare([](Local::Call& call) { call.player.me.requiredExp = 1; });
    Enter("golden");
    Tap("Button Spin");
    int missions = 0, levels = 0;
    // Counts the frames in which each of the two is seen. A single frame with both ends the test
    // at once.
    for (int frame = 0; frame < 450; ++frame) {
        Frame();
        const bool isMission = Find("In Game Challenge Layer"), isLevel = Find("Popup Level Up");
        ASSERT_FALSE(isMission && isLevel);
        missions += isMission;
        levels += isLevel;
    }
    // The smaller count has to pass 80, so neither of the two can be cut short for the sake of the
    // other.
    EXPECT_GT(std::min(missions, levels), 80) << "each long enough to be read";
}

TEST_F(ChallengesTour, AVideoThatWasSeenCountsForItsMission) {
    Amend("video", R"({"answers": {"LoginResponse": {"videoAdsPlacementNames": {"challenge": "challenge"},
                                                     "values": {"misc": {"VIDEO_ADS_ENABLED": true}}}}})");
    Start();
    Phone phone;
    phone.results["IsVideoAdsAvailable"] = true;
    Prepare([](Local::Call& call) {
        auto& missions = call.player.Kept<ChallengeInfoV1>("challenges/DAILY").missionList;
        missions = {};
        // Two videos are asked for, so that a single one shows as progress and doesn't end the
        // mission.
        missions.push_back({.missionType = ChallengeMissionType::WATCH_VIDEO_ADS, .completeCount = 2});
    });
    Tap("Button Lobby Challenge");
    Tap("Tab Daily");
    Tap("Mission 1/Button Play");
    Run(1);
    EXPECT_NE(Text("Mission 1").find("0 / 2"), std::string::npos) << "it isn't over yet";
    // The phone shows no real video, so the test itself reports the end. The mission may count
    // from here on and not from the tap on Play.
    NativeSide::Answer("Device", "OnVideoAdsEnd", "");
    WaitForText("1 / 2");
}

TEST_F(ChallengesTour, AVideoLetsAChallengeBeginAgain) {
    Amend("video", R"({"answers": {"LoginResponse": {"videoAdsPlacementNames": {"challengeRestart": "restart"},
                                                     "values": {"misc": {"VIDEO_ADS_ENABLED": true}}}}})");
    Amend("promotions", R"({"rotas": null})");
    // The turns change each hour: one hour with the event, the next with nothing.
    Amend("promotions", R"({"isOn": true, "rotas": [{"hours": 1, "turns": [
        {"id": 402, "type": "CHALLENGE_RESTART", "constraints": {"restartType": 1, "countInfo": {"daily": 2}}}, null]}]})");
    Start();
    Phone phone;
    phone.results["IsVideoAdsAvailable"] = true;
    FinishDaily();
    Tap("Button Lobby Challenge");
    Tap("Popup Reward Challenge/Button Collect");
    Tap("Card Pack/Result/Button Collect");
    Tap("Tab Daily");
    WaitForText("2 of 2 left");
    int64_t left = 0;
    // The milliseconds to the next full hour, when the turn changes. At twenty past, for example,
    // 40 minutes are left.
    Prepare([&](Local::Call& call) { left = Local::HOUR - call.now % Local::HOUR; });
    // Stops ten seconds before the hour, so the restart is still on offer when the button is
    // touched. The 20 seconds after that lead ten seconds past it.
    Skip(left - 10'000);
    Tap("Button Challenge Reset");
    Skip(20'000);  // the event ends meanwhile
    Run(2);
    NativeSide::Answer("Device", "OnVideoAdsEnd", "");
    // The video began in time, so the challenge begins again although the event is over when the
    // video ends.
    WaitForText("Complete any 3 missions");
}

TEST_F(ChallengesTour, RefusedAndEmptyAnswersLeaveThePlayerWhereHeIs) {
    // Three events at once: a challenge of its own, a doubled reward (200 gives "x2") and a
    // restart that costs ten gems, twice at most.
    Amend("challenges", R"({"events": [
        {"hours": 24, "info": {"id": 401, "type": "PERSONAL_EVENT_CHALLENGE", "constraints": {}}},
        {"hours": 24, "info": {"id": 404, "type": "CHALLENGE_CLAIM_MULTIPLY", "constraints": {"multiplierNumerator": 200}}},
        {"hours": 24, "info": {"id": 402, "type": "CHALLENGE_RESTART", "constraints": {
            "restartType": 2, "countInfo": {"daily": 2}, "costInfo": {"daily": 10}}}}]})");
    Start();
    AskForSpins("EXPERT", {});
    // One challenge without any mission and one with a mission that needs no spins: both tabs
    // still have to open.
    AskForSpins("MASTER", {0, 5});
    FinishDaily();
    Tap("Button Lobby Challenge");
    WaitForText("Bronze card pack x2!");
    Tap("Button Collect");
    // The doubled reward is two packs, so Next opens the second before it can be collected.
    Tap("Card Pack/Result/Button Next");
    Tap("Card Pack/Result/Button Collect");
    WaitForText("Complete all missions");
    Stop("event");
    Tap("Tab Expert");
    Stop("empty");
    Tap("Tab Master");
    WaitForText("0 / 5");

    Tap("Tab Daily");
    WaitForText("2 of 2 left");
    Stop("restart");
    const int64_t gems = Me().gem;
    // Sets what the player has left, on the server alone. The client goes on showing its old
    // number.
    const auto spend = [this](int64_t left) { Prepare([left](Local::Call& call) { call.player.me.gem = left; }); };
    // Five gems don't pay for a restart of ten, but the client doesn't know that and asks. The
    // server has to refuse.
    spend(5);
    Tap("Button Challenge Reset");
    WaitForText("can't begin again now");
    Back();
    spend(gems);
    Tap("Button Challenge Reset");
    WaitForText("Complete any 3 missions");
    // The refused attempt must have cost nothing: after both attempts exactly ten gems are gone,
    // on either side.
    EXPECT_EQ(Get<int64_t>("/me/gem"), gems - 10);
    EXPECT_EQ(Me().gem, gems - 10);
    ExpectServersBalance();

    Tap("Tab Event Personal");
    WaitForText("Complete all missions");
    Skip(12 * 3'600'000);
    // The tab has to go by itself, although it is the one that is open.
    WaitUntilGone("Tab Event Personal");
}

TEST_F(ChallengesTour, AnEventThatBeginsMeanwhileBringsItsTab) {
    Start();
    Tap("Button Lobby Challenge");
    WaitForText("Complete any 3 missions");
    EXPECT_FALSE(Find("Tab Event Personal"));
    // The event begins on the server when the popup is already open, so its tab has to be added to
    // a popup that was built without it.
    Prepare([](Local::Call& call) {
        Local::StartEvent(call,
                          {.type = EventInfoType::PERSONAL_EVENT_CHALLENGE, .endTimestamp = call.now + Local::DAY});
    });
    Tap("Tab Event Personal");
    WaitForText("Complete all missions");
    Stop("event");
}

TEST_F(ChallengesTour, AnEventThatHasEndedIsAnnouncedNoMore) {
    Amend("challenges", R"({"events": [
        {"hours": 24, "info": {"id": 401, "type": "PERSONAL_EVENT_CHALLENGE", "constraints": {}}}]})");
    Start();
    Enter("golden");
    WaitForText("The event challenge is on!");
    Tap("Navigation Buy Button");
    WaitFor("Popup Manager/Shop");
    // The event ends while the shop covers the machine. When the shop closes, the announcement
    // must not return with what it said before.
    Skip(12 * 3'600'000);
    Back();
    WaitUntilGone("Popup Manager/Shop");
    EXPECT_EQ(Text().find("The event challenge is on!"), std::string::npos) << "it ends in \"Ended\"";
}

TEST_F(ChallengesTour, AnEventThatBeginsDuringAClaimHasItsMissions) {
    Start();
    FinishDaily();
    Tap("Button Lobby Challenge");
    WaitFor("Popup Reward Challenge");
    Prepare([](Local::Call& call) {
        Local::StartEvent(call,
                          {.type = EventInfoType::PERSONAL_EVENT_CHALLENGE, .endTimestamp = call.now + Local::DAY});
    });
    // The client has to know of the event before the claim goes on. Otherwise the claim could be
    // over first, and the test would miss the case it is for.
    WaitUntil("the event",
              [] { return bool(PassiveEventManager::GetActiveEventInfo(EventInfoType::PERSONAL_EVENT_CHALLENGE)); });
    Tap("Button Collect");
    Tap("Card Pack/Result/Button Collect");
    // The tab now shown is the event's, and its missions have to be there although the event came
    // in the middle of a claim.
    WaitForText("Complete all missions");
}

}
