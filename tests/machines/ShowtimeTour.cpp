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
    const std::string win = FormatUtility::CommaNumberFormat(Play(R"({"stops": [0, 1, 0]})"));
    MachineEvents::SendContentUIEvent("OpenPaytable");
    WaitForText("WINS AT A BET");
    EXPECT_NE(Text("Pay Table").find(">" + win), std::string::npos) << win;
}

TEST_F(ShowtimeTour, AHatSendsTheMiddleReelBouncing) {
    Rewrite(R"({"strips": [["1727", "0717271", "1727"]]})");
    TourFeature(R"({"stops": [3, 6, 3], "twists": {"stops_beside": 100}})", 1.5);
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
