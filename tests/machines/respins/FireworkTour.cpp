/*
 * Plays the machine "firework", whose twists say how often the respins open and what lands in
 * them. The base game is toured with "opens" at 0, to keep them out of it.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct FireworkTour : MachineTour {
    FireworkTour() : MachineTour("firework") {}
};

TEST_F(FireworkTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"wins": false, "twists": {"opens": 0}})", R"({"wins": true, "twists": {"opens": 0}})");
}
TEST_F(FireworkTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(FireworkTour, DoublesTheBoard) {
    Rewrite(R"({"strips": [["a", "b", "c", "5", "6"], ["e"]]})");
    TourFeature(R"({"twists": {"opens": 100, "lands": 12, "symbols": [[13, 5], [15, 1], [16, 2], [17, 1]]}})", 4);
}

// What lands doesn't reset the count, but a clock adds to it.
TEST_F(FireworkTour, CountsItsSpinsDown) {
    Rewrite(R"({"strips": [["a", "5", "6", "7", "8"], ["e"]]})");
    Sit();
    Begin(R"({"twists": {"opens": 100, "respins": 2, "first": 2, "lands": 0, "symbols": [[15, 1]]}})");
    WaitForText("SPINS: 1");
    // Spins alone can only bring the count down to 1, so a 3 after it must come from the clock,
    // the one symbol that may land.
    WaitForText("SPINS: 3");
    EXPECT_GT(Finish(), 0);
}

}

}
