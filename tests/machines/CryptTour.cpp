/*
 * Tests the crypt machine, where ghosts and skeletons fill one meter each until a crypt opens.
 * Wish builds rounds with chosen stops and twists, and Stages reads both meters as one string for
 * comparison before and after. A wild flies to its meter after landing, so tests run on for a
 * second before they read it, except where the flight itself matters.
 */
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct CryptTour : MachineTour {
    CryptTour() : MachineTour("crypt") {}

    // A ghost lands, and at the stop 5 of the fourth reel a skeleton.
    static std::string Wish(int fourthStop, std::string_view twists) {
        return fmt::format(R"({{"stops": [0, 5, 0, {}, 0], "twists": {{{}}}}})", fourthStop, twists);
    }
    std::string Stages() const { return Text("Crypts/Left/Meter") + Text("Crypts/Right/Meter"); }
};

TEST_F(CryptTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(CryptTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(CryptTour, OpensOneCryptAndThenTheOther) {
    TourFeature(Wish(0, R"("opens": 100, "opens_other": 100, "lands": 15, "boosts": 40)"), 6);
}
TEST_F(CryptTour, PlaysFreeSpins) { TourFeature(R"({"feature": 0, "spins": [{"wins": true}]})", 8); }

TEST_F(CryptTour, PaysJackpotsAndCharacters) {
    Sit();
    // Ghost and skeleton both land and both crypts open, so at least ten bets are due from each.
    EXPECT_GE(Play(Wish(5, R"("opens": 100, "lands": 0, "types": [[1, 1]])")), 2 * 10 * BET);
    EXPECT_GE(Play(Wish(0, R"("opens": 100, "lands": 0, "types": [[2, 1]], "boosts_character": 0)")), 10 * BET);
    Play(Wish(0, R"("opens": 100, "lands": 50, "types": [[2, 1]], "boosts_character": 60)"));
}

TEST_F(CryptTour, KeepsItsWildsForEachBetUntilTheirCryptOpens) {
    Sit();
    const std::string empty = Stages();
    for (int i = 0; i < 3; ++i) Play(Wish(5, R"("opens": 0)"));
    Run(1);
    const std::string both = Stages();
    EXPECT_NE(both, empty);
    SetBet(2 * BET);
    EXPECT_EQ(Stages(), empty);
    Leave();
    Return();
    EXPECT_EQ(Stages(), both);

    // Both meters have taken the same three wilds and should read alike, so this text serves for
    // both: the left must differ from it once its crypt has opened, while the right must keep it.
    const std::string right = Text("Crypts/Right/Meter");
    Play(Wish(0, R"("opens": 100, "opens_other": 0)"));
    EXPECT_NE(Text("Crypts/Left/Meter"), right);
    EXPECT_EQ(Text("Crypts/Right/Meter"), right);
}

TEST_F(CryptTour, CountsAWildOnceWhereItsBetIsChosenAgainWhileItFlies) {
    Sit();
    const std::string empty = Stages();
    const auto landSkeleton = [&] { EXPECT_EQ(Play(R"({"stops": [0, 1, 2, 5, 0], "twists": {"opens": 0}})"), 0); };
    landSkeleton();
    Run(1);
    landSkeleton();
    ASSERT_TRUE(Find("Front/Wilds/Flight"));
    // Chosen while the second wild is still in the air. If that wild were counted by the bet's
    // state and again on arrival, the meter would hold three and reach its first stage too early;
    // only the third landing may do that.
    SetBet(BET);
    Run(1);
    EXPECT_EQ(Stages(), empty) << "the first stage takes three";
    landSkeleton();
    Run(1);
    EXPECT_NE(Stages(), empty);
}

TEST_F(CryptTour, SurvivesBadAnswers) {
    Sit();
    // Each entry is placed inside the braces of the result object by the format string below.
    for (const char* const result :
         {R"("initial_type": 3)", R"("respin_list": [{"cells": [9]}])", R"("side_list": [{"side": 2}])",
          R"("side_list": [{"prize_list": [{"cell": -1}]}])"})
        ExpectToSurvive(
            fmt::format(R"({{"damage": {{"bonus_result": [{{"bonus_id": 2, "result": {{{}}}}}]}}}})", result));
}

}

}
