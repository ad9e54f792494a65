/*
 * Plays the piggy machine, whose three pots collect symbols for each bet and open into respins. As
 * on similar machines, the twist "opens" decides whether they do: 0 keeps a turn plain, 100 opens
 * them. Fixed strips decide which pots receive something.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct PiggyTour : MachineTour {
    PiggyTour() : MachineTour("piggy") {}

    // Pots are numbered 0 for Mystery, 1 for Double and anything else for Collect.
    static std::string Pot(int pot) {
        return fmt::format("Stage/Pots/{}", pot == 0 ? "Mystery" : pot == 1 ? "Double" : "Collect");
    }
};

TEST_F(PiggyTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"wins": false, "twists": {"opens": 0}})", R"({"wins": true, "twists": {"opens": 0}})");
}
TEST_F(PiggyTour, HasFairRounds) { ExpectFairRounds(); }

// Every symbol of the board acts, in the order of the pots.
TEST_F(PiggyTour, OpensAllPots) {
    Rewrite(R"({"strips": [["a", "b", "c", "5", "6"], ["e"]]})");
    TourFeature(R"({"twists": {"opens": 100, "lands": 15, "symbols": [[13, 3], [15, 1], [16, 1], [17, 1]]}})", 3);
}

// What is on sale opens them too, at its own bet.
TEST_F(PiggyTour, SellsThePots) {
    Sit();
    EXPECT_GT(PlayBoughtBonus(), 28'000);
    // The bonus was played at its own bet, so the usual one is set again before an ordinary turn
    // shows that the machine goes on.
    SetBet(BET);
    Play(R"({"wins": false, "twists": {"opens": 0}})");
}

TEST_F(PiggyTour, FillsThePotsOfEachBet) {
    // The strips have an a and a c but no b, unlike those of OpensAllPots. So pots 0 and 2 get
    // three each, and pot 1 stays at 0.
    Rewrite(R"({"strips": [["a", "5", "c", "5", "6"], ["e"]]})");
    Sit();
    Play(R"({"twists": {"opens": 0}})");
    Run(1);  // until the last pig has arrived
    EXPECT_TRUE(Text(Pot(0)).starts_with("3")) << Text(Pot(0));
    EXPECT_TRUE(Text(Pot(1)).starts_with("0")) << Text(Pot(1));
    SetBet(2000);
    EXPECT_TRUE(Text(Pot(0)).starts_with("0")) << Text(Pot(0));
    SetBet(BET);
    EXPECT_TRUE(Text(Pot(2)).starts_with("3")) << Text(Pot(2));
    Play(R"({"twists": {"opens": 100}})");
    EXPECT_TRUE(Text(Pot(0)).starts_with("0")) << Text(Pot(0));
}

TEST_F(PiggyTour, SurvivesBadAnswers) {
    Sit();
    // The first two break the landing itself, with a column off the board and a number in place of
    // an object. The next three land properly and break the act that follows, and the last names a
    // jackpot that doesn't fit.
    for (
        const char* const result :
        {R"("respins": [[{"column": 9, "row": 0, "symbol": 13, "credit": 5}]])", R"("respins": [[7]])",
         R"("respins": [[{"column": 0, "row": 0, "symbol": 13, "credit": 5}]], "acts": [{"effect": 7}])",
         R"("respins": [[{"column": 0, "row": 0, "symbol": 13, "credit": 5}]], "acts": [{"column": 8}])",
         R"("respins": [[{"column": 0, "row": 0, "symbol": 13, "credit": 5}]], "acts": [{"targets": [{"column": 0, "row": 7, "symbol": 13, "credit": 5}]}])",
         R"("respins": [[{"column": 0, "row": 0, "symbol": 13, "jackpot": 8, "credit": 5}]])"})
        ExpectToSurvive(
            fmt::format(R"({{"wins": false, "damage": {{"bonus_result": [{{"bonus_id": 26001, {}}}]}}}})", result));
}

}

}
