#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct MacawTour : MachineTour {
    MacawTour() : MachineTour("macaw") {}
};

TEST_F(MacawTour, PlaysFourMachinesAtOnce) {
    TourBaseGame(R"({"wins": false, "twists": {"pays": []}})", R"({"wins": true})");
}
TEST_F(MacawTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(MacawTour, OpensMachinesInFreeSpins) { TourFeature(R"({"feature": 0})", 4); }

TEST_F(MacawTour, PaysMacawsOfAllMachinesTogether) {
    Rewrite(R"({"strips": [["1", "1", "1", "5", "6"]], "coins": [], "features": []})");
    Sit();
    Begin(R"({"twists": {"pays": [[48, 7]]}})");
    WaitForText("MACAWS PAY 7,000");
    Stop("macaws");
    EXPECT_EQ(Finish(), 7 * BET);
}

// A golden macaw opens one machine with each spin, and the next free spins begin with one again.
TEST_F(MacawTour, ClosesTheMachinesAfterwards) {
    Sit();
    for (int i = 0; i < 2; ++i) {
        Begin(R"({"feature": 0})");
        WaitFor("Tree 4/Lock");
        EXPECT_TRUE(Find("Tree 2/Lock")->Get<Animator>()->GetState().Is("Locked"));
        Finish([&] { Hurry(); });
        EXPECT_FALSE(Find("Tree 2/Lock"));
    }
}

TEST_F(MacawTour, SurvivesBadAnswers) {
    Sit();
    for (const char* const damage :
         {R"("windows": [])", R"("windows": [{"result": {"reel_output_list": [0]}}])",
          R"("custom": {"h1_pay": 100, "h1_pay_slot": [true]})", R"("custom": {"keys": [{"window": 7}]})",
          R"("custom": {"keys": [{"window": 0, "column": 9}]})", R"("custom": {"keys": [{}, {}, {}, {}]})"})
        ExpectToSurvive(fmt::format(R"({{"wins": false, "damage": {{{}}}}})", damage));
}

}

}
