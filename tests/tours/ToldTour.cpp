/*
 * Sets a player up on the server just short of a new level, lets a spin take him over, and checks
 * that the popups for levels, tiers, gifts and prizes still appear after something has come
 * between. What comes between is a friend's invitation, a held interruption, midnight, or a walk
 * back to the lobby. The catalogue and the player are changed before the spin that is to bring the
 * news. Some tours end by comparing the coins and gems on the bar with the server's own figures.
 */
#include "app/popup/MetaInterruptionManager.h"
#include "app/requests/GameEntry.h"
#include "core/text/FormatUtility.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/Wallet.h"
#include "shop/ShopTour.h"
#include "state/PlayerRecord.h"
#include "state/Screens.h"
#include "state/rules/TierUtils.h"
#include "wire/enums/Inbox.h"

namespace Korvane {

namespace {

// What has been earned is told at the next moment that fits, and counts however its telling ends.
struct ToldTour : ShopTour {
    // ComeCloseTo(17) leaves the player at level 16 with one point of experience required, so that
    // a single spin is enough for level 17. The requirement is written after SetLevel, so it holds
    // whatever that call does to it.
    void ComeCloseTo(int level) {
        Prepare([&](Local::Call& call) {
            Local::SetLevel(call, level - 1);
            call.player.me.requiredExp = 1;
        });
    }
    // Which brings a tier and a gift too.
    void ComeCloseToMuch() {
        // Amended lists are joined to those in the catalogue, so null empties the gifts first.
        // Without that step the new gift of 5 gems would stand beside the older ones and the popup
        // could show another. Every 17 levels fits the level chosen below.
        Amend("mystery_gifts", R"({"everyLevels": 17, "gifts": null})");
        Amend("mystery_gifts", R"({"gifts": [{"gems": 5}]})");
        Prepare([](Local::Call& call) { Local::EarnPoints(call, 100); });
        ComeCloseTo(17);
    }
    // By the toast over whatever is open.
    void LeaveForFriend(int gameId) {
        const std::string room = fmt::format("room-{}", gameId);
        // Doubled braces are literal ones to fmt, and only the two single pairs are filled in. For
        // game 2 the data ends in "gameId": 2, "roomId": "room-2".
        const Json invitation = Json::Parse(
            fmt::format(R"({{"__event__": "FRIEND_INVITE", "data": {{"name": "Emi", "gameId": {}, "roomId": "{}"}}}})",
                        gameId, room));
        Prepare([&](Local::Call& call) {
            const auto poll = Local::FromJson<ClientModels::PollV1>(invitation);
            Local::Announce(call, poll.__event__, poll.data);
        });
        Tap("Kudo Area/Button Accept");
        // The room comes first because the loading screen may not be up yet right after the tap.
        // Waiting only for its end could then succeed before the journey has begun.
        WaitUntil("the friend's room",
                  [&] { return BlackboardQueryUtils::StateValue<std::string>{"./room/roomId"}() == room; });
        WaitUntilGone("Game Loading");
    }
    // Three seconds give the counters on the bar time to settle. Me() reads the server's player,
    // so a prize that the client has not shown yet makes the two differ.
    void ExpectWholeBalance() {
        Run(3);
        EXPECT_EQ(Text("Navigation Bar/Coins/Text"), FormatUtility::CommaNumberFormat(Me().credit));
        EXPECT_EQ(Text("Navigation Bar/Gems/Text"), FormatUtility::CommaNumberFormat(Me().gem));
    }
};

}

TEST_F(ToldTour, AnInvitationOverAPrizeLeavesNothingOffTheBar) {
    Amend("levels", R"({"experience": {"first": 500, "power": 0}})");  // one spin each
    Amend("level_up_dash", R"({"events": [
        {"hours": 24, "info": {"id": 303, "type": "LEVEL_UP_DASH_MISSION", "constraints": {}}},
        {"hours": 24, "info": {"id": 304, "type": "LEVEL_UP_DASH", "constraints": {}}}]})");
    Prepare([](Local::Call& call) { Local::SetLevel(call, 5); });
    Start();
    Enter("golden");
    Spin();
    Spin();
    WaitFor("Popup Common Reward");
    LeaveForFriend(2);
    Tap("Popup Common Reward/Button Collect");  // it comes once more
    Tap("Popup Level Up Dash Main/Button Close");
    ExpectWholeBalance();

    OpenShop();
    Buy("Shop Item 2/Buy");
    WaitFor("Purchase Result");
    LeaveForFriend(1);
    ExpectWholeBalance();

    OpenShop();
    Buy("Shop Item 2/Buy");
    Tap("Purchase Result/Button Collect");
    Buy("Booster/Button Boost");
    Run(2);
    LeaveForFriend(2);
    ExpectWholeBalance();

    // With a gift at every level and a level at every spin, the next spin is sure to bring one.
    Amend("mystery_gifts", R"({"everyLevels": 1, "gifts": null})");
    Amend("mystery_gifts", R"({"gifts": [{"gems": 5, "coins": 1000}]})");
    Spin();
    WaitFor("Popup Mystery Gift");
    LeaveForFriend(1);
    Tap("Popup Mystery Gift/Button Open");
    Tap("Popup Common Reward/Button Collect");
    ExpectWholeBalance();
}

