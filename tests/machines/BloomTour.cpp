/*
 * Runs the bloom machine through base play, fair rounds and its feature, then hands it a bonus
 * slot index of 3 that it must survive.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct BloomTour : MachineTour {
    BloomTour() : MachineTour("bloom") {}
};

TEST_F(BloomTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(BloomTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(BloomTour, GrowsSmallGardens) { TourFeature(R"({"feature": 0})", 4); }
TEST_F(BloomTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"custom": {"bonus_slot_index": 3}}})");
}

}

}
