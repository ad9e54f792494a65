#include "core/HeardEvents.h"
#include "local/features/Events.h"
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
    void StopReelsAt(std::string_view stops) {
        Prepare([&](Local::Call& call) { call.player.Document("gemJackpot/nextStops") = Json::Parse(stops); });
    }
    void Open(const char* button = "Gem Jackpot Event Button") {
        Tap(button);
        WaitFor("Gem Jackpot/Button Spin");
        if (std::exchange(isFirstVisit, false)) Tap("Popup Information/Button Close");
        Run(0.5);
    }
    bool isFirstVisit = true;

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
    EXPECT_EQ(Get("/me/gem"), GEMS - 80);
}

TEST_F(GemJackpotTour, LacksGemsFindsItClosedAndKeepsThePrize) {
    Prepare([](Local::Call& call) {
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

    Skip(4 * Local::HOUR);  // the event is over
    Tap("Button Free Spin");
    WaitForText("closed now");
    Stop("closed");
    Tap("Popup Common Ok/Button Yes");
    Tap("Gem Jackpot/Button Close");
    Tap("Popup Gem Jackpot No Deal/Button Collect");
    CollectWin();
    WaitUntilGone("Gem Jackpot");
    EXPECT_EQ(Me().credit, before + 140'000);
}

TEST_F(GemJackpotTour, TellsAtItsDoorWhatAnEventChanges) {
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
