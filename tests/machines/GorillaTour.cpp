/*
 * Plays the gorilla machine through MachineTour's steps, with the stops of its rounds chosen in
 * JSON wishes. Its features are free spins and a gold gorilla that fills a reel.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct GorillaTour : MachineTour {
    GorillaTour() : MachineTour("gorilla") {}
};

TEST_F(GorillaTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"stops": [4, 18, 2, 8, 3]})", R"({"stops": [0, 10, 5, 16, 13]})");
}
TEST_F(GorillaTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(GorillaTour, PlaysFreeSpinsInWhichSymbolsBecomePrizes) {
    TourFeature(
        R"({"feature": 0, "spins": [{"feature": 0, "stops": [12, 22, 11, 5, 25]},
                                    {"feature": 0, "stops": [9, 17, 8, 10, 12]}]})",
        2);
}

TEST_F(GorillaTour, AGoldGorillaFillsItsReel) {
    TourFeature(R"({"feature": 1, "stops": [0, 2, 8, 6, 0]})", 2);
    Begin(R"({"feature": 1, "stops": [4, 1, 10, 1, 6]})");
    // Waits for the landing itself, so a round that pays enough without the gold gorilla does not
    // pass.
    WaitFor("Gold Landing");
    EXPECT_GE(Finish(), 3 * BET);
    Stop("filled");
}

TEST_F(GorillaTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"feature": 0, "damage": {"bonus_result": [{"bonus_id": 1, "spins": [
        {"result": {"reel_output_list": [0, 0, 0, 0, 0]}, "custom": {"base_output_list": [[1]], "replace_column_list": [true]}}]}]}})");
    // Each text is the inside of one bonus entry. In the format below, doubled braces stand for
    // single ones, and the innermost pair is where the text goes.
    for (const char* const bonus : {R"("bonus_id": 2, "result": {"replace_symbol": [{"column": 2, "row": 9}]})",
                                    R"("bonus_id": 22504, "result": {"expanded_column_list": [5]})",
                                    R"("bonus_id": 22504, "result": {"coin_list": [{"column": 3, "row": 3}]})"})
        ExpectToSurvive(fmt::format(R"({{"damage": {{"bonus_result": [{{{}}}]}}}})", bonus));
}

}

}
