/*
 * Plays mission deals and season symbols through the game's own screens, with the server's side
 * set by the tests. In each test the event is amended in before the game starts, then taps lead
 * through the screens while Prepare feeds deeds to the server and Skip moves the clock. What a
 * deed fulfils is claimed on screen, or left to run out and looked for in the inbox. Balances are
 * compared between what the game holds, read by Get, and what Me() tells.
 */
#include "core/NotingAnalytics.h"
#include "local/features/Ends.h"
#include "local/features/Inbox.h"
#include "local/features/Missions.h"
#include "tours/Tour.h"

namespace Korvane {

class MissionDealsTour : public Tour {
protected:
    // Splices the event type into raw JSON without escaping, so it has to be a plain type name.
    // The id 311 is the one that the test of the reports looks for. No hours are given here; tests
    // that let an event run out write their own amendment with 24 hours.
    void Begin(const char* event) {
        Amend("mission_deals",
              std::string(R"({"events": [{"info": {"id": 311, "constraints": {"showInGameIcon": true}, "type": ")") +
                  event + R"("}}]})");
        Start();
    }
};

TEST_F(MissionDealsTour, ADealIsPlayedBoughtAndClaimed) {
    Begin("MISSION_DEAL_GAME");
    Enter("golden");
    Prepare([](Local::Call& call) {
        // One turn that wins 600,000 is enough for the mission of 500,000 coins, so the badge goes
        // to 1. The deed itself carries no figures: they stand in call.turn, which is emptied
        // again after it has been told.
        call.turn = {.gameId = 1, .bet = 1000, .win = 600'000};
        Tell(call, {Local::Deed::TURN});
        call.turn = {};
    });
    WaitUntil("its badge", [this] { return Text("Payment Challenge Game In Game Button/Badge") == "1"; });
    Tap("Payment Challenge Game In Game Button");
    WaitForText("Win 500,000 coins");
    Stop("deal");
    Tap("Mission Deal/Button Claim");
    Tap("Button Activate");
    WaitForText("$4.99");
    Stop("question");
    Tap("Button Yes");
    WaitForText("The deal is yours");
    // Taken after the purchase and before the second claim, so that the difference of 150 is the
    // reward of that claim alone.
    const int64_t gems = Me().gem;
    Tap("Mission Deal/Button Claim");
    WaitUntil("the gems", [&] { return Get<int64_t>("/me/gem") == gems + 150; });
    EXPECT_EQ(Me().gem, gems + 150);
    Stop("claimed");
    Tap("Button Collect");
    Stop("next");
    // Each image has to hold exactly one child. When missions move to another place their rewards
    // are filled in again, and a second picture on top of the first would make the count 2.
    for (const SceneObject* const reward : FindAll("Mission Deal/Reward 0")) {
        const SceneObject& image = *reward->GetChildren()[0]->GetChildren()[0];
        EXPECT_EQ(image.GetChildren().size(), 1u) << "the missions have changed places";
    }
    Tap("Mission Deal/Reward 0");
    // The search goes through the raw text with its markup. The closing tag pins the end of the
    // amount.
    WaitForText("1,500,000</style> coins");
    Stop("what it is");
}

TEST_F(MissionDealsTour, ADealThatHasEndedIsntSoldAsTheNextOne) {
    Amend("mission_deals", R"({"events": [{"hours": 24, "info": {
        "id": 313, "type": "MISSION_DEAL_GAME", "constraints": {"showInGameIcon": true}}}]})");
    Start();
    Enter("golden");
    Tap("Payment Challenge Game In Game Button");
    WaitForText("Win 500,000 coins");
    // The event lasts 24 hours, so a day takes it past its end while its screen is still open. The
    // game has to say so and close the screen after the answer.
    Skip(Local::DAY);
    WaitForText("These missions have ended");
    Tap("Popup Common Ok/Button Yes");
    WaitUntilGone("Mission Deal");
}

