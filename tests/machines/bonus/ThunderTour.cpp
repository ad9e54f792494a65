/*
 * Plays the machine "thunder" with its free spins, and compares the texts on the base reels before
 * and after them. ShownTexts gathers these, and a bad answer is sent at the end, when the
 * comparison is done.
 */
#include "machines/MachineTour.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

struct ThunderTour : MachineTour {
    ThunderTour() : MachineTour("thunder") {}

    std::vector<std::string> ShownTexts() const {
        std::vector<std::string> texts;
        // Goes through the base reels on purpose: the free spins have reels of their own, whose
        // values don't matter here.
        flow().baseReels->machine().Visit(
            [&](BaseSymbol& symbol) { texts.push_back(symbol.Get<SymbolLook>()->text->GetText()); });
        return texts;
    }
};

TEST_F(ThunderTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(ThunderTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(ThunderTour, PlaysFreeSpins) { TourFeature(R"({"feature": 0})"); }

// The server says nothing of those just outside of the window, so they would draw their values anew.
TEST_F(ThunderTour, OrbsKeepTheirValuesOverFreeSpinsAndBadAnswersAreSurvived) {
    // At stops of 1 the c at the start of each strip lies just before the window, where its value
    // must last too.
    Rewrite(R"({"strips": [["cb1cc", "cb2cc", "cb3cc", "c456c", "c789c"], ["123", "456", "789", "123", "456"]]})");
    Sit();
    Begin(R"({"stops": [1, 1, 1, 1, 1]})");
    WaitFor("Popup Manager/Banner");
    const auto before = ShownTexts();
    Finish();
    EXPECT_EQ(ShownTexts(), before);
    EXPECT_TRUE(Find("Stage/Reels/ModifiedSpecialSymbol"));
    ExpectToSurvive(R"({"damage": {"symbol_data": [{"column": 9, "credit": 5}]}})");
}

}

}
