/*
 * Plays the machine "splash", whose rounds drop five balls into goals. AllInto makes most of the
 * requests, so that it is known beforehand where the balls go and what they pay. Other tests watch
 * the scene while Finish plays on, to follow the wheel, the pot and the sound. The payback is
 * measured without the scene, by calling the rounds of the local server directly.
 */
#include "local/rounds/Rounds.h"
#include "machines/MachineTour.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot {

namespace {

struct SplashTour : MachineTour {
    SplashTour() : MachineTour("splash") {}

    // Sends the balls into one goal, in the base game as in the fever, at a multiplier of 1. What
    // is in more goes behind the multipliers as it is, so it has to begin with a comma. It may
    // name a key again, as "multipliers" or "fever_goals" below, and the tests count on the later
    // one being taken.
    static std::string AllInto(int goal, std::string_view more = {}) {
        return fmt::format(
            R"({{"twists": {{"goals": [[{0}, 1]], "fever_goals": [[{0}, 1]], "multipliers": [[1, 1]]{1}}}}})", goal,
            more);
    }
};

TEST_F(SplashTour, PlaysTheBaseGame) {
    Sit();
    Stop("entered");
    EXPECT_EQ(Play(AllInto(3)), 0);
    Begin(R"({"twists": {"multipliers": [[1, 1]]}})");
    Run(2.5);
    Stop("balls");
    Finish();
    // One bet for each of the five balls.
    EXPECT_EQ(Play(AllInto(0)), 5 * BET);
    // Four bets for each ball, now that the multiplier is 10 instead of 1.
    EXPECT_EQ(Play(AllInto(2, R"(, "multipliers": [[10, 1]])")), 20 * BET);
    Stop("win");
    MachineEvents::SendContentUIEvent("OpenPaytable");
    Run(1);
    Stop("rules");
}

TEST_F(SplashTour, SoundsUntilTheBarHasCounted) {
    const auto isHeard = [] { return GSManager::Find("Coin_Count").GetUseCount() > 0; };
    Sit();
    Begin(AllInto(0));
    WaitUntil("the sound", isHeard);
    Finish();
    // Leaves the sound half a second to be let go after the round.
    Run(0.5);
    EXPECT_FALSE(isHeard());
}

// Each ball turns it, and each slice of 0 is a jackpot.
TEST_F(SplashTour, TurnsTheWheel) {
    TourFeature(AllInto(1, R"(, "wheel": [[0, 1], [10, 1]], "jackpot_weights": [1])"), 4);
}

// Balls land in another order than they have been dropped in.
TEST_F(SplashTour, TurnsTheWheelForEachBallByWhatThatIsWorth) {
    Sit();
    Begin(R"({"twists": {"goals": [[1, 1], [9, 1]], "multipliers": [[1, 1], [5, 1], [10, 1]], "wheel": [[2, 1]]}})");
    std::string flying;
    int prizes = 0;
    Finish([&] {
        if (Find("Flights/Flight")) {
            flying = Text("Flights/Flight");
        } else if (!flying.empty()) {
            // The flight has just gone, so the newest row has to end with the text that it
            // carried. The exchange empties flying at the same time, and so a prize is counted
            // once however often this is called afterwards.
            EXPECT_TRUE(Text("Stage/Wins/Rows").ends_with(std::exchange(flying, {}))) << Text("Stage/Wins/Rows");
            ++prizes;
        }
    });
    EXPECT_EQ(prizes, 5);
}

TEST_F(SplashTour, HasAFever) {
    TourFeature(AllInto(5, R"(, "fills": 100, "retrigger": 20, "fever_goals": [[0, 1], [4, 1], [9, 1]])"), 4);
}

// The pot fills at each bet by itself.
TEST_F(SplashTour, KeepsThePotOfEachBet) {
    Sit();
    Begin(AllInto(5, R"(, "fills": 20)"));
    // Each ball fills 20: the first brings the pot to 20, and all five to 100.
    WaitForText("20 / 300");
    Finish();
    EXPECT_EQ(Text("Stage/Pot/Count"), "100 / 300");
    SetBet(2000);
    EXPECT_EQ(Text("Stage/Pot/Count"), "0 / 300");
    SetBet(BET);
    EXPECT_EQ(Text("Stage/Pot/Count"), "100 / 300");
}

TEST_F(SplashTour, SurvivesBadAnswers) {
    Sit();
    // In turn: a goal of 11, one multiplier for five balls, no lists at all, and a fever that
    // lacks its retriggers.
    for (const char* const damage :
         {R"("custom": {"goal_list": [3, 3, 3, 3, 11], "ball_multiplier_list": [1, 1, 1, 1, 1]})",
          R"("custom": {"goal_list": [3, 3, 3, 3, 3], "ball_multiplier_list": [1]})", R"("custom": {})",
          R"("bonus_result": [{"bonus_id": 24502, "result": {"goal_list": [3], "ball_multiplier_list": [5]}}])"})
        ExpectToSurvive(fmt::format(R"({{"twists": {{"goals": [[3, 1]]}}, "damage": {{{}}}}})", damage));
}

// A wheel without a result, and one whose claim is refused.
TEST_F(SplashTour, SurvivesAWheelThatTheServerDoesNotKnow) {
    Sit();
    for (const char* const result :
         {"", R"({"bonus_id": 24500, "uid": "unknown", "needs_claim": true, "result": {"wheel_index": 1}})"})
        ExpectToSurvive(
            fmt::format(R"({{"twists": {{"goals": [[1, 1]]}}, "damage": {{"bonus_result": [{}]}}}})", result));
    ExpectToSurvive(R"({"twists": {"goals": [[3, 1]]}, "damage": {"bonus_result": [{"bonus_id": 24502, "result": {
        "goal_list": [1], "ball_multiplier_list": [5], "fever_retrigger_list": [false]}}]}})");
    EXPECT_EQ(GSManager::Find("Bonus_Music").GetUseCount(), 0) << "the fever has ended";
}

TEST_F(SplashTour, HasFairRounds) {
    // The environment may ask for another number of spins, for a closer measurement.
    const char* const wanted = std::getenv("PAYBACK_SPINS");
    const int spins = wanted ? std::atoi(wanted) : 20'000;
    Sit();
    Json machine, kept;
    Prepare([&](Korvane::Local::Call& call) { machine = call.catalogue["machines/" + title]; });
    // A fixed seed, so each run draws the same rounds and the result doesn't waver.
    std::mt19937_64 chance(1);
    const Korvane::Local::Rounds::Table table{machine, kept, chance};
    int64_t win = 0;
    for (int i = 0; i < spins; ++i) win += Korvane::Local::Rounds::Spin(table, Json::Object{{"bet", BET}}, Json()).win;
    // In hundredths of what was bet: 20,000 spins that win 19,000 bets give 95. Settle comes after
    // the loop and adds its part to the wins.
    const double payback = 100.0 * (win + Korvane::Local::Rounds::Settle(table)) / BET / spins;
    fmt::print("splash pays back {:.1f} of a hundred\n", payback);
    // Anything from 89 to 101 passes, as luck still weighs in so few spins.
    EXPECT_NEAR(payback, 95, 6);
}

}

}
