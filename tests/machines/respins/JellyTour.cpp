/*
 * Plays the jelly machine through its base game, its feature, a long chain of bursts and broken
 * answers, steering each round with a piece of JSON.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct JellyTour : MachineTour {
    JellyTour() : MachineTour("jelly") {}
};

TEST_F(JellyTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(JellyTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(JellyTour, HoldsCandiesForItsLollipops) { TourFeature(R"({"feature": 0})", 3); }

// The first two reels are nothing but one fruit, so its match comes again and again.
TEST_F(JellyTour, BurstsMatchesUntilAllLampsAreLit) {
    // The fruit strip is 36 symbols long, the other one ten symbols three times over, 30 in all.
    // The format string doubles its braces because fmt would take single ones for arguments.
    const std::string fruit(36, 'f'), rest = "123456789a123456789a123456789a";
    Rewrite(fmt::format(R"({{"strips": [["{0}", "{0}", "{1}", "{1}", "{1}"], ["igh"], ["igh"]]}})", fruit, rest));
    TourFeature("{}", 1.2);
    EXPECT_TRUE(Find("Lamps/4/Light"));
}

TEST_F(JellyTour, AgreesWithTheServerOnWhatFalls) {
    Sit();
    Tap("Stage/Bear");
    for (int i = 0; i < 40; ++i) {
        Begin("{}");
        Finish([&] { Hurry(); });
    }
}

TEST_F(JellyTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"custom": {"prize_columns": [[1]]}}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"respin_list": [{"reel_output_list": [999]}]}}]}})");
}

}

}
