/*
 * Holds the tours of three machines, "showtime", "odeon" and "clover", side by side. Each has a
 * fixture that does no more than name its machine, and each is taken through its base game, its
 * fair rounds, a feature and some bad answers. The tests share no state; what one rewrites or
 * amends it does before it sits down.
 */
#include "core/text/FormatUtility.h"
#include "machines/MachineTour.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot {

namespace {

struct ShowtimeTour : MachineTour {
    ShowtimeTour() : MachineTour("showtime") {}
};

struct OdeonTour : MachineTour {
    OdeonTour() : MachineTour("odeon") {}
};

struct CloverTour : MachineTour {
    CloverTour() : MachineTour("clover") {}
};

TEST_F(ShowtimeTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(ShowtimeTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(ShowtimeTour, ThreeHatsPayWhatThePayTableSays) {
    Rewrite(R"({"strips": [["0777", "7077", "0777"]], "twists": {}, "lines": ["000"]})");
    Sit();
    const std::string win = FormatUtility::CommaNumberFormat(Play(R"({"stops": [0, 1, 0]})"));
    MachineEvents::SendContentUIEvent("OpenPaytable");
    WaitForText("WINS AT A BET");
    // The win is searched for as the pay table writes it, with commas and directly behind a tag,
    // so that a longer number with the same ending doesn't pass for it.
    EXPECT_NE(Text("Pay Table").find(">" + win), std::string::npos) << win;
}

TEST_F(ShowtimeTour, AHatSendsTheMiddleReelBouncing) {
    Rewrite(R"({"strips": [["1727", "0717271", "1727"]]})");
    // Stop 6 is the last place of the middle strip, and going round, the 0 at its start comes
    // next. The other two strips have no 0.
    TourFeature(R"({"stops": [3, 6, 3], "twists": {"stops_beside": 100}})", 1.5);
}

TEST_F(ShowtimeTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 21001, "result": {"wild_spins": [{"result": {"reel_output_list": [1]}, "symbol_data": []}]}}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 21001, "result": {"reel_output_list_for_client": [1, 2, 3]}}]}})");
}

TEST_F(OdeonTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(OdeonTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(OdeonTour, CoinsMultiplyFreeSpins) { TourFeature(R"({"feature": 0})", 4); }
TEST_F(OdeonTour, AFullGaugeWinsTheGrand) {
    // With two coins enough for the jackpot, one run of free spins can fill the gauge.
    Amend("machines/odeon", R"({"enter": {"custom": {"require_coin_count_for_jackpot": 2}}})");
    Sit();
    Begin(R"({"feature": 0})");
    WaitForText("GRAND JACKPOT");
    Stop("jackpot");
    EXPECT_GE(Finish([&] { Hurry(); }), 1000 * BET);
}

TEST_F(OdeonTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"bonus_result": [{"bonus_id": 4, "result": {"jackpot_index": 7}}]}})");
    // Two spins are promised but one is listed, and its list of reels has a single entry.
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 1, "spin_count": 2, "spins": [{"result": {"reel_output_list": [0]}}]}]}})");
}

TEST_F(CloverTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(CloverTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(CloverTour, TurnsAWheelThatGrows) { TourFeature(R"({"feature": 0})", 2.5); }
TEST_F(CloverTour, TheWheelPaysWhatStandsUnderItsPointer) {
    Sit();
    Begin(R"({"feature": 0, "twists": {"growth": [[3, 1]], "jackpots_from": 1000}})");
    WaitForText("TOTAL WIN");
    // The wheel shows a multiple of the bet while the answer gives credits: five times BET has to
    // read "×5". This is checked before Finish, while the wheel still stands there.
    EXPECT_EQ(TextUnderPointer("Front/Wheel", "Strip"), fmt::format("×{}", Get("./bonus/response/earnCredit") / BET));
    Finish();
}

TEST_F(CloverTour, SurvivesBadAnswers) {
    Sit();
    // The wheel has one segment, so index 4 points past its end.
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 2, "result": {"segment_values": [5], "stop_index": 4}}]}})");
}

}

}
