/*
 * Plays the two mini games of the "minigames" scene through the running app, by tapping named
 * buttons and waiting for texts as a player would. The slot test compares strip, deck and shown
 * symbols after every spin until the sign reports a win; the pick test plays two rounds in a row.
 */
#include "engine/app/App.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/engines2/meta/MetaSlotMachine.h"
#include "slot/engines2/meta/MetaSlots.h"
#include "slot/engines2/meta/PickMachine.h"
#include "tours/Tour.h"

namespace Korvane {

struct MiniGamesTour : Tour {
    MiniGamesTour() {
        app = std::make_unique<App>(1);
        app->OpenScene("minigames");
        Run(0.2);
    }
};

TEST_F(MiniGamesTour, TheMiniSlotLandsOnItsDeckUntilItWins) {
    const auto& machine = *Ref(Find("Slot/Machine")->Get<MetaSlotMachine>());
    Stop("entered");
    for (int spin = 0; Text("Slot/Sign").find("THREE") == std::string::npos; ++spin) {
        // The number of spins depends on the outcome, so a limit ends the test if no win comes.
        ASSERT_LT(spin, 60);
        Tap("Button Spin");
        Run(0.2);
        EXPECT_EQ(machine.movement->spinState, SpinState::Stopping);
        WaitUntil("the reels", [&] { return machine.movement->spinState == SpinState::Stopped; });
        Run(0.1);
        const Deck& deck = *MetaSlots::GetSlotData(0)->deck;
        // The strip at the deck's stop index, the deck itself and the symbols on the reels must
        // agree cell by cell.
        for (const auto& reel : machine.reels)
            for (int column = reel->reelIndex, row = 0; row < 3; ++row) {
                const int place = reel->strip()->CalcIndex(deck.stripIndices.at(column) + row);
                const int symbol = MetaGameUtils::GetSymbol(0, column, *reel->strip(), place)->symbol;
                EXPECT_EQ(deck.GetSymbol(column, row)->symbol, symbol);
                EXPECT_EQ(machine.GetSymbol(column, row)->symbolIndex(), symbol);
            }
    }
    Stop("won");
}

TEST_F(MiniGamesTour, ThePickMachineIsPlayedTwice) {
    const auto& machine = *Ref(Find("Picks")->Get<BasePickMachine>());
    for (const char* const game : {"all kinds", "without the lowest"}) {
        WaitForText("FIND THREE");
        // Taps the places in order until the machine takes no more picks; the third tap of a round
        // is also a stop.
        for (int place = 0; machine.IsEnablePick(); ++place) {
            Tap(fmt::format("Pick {}", place));
            if (place == 2) Stop(fmt::format("{} picking", game));
        }
        WaitForText("FOUND THEM");
        Stop(game);
    }
}

}
