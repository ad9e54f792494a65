/*
 * Exercises the cat machine's coin feature and free spins, mostly by forcing a round with twists,
 * waiting for a scene object and then finishing. Besides wins it compares what the player sees:
 * coin pictures, the counting win bar and the symbols around the free spins. Readings of a passing
 * state must come before Finish, which plays the round to its end.
 */
#include "machines/MachineTour.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

struct CatTour : MachineTour {
    CatTour() : MachineTour("cat") {}
};

TEST_F(CatTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(CatTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(CatTour, AddsCoinsAndRows) {
    TourFeature(R"({"feature": 0, "twists": {"row_symbols": [[11, 3], [0, 1], [13, 3]]}})", 2.2);
}

TEST_F(CatTour, PlaysFreeSpins) { TourFeature(R"({"feature": 1})", 8); }

TEST_F(CatTour, CoinsWaitForTheNextRowAndGrinOnlyInTheFeature) {
    Sit();
    Begin(R"({"feature": 0, "twists": {"row_symbols": [[11, 2], [0, 1]]}})");
    WaitFor("Stage/Grin");
    Stop("grin");
    WaitFor("Stage/Reels/Waiting");
    WaitFor("Stage/Board/Waiting");
    Stop("waiting");
    Finish();
    Stop("after");
    EXPECT_FALSE(Find("Stage/Waiting"));
    // After the round each remaining Scatter2 coin must be back to the sprite that its own assets
    // give for its symbol index, with nothing left over from the feature.
    for (const auto& coin : flow().reels().FindShown(SymbolAttribute::Scatter2))
        EXPECT_EQ(coin->Get<SymbolLook>()->picture->sprite, coin->symbolAssets()->GetSprite(coin->symbolIndex(), 0));
}

TEST_F(CatTour, CountsInTheBarAsFastAsItsCoinsArrive) {
    Sit();
    Begin(R"({"feature": 0, "twists": {"row_symbols": [[11, 1]], "last_coins": [[300, 1]]}})");
    const auto shown = [&] {
        // Keeps the digits alone, so "1,234" is read as 1234. The leading "0" matters when the bar
        // is empty, since stoll throws on a string without digits.
        std::string digits = Text("In Game/Win");
        std::erase_if(digits, [](char letter) { return letter < '0' || letter > '9'; });
        return std::stoll("0" + digits);
    };
    int64_t before = 0;
    // The reading is renewed on each check until the total exists, so it ends as the last amount
    // before the popup. If the bar then shows 1000, that last amount must have been above 750.
    WaitUntil("the total", [&] { return Find("Popup Manager/Total") || (before = shown(), false); }, 120);
    EXPECT_GT(before, shown() * 3 / 4) << "it jumped as the total opened";
    Finish([&] { Hurry(); });
}

TEST_F(CatTour, PaysOnlyTheCoinsThatAreLinkedToTheLeft) {
    Sit();
    for (int i = 0; i < 6; ++i) {
        Begin(
            R"({"feature": 0, "twists": {"adds": 6, "row_symbols": [[11, 1], [13, 12]], "last_coins": [[100, 2], [-5, 1]]}})");
        Finish([&] { Hurry(); });
    }
}

TEST_F(CatTour, ShowsTheSameCoinsAfterItsFreeSpins) {
    Sit();
    // Joins the index and the label of each visible symbol, so a change in kind, text or order
    // makes the strings differ.
    const auto shown = [&] {
        std::string all;
        flow().reels().machine().VisitVisible([&](const BaseSymbol& symbol) {
            all += fmt::format("{} {}, ", symbol.symbolIndex(), symbol.Get<SymbolLook>()->text->GetText());
        });
        return all;
    };
    for (int i = 0; i < 3; ++i) {
        Begin(R"({"feature": 1})");
        WaitFor("Popup Manager/Banner");
        // Taken while the banner is up, because Finish goes on to the free spins and their
        // symbols.
        const std::string before = shown();
        Finish([&] { Hurry(); });
        EXPECT_EQ(shown(), before);
    }
}

TEST_F(CatTour, SurvivesBadAnswers) {
    Sit();
    // Each entry is only the inside of the result object; the format string below adds the braces
    // around it, written double because fmt reads single ones as placeholders.
    for (
        const char* const result :
        {R"("level": 5)", R"("level": 2, "cheshire_output_table": [[13, 13, 13, 13, 13], [13]])",
         R"("level": 1, "prize_symbol_row_column_list": [{"row": 9}], "prize_symbol_type_list": [50])",
         R"("level": 1, "cheshire_output_table": [[11, 13, 13, 13, 13]], "prize_symbol_row_column_list": [{}], "prize_symbol_type_list": [-9])"})
        ExpectToSurvive(
            fmt::format(R"({{"damage": {{"bonus_result": [{{"bonus_id": 23103, "result": {{{}}}}}]}}}})", result));
}

}

}
