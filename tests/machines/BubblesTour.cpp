/*
 * Drives the bubbles machine through ordinary rounds, then through features whose twists force
 * large bubbles or a jackpot coin, and ends with a damaged bonus answer. The forced rounds wait
 * for their text before Finish, because that call runs the round out.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct BubblesTour : MachineTour {
    BubblesTour() : MachineTour("bubbles") {}
};

TEST_F(BubblesTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(BubblesTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(BubblesTour, PopsBubbles) { TourFeature(R"({"feature": 0})", 1.5); }

TEST_F(BubblesTour, TurnsLargeBubblesIntoMachines) {
    Sit();
    Begin(R"({"feature": 0, "twists": {"sizes": [[2, 1]], "fills": 100, "prizes_2": [[5, 1], [-2, 1]]}})");
    WaitForText("BUBBLE MACHINE");
    Run(1);
    Stop("machines");
    EXPECT_GE(Finish(), 10 * BET);
}

TEST_F(BubblesTour, CoinsBelowBubblesMayBeJackpots) {
    Sit();
    Begin(R"({"feature": 0, "twists": {"sizes": [[1, 1]], "coins": [[-1, 1]]}})");
    WaitForText("MINI JACKPOT");
    Stop("jackpot");
    // Hurrying through the ending must not cost any of the win, which still has to reach ten bets.
    EXPECT_GE(Finish([&] { Hurry(); }), 10 * BET);
}

TEST_F(BubblesTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"wins": false, "damage": {"bonus_result": [{"bonus_id": 18151, "result": {"largest": 2,
        "bubble_list": [{"position": {"column": 6, "row": 0}, "size": 2}], "coin_list": []}}]}})");
}

}

}
