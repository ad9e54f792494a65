/*
 * Plays the event in which each spin brings a card and five cards make a hand that can be claimed.
 * The cards are laid out on the server beforehand, so the hand is known to be one pair. The tests
 * claim it, hurry into the next hand before it has been told, and let the event end with the hand
 * unclaimed.
 */
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "tours/Tour.h"

namespace Korvane {

class LuckyFiveTour : public Tour {
protected:
    void SetUp() override {
        Amend("lucky_five", R"({"events": [{"info": {"id": 301, "type": "LUCKY_FIVE", "constraints": {}}}]})");
        // Five cards for five spins. They are set before the start, so that the first spin already
        // draws from them.
        Prepare(
            [](Local::Call& call) { call.player.Document("luckyFive/nextCards") = Json::Parse("[0, 1, 20, 30, 51]"); });
    }
};

TEST_F(LuckyFiveTour, SpinsBringCardsAndTheHandIsClaimed) {
    Start();
    WaitFor("Event Button/Lobby Button Scene");
    Enter("golden");
    WaitFor("Meta Icon Group/In Game Button Scene");
    for (int i = 0; i < 5; ++i) {
        Spin();
        if (i == 0) Stop("earned");
    }
    WaitUntil("the result", [&] { return Text("Lucky 5 Win").find("One pair wins") != std::string::npos; });
    Stop("result");
    const int64_t before = Me().credit;
    Tap("Meta Icon Group/In Game Button Scene");
    WaitForText("One pair wins");
    Stop("hand");
    // Kept beside the first balance, because the one under /me/credit is what the wait below
    // watches for the coins.
    const auto unclaimed = Get<int64_t>("/me/credit");
    Tap("Button Claim");
    WaitUntil("the coins", [&] { return Get<int64_t>("/me/credit") > unclaimed; });
    EXPECT_GT(Me().credit, before);
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
    Stop("claimed");
    EXPECT_FALSE(CanTap("Button Claim"));
    Back();
    WaitUntilGone("Lucky Five");
    Spin();
}

TEST_F(LuckyFiveTour, AHandThatWonIsToldHoweverQuicklyTheNextCardComes) {
    // The sixth card begins the next hand right after the winning one, and the result must be told
    // even so.
    Prepare(
        [](Local::Call& call) { call.player.Document("luckyFive/nextCards") = Json::Parse("[0, 1, 20, 30, 51, 10]"); });
    Start();
    Enter("golden");
    WaitFor("Meta Icon Group/In Game Button Scene");
    for (int i = 0; i < 6; ++i) {
        // The machine itself wins nothing, so the hand is the only win to be told.
        NextRound(R"({"wins": false})");
        Tap("In Game/Button Spin");
        Run(0.1);
        // May come too late to stop anything, so it is a try that can't fail the test.
        TryTap("In Game/Button Spin");  // stops the reels
        FinishTurn();
    }
    WaitUntil("the result", [&] { return Text("Lucky 5 Win").find("One pair wins") != std::string::npos; }, 15);
}

TEST_F(LuckyFiveTour, NothingThatWasWonIsLostWithTheEvent) {
    // The list is taken away and then given anew, so that nothing of SetUp's event, which has no
    // hours, stays in it.
    Amend("lucky_five", R"({"events": null})");
    Amend("lucky_five", R"({"events": [{"hours": 24, "info": {"id": 301, "type": "LUCKY_FIVE", "constraints": {}}}]})");
    Start();
    Enter("golden");
    for (int i = 0; i < 5; ++i) Spin();
    Tap("Meta Icon Group/In Game Button Scene");
    WaitFor("Lucky Five/Button Claim");
    Skip(12 * Local::HOUR);  // the next one has begun
    WaitForText("come to your inbox");
    Stop("over");
    Tap("Button Yes");
    WaitUntilGone("Lucky Five");
    Spin();
    std::string letters;
    // The hand was never claimed here, so the server's inbox is the place where it has to turn up.
    Prepare([&](Local::Call& call) {
        for (const auto& letter : Local::GetInbox(call)) letters += letter.title + "\n";
    });
    EXPECT_NE(letters.find("LUCKY FIVE"), std::string::npos) << letters;
}

}
