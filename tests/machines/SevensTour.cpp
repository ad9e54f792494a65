/*
 * Plays the machine "sevens" on strips and stops that are fixed beforehand, so that the symbols
 * left on the reels can be compared one by one. Where a test changes the strips it does so before
 * Sit, and then spins.
 */
#include "machines/MachineTour.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

namespace {

struct SevensTour : MachineTour {
    SevensTour() : MachineTour("sevens") {}
};

TEST_F(SevensTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(SevensTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(SevensTour, FillsReelsInFreeSpins) { TourFeature(R"({"feature": 0})", 4); }

// The arrow in the first row takes a seven onto the line below it, and brings its multiplier along.
TEST_F(SevensTour, ArrowsMoveTheirReels) {
    Rewrite(R"({"strips": [["2777", "2777", "7027"], ["2", "2", "2"]], "features": [],
        "coins": [{"symbol": 2, "multiplies": true, "kinds": [[0, 5, 1]]}], "lines": ["111"]})");
    Sit();
    EXPECT_GT(Play(R"({"stops": [3, 3, 1]})"), 0);
    Stop("nudged");
    // Stop 1 of the last strip, "7027", is its 0. The nudge has to leave that 0 in row 1, with the
    // 7 that comes before it on the strip above it in row 0.
    EXPECT_EQ(flow().reels().SymbolAt({2, 1}).symbolIndex(), 0);
    EXPECT_EQ(flow().reels().SymbolAt({2, 0}).symbolIndex(), 7);
}

TEST_F(SevensTour, StarsMultiplyInTheHottestFreeSpins) {
    Rewrite(R"({"strips": [["2229", "8889", "2229"]]})");
    Sit();
    Begin(R"({"feature": 0, "round": 2, "spins": [{"stops": [0, 1, 0], "twists": {"factors": [[3, 1]]}}]})");
    WaitUntil("a star", [&] { return flow().reels().SymbolAt({1, 2}).symbolInfo->multiplier == 3; });
    Run(0.3);
    Stop("stars");
    // Begins to listen when the star is already there, so a suspense from before the free spins
    // doesn't count.
    const EventWatch suspense("OnSlotDetailEvent", "BeginExpectation");
    EXPECT_GT(Finish([&] { Hurry(); }), 0);
    EXPECT_FALSE(suspense.heard) << "though scatters win nothing there";
}

TEST_F(SevensTour, SurvivesBadAnswers) {
    Sit();
    // One index is wrong at a time, first the window and then the column, so that neither hides
    // the other.
    ExpectToSurvive(R"({"damage": {"custom": {"nudges": [{"window": 9, "column": 0, "rows": 1}]}}})");
    ExpectToSurvive(R"({"damage": {"custom": {"nudges": [{"window": 0, "column": 5, "rows": 1}]}}})");
}

}

}
