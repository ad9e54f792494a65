/*
 * Plays the clover machine's rounds and its growing wheel, checks the wheel against the credit it
 * pays, and sends a stop index of 4 for a list of one segment.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct CloverTour : MachineTour {
    CloverTour() : MachineTour("clover") {}
};

TEST_F(CloverTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(CloverTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(CloverTour, TurnsAWheelThatGrows) { TourFeature(R"({"feature": 0})", 2.5); }
TEST_F(CloverTour, TheWheelPaysWhatStandsUnderItsPointer) {
    Sit();
    Begin(R"({"feature": 0, "twists": {"growth": [[3, 1]], "jackpots_from": 1000}})");
    WaitForText("TOTAL WIN");
    // The strip shows a multiple of the bet, so a credit of 20 * BET must stand as ×20 under the
    // pointer.
    EXPECT_EQ(TextUnderPointer("Front/Wheel", "Strip"), fmt::format("×{}", Get("./bonus/response/earnCredit") / BET));
    Finish();
}

TEST_F(CloverTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"segment_values": [5], "stop_index": 4}}]}})");
}

}

}
