#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct WildfireTour : MachineTour {
    WildfireTour() : MachineTour("wildfire") {}
};

TEST_F(WildfireTour, PlaysTheBaseGame) { TourBaseGame(R"({"wins": false, "twists": {"wild": 99}})"); }
TEST_F(WildfireTour, HasFairRounds) { ExpectFairRounds(); }

// Each round of the wheel ends as the server has decided, whatever burns on the way.
TEST_F(WildfireTour, TurnsItsWheel) {
    Sit();
    PlayEachRound(0);
}
TEST_F(WildfireTour, PlaysFreeSpins) { TourFeature(R"({"feature": 0, "round": 0})", 5); }
TEST_F(WildfireTour, PlaysSuperSpins) { TourFeature(R"({"feature": 0, "round": 2})", 5); }

TEST_F(WildfireTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(
        R"({"damage": {"custom": {"fires": [{"kind": 1, "window": 0, "column": 0, "rows": [0], "multiplier": 1}]}}})");
    ExpectToSurvive(
        R"({"damage": {"custom": {"fires": [{"kind": 0, "window": 2, "column": 1, "rows": [9], "multiplier": 1}]}}})");
}

}

}
