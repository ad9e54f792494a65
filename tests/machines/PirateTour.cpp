/*
 * Plays the pirate machine: voyages that open further slot machines and turn reels wild, and its
 * jackpots. Two tests lower the collect counts to 1, 2, 3 and 4, so a voyage gets to its later
 * stages quickly.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct PirateTour : MachineTour {
    PirateTour() : MachineTour("pirate") {}
};

TEST_F(PirateTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(PirateTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(PirateTour, OpensAllSlotMachinesAndMakesReelsWild) {
    Rewrite(R"({"enter": {"custom": {"fs_collect_count": [1, 2, 3, 4]}}})");
    TourFeature(R"({"feature": 0, "twists": {"count": 7}})", 3.5);
}

TEST_F(PirateTour, BeginsEachVoyageWithTwoSlotMachinesAndNoWildReel) {
    Rewrite(R"({"enter": {"custom": {"fs_collect_count": [1, 2, 3, 4]}}})");
    Sit();
    const auto isLocked = [&] { return Find("Ship 4/Lock")->Get<Animator>()->GetState().Is("Locked"); };
    // The second voyage shows that nothing is left of the first: ship 4 has to be locked again and
    // no reel may be wild yet.
    for (int voyage = 0; voyage < 2; ++voyage) {
        Begin(R"({"feature": 0})");
        WaitFor("Stage/Stages");
        Stop("two");
        EXPECT_TRUE(isLocked());
        EXPECT_FALSE(Find("Sticky/First"));
        WaitUntil("the second wild reel", [&] { return Find("Ship 4/Sticky/Second"); }, 120);
        Stop("four");
        EXPECT_FALSE(isLocked());
        Finish([&] { Hurry(); });
    }
}

TEST_F(PirateTour, PaysEachJackpot) {
    TourFeature(R"({"feature": 1})", 4);
    PlayEachRound(1);
}

TEST_F(PirateTour, CalmsJackpotSymbolsOnceTheirRunIsBroken) {
    // Jackpot symbols on the first two reels start the animation, and the third reel has none to
    // continue the run. With no features left, nothing else can keep the turn going.
    Rewrite(R"({"strips": [["944", "944", "555", "666", "777"], ["4", "5", "6", "7", "8"]], "features": []})");
    Sit();
    Begin("{}");
    WaitFor("Stage/Reels/Winning");
    // Winning must be seen during the turn and be gone after it, so both checks are needed.
    Finish();
    EXPECT_FALSE(Find("Stage/Reels/Winning"));
}

TEST_F(PirateTour, SurvivesBadAnswers) {
    Sit();
    for (
        const char* const round :
        {R"("sticky_reels": [5])", R"("sticky_reels": [0, 1, 2], "spin": {})",
         R"("spin": {"result": {"reel_output_list": [0, 0, 0, 0, 0]}, "windows": [{"result": {"reel_output_list": [0]}}]})"})
        ExpectToSurvive(fmt::format(
            R"({{"damage": {{"bonus_result": [{{"bonus_id": 2, "result": {{"round_list": [{{{}}}]}}}}]}}}})", round));
}

}

}
