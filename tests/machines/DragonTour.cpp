#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct DragonTour : MachineTour {
    DragonTour() : MachineTour("dragon") {}
};

TEST_F(DragonTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"stops": [6, 3, 15, 0, 12]})", R"({"stops": [1, 14, 1, 19, 5]})");
}
TEST_F(DragonTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(DragonTour, CollectsRowsOfEggsAndGrows) { TourFeature(R"({"feature": 0, "round": 2})", 5); }

TEST_F(DragonTour, ShowsWhatEachRoundPaysAndClaimsItsJackpot) {
    Sit();
    PlayEachRound(0);
    EXPECT_GT(Get("./turn/earnCredit"), 500 * BET) << "the last one has the jackpot that has grown";
}

TEST_F(DragonTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"steps": [{"eggs": [[0, 9, 1]]}]}}]}})");
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"steps": [{"eggs": [[0, 6, 1]]}],
        "initial_win_symbol_positions": [{"column": 3, "row": 6, "symbol_type": 11}]}}]}})");
}

}

}
