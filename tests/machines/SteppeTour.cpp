#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct SteppeTour : MachineTour {
    SteppeTour() : MachineTour("steppe") {}
};

TEST_F(SteppeTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(SteppeTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(SteppeTour, RaisesTheMultiplier) { TourFeature(R"({"feature": 0})", 6); }
TEST_F(SteppeTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"wins": true, "damage": {"custom": {}}})");
}

}

}
