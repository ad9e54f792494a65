/*
 * Plays the machine "soldiers" by stops and twists that decide how many symbols land and what they
 * are worth. Some tests only play a feature through, others compare what it pays with multiples of
 * the bet. The bad answers are put together from one frame and a few different results.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct SoldiersTour : MachineTour {
    SoldiersTour() : MachineTour("soldiers") {}
};

TEST_F(SoldiersTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"stops": [0, 0, 0, 0, 0]})", R"({"stops": [4, 4, 0, 0, 4]})");
}
TEST_F(SoldiersTour, HasFairRounds) { ExpectFairRounds(400'000); }

// All of the brigade lands, and opens rows.
TEST_F(SoldiersTour, GrowsTheBoard) {
    TourFeature(R"({"stops": [8, 8, 8, 8, 8], "twists": {"omens": 100, "enough": 0, "lands": 12, "symbols":
        [[0, 9], [2, 1], [3, 1], [4, 1], [5, 1], [6, 1], [7, 1], [8, 1], [9, 1], [10, 1]]}})",
                5);
}

// Too few gears pay what they are worth.
TEST_F(SoldiersTour, PaysGears) {
    Sit();
    // With "enough" at 99 the gears stay too few for their feature, and a payment of exactly five
    // bets shows that they are paid for themselves.
    EXPECT_EQ(
        Play(R"({"stops": [8, 8, 8, 8, 0], "twists": {"enough": 99, "coins": [[1, 1]], "gears": {"bonus_id": 24300,
        "respins": 1, "lands": 0}}})"),
        5 * BET);
}

TEST_F(SoldiersTour, SellsTheBrigade) {
    Sit();
    EXPECT_GE(PlayBoughtBonus(), 5 * 60'000);
    // The total of the bonus must not stay on the stage once the round is over.
    EXPECT_FALSE(Find("Stage/Total"));
}

TEST_F(SoldiersTour, WinsJackpots) {
    Sit();
    PlayEachRound(0);
    SetBet(4 * BET);
    Run(0.5);
    Stop("all open");
    Begin(R"({"feature": 0, "round": 3})");
    WaitFor("Jackpot Banner");
    Run(1);
    Stop("jackpot");
    // The bet has been raised to 4 * BET, so the least that will do is 2000 * BET. A jackpot still
    // reckoned at the first bet, 500 * BET, would fall short.
    EXPECT_GE(Finish(), 500 * 4 * BET);
}

TEST_F(SoldiersTour, SurvivesBadAnswers) {
    Sit();
    for (
        const char* const result :
        {R"("respins": [[{"column": 9, "row": 0, "symbol": 3, "credit": 5}]])",
         R"("respins": [[{"column": 0, "row": 5, "symbol": 3, "credit": 5}]], "acts": [{"row": 5, "effect": 9}])",
         R"("respins": [[{"column": 0, "row": 5, "symbol": 3, "credit": 5}]], "acts": [{"row": 5, "effect": 1, "targets": [{"column": 0, "row": 7, "symbol": 3, "credit": 5}]}])"})
        ExpectToSurvive(fmt::format(
            R"({{"stops": [0, 0, 0, 0, 0], "damage": {{"bonus_result": [{{"bonus_id": 24301, "open_rows": 3, {}}}]}}}})",
            result));
}

}

}
