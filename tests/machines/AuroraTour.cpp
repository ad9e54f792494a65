/*
 * Plays rounds on the aurora machine through the MachineTour fixture and checks their wins and the
 * credit shown during a big win.
 */
#include "core/text/FormatUtility.h"
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

struct AuroraTour : MachineTour {
    AuroraTour() : MachineTour("aurora") {}
};

TEST_F(AuroraTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(AuroraTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(AuroraTour, FillsTheOrb) { TourFeature(R"({"feature": 0})", 8); }
TEST_F(AuroraTour, CountsTheSumOfAJackpotOnce) {
    Sit();
    Begin(R"({"feature": 1})");
    int celebrated = 0;
    const int64_t win = Finish([&] {
        // The first two sightings are skipped; the check below wants at least four, so the text is
        // compared twice or more.
        if (!Find("Big Win/Parts") || ++celebrated < 3) return;
        EXPECT_EQ(Text("Big Win/Credit"), FormatUtility::CommaNumberFormat(Get("./turn/earnCredit")));
    });
    EXPECT_GE(win, 10 * BET);
    EXPECT_GT(celebrated, 3);
}

}

}
