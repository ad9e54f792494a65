/*
 * Plays the odeon machine: its base game, its free spins, a full gauge and answers that don't fit.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct OdeonTour : MachineTour {
    OdeonTour() : MachineTour("odeon") {}
};

TEST_F(OdeonTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(OdeonTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(OdeonTour, CoinsMultiplyFreeSpins) { TourFeature(R"({"feature": 0})", 4); }
TEST_F(OdeonTour, AFullGaugeWinsTheGrand) {
    // Two coins now fill the gauge, so a single feature is enough to reach the jackpot. This comes
    // before Sit, as it changes what entering the machine tells.
    Amend("machines/odeon", R"({"enter": {"custom": {"require_coin_count_for_jackpot": 2}}})");
    Sit();
    Begin(R"({"feature": 0})");
    WaitForText("GRAND JACKPOT");
    Stop("jackpot");
    EXPECT_GE(Finish([&] { Hurry(); }), 1000 * BET);
}

TEST_F(OdeonTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 4, "result": {"jackpot_index": 7}}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 1, "spin_count": 2, "spins": [{"result": {"reel_output_list": [0]}}]}]}})");
}

}

}
