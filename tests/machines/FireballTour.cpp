/*
 * Tests the "fireball" machine with its two features, and the progress it keeps for each bet, even
 * when the player leaves and returns.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct FireballTour : MachineTour {
    FireballTour() : MachineTour("fireball") {}
};

TEST_F(FireballTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"stops": [5, 16, 26, 12, 11]})", R"({"stops": [18, 15, 21, 23, 7]})");
}
TEST_F(FireballTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(FireballTour, PlaysRespinsWithAWheel) { TourFeature(R"({"feature": 0, "round": 1})", 2.5); }
TEST_F(FireballTour, PlaysTheSuperBonus) { TourFeature(R"({"feature": 1, "round": 0})", 2.5); }

TEST_F(FireballTour, ShowsWhatEachRoundPays) {
    Sit();
    PlayEachRound(0);
    PlayEachRound(1);
}

TEST_F(FireballTour, KeepsWhatIsCollectedAtEachBet) {
    Sit();
    while (Text("Stage/Progress").find(" 0 / 100") != std::string::npos) Play("{}");
    // The loop above has played until the count left 0, so a kept count can be told from a fresh
    // one.
    const std::string collected = Text("Stage/Progress");
    SetBet(2 * BET);
    EXPECT_NE(Text("Stage/Progress").find(" 0 / 100"), std::string::npos);
    Leave();
    Return();
    // Nobody sets the bet back, so returning has to restore the first bet together with its count.
    EXPECT_EQ(Text("Stage/Progress"), collected);
}

TEST_F(FireballTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 2, "respins": [[{"column": 0, "row": 1, "symbol": 9, "coin": 1}]],
        "result": {"mystery_bucks_result_list": [{"row": 1, "value": 99}]}}]}})");
    // The wheel must not stay on the stage after an answer that doesn't fit.
    EXPECT_FALSE(Find("Stage/Wheel"));
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 3, "respins": [[{"column": 0, "row": 1, "symbol": 11, "coin": 1}]],
        "result": {"is_active_spot_list": []}}]}})");
}

}

}
