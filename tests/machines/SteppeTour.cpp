/*
 * Plays the machine "steppe", where wins burst and other symbols fall in. Beside the usual tours
 * it follows one scatter that comes into view that way, and sends a win without its details.
 */
#include "machines/MachineTour.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

namespace {

struct SteppeTour : MachineTour {
    SteppeTour() : MachineTour("steppe") {}
};

TEST_F(SteppeTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(SteppeTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(SteppeTour, RaisesTheMultiplier) { TourFeature(R"({"feature": 0})", 6); }

TEST_F(SteppeTour, AScatterThatFallsInAfterABurstLandsAsOne) {
    // In the first three strips the a comes last, which is just before position 0 as a strip goes
    // round. So at stops of 0 it begins outside the window.
    Rewrite(R"({"strips": [["15675678a", "16786789a", "17897895a", "5678", "6789"], ["5678"]]})");
    Sit();
    const EventWatch landed("OnSlotDetailEvent", "PrepareStoppedSpecialSymbol");
    Begin(R"({"stops": [0, 0, 0, 0, 0]})");
    WaitForText("FREE SPINS");
    EXPECT_TRUE(landed.heard);
}

TEST_F(SteppeTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"wins": true, "damage": {"custom": {}}})");
}

}

}
