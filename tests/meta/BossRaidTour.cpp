/*
 * Plays a club's raid on a boss, and the raid for one that comes as a letter, from the lobby to
 * the reward. The tests work from two sides: Amend and Prepare change what the local server knows,
 * while Tap, Hold and Back do what a player would. What a spin shall bring is wished for on the
 * server, so that has to happen before the spin button is touched. Afterwards the client's numbers
 * are compared with those of the server.
 */
#include <gmock/gmock.h>

#include "club/ClubTour.h"
#include "local/features/Rewards.h"
#include "state/rewards/Rewards.h"
#include "wire/messages/Reward.h"

namespace Korvane {

class BossRaidTour : public ClubTour {
protected:
    // Replaces the whole document, so nothing of an earlier wish is left over.
    void Wish(const char* wheel, std::string_view fields) {
        Prepare([&](Local::Call& call) { call.player.Document(wheel) = Json::Parse(fields); });
    }
    int64_t Number(const char* name) {
        // The number is copied out of the call, so it keeps its value when the server's changes
        // later. That is what lets a test compare before and after.
        int64_t number = 0;
        Prepare([&](Local::Call& call) { number = call.player.Number(name); });
        return number;
    }
};

TEST_F(BossRaidTour, TheClubBeatsItsBoss) {
    Amend("boss_raid",
          R"({"events": [{"hours": 24, "info": {"id": 304, "type": "BOSS_RAIDERS", "constraints": {"themeId": 1}}}]})");
    BeMember();
    Start();
    WaitFor("Event Button/Lobby Button Scene");
    ClientModels::MessageList<ClientModels::RewardResult> reward;
    // The grant happens on the server alone. Its result is kept outside the call, because the
    // client has to be given it by hand below.
    Prepare([&](Local::Call& call) {
        reward = Local::Grant(call, Json::Parse(R"({"BOSS_RAIDERS_ENERGY": {"energy": 500}})"));
    });
    BlackboardQueryUtils::ApplyRewardResult(reward);
    // 500 were granted and 550 are shown, so 50 were there before.
    EXPECT_THAT(Text("Event Button"), testing::HasSubstr("550"));
    Tap("Event Button/Lobby Button Scene");
    Tap("Popup Information/Button Close");
    Tap("Popup Boss Raiders Common/Button Purchase");  // the others have begun
    Run(1);
    Stop("raid");
    EXPECT_TRUE(Plays("Meta_DidaRuvevoz_BGM"));
    EXPECT_FALSE(Plays("BGM_Lobby") || Plays("BGM_Lobby_Ambience"));
    Wish("boss_raid/next", "[6, 0, 4, 1]");
    // Read before the first spin, because the victory further down has to raise it by exactly one.
    const int64_t round = Number("boss_raid/round");
    Tap("Boss Raid/Button Spin");
    // The two pictures belong to one spin, taken 3.8 and 4 seconds after the tap.
    Run(3.8);
    Stop("mega hit");
    Run(0.2);
    Stop("damage");
    // The bet button can be touched again when the spin is over. Before that the boss's health on
    // the client may still differ from the server's.
    WaitUntil("the end of the spin", [&] { return CanTap("Boss Raid/Button Bet"); });
    EXPECT_EQ(Get<int>("/metaGameEnterInfo/roundBossInfo/hp"), Number("boss_raid/hp"));
    Tap("Boss Raid/Button Spin");
    WaitFor("Raid Gem");
    Run(0.5);
    Stop("gems");
    WaitFor("Popup Boss Raiders Common");
    Run(1);
    Stop("victory");
    EXPECT_EQ(Number("boss_raid/round"), round + 1);
    Back();
    WaitUntil("the next boss", [&] { return CanTap("Boss Raid/Button Bet"); });
    Stop("next boss");
    Tap("Boss Raid/Button Spin");
    Tap("Popup Card Pick/Card 1");
    Tap("Popup Card Pick/Button Collect");
    WaitUntil("the end of the spin", [&] { return CanTap("Boss Raid/Button Bet"); });
    // The card's reward and the energy spent have to be the same on both sides once the spin is
    // over.
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    EXPECT_EQ(Get("/metaGameEnterInfo/energy"), Number("boss_raid/energy"));
    Tap("Best Members/Member 1");
    WaitFor("Profile Popup/Text Name");
    Back();
    Tap("Button Leaders");
    WaitFor("Popup Leaders");
    Stop("conquerors");
    Back();
    Tap("Button Ranking");
    WaitFor("Popup Club Ranking");
    Back();
    // The first Back closes the ranking, the second asks whether to leave the raid, which Button
    // Yes confirms.
    Back();
    Tap("Button Yes");
    WaitUntilGone("Boss Raid");
    Run(1);
    // The raid's music has to end with the raid, and both sounds of the lobby have to return.
    EXPECT_FALSE(Plays("Meta_DidaRuvevoz_BGM"));
    EXPECT_TRUE(Plays("BGM_Lobby") && Plays("BGM_Lobby_Ambience"));
    Tap("Button Club");
    Tap("Tab News Feed");
    WaitForText("The club has beaten a boss!");
    Stop("news");
    Tap("Button Chat");
    WaitForText("is defeated!");
    Stop("chat");
    Back();
    Tap("Tab Meta");
    WaitFor("Boss Raid/Button Spin");
}

TEST_F(BossRaidTour, ADealIsPlayedFromTheInbox) {
    // Empties the inbox of everything else, so that the deal's letter is the one to be found.
    Amend("inbox", R"({"mail": null, "banners": null, "ads": null})");
    Prepare([](Local::Call& call) {
        Local::Grant(call, Json::Parse(R"({"BOSS_RAIDERS_DEAL": {"themeId": 1, "dealCount": 1, "spinPerDeal": 4}})"));
    });
    Start();
    const int64_t before = Me().credit;
    // Used twice: a deal that was left after one of its four spins has to be open to the player
    // again from the same letter.
    const auto play = [&] {
        Tap("Button Lobby Inbox");
        TapInRow("Inbox Cell", "Boss raid for one", "Button Accept");
        WaitFor("Boss Raid Deal/Button Spin");
        Run(1);
    };
    play();
    Stop("deal");
    Wish("boss_deal/next", "[6, 2, 4, 0, 0, 0]");
    Tap("Boss Raid Deal/Button Spin");
    Run(8);
    // The server has paid for the first spin by now. The client's balance is compared only after
    // the deal is left.
    EXPECT_EQ(Me().credit, before + 10'000);
    Back();
    Tap("Button Yes");
    WaitUntilGone("Boss Raid Deal");
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    // Leaves the inbox, since play() begins at the lobby's button.
    Back();
    play();
    Stop("again");
    // No other tap comes before the result, so holding the button for a second has to be enough
    // for the three spins that are left.
    Hold("Boss Raid Deal/Button Spin", 1);
    WaitFor("Popup Boss Raiders Deal Result");
    Stop("result");
    Tap("Popup Boss Raiders Deal Result/Button Collect");
    WaitUntilGone("Boss Raid Deal");
    WaitUntil("the coins", [&] { return Get("/me/credit") == Me().credit; });
}

TEST_F(BossRaidTour, WhatIsAskedInADealGoesWithIt) {
    Amend("inbox", R"({"mail": null, "banners": null, "ads": null})");
    Prepare([](Local::Call& call) {
        // With a single spin, the deal ends while the question whether to leave it is still open.
        Local::Grant(call, Json::Parse(R"({"BOSS_RAIDERS_DEAL": {"themeId": 1, "dealCount": 1, "spinPerDeal": 1}})"));
    });
    Start();
    Tap("Button Lobby Inbox");
    TapInRow("Inbox Cell", "Boss raid for one", "Button Accept");
    Wish("boss_deal/next", "[0]");
    Tap("Boss Raid Deal/Button Spin");
    Back();
    WaitFor("Popup Common Yes No");
    Tap("Popup Boss Raiders Deal Result/Button Collect");
    WaitUntilGone("Boss Raid Deal");
    // The question belonged to the deal. Left behind, it would ask about something that is gone.
    EXPECT_FALSE(Find("Popup Common Yes No"));
}

TEST_F(BossRaidTour, TellsHowItHasEnded) {
    Amend("boss_raid",
          R"({"events": [{"hours": 6, "info": {"id": 304, "type": "BOSS_RAIDERS", "constraints": {"themeId": 1}}}]})");
    BeMember();
    Start();
    Tap("Button Club");
    WaitFor("Bottom Tab/Tab League");
    // Gives the player a share in the raid before it ends, so that there is a result to tell.
    Prepare([](Local::Call& call) { call.player.Number("boss_raid/score") = 900; });
    // The event lasts six hours, so after seven it is over, and the next start has to tell how it
    // went.
    Skip(7 * Local::HOUR);
    Start();
    WaitFor("Popup Boss Raiders End Notice/Rank Row");
    Stop("best clubs");
    Back();
    Tap("Button Club");
    WaitForText("damage");
    Stop("rank");
    Back();
    // A third start, after the notice has been seen: the club's news still has the story, but the
    // notice itself must not come back.
    Start();
    Tap("Button Club");
    Tap("Tab News Feed");
    WaitForText("The boss raid is over");
    EXPECT_FALSE(Find("Popup Boss Raiders End Notice")) << "once is enough";
}

}
