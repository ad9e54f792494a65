/*
 * Lays coins on one or two boards. Coins of the board that holds the last row land first, through
 * the base class; each coin for the other board then flies there from its original below and is
 * laid on arrival.
 */
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/Respins.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot::CTC {  // firework

namespace {

// The upper of two boards begins with a copy of what lies on the lower one.
class CTCPostSpinController : public Respins {
    OBJECT(CTCPostSpinController)

    Ref<SceneObject> divider;  // between them

protected:
    Routine Lay(std::vector<Coin> coins) override {
        divider->SetActive(board->boardCount > 1);
        const int below = board->BoardOf({0, board->data().row - 1});
        const auto copies = std::ranges::stable_partition(
            coins, [=, this](const Coin& coin) { return board->BoardOf(coin.cell) == below; });
        // What stands before copies belongs to the lower board. It must be laid first, as the
        // copies take off from those symbols.
        co_await Respins::Lay({coins.begin(), copies.begin()});
        std::vector<Routine> flights;
        for (const Coin& copy : copies) {
            flights.push_back(Copy(copy));
            co_await PauseUnlessPressed(this, layGap);
        }
        co_await AwaitAll(this, flights);
    }

private:
    Routine Copy(Coin coin) {
        // With 8 rows, a copy for row 1 starts from row 5.
        const Cell original{coin.cell.column, coin.cell.row + board->data().row / 2};
        co_await flow().flights->Fly(board->SymbolAt(original).sceneObject, board->SymbolAt(coin.cell).sceneObject,
                                     TextOf(coin), nullptr, {}, "");  // it lands
        co_await Respins::Lay({coin});
    }
};
DESCRIBE(CTCPostSpinController, Respins, FIELDS(divider))

}

}
