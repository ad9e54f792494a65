/*
 * Tests the "firework" machine, whose feature plays on two boards, one above the other, each with
 * its own count of spins. AwaitLeft follows both counts, and because it waits for one pair after
 * another, the calls must name them in the order of play. Some tests write the whole bonus result
 * by hand, so that they know each cell and each count.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct FireworkTour : MachineTour {
    FireworkTour() : MachineTour("firework") {}

    void AwaitLeft(const std::string& above, const std::string& below) {
        // Both texts must match at the same moment, not one after the other.
        WaitUntil(fmt::format("{} and {} spins", above, below),
                  [&] { return Text("Stage/Left/1/Text") == above && Text("Stage/Left/2/Text") == below; });
    }
};

TEST_F(FireworkTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"wins": false, "twists": {"opens": 0}})", R"({"wins": true, "twists": {"opens": 0}})");
}
TEST_F(FireworkTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(FireworkTour, DoublesTheBoard) {
    Rewrite(R"({"strips": [["a", "b", "c", "5", "6"], ["e"]]})");
    TourFeature(R"({"twists": {"opens": 100, "lands": 12, "symbols": [[13, 5], [15, 1], [16, 2], [17, 1]]}})", 4);
}

// What lands doesn't reset their counts. A clock adds to that of its own board, and the other one rests.
TEST_F(FireworkTour, GivesEachBoardItsOwnSpins) {
    Sit();
    Begin(R"({"wins": false, "twists": {"opens": 0}, "damage": {"bonus_result": [{
        "bonus_id": 21800, "spin_count": 1, "open_rows": 6, "result": {"open_pots": [false, true, false], "boards": 2},
        "respins": [[{"column": 0, "row": 3, "symbol": 13}, {"column": 0, "row": 0, "symbol": 13}], [{"column": 1, "row": 4, "symbol": 15}, {"column": 2, "row": 1, "symbol": 13}], [], []],
        "acts": [{"respin": 1, "column": 1, "row": 4, "effect": 0, "spins": 2, "targets": [{"column": 1, "row": 4, "symbol": 14}]}]}]}})");
    // Each board starts with one spin left and goes to none. The clock in row 4 then adds 2 to the
    // lower one, which gives 0 and 2, and the next respin makes it 0 and 1.
    AwaitLeft("1", "1");
    AwaitLeft("0", "0");
    AwaitLeft("0", "2");
    AwaitLeft("0", "1");
    Finish();
}

// On the upper one a coin lands in the cell before, so that there too only one is left.
TEST_F(FireworkTour, AwaitsTheLastCellOfEachBoard) {
    constexpr int CELLS = 30;
    std::string coins;
    // Cells count row by row in fives, so cell 7 is column 2, row 1. Cells 2 to 28 are filled
    // here, and the second respin fills cell 0. That leaves 1 above and 29 below.
    for (int cell = 2; cell < CELLS - 1; ++cell)
        coins += fmt::format(R"({}{{"column": {}, "row": {}, "symbol": 13}})", coins.empty() ? "" : ", ", cell % 5,
                             cell / 5);
    Sit();
    Begin(fmt::format(R"({{"wins": false, "twists": {{"opens": 0}}, "damage": {{"bonus_result": [{{
        "bonus_id": 21800, "spin_count": 1, "open_rows": 6, "result": {{"boards": 2}},
        "respins": [[{}], [{{"column": 0, "row": 0, "symbol": 13}}]]}}]}}}})",
                      coins));
    AwaitLeft("0", "0");
    // The list has an entry for each cell, and the loop may index it only once all 30 are there.
    WaitUntil("the result", [&] { return flow().reels().data().expectation.expectations.size() == CELLS; });
    for (int cell = 0; cell < CELLS; ++cell)
        EXPECT_EQ(flow().reels().data().expectation.expectations[cell], cell == 1 || cell == CELLS - 1) << cell;
    Finish();
}

// Both begin with the same coins.
TEST_F(FireworkTour, CopiesTheFirstBoard) {
    Rewrite(R"({"strips": [["b", "5", "6", "7", "8"], ["e"]]})");
    Sit();
    constexpr const char* LIKE_COINS =
        R"({"twists": {"opens": 100, "first": 7, "lands": 0, "coins": [[1, 1]], "values": [1, 1, 1, 1, 1, 1, 1, 1]}})";
    // Seven coins of one bet each on both boards make 14 bets, as no more coins land.
    EXPECT_EQ(Play(LIKE_COINS), 2 * 7 * BET);
}

}

}
