/*
 * Plays the mine machine: its train of carts, its free spins, and the bar that fills with barrels
 * from turn to turn. Most detailed checks compare what the stage shows with the stored credit or
 * with numbers worked out from fixed strips and twists.
 */
#include "core/text/FormatUtility.h"
#include "engine/ui/control/Slider.h"
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct MineTour : MachineTour {
    MineTour() : MachineTour("mine") {}

    float Missing() const { return Find("Stage/Bar")->Get<Slider>()->GetValue(); }
};

TEST_F(MineTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(MineTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(MineTour, RollsALongTrainPastTheVaults) { TourFeature(R"({"feature": 0, "twists": {"carts": [[10, 1]]}})", 4); }
TEST_F(MineTour, PlaysFreeSpins) { TourFeature(R"({"feature": 1})", 30); }

TEST_F(MineTour, ACartShowsItsJackpotBeforeAndAfterTheMultiplier) {
    Sit();
    Begin(
        R"({"feature": 0, "twists": {"carts": [[1, 1]], "first_vault": [[2, 1]], "second_vault": [[-3, 1]], "multipliers": [[3, 1]]}})");
    WaitFor("Shaft");
    const int64_t jackpot = Get("./spin/response/bonusResult/1/earnCredit");
    // The credit is awaited in three steps: 2,000 from the first vault, then the jackpot added,
    // then all of it times 3. The jackpot in the response already includes that multiplier, hence
    // the division by 3 in the middle step.
    for (const int64_t shown : {2 * BET, 2 * BET + jackpot / 3, 6 * BET + jackpot})
        WaitUntil("the cart's credit", [&] {
            return Find("Shaft/Cart") && Text("Shaft/Cart").starts_with(FormatUtility::CommaNumberFormat(shown));
        });
    Stop("cart");
    EXPECT_GE(Finish(), 306 * BET);
}

TEST_F(MineTour, KeepsItsBarrelsForEachBetUntilTheBarIsFull) {
    // The first set of strips holds seven d's, and each turn adds seven barrels. A barrel is 15 of
    // the bar's 315, so 210 are missing after one turn, and the third turn reaches 21 barrels and
    // leaves 0.
    Rewrite(R"({"strips": [["dd1", "dd2", "dd3", "d45", "678"], ["123", "456", "789", "123", "456"]]})");
    Sit();
    Play("{}");
    Run(0.3);
    EXPECT_FLOAT_EQ(Missing(), 315 - 7 * 15);
    SetBet(2 * BET);
    EXPECT_EQ(Missing(), 315);
    Leave();
    Return();
    Play("{}");
    Run(0.3);
    // Fourteen is reached only if the seven barrels from before leaving were kept.
    EXPECT_NE(Text("Stage/Bar").find("14 / 21"), std::string::npos);
    Stop("bar");
    Begin("{}");
    WaitFor("Popup Manager/Banner");
    EXPECT_FLOAT_EQ(Missing(), 0);
    Finish([&] { Hurry(); });
    EXPECT_EQ(Missing(), 315);
}

TEST_F(MineTour, SurvivesBadAnswers) {
    Sit();
    for (const char* const result : {R"("count_cart": 3, "step_list": [{}])",
                                     R"("count_cart": 1, "step_list": [{"vault_type_list": [{"prize_type": 4}]}])",
                                     R"("count_cart": 1, "step_list": [{"vault_type_list": [{}, {}, {}]}])"})
        ExpectToSurvive(
            fmt::format(R"({{"damage": {{"bonus_result": [{{"bonus_id": 24802, "result": {{{}}}}}]}}}})", result));
    EXPECT_FALSE(Find("Shaft"));
}

TEST_F(MineTour, TakesBackWhatATrainHasShownWhenItsClaimFails) {
    Sit();
    Tolerate("CommonError");
    Begin(
        R"({"wins": false, "damage": {"bonus_result": [{"bonus_id": 24802, "uid": "unknown", "needs_claim": true, "earn_credit": 2000,
        "result": {"count_cart": 1, "step_list": [{"vault_type_list": [
            {"prize_type": 4, "prize_value": 1}, {"prize_type": 4, "prize_value": 1}, {"prize_type": 5, "prize_value": 1}]}]}}]}})");
    WaitFor("Shaft");
    // PassTotal is called at each poll for its effect alone; the comma drops its result, and
    // IsReady decides when the wait ends.
    WaitUntil("the end of the turn", [&] { return PassTotal(), game().IsReady(); });
    // The stake is gone and the 2,000 of the refused claim isn't kept: 999,000 remain.
    EXPECT_EQ(Get("/me/credit"), CREDIT - BET);
    EXPECT_FALSE(Find("Shaft"));
}

}

}
