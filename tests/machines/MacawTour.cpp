/*
 * Tours the macaw machine, where up to four machines spin side by side, and pins down how the
 * others open and close. Strips are rewritten where the count of golden macaws or the pay has to
 * be known exactly. The locks are looked at during the free spins and again after them, since the
 * state of one feature must not reach the next.
 */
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
    // Without coins and features nothing but the macaws can add to the pay, which is 7 bets, or
    // 7,000.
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
    // The second time round shows that the machines opened by the first free spins are locked
    // again.
    for (int i = 0; i < 2; ++i) {
        Begin(R"({"feature": 0})");
        WaitFor("Tree 4/Lock");
        EXPECT_TRUE(Find("Tree 2/Lock")->Get<Animator>()->GetState().Is("Locked"));
        Finish([&] { Hurry(); });
        EXPECT_FALSE(Find("Tree 2/Lock"));
    }
}

// The last two reels bring one each, in the first of two spins.
TEST_F(MacawTour, EachGoldenMacawOpensAMachine) {
    Rewrite(
        R"({"strips": [["a5675678", "a6786789", "a7897895", "15671567", "16781678"]], "twists": {}, "features": [{"bonus_id": 1,
        "symbol": 10, "needed": 3, "free_spins": {"count": 2, "windows": 1, "coins": [{"symbol": 1, "kinds": [[1, 0, 1]]}],
        "twists": {"opening_windows": {"symbol": 1, "index": 1, "most": 4}}}}]})");
    Sit();
    Begin(R"({"feature": 0})");
    WaitFor("Macaw Flights/Flight");
    const auto keys = Get<BlackboardList>("./spin/response/keys");
    // Stops the test here if a key is lacking, as both are read by index next.
    ASSERT_EQ(keys.size(), 2u);
    EXPECT_NE(keys[0]->GetValue<int>("column"), keys[1]->GetValue<int>("column"));
    WaitUntil("the next spin", [&] { return Text("Stage/Title") == "FREE SPINS: 0"; });
    // One machine is open at the start and the two keys open one each, so three spin in the last
    // free spin.
    EXPECT_EQ(flow().spunReels().size(), 3u);
    Finish([&] { Hurry(); });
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
