/*
 * Plays the "ruins" machine, with rewritten strips that fix which jewels and coins land, and
 * checks the jackpot, the full board and how a jewel behaves that wins nothing.
 */
#include "engine/motion/animator/Animator.h"
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct RuinsTour : MachineTour {
    RuinsTour() : MachineTour("ruins") {}
};

TEST_F(RuinsTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(RuinsTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(RuinsTour, PaysAFullBoard) {
    // 2400 spots in 100 spins come to 24 a spin.
    TourFeature(R"({"wins": false, "twists": {"spots_in_100_spins": 2400}})", 5, R"({"stops": [18, 19, 0, 0, 0]})");
}

TEST_F(RuinsTour, TheLastSymbolNamesTheJackpot) {
    // Coin symbol 12 is written as c and stands on the last strip alone.
    Rewrite(
        R"({"strips": [["b234", "b234", "2345", "5678", "c678"]], "coins": [{"symbol": 12, "kinds": [[1, 0, 1]]}]})");
    Sit();
    Begin("{}");
    WaitForText("MAJOR JACKPOT");
    Stop("jackpot");
    EXPECT_GE(Finish(), 50 * BET);
}

TEST_F(RuinsTour, AJewelThatHasWonNothingRests) {
    Rewrite(R"({"strips": [["b234", "2345", "3456", "4567", "5678"]]})");
    Sit();
    Play("{}");
    // Play has finished the round, so no jewel may still be in the "Expect" state.
    for (const auto& jewel : flow().reels().FindShown(SymbolAttribute::Scatter2))
        EXPECT_FALSE(jewel->sceneObject->Find("Anchor/Look")->Get<Animator>()->GetState().Is("Expect"));
}

}

}
