/*
 * Plays the medusa machine through whole rounds, and tests without any machine how its board
 * merges runs of medusas. The rounds are steered by JSON, while the board test calls
 * FindMergedRuns on a fixed board, one line at a time.
 */
#include "machines/MDU/MDUBoard.h"
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot::MDU {

namespace {

struct MedusaTour : MachineTour {
    MedusaTour() : MachineTour("medusa") {}
};

TEST_F(MedusaTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(MedusaTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(MedusaTour, NudgesAndRespins) { TourFeature(R"({"feature": 0})", 3); }
TEST_F(MedusaTour, CountsFreeSpinsOnItsScatters) {
    TourFeature(R"({"feature": 1, "twists": {"added_spins": [[2, 1]]}, "spins": [{"wins": true}]})", 1.5);
}

TEST_F(MedusaTour, PaysEachPowerUpToItsLimit) {
    Sit();
    for (int kind = 0; kind < 4; ++kind) {
        Begin(fmt::format(R"({{"feature": 0, "twists": {{"respins": 1, "symbols": [[11, 5], [1, 2], [12, 3]],
            "power_ups": [[{}, 1]], "left_wheel": [[4, 1]], "right_wheel": [[11, 1]]}}}})",
                          kind));
        // Both flags begin anew with each kind, and std::exchange lets each stop happen once a
        // round, though the callback runs again and again until the round ends.
        bool hasSeenWheels = false, hasSeenPay = false;
        Finish([&] {
            if (Find("Stage/Wheels") && !std::exchange(hasSeenWheels, true)) Stop("wheels");
            if (Find("Stage/Tall Reels") && !std::exchange(hasSeenPay, true)) Stop(fmt::format("merged {}", kind));
            Hurry();
        });
        EXPECT_EQ(hasSeenWheels, PowerUp(kind) == PowerUp::Wheel);
    }
    EXPECT_GT(Get("./turn/earnCredit"), 5 * 25 * BET) << "the minor jackpot, five times";
}

TEST_F(MedusaTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"custom": {"base_final_output_list": [[1, 1]]}}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"respin_reel_output_table": [[1]]}}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 1, "result": {"scatter_before_medusa_power": [{"col": 9}]}}]}})");
}

TEST(MedusaBoardTest, MergesTheRunsThatAWinningLineTouches) {
    // The board is read as rows of five cells, a line as one row number for each column. A merged
    // run is its column, its lowest row and its height: along row 0 the second column has medusas
    // in rows 0 and 1, hence {{1, 1}, 2}. The medusa in the fourth column stays out, since the
    // third cell of that row is blank.
    constexpr int M = MEDUSA, W = WHEEL_MEDUSA, _ = BLANK;
    const BoardRows rows = {{M, M, _, M, _}, {M, M, _, _, _}, {M, _, _, _, _}, {M, W, M, _, _}, {M, M, M, _, _}};
    const auto merged = [&](LineRows line) { return FindMergedRuns(rows, {line}); };
    using Runs = std::vector<MergedRun>;
    EXPECT_EQ(merged({2, 2, 2, 2, 2}), Runs()) << "one medusa wins nothing";
    EXPECT_EQ(merged({0, 0, 0, 0, 0}), (Runs{{{0, 4}, 5}, {{1, 1}, 2}})) << "not beyond the gap";
    EXPECT_EQ(merged({3, 3, 3, 3, 3}), (Runs{{{0, 4}, 5}, {{2, 4}, 2}})) << "a wheel's cell leads on, but isn't merged";
}

}

}
