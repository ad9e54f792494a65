/*
 * Plays the machine "storm", which lets the player choose between respins and free spins. The
 * field choice says which button PlayAlong taps, and a test may change it in the middle of a round
 * to go the other way next time. The remaining tests fix strips and heights, and compare what is
 * paid and shown.
 */
#include "machines/MachineTour.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

struct StormTour : MachineTour {
    StormTour() : MachineTour("storm") {}

    // Also called within the conditions below, where the comma lets it tap first and then gives
    // the answer of the comparison.
    void PlayAlong() override { TryTap(choice); }

    std::string choice = "Button Respins";
};

TEST_F(StormTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(StormTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(StormTour, TurnsAWheelForFullColumns) {
    TourFeature(R"({"feature": 0, "heights": [2, 3, 4, 5, 6, 3], "twists": {"lands": 20}})", 4);
}

TEST_F(StormTour, LetsThePlayerChooseFreeSpins) {
    choice = "Button Free Spins";
    Sit();
    Begin(R"({"feature": 0})");
    WaitFor("Popup Manager/Choice");
    Run(0.5);
    Stop("choice");
    WaitUntil("free spins", [&] { return PlayAlong(), Text("Stage/Title").starts_with("FREE SPINS"); });
    Stop("free spins");
    EXPECT_GT(Finish([&] { Hurry(); }), 0);
}

// Each time he chooses free spins he may win another choice, which is played between them.
TEST_F(StormTour, OffersTheChoiceAgainInFreeSpins) {
    choice = "Button Free Spins";
    Rewrite(R"({"strips": [["c5678", "c5678", "c5678", "95678", "95678", "95678"], ["d"]]})");
    Sit();
    // At stops of 0 the first three reels show a c, and the others a 9.
    Begin(R"({"stops": [0, 0, 0, 0, 0, 0]})");
    WaitUntil("free spins", [&] { return PlayAlong(), Text("Stage/Title").starts_with("FREE SPINS"); });
    // Changed only after the free spins have begun. Otherwise the next choice would be free spins
    // again, and the title would not turn to RESPINS.
    choice = "Button Respins";
    WaitUntil(
        "the choice again", [&] { return Hurry(), PlayAlong(), Text("Stage/Title").starts_with("RESPINS"); }, 120);
    Stop("respins in free spins");
    WaitUntil(
        "the free spins that are left",
        [&] { return Hurry(), PlayAlong(), Text("Stage/Title").starts_with("FREE SPINS"); }, 120);
    EXPECT_GT(Finish([&] { Hurry(); }), 0);
}

TEST_F(StormTour, SellsTheChoice) {
    Sit();
    EXPECT_GT(PlayBoughtBonus(), 0);
}

// Both collectors pay all cash, which is worth nothing afterwards.
TEST_F(StormTour, CollectsCash) {
    // Letters go on after 9, so a is the cash, 10, and b its collector, 11. The first reel has
    // nothing but cash, and two reels have nothing but collectors.
    Rewrite(R"({"strips": [["a", "b", "5", "6", "b", "7"], ["d"]], "features": [],
        "coins": [{"symbol": 10, "collector": 11, "kinds": [[2, "0.5x", 1]]}]})");
    Sit();
    Begin(R"({"heights": [3, 1, 2, 2, 1, 2]})");
    EXPECT_EQ(Finish([&] {
                  // The ways are the product of the heights: 3 * 1 * 2 * 2 * 1 * 2 = 24.
                  if (Text("Stage/Ways Left") == "24") Stop("cash");
              }),
              2 * 3 * BET / 2);
    // Three rows of cash at half a bet make 1.5 bets, and two collectors pay them twice: 3 * BET.
    EXPECT_EQ(Text("Stage/Ways Left"), "24");
    // Another bet makes symbols write their values anew, and cash that has been collected must
    // stay empty even then.
    SetBet(2 * BET);
    const Ref cash = flow().reels().SymbolAt({0, flow().reels().data().row - 1}).Get<SymbolLook>();
    EXPECT_EQ(cash->text->GetText(), "");
}

TEST_F(StormTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"wins": false, "damage": {"row_count_per_reel": [7, 1, 1, 1, 1, 1]}})");
    for (
        const char* const damage :
        {R"("respins": [[{"column": 0, "row": 3, "symbol": 12, "credit": 5}]], "acts": [{"row": 3, "effect": 0, "segment": 9, "prizes": [2], "targets": []}])",
         R"("respins": [], "held": [{"column": 6, "row": 0, "symbol": 12, "credit": 5}])",
         R"("respins": [], "heights": [2, 2])"})
        ExpectToSurvive(
            fmt::format(R"({{"wins": false, "damage": {{"bonus_result": [{{"bonus_id": 26101, {}}}]}}}})", damage));
}

}

}
