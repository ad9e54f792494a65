/*
 * Plays the panda machine, and checks with fixed strips which cells a win names and what is
 * written into its border.
 */
#include "core/text/FormatUtility.h"
#include "engine/draw/text/SceneText.h"
#include "machines/MachineTour.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

namespace {

struct PandaTour : MachineTour {
    PandaTour() : MachineTour("panda") {}
};

TEST_F(PandaTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(PandaTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(PandaTour, MultipliesByItsWildsInFreeSpins) { TourFeature(R"({"feature": 0})", 2.5); }

TEST_F(PandaTour, WritesAWinOfTwoIntoItsBorderAndLetsFarWildsPlayAlong) {
    Rewrite(R"({"strips": [["1234", "1555", "6666", "7077", "8888"]], "coins": []})");
    Sit();
    // The watch has to exist before the turn that raises the event.
    EventWatch shown("OnWinEvent", "TotalWin");
    const int64_t win = Play("{}");
    ASSERT_TRUE(shown.heard);
    const auto wins = shown.heard->value.To<List<SymbolWin>>();
    ASSERT_EQ(wins.size(), 1u);
    ASSERT_EQ(wins[0].cells.size(), 3u);
    // Symbol 1 fills the first reel and begins the second, and the third reel breaks the run. The
    // third cell of the win is therefore the wild in column 3, beyond the gap.
    EXPECT_EQ(wins[0].cells.back().column, 3);
    EXPECT_EQ(WaitFor("Win Border/Text").Get<SceneText>()->GetText(), FormatUtility::CommaNumberFormat(win));
}

TEST_F(PandaTour, SurvivesBadAnswers) {
    Sit();
    ExpectToSurvive(R"({"damage": {"symbol_data": [{"column": 1, "row": 4, "multiplier": 9}]}})");
}

}

}
