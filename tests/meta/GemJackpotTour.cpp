/*
 * Plays the tower of the gem jackpot, where spins cost gems and the height that is reached decides
 * the prize. SetUp gives a fixed number of gems, and StopReelsAt fixes the coming spins, so costs
 * and prizes can be checked to the number on both sides. Open, Climb and CollectWin are the steps
 * of a visit, in that order. Later tests put a slow line between client and server, to see that
 * the two still agree on gems and prizes.
 */
#include "core/HeardEvents.h"
#include "local/features/Events.h"
#include "tours/BadLine.h"
#include "tours/Tour.h"
#include "wire/messages/Game.h"

namespace Korvane {

class GemJackpotTour : public Tour {
protected:
    static constexpr int64_t GEMS = 1000;

    void SetUp() override {
        Amend("gem_jackpot",
              R"({"events": [{"hours": 4, "info": {"id": 302, "type": "GEM_JACKPOT", "constraints": {}}}]})");
        Prepare([](Local::Call& call) { call.player.me.gem = GEMS; });
    }
    // Holds one inner list for each coming spin, taken in order, so it has to be set before the
    // first of them.
    void StopReelsAt(std::string_view stops) {
        Prepare([&](Local::Call& call) { call.player.Document("gemJackpot/nextStops") = Json::Parse(stops); });
    }
    void Open(const char* button = "Gem Jackpot Event Button") {
        Tap(button);
        WaitFor("Gem Jackpot/Button Spin");
        // The information opens by itself at the first visit and covers the tower. The exchange
        // clears the flag, so a later call in the same test doesn't wait for it, and a new test
        // has a new fixture with the flag set.
        if (std::exchange(isFirstVisit, false)) Tap("Popup Information/Button Close");
        Run(0.5);
    }
    bool isFirstVisit = true;

