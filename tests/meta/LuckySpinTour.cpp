/*
 * Plays the lucky spin that is offered after some time bonuses, whose prize is either free spins
 * in a game or coins. WinSpins goes as far as the won prize and keeps the server's result, and
 * each test then takes one way out: playing, leaving or taking the coins. The result names the
 * game and the bet, so SpinsLeft has no meaning before WinSpins.
 */
#include "local/features/games/Slots.h"
#include "tours/Tour.h"
#include "wire/messages/Play.h"

namespace Korvane {

struct LuckySpinTour : Tour {
    ClientModels::GameSpinResult result;
    int64_t before = 0;

    int64_t SpinsLeft() {
        int64_t left = 0;
        Prepare([&](Local::Call& call) {
            left = Local::FreeSpinsLeft(call, Local::FreeSpin::Game, result.gameId, result.bet);
        });
        return left;
    }
    void WinSpins() {
        // Set before the start, so that the bonus waiting there is already one that offers the
        // spin.
        Prepare([](Local::Call& call) { call.player.me.timebonusConsecutive = 3; });
        Start();
        before = Me().credit;
        WaitForText("FREE SPINS!");
        Tap("Button Time Bonus/Ready");
        Stop("offered");
        Tap("Lucky Spin/Button Spin");
        WaitFor("Lucky Spin/Button Play");
        Stop("won");
        Prepare([&](Local::Call& call) { result = call.player.Kept<ClientModels::GameSpinResult>("luckySpin"); });
        // The spins are granted when they are won, not when Play is tapped, which is why leaving
        // can keep them.
        EXPECT_EQ(SpinsLeft(), result.addedSpinCount);
    }
};

TEST_F(LuckySpinTour, GivesFreeSpinsAfterSomeTimeBonuses) {
    WinSpins();
    Tap("Lucky Spin/Button Play");
    WaitFor("In Game/Button Spin");
    WaitUntil("the free spins", [&] { return BlackboardUtils::FindVariable<bool>("./isGameSpin").Or(false); });
    EXPECT_EQ(Get<int64_t>("./betCredit"), result.bet);
    Stop("in the game");
}

TEST_F(LuckySpinTour, WhoLeavesKeepsTheSpins) {
    WinSpins();
    Back();
    WaitForText("for you at");
    Stop("kept");
    Tap("Button Yes");
    WaitFor("Button Time Bonus/Waiting");
    EXPECT_EQ(SpinsLeft(), result.addedSpinCount);
    // Leaving must not pay the coins on top of the spins that are kept.
    EXPECT_EQ(Me().credit, before);
    const std::string count = std::to_string(result.addedSpinCount);
    EXPECT_EQ(Text("Slot List/Badge"), count);
    Start();
    EXPECT_EQ(Text("Slot List/Badge"), count) << "and the next time";
}

TEST_F(LuckySpinTour, CoinsTakeTheirPlaceOnce) {
    WinSpins();
    Tap("Lucky Spin/Button Coin");
    WaitUntilGone("Lucky Spin");
    // The coins replace the spins, so none may be left; otherwise the prize would be paid twice.
    EXPECT_EQ(SpinsLeft(), 0);
    EXPECT_EQ(Me().credit, before + result.collectCoinCredit);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    WaitFor("Button Time Bonus/Waiting");
}

}
