/*
 * Plays the storm machine through its base game, its wheel, its free spins, its cash and broken
 * answers. Where the machine asks for a choice, PlayAlong gives the one that the test has set.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct StormTour : MachineTour {
    StormTour() : MachineTour("storm") {}

    void PlayAlong() override { TryTap(choice); }

    // Respins unless a test says otherwise. A test that wants the other feature has to change this
    // before its round comes to the choice.
    std::string choice = "Button Respins";
};

TEST_F(StormTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(StormTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(StormTour, TurnsAWheelForFullColumns) {
    TourFeature(R"({"feature": 0, "twists": {"lands": 45, "symbols": [[10, 9], [11, 1]]}})", 4);
}

TEST_F(StormTour, LetsThePlayerChooseFreeSpins) {
    choice = "Button Free Spins";
    Sit();
    Begin(R"({"feature": 0})");
    WaitFor("Popup Manager/Choice");
    Run(0.5);
    Stop("choice");
    // The comma makes each check try the button again before it reads the title, so a tap that
    // came too early does no harm.
    WaitUntil("free spins", [&] { return PlayAlong(), Text("Stage/Title").starts_with("FREE SPINS"); });
    Stop("free spins");
    EXPECT_GT(Finish([&] { Hurry(); }), 0);
}

TEST_F(StormTour, CollectsCash) {
    Rewrite(R"({"strips": [["a", "b", "5", "6", "7"], ["d"]], "features": []})");
    Sit();
    // Five reels of these heights give 2 * 3 * 2 * 2 * 2 = 48 ways, the number awaited below.
    Begin(R"({"heights": [2, 3, 2, 2, 2]})");
    WaitUntil("the cash",
              [&] { return Text("In Game/Win").find("0") != std::string::npos && flow().reels().CountWays() == 48; });
    Stop("cash");
    EXPECT_GT(Finish(), 0);
}

TEST_F(StormTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"wins": false, "damage": {"row_count_per_reel": [7, 1, 1, 1, 1]}})");
    ExpectToSurvive(R"({"wins": false, "damage": {"bonus_result": [{"bonus_id": 26101, "respins": [[[0, 3, 10, -1, 5]]],
        "acts": [{"row": 3, "effect": 1, "segment": 9, "targets": []}]}]}})");
}

}

}
