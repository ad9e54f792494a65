/*
 * Runs the floe machine through the steps that MachineTour provides, from plain play to answers it
 * must survive.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct FloeTour : MachineTour {
    FloeTour() : MachineTour("floe") {}
};

TEST_F(FloeTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(FloeTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(FloeTour, FivePlayersRescuePenguins) { TourFeature(R"({"feature": 0})", 6); }

TEST_F(FloeTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 21501, "result": {"user_game_result_list": [{"user_id": ""}]}}]}})");
    // Here the bonus id stays while its result is empty, without any user list.
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 21501, "result": {}}]}})");
}

}

}