TEST_F(ToldTour, WhatFoundNoMomentAtTheMachineIsToldAtHome) {
    ComeCloseToMuch();
    Start();
    Enter("golden");
    // The level popup is held back for as long as this object lives. The optional lets the tour
    // end it with reset() at a chosen step instead of at the end of the scope.
    std::optional<MetaInterruption> mission("Challenge");
    Spin();
    // A second level is earned while the first is still untold, so news of both is pending when
    // the player goes home.
    ComeCloseTo(18);
    Spin();
    EXPECT_FALSE(Find("Popup Level Up"));
    Leave();
    mission.reset();
    WaitFor("Popup Level Up/Item Cell");
    Stop("levels");
    Tap("Popup Level Up/Button OK");
    WaitForText("NEW VIP TIER");
    Stop("tier");
    Tap("Popup Tier Up/Button OK");
    Tap("Popup Mystery Gift/Button Open");
    Tap("Popup Common Reward/Button Collect");
    ExpectWholeBalance();
    Enter("golden");
    Run(5);
    EXPECT_FALSE(Find("Popup Level Up") || Find("Popup Tier Up") || Find("Popup Mystery Gift")) << "each is told once";
}

TEST_F(ToldTour, WhatATurnBringsBeforeMidnightIsToldOnTheNewDay) {
    Amend("level_up_dash", R"({"stages": null, "events": [
        {"hours": 24, "info": {"id": 303, "type": "LEVEL_UP_DASH_MISSION", "constraints": {}}}]})");
    Amend("level_up_dash", R"({"stages": [{"levels": 1, "rewards": {"coins": 7000}}]})");
    ComeCloseToMuch();
    Start();
    // The tour begins at noon, so this lands shortly after 23:55. The ten minutes skipped after
    // the spin then carry the clock past midnight, with the level earned on the old day.
    Skip(12 * Local::HOUR - 5 * Local::MINUTE);
    Tap("Level Up Dash Event Button");
    Tap("Popup Level Up Dash Main/Button Close");
    Enter("golden");
    std::optional<MetaInterruption> mission("Challenge");
    Spin();
    Skip(10 * Local::MINUTE);
    Run(2);
    Tap("In Game/Button Home");
    Tap("Daily Bonus/Button Spin");
    mission.reset();
    Tap("Daily Bonus/Button Collect");
    Tap("Daily Bingo/Button Collect");
    WaitFor("Popup Level Up");
    WaitForText("NEW VIP TIER");
    Tap("Popup Tier Up/Button OK");
    Tap("Popup Mystery Gift/Button Open");
    Tap("Popup Common Reward/Button Collect");
    WaitForText("7,000");
    Stop("dash");
    Tap("Popup Common Reward/Button Collect");
}

TEST_F(ToldTour, WhatHeWalksAwayFromComesOnceMore) {
    ComeCloseToMuch();
    Start();
    Enter("golden");
    Spin();
    for (const char* const news : {"Popup Level Up", "Popup Tier Up", "Popup Mystery Gift"}) {
        WaitFor(news);
        GoToPlay({.gameId = 1, .enterType = "EnterGame"});  // as an invitation does
        WaitUntilGone(news);
        // The popup has to go when the player leaves and then come back by itself. The loop below
        // presses whichever button it has, OK for a level or tier and Open for a gift, until it is
        // gone.
        WaitFor(news);
        while (Find(news)) TryTap("Button OK") || TryTap("Button Open"), Run(0.5);
    }
    Tap("Popup Common Reward/Button Collect");
    ExpectWholeBalance();
}

TEST_F(ToldTour, ATurnThatHeLeavesIsToldAtHome) {
    Amend("vip_lounge", R"({"isOn": true})");
    ComeCloseTo(17);
    Start();
    Enter("golden");
    // Spin() would wait for the end of the turn. A bare tap and 0.3 seconds leave the reels
    // running when the player goes home.
    Tap("Button Spin");
    Run(0.3);
    Tap("In Game/Button Home");
    WaitFor("Popup Level Up");
    EXPECT_FALSE(BlackboardQueryUtils::IsIngame());
    WaitUntilGone("Popup Level Up");

    // The points are given twice, on the server and on the client's blackboard, so that both sides
    // agree on the tier.
    const int64_t points = TierUtils::GetRequireRP(TierUtils::GetMeTier());
    Prepare([=](Local::Call& call) { Local::EarnPoints(call, points); });
    BlackboardQueryUtils::AddRP(points);  // as a like does
    Tap("Popup Tier Up/Button OK");
}

TEST_F(ToldTour, GrownProductsNeverCoverReelsThatSpin) {
    Start();
    Enter("golden");
    std::optional<MetaInterruption> mission("Challenge");
    for (const int level : {17, 18}) {  // of which the second brings them
        ComeCloseTo(level);
        Spin();
    }
    Tap("Button Spin");
    // The interruption may end only once the reels turn. From then on the popup is free to come,
    // and the loop looks every tenth of a second that it doesn't until the spin is over.
    WaitUntil("the turn", [] { return BlackboardQueryUtils::IsSpin(); });
    mission.reset();
    while (BlackboardQueryUtils::IsSpin()) {
        ASSERT_FALSE(Find("Popup Level Up"));
        Run(0.1);
    }
    WaitFor("Popup Level Up/Item Cell");
}

TEST_F(ToldTour, ALobbyThatStaysOpenHearsOfTheNewDay) {
    Start();
    Skip(Local::DAY);
    WaitFor("Daily Bonus");
    EXPECT_EQ(Get<int>("/me/loginCount"), 2);
}

}
