/*
 * Plays the machine "thunder", whose orbs carry values as texts. The strips are rewritten so that
 * orbs, wilds and scatters come up at known places, and the texts are then read from the symbols
 * themselves, before and after something that might change them.
 */
#include "machines/MachineTour.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

struct ThunderTour : MachineTour {
    ThunderTour() : MachineTour("thunder") {}

    // Reads the reels of the base game, even if others are in play. The order is that of Visit, so
    // two lists can be compared place by place. Each symbol visited needs a SymbolLook with a
    // text.
    std::vector<std::string> ShownTexts() const {
        std::vector<std::string> texts;
        flow().baseReels->machine().Visit(
            [&](BaseSymbol& symbol) { texts.push_back(symbol.Get<SymbolLook>()->text->GetText()); });
        return texts;
    }
};

TEST_F(ThunderTour, PlaysTheBaseGame) { TourBaseGame(); }
TEST_F(ThunderTour, HasFairRounds) { ExpectFairRounds(); }
TEST_F(ThunderTour, PlaysFreeSpins) { TourFeature(R"({"feature": 0})"); }

TEST_F(ThunderTour, PaysOrbsAndTridents) {
    Rewrite(R"({"strips": [["d12", "cc3", "c45", "c67", "d89"], ["123", "456", "789", "123", "456"]]})");
    TourFeature(R"({"stops": [0, 0, 0, 0, 0]})", 1.5);
}

TEST_F(ThunderTour, AVoiceTellsOfWildsThatWinAndAnOrbFollowsTheBet) {
    // The first three reels stop on 0 and the last on c, which is symbol 12, the orb. Its one kind
    // is worth twice the bet.
    Rewrite(R"({"strips": [["012", "034", "056", "b78", "c9a"], ["123", "456", "789", "123", "456"]],
                "coins": [{"symbol": 12, "kinds": [[2, "2x", 1]]}]})");
    Sit();
    Begin(R"({"stops": [0, 0, 0, 0, 0]})");
    WaitUntil("the voice", [] { return GSManager::Find("Vox Wild Win").GetUseCount() == 1; });
    Finish();
    const Ref<SceneText> orb = flow().reels().SymbolAt({4, 0}).Get<SymbolLook>()->text;
    EXPECT_EQ(orb->GetText(), "2,000");
    // The text is the same object as before, so the orb has to be rewritten where it lies: 2 *
    // 1,000 becomes 2 * 2,000.
    SetBet(2 * BET);
    EXPECT_EQ(orb->GetText(), "4,000");
}

// The server says nothing of those just outside of the window, so they would draw their values anew.
TEST_F(ThunderTour, OrbsKeepTheirValuesOverFreeSpinsAndBadAnswersAreSurvived) {
    Rewrite(R"({"strips": [["cb1cc", "cb2cc", "cb3cc", "c456c", "c789c"], ["123", "456", "789", "123", "456"]]})");
    Sit();
    Begin(R"({"stops": [1, 1, 1, 1, 1]})");
    WaitFor("Popup Manager/Banner");
    // Taken while the banner is up, before the free spins are played.
    const auto before = ShownTexts();
    Finish();
    EXPECT_EQ(ShownTexts(), before);
    ExpectToSurvive(R"({"damage": {"symbol_data": [{"column": 9, "credit": 5}]}})");
}

}

}
