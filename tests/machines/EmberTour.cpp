/*
 * Tours the "ember" machine, where a bonus offers a choice of games. PlayAlong taps the offer
 * named by a member that a test can change before its turn begins. Further tests look at the
 * letters that leave the reels and at answers that don't fit.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct EmberTour : MachineTour {
    EmberTour() : MachineTour("ember") {}

    void PlayAlong() override {
        // One tap in 45 frames, at whatever offer is chosen at that moment.
        if (++frames % 45 == 0) TryTap("Offers/" + choice);
    }

    std::string choice = "3";
    int frames = 0;
};

TEST_F(EmberTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(EmberTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(EmberTour, PlaysTheChosenGames) { TourFeature(R"({"feature": 2})", 4); }
TEST_F(EmberTour, FillsTheOrb) { TourFeature(R"({"feature": 0})", 8); }
TEST_F(EmberTour, PaysEachJackpot) {
    Sit();
    PlayEachRound(1);
}

TEST_F(EmberTour, TheMysteryShowsWhatItBrings) {
    Sit();
    choice = "5";
    Begin(R"({"feature": 2})");
    WaitFor("Front/Choice");
    EXPECT_FALSE(CanTap("In Game/Button Spin"));
    Stop("choice");
    // The comma operator runs PlayAlong for its tap and passes on only the flag, so the wait
    // itself makes the choice.
    WaitUntil("the games", [&] { return PlayAlong(), Get<bool>("./customData/isFreeSpin"); });
    EXPECT_GE(Get<int>("./bonus/response/row"), 3);
    Finish([&] { Hurry(); });
}

TEST_F(EmberTour, SomeLettersLeaveTheReels) {
    Sit();
    Begin(R"({"wins": false, "twists": {"one_in": 1}})");
    WaitFor("Front/Removed");
    Stop("removed");
    // Taken while the turn still runs, then compared with the symbols that are visible once it has
    // finished.
    const auto removed = Get<List<int>>("./spin/response/removeSymbolList");
    Finish();
    flow().reels().machine().VisitVisible(
        [&](const BaseSymbol& symbol) { EXPECT_FALSE(removed.Contains(symbol.symbolIndex())); });
}

TEST_F(EmberTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"wins": true, "damage": {"custom": {"cascade_multipliers": [1]}}})");
    ExpectToSurvive(R"({"damage": {"custom": {"cascade_multipliers": [1], "remove_symbol_list": [5, 6, 7, 8]}}})");
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 1, "spin_count": 3, "result": {"row": 9}}]}})");
}

}

}
