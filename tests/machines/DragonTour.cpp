/*
 * Drives the "dragon" machine through base game, egg feature and jackpots, and checks both what it
 * shows and what it pays. A test sits down first, since the bet, the reels and the blackboards are
 * used only after that. Feature tests pick a prepared round by number, then wait for its texts in
 * the order in which they appear. One test works on a single symbol and plays its states directly,
 * without a turn.
 */
#include "machines/MachineTour.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/machine/Answers.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

struct DragonTour : MachineTour {
    DragonTour() : MachineTour("dragon") {}
};

TEST_F(DragonTour, PlaysTheBaseGame) {
    TourBaseGame(R"({"stops": [6, 3, 15, 0, 12]})", R"({"stops": [1, 14, 1, 19, 5]})");
}
TEST_F(DragonTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(DragonTour, CollectsRowsOfEggsAndGrows) { TourFeature(R"({"feature": 0, "round": 2})", 5); }

TEST_F(DragonTour, ShowsWhatEachRoundPaysAndClaimsItsJackpot) {
    Sit();
    PlayEachRound(0);
    // The credit is read after all rounds have been played, so it is that of the last one.
    EXPECT_GT(Get("./turn/earnCredit"), 500 * BET) << "the last one has the jackpot that has grown";
}

TEST_F(DragonTour, TwoFullRowsDoubleTheirEggsAndTheirJackpot) {
    Sit();
    Begin(R"({"feature": 0, "round": 6})");
    WaitFor("Stage/Board/Jackpot Egg Landing");
    Run(0.1);
    Stop("landing");
    WaitForText("MINI\n10.0K");
    Stop("jackpot egg");
    WaitForText("EGGS PAY ×2");
    Run(1.5);
    Stop("doubled");
    WaitFor("Jackpot Banner");
    // The banner can be there before it shows the final sum, so the sum gets a wait of its own.
    // The egg said 10.0K, and doubled that is 20,000.
    WaitUntil("the doubled jackpot", [&] { return Text("Jackpot Banner").find("20,000") != std::string::npos; });
    Stop("jackpot");
    // The doubled jackpot alone is 20 bets, which leaves at least 7 for the eggs.
    EXPECT_GE(Finish(), 27 * BET);
}

TEST_F(DragonTour, AJackpotThatTheBetCannotWinBecomesTheHighestThatItCan) {
    Sit();
    SetBet(400);
    Begin(R"({"feature": 0, "round": 7})");
    // The condition is polled before the drops exist, so Find has to come first. The egg lands as
    // MEGA and changes to MAJOR only when it pays, which is why the two waits must keep this
    // order.
    WaitUntil("the egg as it lands",
              [&] { return Find("Drops") && Text("Drops").find("MEGA\n200K") != std::string::npos; });
    Stop("mega");
    WaitUntil("the egg as it pays", [&] { return Text("Drops").find("MAJOR\n40.0K") != std::string::npos; });
    Stop("major");
    WaitForText("MAJOR JACKPOT");
    // MAJOR showed 40.0K at a bet of 400, and that is 100 bets.
    EXPECT_GE(Finish(), 100 * 400);
}

TEST_F(DragonTour, SilverEggsOpenTheWholeBoard) {
    Sit();
    Begin(R"({"feature": 0, "round": 8})");
    WaitForText("EGGS PAY ×3");
    WaitForText("ONE MORE ROW");
    Run(1);
    Stop("dragon");
    WaitForText("EGGS PAY ×4");
    Stop("four rows");
    WaitUntilGone("Board/Cover");
    WaitForText("RESPINS: 1");
    Stop("seven rows");
    // Find gives null for an object that is gone.
    EXPECT_FALSE(Find("Board/Silver")) << "no row is left to count for";
    EXPECT_GE(Finish(), 39 * BET);
}

TEST_F(DragonTour, ATallWildWinsInThePartThatShows) {
    Sit();
    // The third reel moves while the others stay, and each step of its stop shifts the effect by
    // half a row.
    for (const int stop : {3, 2, 1, 0, 23}) {
        EXPECT_GT(Play(fmt::format(R"({{"stops": [0, 2, {}, 4, 1]}})", stop)), 0);
        Stop(fmt::format("stop {}", stop));
        const auto shown = flow().reels().ReelAt({2, 0}).sceneObject->GetAllBelow<SymbolLook>();
        const auto effect = std::ranges::find(shown, "Winning", [](auto* look) { return look->sceneObject->name; });
        // The iterator is dereferenced below, so the test has to end here if no effect was found.
        ASSERT_NE(effect, shown.end()) << stop;
        const auto heightOf = [&](int row) { return flow().reels().SymbolAt({0, row}).sceneObject->WorldPosition().y; };
        const float pitch = heightOf(0) - heightOf(1), height = (*effect)->sceneObject->WorldPosition().y;
        // Stop 3 gives (4 - 2) / 2 = 1, one pitch from row 1 and thus the height of row 0. Stop 1
        // gives 0, row 1 itself. Stop 23 wraps to 0 and gives -1, one pitch beyond row 1 on the
        // other side.
        EXPECT_NEAR(height, heightOf(1) + pitch * ((stop + 1) % 24 - 2) / 2, pitch / 10) << stop;
    }
}

TEST_F(DragonTour, AGoldEggFliesOnlyWhenItMay) {
    Sit();
    Play(R"({"feature": 0, "round": 0})");
    BaseSymbol& egg = flow().reels().Replace({0, 0}, flow().reels().MakeSymbol(11, 15));
    const auto flown = Noted<int>("goldSymbolWinCollectCount");
    const auto hasFinished = [&] { return Blackboard::Of(*egg.sceneObject)->GetValue<bool>("_finishedFly"); };
    // The highest index has to be set before the state that checks it plays, because the label is
    // read right after.
    Blackboard::FindGlobal("Animator_BB")->SetValue("globalMaxJPIndex", 1);
    egg.Play("OnCheckEligibleJPIndex");
    EXPECT_EQ(egg.Get<SymbolLook>()->text->GetText(), "MINOR\n25.0K");

    flown.Set(0);
    // While flying is forbidden, the states must leave the counter at 0. Once it is allowed, the
    // egg has to fly without another Play.
    Noted<bool>("canFlySymbol").Set(false);
    for (const char* const state : {"DropSymbolWin", "ResetSymbol", "Fly"}) egg.Play(state);
    Run(0.1);
    EXPECT_EQ(*flown, 0);
    Noted<bool>("canFlySymbol").Set(true);
    Run(0.1);
    EXPECT_EQ(*flown, 1);
    // No Run comes before the check, so the retry has to count at once.
    egg.Play("RetryFly");
    egg.Play("OnResetSymbol");
    EXPECT_EQ(*flown, 2) << "no flight was pending for the retry";
    EXPECT_FALSE(hasFinished());
}

TEST_F(DragonTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"steps": [{"eggs": [[0, 9, 1]]}]}}]}})");
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"steps": [{"eggs": [[0, 6, 1]]}],
        "initial_win_symbol_positions": [{"column": 3, "row": 6, "symbol_type": 11}]}}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"steps": [{"eggs": [[0, 6, 16]]}]}}]}})");
    // Both calls carry the same claim with an unknown uid and differ only in the jackpot index of
    // the egg.
    const auto withJackpot = [](int index) {
        return fmt::format(R"({{"damage": {{"bonus_result": [
            {{"bonus_id": 2, "result": {{"steps": [{{"eggs": [[0, 6, 12]]}}], "initial_win_symbol_positions": [
                {{"row": 6, "symbol_type": 11, "is_jackpot": true, "jackpot_index": {}}}]}}}},
            {{"bonus_id": 3, "uid": "unknown", "needs_claim": true, "result": {{"jackpot_index": 0}}}}]}}}})",
                           index);
    };
    ExpectToSurvive(withJackpot(7));
    ExpectToSurvive(withJackpot(0));
}

}

}