    // Takes the height to be reached, not the steps to be added: Climb(5) and then Climb(8) is a
    // rise of three.
    void Climb(int to) {
        Tap("Gem Jackpot/Button Spin");
        WaitUntil("the steps", [&] { return std::ssize(FindAll("Win Base Area/Light")) == to; });
        Run(1);
    }
    void CollectWin() {
        WaitFor("Popup Gem Jackpot Win/Button Collect");
        Run(1.6);  // the first press would end the counting
        Tap("Popup Gem Jackpot Win/Button Collect");
    }
};

TEST_F(GemJackpotTour, ClimbsWinsAJackpotAndLeavesWithAPrize) {
    StopReelsAt("[[3, 0, 1, 0, 0], [1, 1, 4, 2, 8, 2], [3, 0, 1, 0, 0], [3, 0, 1, 1, 1]]");
    Start();
    const int64_t before = Me().credit;
    Stop("lobby");
    Open();
    Stop("entered");
    EXPECT_EQ(Get<BlackboardList>("/gemJackpotEnterInfo/debugSpins/list").size(), 11) << "for testers";
    Tap("Gem Jackpot/Button Info");
    Tap("Popup Information/Arrow Right");
    Stop("explained");
    Tap("Popup Information/Button Close");
    Climb(5);
    EXPECT_EQ(Text("Gem Jackpot").find("5,000,000"), std::string::npos) << "the grand jackpot has grown";
    Stop("climbed");
    EXPECT_EQ(Get("/me/gem"), GEMS - 20);

    Tap("Gem Jackpot/Button Spin");
    WaitFor("Button Bonus Spin");
    Stop("jackpot reel");
    Tap("Button Bonus Spin");
    WaitForText("1,500,000");
    WaitFor("Popup Gem Jackpot Win");
    Stop("jackpot");
    EXPECT_EQ(Me().credit, before + 1'500'000);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    Run(1.6);  // the first press would end the counting
    Back();
    WaitUntilGone("Bonus Area");

    Climb(5);
    Tap("Gem Jackpot/Button Close");
    Stop("leaving");
    Tap("Popup Gem Jackpot No Deal/Button Spin");
    Climb(8);
    Back();
    Tap("Popup Gem Jackpot No Deal/Button Collect");
    CollectWin();
    WaitUntilGone("Gem Jackpot");
    EXPECT_EQ(Me().credit, before + 1'500'000 + 290'000);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    // Four spins at 20 make 80. Neither the bonus spin nor the button that goes on playing instead
    // of leaving has cost a gem.
    EXPECT_EQ(Get("/me/gem"), GEMS - 80);
}

TEST_F(GemJackpotTour, LacksGemsFindsItClosedAndKeepsThePrize) {
    Prepare([](Local::Call& call) {
        // Enough for two spins at 20, which leave 19. The third finds too few and opens the
        // purchase.
        call.player.me.gem = 59;
        call.player.Number("gemJackpot/steps") = 7;  // from a visit that was broken off
        call.player.Number("gemJackpot/multiplier") = 100;
    });
    Start();
    Tap("Button Lobby Inbox");
    WaitForText("390,000");  // with the welcome
    Stop("inbox");
    Back();
    Enter("golden");
    Stop("machine");
    const int64_t before = Me().credit;
    Open("Gem Jackpot Event Button In Game");
    const ::Test::HeardEvents reelsOfTheMachine("OnSlotDetailEvent");
    StopReelsAt("[[0, 2, 0, 1, 1], [0, 2, 0, 1, 1]]");
    Hold("Gem Jackpot/Button Spin", 1);  // until the gems are gone
    WaitForText("$0.99");
    EXPECT_EQ(Me().gem, 19);
    EXPECT_TRUE(reelsOfTheMachine.IsEmpty()) << "it would sound with the tower's";
    Stop("too few gems");
    Tap("Popup Gem Jackpot Purchase/Button Close");
    StopReelsAt("[[3, 0, 1, 0, 0]]");
    Tap("Button Free Spin");
    WaitForText("FREE SPIN x1");
    EXPECT_FALSE(CanTap("Button Free Spin"));
    Stop("free spin");
    Climb(5);
    EXPECT_EQ(Me().gem, 19);

    // Ends the event while he stands at five steps. He has to leave, but is still paid their
    // 140,000.
    Skip(4 * Local::HOUR);  // the next one runs
    WaitForText("closed now");
    Stop("closed");
    Tap("Popup Common Ok/Button Yes");
    CollectWin();
    WaitUntilGone("Gem Jackpot");
    EXPECT_EQ(Me().credit, before + 140'000);
}

TEST_F(GemJackpotTour, WhatBeganForFreeDoesNotGoOnForGems) {
    Prepare([](Local::Call& call) { call.player.Number("gemJackpot/freeSpins") = 2; });
    // Three results for two free spins: the third is there for a spin that must not follow, as it
    // would cost gems.
    StopReelsAt("[[0, 2, 0, 1, 1], [0, 2, 0, 1, 1], [0, 2, 0, 1, 1]]");
    Start();
    Open();
    WaitForText("FREE SPIN x2");
    Hold("Gem Jackpot/Button Spin", 1);
    Run(15);
    EXPECT_EQ(Me().gem, GEMS);
    Prepare([](Local::Call& call) { EXPECT_EQ(call.player.Number("gemJackpot/freeSpins"), 0); });
}

// Each answer comes in its time, but a later request may arrive first.
TEST_F(GemJackpotTour, OnASlowLineNoSpinThatIsCalledFreeCostsGems) {
    StopReelsAt("[[0, 2, 0, 1, 1]]");
    BadLine line(server->OpenPort());
    url = line.GetUrl();
    Start();
    Open();
    line.Stall(true, "gem_jackpot/spin");
    // A test otherwise waits for the answers, and here the stalled one would hold it up. It has to
    // be set again once the line is free.
    waitsForServer = false;
    Tap("Gem Jackpot/Button Spin");
    Tap("Button Free Spin");
    // The server works in real time, so the frames are spread over some of it, to let the free
    // spin arrive before the stalled one.
    for (int frame = 0; frame < 60; ++frame) {
        Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    line.Stall(false);
    waitsForServer = true;
    Run(5);
    Prepare([&](Local::Call& call) {
        EXPECT_EQ(Get<int>("/gemJackpotEnterInfo/freeSpinCount"), call.player.Number("gemJackpot/freeSpins"));
    });
    EXPECT_EQ(Get("/me/gem"), Me().gem);
}

// The doubling has begun just now, and a slow line hasn't told of it yet.
TEST_F(GemJackpotTour, ThePrizesAreThoseThatTheServerPays) {
    Amend("promotions", R"({"rotas": null})");
    // An hour without an event and an hour of doubling take turns. The client starts in the first,
    // and the skip leads into the second.
    Amend("promotions", R"({"isOn": true, "rotas": [{"hours": 1, "turns": [
        null, {"id": 303, "type": "GEM_JACKPOT_REWARD_MULTIPLY", "constraints": {"multiplierNumerator": 200}}]}]})");
    StopReelsAt("[[3, 0, 1, 0, 0]]");
    BadLine line(server->OpenPort());
    url = line.GetUrl();
    Start();
    Skip(Local::HOUR);
    waitsForServer = false;
    Tap("Gem Jackpot Event Button");
    // Asks the server itself whether he has entered, since the client can't know while its line is
    // slow. The short sleep leaves the server time to work.
    const auto isIn = [&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        bool isIn = false;
        Prepare([&](Local::Call& call) { isIn = call.player.Number("gemJackpot/event") != 0; });
        return isIn;
    };
    WaitUntil("the server to let him in", isIn, 600);
    line.Stall(true);
    Run(5);
    line.Stall(false);
    waitsForServer = true;
    WaitFor("Gem Jackpot/Button Spin");
    Tap("Popup Information/Button Close");
    Climb(5);
    const int64_t before = Me().credit;
    Tap("Gem Jackpot/Button Close");
    // Five steps pay 140,000, and a multiplier of 200 to the hundred makes 280,000.
    WaitForText("280,000");
    Tap("Popup Gem Jackpot No Deal/Button Collect");
    CollectWin();
    WaitUntilGone("Gem Jackpot");
    EXPECT_EQ(Me().credit, before + 280'000);
    EXPECT_NE(Text("Gem Jackpot Event Button").find("10,0"), std::string::npos) << "the grand jackpot";
    Skip(Local::HOUR);
    Run(2);
    EXPECT_NE(Text("Gem Jackpot Event Button").find("5,0"), std::string::npos);
}

TEST_F(GemJackpotTour, TellsAtItsDoorWhatAnEventChanges) {
    // A spin at 80 of 100 costs 16 gems in place of 20, which the door announces as -20%.
    Amend("gem_jackpot", R"({"events": [
        {"hours": 4, "info": {"id": 302, "type": "GEM_JACKPOT", "constraints": {}}},
        {"hours": 4, "info": {"id": 303, "type": "GEM_JACKPOT_SPIN_GEM_SALE", "constraints": {"saleNumerator": 80}}}]})");
    Start();
    WaitForText("-20%");
    Stop("lobby");
    Enter("golden");
    WaitForText("-20%");
    Stop("machine");
    Open("Gem Jackpot Event Button In Game");
    WaitForText("16");
    Stop("entered");
}

}
