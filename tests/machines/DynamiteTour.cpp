/*
 * Tests the "dynamite" machine, whose finds belong to the bet at which they were made. The tests
 * compare texts on the stage before and after a change of bet, so the order of Play, SetBet and
 * the reading matters. Other tests open the rows of the feature, buy the bonus and send answers
 * that don't fit.
 */
#include "machines/MachineTour.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

struct DynamiteTour : MachineTour {
    DynamiteTour() : MachineTour("dynamite") {}

    std::string Spots() const { return Text("Vein/Spots"); }
};

TEST_F(DynamiteTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(DynamiteTour, HasFairRounds) { ExpectFairRounds(); }

// Everything lands that does something, on all rows in the end.
TEST_F(DynamiteTour, OpensRowByRow) {
    TourFeature(R"({"stops": [0, 0, 0, 0, 0], "twists": {"scatters": 0, "lands": 8, "coins": [[0.1, 1]],
        "symbols": [[12, 4], [13, 1], [14, 1], [15, 1], [16, 1], [18, 2], [19, 1], [20, 5], [21, 1], [22, 1]]}})",
                4, R"({"stops": [0, 0, 0, 0, 0], "twists": {"scatters": 9}})");
}

TEST_F(DynamiteTour, KeepsWhatIsFoundAtEachBet) {
    Rewrite(R"({"strips": [["4", "5", "6", "7", "8"], ["b"]]})");
    Sit();
    // A nugget of 2 bets shows as 2,000. It has to vanish at a bet of 2000, come back at BET, and
    // read 4,000 once the dynamite has hit.
    Play(R"({"twists": {"finds": 100, "nuggets": [[2, 1]], "chests": 0, "throws": 0}})");
    EXPECT_NE(Spots().find("2,000"), std::string::npos) << Spots();
    SetBet(2000);
    EXPECT_EQ(Spots().find("2,000"), std::string::npos) << Spots();
    SetBet(BET);
    Begin(R"({"twists": {"throws": 100, "hits": 100}})");
    WaitFor("Stage/Dwarf");
    Stop("dynamite");
    Finish();
    EXPECT_NE(Spots().find("4,000"), std::string::npos) << Spots();
}

TEST_F(DynamiteTour, ScattersThatRestFollowTheBet) {
    Sit();
    Play(R"({"stops": [20, 0, 0, 0, 0], "twists": {"finds": 0, "throws": 0}})");
    const auto readWorth = [&] {
        // The text has to start with plain digits: stoll stops at the first other character and
        // throws if there is no number.
        return std::stoll(flow().reels().SymbolAt({0, 1}).Get<SymbolLook>()->text->GetText());
    };
    const int64_t before = readWorth();
    SetBet(200);
    // The bet falls from 1000 to 200, a fifth, and the worth of the resting scatter must follow
    // without a new spin.
    EXPECT_EQ(readWorth(), before / 5);
}

TEST_F(DynamiteTour, SellsTheBoard) {
    Sit();
    EXPECT_GT(PlayBoughtBonus(), 0);
}

TEST_F(DynamiteTour, SurvivesBadAnswers) {
    Sit();
    // Each entry is a key with its value and gets its braces from the format string, where a
    // doubled brace prints one.
    for (const char* const custom : {R"("filled": [[15, 12, 5]])", R"("filled": [[0, 12]])", R"("filled": [[0, 9, 5]])",
                                     R"("upgraded": [[99, 12, 5]])"})
        ExpectToSurvive(fmt::format(R"({{"wins": false, "damage": {{"custom": {{{}}}}}}})", custom));
    ExpectToSurvive(R"({"wins": false, "damage": {"bonus_result": [{"bonus_id": 25500, "open_rows": 3,
        "respins": [[{"column": 0, "row": 5, "symbol": 12, "credit": 5}]], "acts": [{"row": 5, "effect": 5, "open_rows": 4, "targets": [{"column": 0, "row": 6, "symbol": 12, "credit": 5}]}]}]}})");
}

}

}
