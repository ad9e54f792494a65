/*
 * Plays the machine "showtime" and compares what the player reads with what has been paid: the pay
 * table with a win, and the celebration with the bar. Strips are rewritten before Sit, and stops
 * then choose the symbols.
 */
#include "core/text/FormatUtility.h"
#include "machines/MachineTour.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot {

namespace {

struct ShowtimeTour : MachineTour {
    ShowtimeTour() : MachineTour("showtime") {}
};

TEST_F(ShowtimeTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(ShowtimeTour, HasFairRounds) { ExpectFairRounds(); }

TEST_F(ShowtimeTour, ThreeHatsPayWhatThePayTableSays) {
    Rewrite(R"({"strips": [["0777", "7077", "0777"]], "twists": {}, "lines": ["000"]})");
    Sit();
    // Stops 0, 1 and 0 each meet the one 0 of their strip, which makes three on the only line.
    const std::string win = FormatUtility::CommaNumberFormat(Play(R"({"stops": [0, 1, 0]})"));
    MachineEvents::SendContentUIEvent("OpenPaytable");
    WaitForText("WINS AT A BET");
    // The ">" ends a tag right before the number, so 5,000 isn't found within 25,000.
    EXPECT_NE(Text("Pay Table").find(">" + win), std::string::npos) << win;
}

TEST_F(ShowtimeTour, AHatSendsTheMiddleReelBouncing) {
    Rewrite(R"({"strips": [["1727", "0717271", "1727"]]})");
    TourFeature(R"({"stops": [3, 6, 3], "twists": {"stops_beside": 100}})", 1.5);
}

// The bar counts the first of two wins, and the celebration goes on from there.
TEST_F(ShowtimeTour, CelebratesWhatTheBarHasNotCounted) {
    Rewrite(R"({"strips": [["1727", "0717271", "1727"]]})");
    Sit();
    Begin(R"({"stops": [3, 6, 3], "twists": {"stops_beside": 100}})");
    bool hasBarCounted = false;
    std::string begin;
    Finish([&] {
        // Keeps the first text that the celebration shows. It has to be read before the bar is,
        // because the bar counts as evidence only as long as no celebration has been seen; 72,000
        // in the bar at the same moment or later proves nothing.
        if (begin.empty()) begin = Text("Front/Big Win/Credit");
        hasBarCounted |= begin.empty() && Text("In Game/Win").ends_with("72,000");
    });
    EXPECT_TRUE(hasBarCounted);
    EXPECT_EQ(begin, "72,000");
}

TEST_F(ShowtimeTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 21001, "result": {"wild_spins": [{"result": {"reel_output_list": [1]}, "symbol_data": []}]}}]}})");
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 21001, "result": {"reel_output_list_for_client": [1, 2, 3]}}]}})");
}

}

}
