/*
 * Plays the pearls machine, whose bags fill during the base game and start features when they
 * open. The twist "opens" steers this: 0 keeps the bags shut where a test looks at something else,
 * and ALL_OPEN empties them all at once.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct PearlsTour : MachineTour {
    PearlsTour() : MachineTour("pearls") {}

    static constexpr const char* ALL_OPEN = R"({"stops": [0, 0, 0, 0, 0], "twists": {"opens": 100}})";
};

TEST_F(PearlsTour, PlaysTheBaseGame) {
    // Shut bags keep the losing and the winning spin free of features.
    TourBaseGame(R"({"wins": false, "twists": {"opens": 0}})", R"({"wins": true, "twists": {"opens": 0}})");
}
TEST_F(PearlsTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(PearlsTour, TipsBagsOver) { TourFeature(R"({"feature": 0, "twists": {"opens": 0, "tips": 100}})", 1); }

// Every spin has lamps, sacks and oysters, and fills the row of a jackpot.
TEST_F(PearlsTour, FindsTreasuresInFreeSpins) {
    Rewrite(R"({"strips": [["9", "5", "c", "6", "7"], ["5", "6", "7", "8", "4"]],
        "games": {"free": {"count": 3, "strip_set": 1, "twists": {"pearl_treasures": {"jackpot_bonus_id": 24405,
            "sacks": [[1, 1]], "lamps": [[1, 4], [0, 6]], "awards": [[1, 1]], "oysters": [[1, 1]], "jackpots": [1, 1, 0, 0]}}}}})");
    TourFeature(ALL_OPEN, 3.5);
}

TEST_F(PearlsTour, FillsTheBagsOfEachBet) {
    // Strips of a single symbol bring the same board at every stop, so the counts after one turn
    // are known.
    Rewrite(R"({"strips": [["9", "5", "c", "6", "7"], ["5", "6", "7", "8", "4"]]})");
    Sit();
    const auto bags = [this] {
        return Text("Stage/Bags/Prizes/Text") + " " + Text("Stage/Bags/Double/Text") + " " +
               Text("Stage/Bags/Pearls/Text");
    };
    Play(R"({"twists": {"opens": 0}})");
    EXPECT_EQ(bags(), "6 3 3");
    SetBet(2000);
    // Each bet has bags of its own: another bet shows empty ones, and going back to the first has
    // to bring its counts back.
    EXPECT_EQ(bags(), "0 0 0");
    SetBet(BET);
    EXPECT_EQ(bags(), "6 3 3");
    Play(ALL_OPEN);
    // Opening the bags uses up what was collected, so the counts begin again at zero.
    EXPECT_EQ(bags(), "0 0 0");
}

TEST_F(PearlsTour, SurvivesBadAnswers) {
    Sit();
    // These name columns, symbols, jackpots and prizes that don't fit, and a spin count without
    // its spin. The bags stay shut, so no feature of the round itself mixes with the damage.
    for (const char* const damage :
         {R"("custom": {"treasures": [{"column": 7, "symbol": 14, "credit": 5}]})",
          R"("custom": {"treasures": [{"column": 1, "symbol": 15, "jackpot_index": 6}]})",
          R"("bonus_result": [{"bonus_id": 24400, "result": {"open_pots": [true]}, "spin_count": 1, "spins": []}])",
          R"("bonus_result": [{"bonus_id": 24450, "result": {"prizes": [0, 0, 0, 0, 5]}}])",
          R"("bonus_result": [{"bonus_id": 24405, "result": {"jackpot_index": 7}}])"})
        ExpectToSurvive(fmt::format(R"({{"wins": false, "twists": {{"opens": 0}}, "damage": {{{}}}}})", damage));
}

}

}
