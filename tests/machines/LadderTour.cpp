/*
 * Plays the ladder machine and checks that what its screens promise is what the server pays. The
 * central check reads the credit shown on the ladder's cover while the turn is still held there,
 * lets the turn end, and compares the two. Jackpots, the bought climb and the hint for the next
 * bet are tried apart from it, and a damaged spin has to leave no ladder on the stage.
 */
#include "core/text/FormatUtility.h"
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct LadderTour : MachineTour {
    LadderTour() : MachineTour("ladder") {}

    // What the ladder says that it pays, against what the server does.
    void ExpectResultToBePaid() {
        Begin(R"({"feature": 0})");
        WaitUntil("the result", [&] { return CanTap("Ladder/Cover"); }, 600);
        const std::string shown = Text("Ladder/Cover/Credit"), top = Text("Ladder/Boards");
        // The first line has to be at least as wide as "750,000", that is seven characters;
        // std::size counts the closing zero as well.
        EXPECT_GE(top.substr(0, top.find('\n')).size(), std::size("750,000") - 1) << top;
        const int64_t inLines = Get("./turn/earnCredit");
        Stop("result");
        Tap("Ladder/Cover");
        // Finish gives the pay of the whole turn, so the lines are taken off first. With 5,000
        // paid and 1,000 of it in lines, the cover must begin with 4,000.
        EXPECT_TRUE(shown.starts_with(FormatUtility::CommaNumberFormat(Finish() - inLines))) << shown;
    }
};

TEST_F(LadderTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(LadderTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(LadderTour, ClimbsTheLadder) { TourFeature(R"({"feature": 0, "twists": {"spins": 4}})"); }
TEST_F(LadderTour, PaysAJackpot) { TourFeature(R"({"feature": 1})", 30); }

TEST_F(LadderTour, SellsAClimbWithTheExtraThatEachBetHas) {
    Sit();
    EXPECT_GT(PlayBoughtBonus(), 0);
}

TEST_F(LadderTour, PaysWhatItsBoardShowsUpToTheGrandJackpot) {
    Amend("bets", R"({"bets": [500000000]})");  // by which its worth is told
    Sit();
    for (int i = 0; i < 3; ++i) ExpectResultToBePaid();
    Leave();
    Rewrite(R"({"strips": [["812345", "823456", "834567", "123456", "234567"], ["9b9", "995", "b56", "959", "567"]]})");
    Return();
    ExpectResultToBePaid();
    EXPECT_EQ(Get<int>("./currentBonusStep"), 5);
}

TEST_F(LadderTour, HitsLightAndWinTheirJackpot) {
    Sit();
    Begin(R"({"feature": 2})");
    WaitForText("MINOR JACKPOT");
    EXPECT_TRUE(Find("Jackpots/1/Light")->Get<Animator>()->GetState().Is("Win"));
    EXPECT_TRUE(Find("Jackpots/0/Light")->Get<Animator>()->GetState().Is("Reset"));
    Stop("jackpot");
    EXPECT_GE(Finish(), 120 * BET);
}

TEST_F(LadderTour, TellsWhichBetOpensTheNextJackpotAndSurvivesBadAnswers) {
    Sit();
    SetBet(400);
    EXPECT_NE(Text("Front/Jackpot Panel").find("1,500 FOR THE FULL MEGA"), std::string::npos);
    SetBet(BET);
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 22802, "result": {"ladder_spins": [{"result": {"reel_output_list": [0]}}]}}]}})");
    EXPECT_FALSE(Find("Stage/Ladder"));
}

}

}
