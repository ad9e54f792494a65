/*
 * Plays the machine "sands" by fixed requests: its base game, its feature and a round that opens
 * more boards. MachineTour sits down, spins and waits; the last test hands the machine a damaged
 * answer instead.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct SandsTour : MachineTour {
    SandsTour() : MachineTour("sands") {}
};

TEST_F(SandsTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(SandsTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(SandsTour, CollectsCoins) { TourFeature(R"({"feature": 0})", 4); }

TEST_F(SandsTour, OpensMoreBoards) {
    Sit();
    Begin(R"({"feature": 0, "twists": {"spins": 3, "collects": 60, "extra": 30, "unlocks": [0, 1, 2, 200]}})");
    WaitForText("SPINS: 1");
    Run(1.5);
    Stop("boards");
    EXPECT_GT(Finish([&] { Hurry(); }), 0);
}

TEST_F(SandsTour, SurvivesBadAnswers) {
    Sit();
    // Board 9 is opened although the highest index is given as 3, and a collect names column 7.
    ExpectToSurvive(R"({"wins": false, "damage": {"bonus_result": [{"bonus_id": 22601, "spin_count": 1, "result": {
        "maximum_available_slot_machine_index": 3, "remained_collect_count_per_slot": [0, 1, 1, 1],
        "board_spins": [{"landings": [], "collects": [{"board": 0, "column": 7, "targets": []}], "open": 9}]}}]}})");
}

}

}
