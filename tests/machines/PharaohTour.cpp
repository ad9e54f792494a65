/*
 * Plays the pharaoh machine, where the player and others in the room take spots on a shared board
 * that pays once it is full. Tests control who fills it: TWO_STACKS wins a spot for the player
 * while the others stand still, and OTHERS_FILL_THE_BOARD lets the others take the rest.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

constexpr const char* TWO_STACKS = R"({"stops": [18, 18, 0, 0, 0], "twists": {"spots_in_100_spins": 0}})";
// 2,400 spots in 100 spins are 24 for each spin, as many as an empty board has.
constexpr const char* OTHERS_FILL_THE_BOARD = R"({"wins": false, "twists": {"spots_in_100_spins": 2400}})";

struct PharaohTour : MachineTour {
    PharaohTour() : MachineTour("pharaoh") {}

    std::string SpotsLeft() const { return Text("Button Spots/Text Count"); }
};

TEST_F(PharaohTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(PharaohTour, HasFairRounds) { ExpectFairRounds(); }
// The lead-up gives the player a spot before the others fill the board.
TEST_F(PharaohTour, PaysAFullBoard) { TourFeature(OTHERS_FILL_THE_BOARD, 5, TWO_STACKS); }
TEST_F(PharaohTour, PaysAJackpot) { TourFeature(R"({"feature": 0, "round": 2})", 3); }

TEST_F(PharaohTour, WinsASpotThatFillsTheBoard) {
    // With 22 of 24 spots taken, the first win leaves one, and the second fills the board and
    // begins a new one with 24 left.
    Amend("machines/pharaoh", R"({"twists": {"community": {"taken_at_first": 22}}})");
    Sit();
    EXPECT_EQ(SpotsLeft(), "2");
    Begin(TWO_STACKS);
    WaitForText("IS YOURS");
    Stop("prize");
    WaitFor("Room Board");
    Run(1.5);
    Stop("spot");
    EXPECT_GE(Finish(), BET);
    EXPECT_EQ(SpotsLeft(), "1");
    Begin(TWO_STACKS);
    WaitFor("Room Board/Rounds");
    Run(2);
    Stop("round");
    Finish([&] { Hurry(); });
    EXPECT_EQ(SpotsLeft(), "24");
}

TEST_F(PharaohTour, MultipliesTheBetOfMoreThanTwoReels) {
    Sit();
    for (const int reels : {3, 5}) {
        Begin(fmt::format(R"({{"stops": [18, 18, 18, {}], "twists": {{"spots_in_100_spins": 0}}}})",
                          reels == 3 ? "0, 0" : "18, 18"));
        WaitForText("IS YOURS");
        Run(1.2);
        Stop(fmt::format("box {}", reels));
        Run(2.2);
        Stop(fmt::format("prize {}", reels));
        // Three reels must pay at least 2,000 and five at least 50,000.
        EXPECT_GE(Finish([&] { Hurry(); }), (reels == 3 ? 2 : 50) * BET);
    }
}

// Some of those on the board have no profile.
TEST_F(PharaohTour, FollowsTheRoomBetweenTurns) {
    Amend("machines/pharaoh", R"({"twists": {"community": {"others": ["nobody", "no one"]}}})");
    Sit();
    const std::string before = SpotsLeft();
    // No turn is played here, so the count can change only through the others in the room.
    WaitUntil("another player's spot", [&] { return SpotsLeft() != before; }, 300);
    Tap("Button Spots");
    WaitFor("Room Board");
    Stop("board");
    Tap("Button Spots");
    WaitUntilGone("Room Board");
    Play("{}");
}

TEST_F(PharaohTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"custom": {"community_collect_data": [{"value": []}]}}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 19901, "result": {"scatter_stack_columns": [9], "board_column": 8}}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 19902, "result": {"frame_movement_data": [], "earn_credit_per_round": [5]}}]}})");
}

}

}
