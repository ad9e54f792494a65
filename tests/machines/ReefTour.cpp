/*
 * Plays the "reef" machine: the base game, the shark, free spins, and shells whose pay depends on
 * the number of special symbols. Features are wished for by index, and PlayAlong does the picking
 * that the shark waits for. The last test feeds in damaged bonus results that the machine has to
 * get over.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct ReefTour : MachineTour {
    // Sent as "feature" in the wishes, so they must keep to the machine's own numbering.
    static constexpr int SHELLS = 0, SHARK = 1, FREE_SPINS = 2;

    ReefTour() : MachineTour("reef") { lineBonus = 23702; }

    // Under auto spin the machine has to pick by itself.
    void PlayAlong() override {
        if (++frames % 30 != 0 || Get<bool>("./autoSpin")) return;
        // Frame 30 taps Fish 4, frame 60 Fish 2, and so on by turns.
        TryTap(frames % 60 == 0 ? "Shark/Fish 2" : "Shark/Fish 4");
        TryTap("Shark/Chest 3");
    }

    int frames = 0;
};

TEST_F(ReefTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(ReefTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(ReefTour, FeedsTheShark) { TourFeature(fmt::format(R"({{"feature": {}}})", SHARK), 2); }
TEST_F(ReefTour, OpensShellsInFreeSpins) { TourFeature(fmt::format(R"({{"feature": {}}})", FREE_SPINS), 4); }

TEST_F(ReefTour, PaysBySpecialSymbols) {
    Rewrite(R"({"strips": [["9", "a", "b", "c", "8"]]})");
    Sit();
    const auto play = [&](int count) {
        Begin(
            fmt::format(R"({{"feature": {}, "twists": {{"types": [[2, 1]], "specials": [[{}, 1]]}}}})", SHELLS, count));
        Run(3.5);
        Stop(fmt::format("{} bubbles", count));
        return Finish();
    };
    EXPECT_EQ(play(6), 3 * BET);
    EXPECT_EQ(play(11), 20 * BET);
    // The lower counts are checked for an exact pay; from 12 on, more than 25 bets may come.
    EXPECT_GE(play(12), 25 * BET);
}

TEST_F(ReefTour, SurvivesBadAnswers) {
    Sit();
    // Among them are a position at 7, shells without an index, a jackpot of 8 and a game of seven
    // steps.
    for (
        const char* const result :
        {R"({"bonus_id": 23702, "result": {"shell_type": 2, "shell_symbols_position_list": [{"value": [7, 0]}], "shell_index_list": [0]}})",
         R"({"bonus_id": 23702, "result": {"shell_type": 2, "shell_symbols_position_list": [{"value": [0, 0]}], "shell_index_list": []}})",
         R"({"bonus_id": 23704, "result": {"special_symbol_count": 2}})",
         R"({"bonus_id": 23703, "result": {"jackpot_index": 8}})",
         R"({"bonus_id": 23705, "result": {"round_steps": [1, 2], "hiden_steps_weights": []}})",
         R"({"bonus_id": 23705, "result": {"round_steps": [1, 1, 1, 1, 1, 1, 1]}})"})
        ExpectToSurvive(fmt::format(R"({{"wins": false, "damage": {{"bonus_result": [{}]}}}})", result));
}

}

}
