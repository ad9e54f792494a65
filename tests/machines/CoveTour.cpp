/*
 * Plays the cove machine's free spins and checks which cells it marks when scatters start them or
 * win more. Rewritten strips and fixed stops make the cells predictable, and an EventWatch keeps
 * the SingleWin event for comparison.
 */
#include "machines/MachineTour.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

namespace {

struct CoveTour : MachineTour {
    CoveTour() : MachineTour("cove") {}
};

TEST_F(CoveTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(CoveTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(CoveTour, PaysItsTriggerAndPlaysFreeSpins) { TourFeature(R"({"feature": 0})"); }

TEST_F(CoveTour, ShowsTheWildsThatWinMoreFreeSpins) {
    Rewrite(R"({"strips": [["c12345", "067678", "09a9ab", "123456", "123456"]]})");
    Sit();
    EventWatch shown("OnWinEvent", "SingleWin");
    Json wish = Json::Parse(R"({"stops": [0, 0, 0, 0, 0]})");
    Json::List spins(16, Json::Parse(R"({"stops": [2, 2, 2, 0, 0]})"));
    // The first free spin repeats the opening stops, so it triggers again. The other fifteen stop
    // at 2 on the first three reels, past the symbols in their top row.
    spins[0] = wish;
    wish.Set("spins", spins);
    Begin(wish.Write());
    WaitForText("FREE SPINS: 7");
    // Forgets the opening trigger, so the event checked below can only be a later one.
    shown.heard.reset();
    WaitForText("MORE FREE SPINS");
    ASSERT_TRUE(shown.heard);
    EXPECT_EQ(*shown.heard->value.To<SymbolWin>().cells, (std::vector<Cell>{{0, 0}, {1, 0}, {2, 0}}));
    Finish([&] { Hurry(); });
    // The opening spin plus the sixteen free spins given in the list.
    EXPECT_EQ(Get<int>("./game/spinCount"), 1 + 16);
}

TEST_F(CoveTour, ShowsTheTriggerUpToTheFirstGapAndSurvivesBadAnswers) {
    Rewrite(R"({"strips": [["c12123456", "03c654321", "c56789ab1", "789ab1234", "1c3456789"]]})");
    Sit();
    EventWatch shown("OnWinEvent", "SingleWin");
    Begin(R"({"stops": [0, 0, 0, 0, 0]})");
    WaitUntil("the trigger", [&] { return shown.heard.has_value(); });
    // Cells are column and row. The reels show c on row 0, 0 and c on rows 0 and 2, c on row 0,
    // then 7, 8, 9. That fourth reel is the gap, so the c on the fifth is left out.
    EXPECT_EQ(*shown.heard->value.To<SymbolWin>().cells, (std::vector<Cell>{{0, 0}, {1, 0}, {1, 2}, {2, 0}}));
    Finish([&] { Hurry(); });
    ExpectToSurvive(
        R"({"damage": {"bonus_result": [{"bonus_id": 1, "result": {}, "spins": [{"result": {"reel_output_list": [1]}}]}]}})");
}

}

}