TEST_F(MissionDealsTour, WhatIsEarnedAndNotClaimedGoesToTheInbox) {
    Amend("mission_deals", R"({"events": [{"hours": 24, "info": {"id": 312, "type": "MISSION_DEAL_GEM_SPEND"}}]})");
    // With mail, banners and ads nulled, the badge on the inbox button can be held against the
    // number of letters at the end.
    Amend("inbox", R"({"mail": null, "banners": null, "ads": null})");
    Start();
    // Counts on the server's side. Prepare has run its function by the time it returns, which is
    // why a local can be filled by reference and returned.
    const auto countLetters = [this] {
        size_t letters = 0;
        Prepare([&](Local::Call& call) { letters = Local::GetInbox(call).size(); });
        return letters;
    };
    // 200 gems fulfil two missions at once, one that pays coins and one that pays gems. Neither is
    // claimed, so two letters are due after the end.
    Prepare([](Local::Call& call) { Tell(call, {Local::Deed::GEMS_SPENT, 200}); });
    const size_t before = countLetters();
    Tap("Payment Challenge Gem Lobby Button");
    WaitFor("Mission Deal/Button Claim");
    Skip(Local::DAY);
    WaitForText("These missions have ended");
    Tap("Popup Common Ok/Button Yes");
    WaitUntilGone("Mission Deal");
    // Settled outright, so that the letters exist before they are counted. The badge in the game
    // may follow later and is waited for instead.
    Prepare(Local::SettleEnds);
    EXPECT_EQ(countLetters(), before + 2) << "coins and gems, of two missions";
    WaitUntil("them on the button", [&] { return Text("Button Lobby Inbox/Badge") == std::to_string(before + 2); });
}

TEST_F(MissionDealsTour, MissionsOfTheShopLeadThere) {
    Begin("MISSION_DEAL_USD_SPEND");
    Tap("Payment Challenge Usd Lobby Button");
    WaitForText("$4.99 MORE");
    Stop("shopping");
    Tap("Mission Deal/Button Go");
    WaitFor("Shop List");
}

TEST_F(MissionDealsTour, ReportsTellWhichMissionsTheyAre) {
    static std::string reports;  // the app reports to its very end
    Begin("MISSION_DEAL_GEM_SPEND");
    // Put in place once the game runs, so what it reports while starting isn't in the string. The
    // object writes into the string by reference, which therefore has to outlive it.
    Analytics::InitializeAnalytics(std::make_unique<::Test::NotingAnalytics>(reports));
    Tap("Payment Challenge Gem Lobby Button");
    WaitForText("Spend 50 gems");
    for (const char* const event : {"client_click_meta_icon", "client_enter_meta"}) {
        const size_t start = reports.find(event);
        ASSERT_NE(start, std::string::npos) << event;
        // Cuts the one line that begins at the event's name. Should it be the last line without a
        // newline, find gives npos, and substr stops at the end of the string.
        const std::string report = reports.substr(start, reports.find('\n', start) - start);
        EXPECT_NE(report.find("passive_event_id=311"), std::string::npos) << report;
        EXPECT_NE(report.find(R"("missionDealChallengeId":311)"), std::string::npos) << report;
    }
}

TEST_F(MissionDealsTour, ReportsTellEachStepOfTheWayThere) {
    static std::string reports;  // the app reports to its very end
    Begin("SEASON_SYMBOL");
    Analytics::InitializeAnalytics(std::make_unique<::Test::NotingAnalytics>(reports));
    Tap("Payment Challenge Season Lobby Button");
    WaitFor("Season Symbols");
    size_t place = 0;
    for (const char* const step : {"ui_click", "content_download_start", "content_download_end", "finish"}) {
        // Each search begins where the last step was found, so the steps must come in this order.
        // Once one is missing, place is npos and the steps after it fail as well.
        place = reports.find(std::string("step=") + step, place);
        EXPECT_NE(place, std::string::npos) << step << "\n" << reports;
    }
}

TEST_F(MissionDealsTour, AVideoCountsForWhatStillWantsOne) {
    // One message of our own stands in for a video. It may be shown once, which is why no video is
    // left for the second mission after it.
    Amend("ads", R"({"answers": {"LoginResponse": {"values": {"misc": {"INHOUSE_ADS_ENABLED": true}}},
        "LobbyResponseV8": {"inAppMessageList": [{"id": 1, "type": "POPUP", "priority": 999, "maxExposureCount": 1,
            "triggerV2List": [{"type": "INHOUSE_ADS_FOR_SEASONAL_SYMBOL_MISSION"}],
            "componentList": [{"type": "TEXT", "posX": 450, "posY": 200, "data": {"text": "Our own ad"}}]}]}}})");
    // Cleared first, so that the two missions below are the whole list, whatever was there before.
    Amend("mission_deals", R"({"season": {"missions": null}})");
    Amend("mission_deals", R"({"season": {"missions": [
            {"missionType": "WATCH_AD", "completeCount": 1, "symbols": 20},
            {"missionType": "WATCH_AD", "completeCount": 3, "symbols": 20}]}})");
    Begin("SEASON_SYMBOL");
    Tap("Payment Challenge Season Lobby Button");
    WaitForText("Watch 3 videos");
    Stop("videos");
    EXPECT_EQ(FindAll("Season Symbols/Button Go").size(), 2u);
    Tap("Season Symbols/Button Go");
    WaitForText("Our own ad");
    Tap("IAM Base/Button Close");
    // One video counts for both missions: the first is at 1 of 1 and can be claimed, the second is
    // at 1 of 3. Its Go button is gone because the single message has been used up.
    WaitFor("Season Symbols/Button Claim");
    Stop("watched");
    WaitForText("1 / 3");
    EXPECT_EQ(FindAll("Season Symbols/Button Claim").size(), 1u);
    EXPECT_FALSE(Find("Season Symbols/Button Go")) << "there is no other video";
}

