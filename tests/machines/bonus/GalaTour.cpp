/*
 * Plays the machine "gala" with its two features, free spins that collect diamonds and a wheel
 * with jackpots. The wheel is watched while it turns, so that each payment can be compared with
 * the segment under the pointer.
 */
#include "machines/MachineTour.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

namespace {

struct GalaTour : MachineTour {
    GalaTour() : MachineTour("gala") {}
};

TEST_F(GalaTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(GalaTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(GalaTour, CollectsDiamondsInFreeSpins) { TourFeature(R"({"feature": 0})", 4); }
TEST_F(GalaTour, ClimbsTheJackpotsOnTheWheel) { TourFeature(R"({"feature": 1, "round": 5})", 4); }

TEST_F(GalaTour, TheWheelRestsOnWhatItPaysAndAddsThreeSpinsAtMost) {
    Sit();
    Begin(R"({"feature": 1, "round": 7})");
    EventWatch pay("OnWinEvent", "WheelPay");
    std::string spins;
    EXPECT_GT(Finish([&] {
                  // Kept from call to call, because the wheel is gone when the round has finished.
                  // What remains is the last count it showed.
                  if (Find("Wheel Stage")) spins = Text("Wheel Stage/Meter");
                  if (!pay.heard) return;
                  // Emptying heard lets each payment be checked once. The first digit is enough:
                  // 500,000 has to stand under a large 5.
                  const char leading = std::to_string(std::exchange(pay.heard, {})->value.To<int64_t>())[0];
                  EXPECT_NE(TextUnderPointer("Wheel Stage/Wheel").find(fmt::format("<size=30>{}<", leading)),
                            std::string::npos);
              }),
              500 * BET);
    EXPECT_NE(spins.find("7 / 7"), std::string::npos);
    PlayEachRound(1);
}

TEST_F(GalaTour, SurvivesBadAnswers) {
    Sit();
    // A stop at 18 and a list of spins without any fields.
    for (const char* const spins : {R"([{"stop_index": 18, "amount": 1}])", "[{}, {}, {}, {}, {}]"})
        ExpectToSurvive(fmt::format(
            R"({{"damage": {{"bonus_result": [{{"bonus_id": 2, "result": {{"spin_list": {}}}}}]}}}})", spins));
    EXPECT_FALSE(Find("Wheel Stage"));
}

}

}
