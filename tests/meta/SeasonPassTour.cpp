/*
 * Plays the season pass in the client against a local server. Amend changes the server's data,
 * Prepare runs code on the server, and the taps and waits then follow what the client shows.
 * Claims, the purchase and the restart are checked by comparing the client's balances with the
 * player's account, and two of the tours let the season end under an open popup.
 */
#include "engine/ui/control/Slider.h"
#include "local/features/Events.h"
#include "net/KorvaneClientAPI.h"
#include "state/inbox/Inbox.h"
#include "tours/Tour.h"
#include "wire/enums/Event.h"

namespace Korvane {

using ClientModels::EventInfoType;

// A pass whose three levels take few points.
class SeasonPassTour : public Tour {
protected:
    void SetUp() override {
        // Points and rewards are set to null before they are written, so nothing of their former
        // contents mingles with these. A level takes 10 points, the free points bring 15, and each
        // pair of rewards holds the free one first and that of the pass second.
        Amend("season_pass", R"({"common": {"points": null, "rewards": null},
            "events": [{"hours": 24, "info": {"id": 301, "type": "SEASON_PASS", "constraints": {}}}]})");
        Amend("season_pass",
              R"({"common": {"points": {"first": 10, "more": 0}, "freePoints": {"points": 15}, "rewards": [
            [{"coins": 20000}, {"coins": 200000}], [{"gems": 6}, {"gems": 29}],
            [{"DAILY_BONUS_WHEEL_SPIN": {"spinCount": 1}}, {"GAME_SPIN": {"gameId": 1, "spinCount": 10, "bet": 1000}}]]}})");
    }
    // On the server, in the season of a pass.
    void Reach(int level, EventInfoType season = EventInfoType::SEASON_PASS) {
        // The event's id goes with the level, as the level belongs to one season. The pass that is
        // always on keeps its state under its own path.
        Prepare([=](Local::Call& call) {
            const std::string pass = season == EventInfoType::SEASON_PASS ? "seasonPass/common/" : "seasonPass/always/";
            call.player.Number(pass + "event") = Local::FindEvent(call, season)->id;
            call.player.Number(pass + "level") = level;
        });
    }
    // The server tells of the next one with its next answer.
    void EndSeason(int64_t days) {
        Skip(days * Local::DAY);
        Run(1);
        KorvaneClientAPI::Ping({});
        Run(2);
    }
    void ExpectSameBalances() {
        EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
        EXPECT_EQ(Get<int64_t>("/me/gem"), Me().gem);
    }
};

TEST_F(SeasonPassTour, PointsBringRewardsForEverybodyAndForThePass) {
    Start();
    Stop("lobby");
    Enter("golden");
    WaitFor("Meta Icon Group/In Game Button Scene");
    NextRound(R"({"wins": false})");
    Spin();
    Stop("earned");
    // One spin has brought 5 of the first level's 10 points: 5 are missing, the gauge stands at
    // half, and the page below says 50%.
    EXPECT_EQ(Get<int64_t>("/metaGameEnterInfo/requiredPoint"), 5);
    WaitUntil("the points in the button",
              [this] { return WaitFor("In Game Button Scene/Anchor/Gauge").Get<Slider>()->GetValue() == 0.5f; });
    Tap("Bet/Button Plus");
    WaitForText("Epic Win");
    Stop("worth of a bet");
    Tap("Bet/Button Minus");
    Tap("Meta Icon Group/In Game Button Scene");
    WaitForText("50%");
    WaitForText("with the pass for");
    Stop("page");

    Tap("Step/Free Pass Rewards");
    WaitForText("YOUR REWARDS");
    Stop("claimed");
    ExpectSameBalances();
    Tap("Popup Vivo Dizu Reward/Button Collect");

    // 5 and 15 points make 20, two levels of 10, so this goes from level 1 straight to 3.
    Tap("Button Free Point");
    Run(0.6);
    Stop("points");
    WaitForText("LEVEL 3!");
    Stop("level");
    Tap("Popup Vivo Dizu Reward/Button Collect");

    Tap("Season Pass/Button Buy");
    Tap("Button Yes");
    WaitForText("All of its rewards are yours");
    Stop("bought");
    Tap("Popup Vivo Dizu Unlock/Button Collect");
    Tap("Season Pass/Button Collect");
    WaitForText("YOUR REWARDS");
    Stop("all");
    ExpectSameBalances();
    Tap("Popup Vivo Dizu Reward/Button Collect");

    // The gems at hand don't cover a restart, not even with the 6 and 29 just collected, so the
    // shop comes first and the question after it.
    Tap("Season Pass/Button Restart");
    Stop("gems");
    Tap("Popup Vivo Dizu Gem Shop/Button Buy");
    Tap("Button Yes");
    Tap("Button Collect");
    WaitForText("Begin the whole pass anew");
    Tap("Button Yes");
    WaitForText("You are back at the first level");
    Stop("restarted");
    Tap("Popup Vivo Dizu Unlock/Button Collect");
    WaitForText("LEVEL 1");
    Stop("anew");
    ExpectSameBalances();
}

