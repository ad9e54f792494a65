#include "core/text/FormatUtility.h"
#include "machines/MachineTour.h"

namespace ZaruDovido::Slot {

namespace {

// Whoever wins one is paid what its panel shows, however long that takes.
struct JackpotTour : MachineTour {
    JackpotTour() : MachineTour("pirate") {}

    std::string Shown(int jackpot) const { return Text(fmt::format("Stage/Jackpots/{}/Credit", jackpot)); }

    // It grows before it is won, and stands while the turn plays.
    void ExpectToPayWhatShows(int jackpot) {
        Run(20);
        const std::string before = Shown(jackpot);
        Begin(fmt::format(R"({{"feature": 1, "round": {}}})", jackpot));
        WaitFor("Jackpot Banner");
        const std::string shown = Shown(jackpot);
        EXPECT_NE(shown, before);
        const int64_t paid = Finish([&] {
            if (Find("Jackpot Banner")) EXPECT_EQ(Shown(jackpot), shown);
        });
        EXPECT_EQ(FormatUtility::CommaNumberFormat(paid), shown);
        Run(0.2);
        EXPECT_NE(Shown(jackpot), shown) << "it begins anew";
    }
};

TEST_F(JackpotTour, PaysWhatItsPanelShows) {
    Rewrite(R"({"pays": [[], [], [], [], [], [], [], [], [], [], []]})");
    Sit();
    for (int jackpot = 0; jackpot < 4; ++jackpot) ExpectToPayWhatShows(jackpot);
    ExpectToPayWhatShows(0);
}

}

}