TEST_F(MissionDealsTour, SymbolsBuyRewardsWithinTheirLimits) {
    Prepare([](Local::Call& call) { call.player.Number("missionDeals/seasons") = 1; });  // the next has its own symbol
    Begin("SEASON_SYMBOL");
    Prepare([](Local::Call& call) { Tell(call, {Local::Deed::GEMS_SPENT, 40}); });
    Tap("Payment Challenge Season Lobby Button");
    Tap("Season Symbols/Button Claim");
    WaitUntil("its symbols", [&] { return Text("Symbols/Text") == "50"; });
    WaitFor("Season Symbols/Title Area/Picture");
    Stop("tasks");
    Tap("Tab Rewards");
    WaitForText("15 free spins");
    Stop("rewards");
    const int64_t coins = Me().credit;
    Tap("Season Symbols/Button Symbol");
    WaitUntil("the coins", [&] { return Me().credit == coins + 50'000; });
    Stop("exchanged");
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
}

TEST_F(MissionDealsTour, FreeSpinsArePlayedAtTheMachineWhereTheyAreTaken) {
    // Cleared first here too, which leaves a single offer. Its price of 20 symbols is covered by
    // what the claimed task brings.
    Amend("mission_deals", R"({"season": {"exchange": null}})");
    Amend("mission_deals", R"({"season": {"exchange": [
        {"requiredSymbol": 20, "reward": {"GAME_SPIN": {"gameId": 1, "spinCount": 2, "bet": 2000}}}]}})");
    Begin("SEASON_SYMBOL");
    Prepare([](Local::Call& call) { Tell(call, {Local::Deed::GEMS_SPENT, 40}); });
    Enter("golden");
    Tap("Payment Challenge Season In Game Button");
    Tap("Season Symbols/Button Claim");
    Tap("Tab Rewards");
    Tap("Season Symbols/Button Symbol");
    Tap("Popup Common Reward/Button Collect");
    Back();
    WaitUntilGone("Season Symbols");
    Stop("free spins");
    const int64_t coins = Me().credit;
    // None of these rounds wins, so coins can change by the stake alone. Two free spins leave them
    // as they were, and the third has to cost something.
    for (int spin = 0; spin < 2; ++spin) {
        NextRound(R"({"wins": false})");
        Spin();
    }
    EXPECT_EQ(Me().credit, coins);
    NextRound(R"({"wins": false})");
    Spin();
    EXPECT_LT(Me().credit, coins) << "they are over";
}

TEST_F(MissionDealsTour, SymbolsThatAreLeftBecomeCoins) {
    Amend("mission_deals", R"({"events": [{"hours": 24, "info": {"id": 313, "type": "SEASON_SYMBOL"}}]})");
    Prepare([](Local::Call& call) {
        Local::SettleEnds(call);
        Tell(call, {Local::Deed::GEMS_SPENT, 40});
    });
    Start();
    Tap("Payment Challenge Season Lobby Button");
    Tap("Season Symbols/Button Claim");
    WaitUntil("its symbols", [&] { return Text("Symbols/Text") == "50"; });
    Tap("Season Symbols/Button Close");
    Prepare([](Local::Call& call) {  // done, and never claimed
        call.turn = {.gameId = 1, .bet = 1000, .win = 400'000};
        Tell(call, {Local::Deed::TURN});
        call.turn = {};
    });
    Skip(Local::DAY);
    Prepare([](Local::Call& call) {
        const size_t before = Local::GetInbox(call).size();
        // Settled twice on purpose: the second time must not pay again, so exactly one letter is
        // added for the symbols and the unclaimed mission together.
        Local::SettleEnds(call);
        Local::SettleEnds(call);
        EXPECT_EQ(Local::GetInbox(call).size(), before + 1);
    });
    Tap("Button Lobby Inbox");
    WaitForText("For the clovers that you had left");
    Stop("left");
    WaitForText("110,000");
}

}