TEST_F(SeasonPassTour, WhatIsLeftGoesToTheInboxAndTheEndIsTold) {
    // Enough for a restart, so the shop doesn't come in between.
    Prepare([](Local::Call& call) { call.player.me.gem = 500; });
    Reach(3);
    Start();
    Tap("Event Button/Lobby Button Scene");
    Tap("Season Pass/Button Collect");
    Stop("only with the pass");
    Tap("Button No");
    Tap("Season Pass/Button Restart");
    Stop("lost");
    // Counted beforehand, as the inbox may hold other letters. Three are added, one for each level
    // reached: a level has two rewards, but the pass wasn't bought.
    const size_t letters = BlackboardQueryUtils::InboxList().size();
    Tap("Button Give Up");
    WaitForText("in your inbox");
    WaitUntil("them in the inbox", [&] { return BlackboardQueryUtils::InboxList().size() == letters + 3; });
    Stop("left");
    Tap("Button Yes");
    Tap("Popup Vivo Dizu Unlock/Button Collect");
    WaitForText("LEVEL 1");
    ExpectSameBalances();

    // Another device has claimed it.
    Prepare([](Local::Call& call) { call.player.Number("seasonPass/common/freeClaims") = -1; });
    // The client still offers the reward, for only the server knows of the claim; the refusal has
    // to take the button away.
    Tap("Step/Free Pass Rewards");
    Stop("refused");
    EXPECT_FALSE(CanTap("Step/Free Pass Rewards"));
    // With the old season at level 3, the level 1 awaited further down can come only from the next
    // season.
    Prepare([](Local::Call& call) { call.player.Number("seasonPass/common/level") = 3; });
    Skip(Local::DAY);
    WaitForText("This season is over");
    Tap("Coming Soon/Button Play");  // the next one begins at once
    WaitUntilGone("Season Pass");
    WaitUntil("the next season in the lobby",
              [this] { return Find("Event Button/Lobby Button Scene") && Get<int>("/metaGameEnterInfo/level") == 1; });
    Stop("next season");
}

TEST_F(SeasonPassTour, NothingIsPressedBetweenAClaimAndItsRewards) {
    Reach(3);
    Start();
    Tap("Event Button/Lobby Button Scene");
    // The wait of 0.1 seconds falls between the tap and the rewards, when the buttons have to be
    // dead and Back must not get in the way. The second round shows that they work again
    // afterwards and that one tap claims one level.
    for (const char* const rewards : {"20K", "6"}) {
        Tap("Step/Free Pass Rewards");
        Run(0.1);
        for (const char* const button : {"Button Close", "Button Restart", "Step/Free Pass Rewards"})
            EXPECT_FALSE(CanTap(std::string("Season Pass/") + button));
        Back();
        WaitFor("Popup Vivo Dizu Reward");
        EXPECT_EQ(Text("Popup Vivo Dizu Reward/Scroll Rect"), rewards);
        ExpectSameBalances();
        Tap("Popup Vivo Dizu Reward/Button Collect");
        WaitUntilGone("Popup Vivo Dizu Reward");
    }
}

TEST_F(SeasonPassTour, TheSeasonMayEndWhileItsGemsAreOffered) {
    // Without gems, Restart opens the shop. The season of 24 hours then ends beneath it, and Buy
    // has to close the shop.
    Prepare([](Local::Call& call) { call.player.me.gem = 0; });
    Reach(3);
    Start();
    Tap("Event Button/Lobby Button Scene");
    Tap("Season Pass/Button Restart");
    WaitFor("Popup Vivo Dizu Gem Shop");
    EndSeason(1);
    Tap("Popup Vivo Dizu Gem Shop/Button Buy");
    WaitUntilGone("Popup Vivo Dizu Gem Shop");
}

TEST_F(SeasonPassTour, WhatASeasonOfferedCostsNothingOnceItIsOver) {
    // The flag comes with the answer to the login, so it has to be set before Start.
    Amend("season_pass", R"({"answers": {"LoginResponse": {"values": {"misc": {"ENABLE_SEASON_PASS_V2": true}}}}})");
    Reach(5, EventInfoType::SEASON_PASS_V2);
    Start();
    Tap("Vivo Dizu Always Event Button");
    Tap("Step/Free Pass Rewards");
    WaitForText("With the pass you would have these too");
    // The offer stays open over the end of the season, and Unlock has to say that nothing was
    // charged.
    EndSeason(28);
    Tap("Popup Vivo Dizu Reward/Button Unlock");
    WaitForText("You have paid nothing");
}

TEST_F(SeasonPassTour, ThePassThatIsAlwaysOnIsAmongTheChallenges) {
    Amend("season_pass", R"({"answers": {"LoginResponse": {"values": {"misc": {"ENABLE_SEASON_PASS_V2": true}}}}})");
    Reach(5, EventInfoType::SEASON_PASS_V2);
    Start();
    Stop("lobby");
    Tap("Vivo Dizu Always Event Button");
    WaitForText("LEVEL 5");
    Stop("track");
    Tap("Step/Free Pass Rewards");
    WaitForText("With the pass you would have these too");
    Run(1);
    Stop("offer");
    ExpectSameBalances();
    Tap("Popup Vivo Dizu Reward/Button Collect");
    Tap("Button Free Point");
    WaitForText("Points in");
    Back();
    // Four hours bring back the free points taken above.
    Skip(4 * Local::HOUR);
    Tap("Vivo Dizu Always Event Button");
    WaitForText("FREE POINTS");
    Stop("free points again");
    Back();
    Enter("golden");
    Spin();
    WaitUntil("the points", [this] { return Get<int64_t>("/seasonPassEnterInfoV2/point") == 55; });
    Stop("earned");
}

}
