/*
 * Tours the "drift" machine and its crystal feature, where PlayAlong taps for the player while the
 * shared tours run, and feeds it bonus results that don't fit.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct DriftTour : MachineTour {
    DriftTour() : MachineTour("drift") {}

    // Under auto spin the machine has to pick by itself.
    void PlayAlong() override {
        // The counter goes up under auto spin too, but only every 40th frame taps, and only when
        // auto spin is off.
        if (++frames % 40 == 0 && !Get<bool>("./autoSpin")) TryTap("Zone/Crystal");
    }

    int frames = 0;
};

TEST_F(DriftTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(DriftTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(DriftTour, PicksCrystalsAndMultipliesThem) { TourFeature(R"({"feature": 0})", 3); }

TEST_F(DriftTour, SurvivesBadAnswers) {
    Sit();
    for (const char* const result : {R"({"prize_list": []})", R"({"prize_list": [1], "wheel_index": 8})"})
        ExpectToSurvive(fmt::format(
            R"({{"wins": false, "damage": {{"bonus_result": [{{"bonus_id": 24901, "result": {}}}]}}}})", result));
}

}

}
