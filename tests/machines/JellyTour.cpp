/*
 * Plays the jelly machine through the shared tours, and through rounds rigged by rewriting its
 * strips and prize tables. A wish handed to the next round picks what falls, and the helpers of
 * MachineTour play it out and hold the client against the server. Damaged answers come last: the
 * turn may be cut short, but the credit has to agree and the next turn has to play.
 */
#include <fmt/ranges.h>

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
    const std::string fruit(36, 'f'), rest = "123456789a123456789a123456789a";
    Rewrite(fmt::format(R"({{"strips": [["{0}", "{0}", "{1}", "{1}", "{1}"], ["igh"], ["igh", "g"]]}})", fruit, rest));
    TourFeature("{}", 1.2);
    EXPECT_TRUE(Find("Lamps/4/Light"));
}

// Six strawberries lie on the first reel, and each lollipop of the respins has a jackpot too.
TEST_F(JellyTour, PaysTheJackpotsOfFruitsAndLollipops) {
    Rewrite(
        R"({"strips": [["cccccc123456789a123456789a", "123456789ab", "56789a1234b", "9a12345678b", "3456789a12"], ["igh"], ["igh", "g"]],
        "enter": {"custom": {"jackpot_bets": [5, 15, 50, 150, 500], "match_prize_table": [25, -4, -5], "match_prize_weight": [[4, 1, 1], [1, 0, 0], [1, 0, 0], [1, 0, 0]],
            "respin_prize_table": [50], "respin_prize_weight": [1], "respin_jackpot_table": [-1, 0, 1], "respin_jackpot_weight": [2, 3, 2]}}})");
    Sit();
    // Both bounds come from jackpot_bets: 150 is its fourth entry and 5 its smallest. The
    // comparison is strict, so the jackpot alone is not enough and something has to be paid
    // besides it.
    for (const auto& [wish, leastBets] : {std::pair{R"({"stops": [0, 0, 0, 0, 0]})", 150}, {R"({"feature": 0})", 5}}) {
        Begin(wish);
        WaitUntil("a jackpot", [&] { return Find("Jackpot Banner"); }, 60);
        Stop("jackpot");
        EXPECT_GT(Finish([&] { Hurry(); }), leastBets * BET);
    }
}

// The comparing is done in Finish, which checks the win and the credit of each round against the
// server.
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
    Tolerate("JACKPOT_5");
    const auto fifteen = [](const char* each) { return fmt::format("[{}]", fmt::join(std::vector(15, each), ",")); };
    // Members without braces around them, so that a case below can append one bad member to lists
    // that are otherwise of full length.
    const std::string sound =
        fmt::format(R"("reel_output_list": {}, "spin_reel_list": {})", fifteen("42"), fifteen("true"));
    for (const std::string& respin :
         {std::string(R"("reel_output_list": [999], "spin_reel_list": [true])"),
          std::string(R"("reel_output_list": [0], "spin_reel_list": [false], "random_indices_list": [2])"),
          sound + R"(, "landed_list": [{"position": {"column": 5, "row": 0}}])",
          sound + R"(, "landed_list": [{"position": {"column": 0, "row": 0}, "value": 5}])"})
        ExpectToSurvive(fmt::format(
            R"({{"damage": {{"bonus_result": [{{"bonus_id": 2, "result": {{"respin_list": [{{{}}}]}}}}]}}}})", respin));
    EXPECT_FALSE(Find("Stage/Board"));
}

}

}
