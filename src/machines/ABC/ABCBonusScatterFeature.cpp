/*
 * Shows the running sum of all held symbols during the respins and marks the cells that alone are
 * missing in a row. After each hold the sum and the marks are worked out anew from what is held,
 * and only the changes are shown. At the end the sum is celebrated and the credit collected.
 */
#include "core/text/FormatUtility.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/Respins.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::ABC {

namespace {

// Respins whose symbols are worth multipliers. Their sum pays so many bets in the end. A row that is full opens
// another, so the last free cell of one shines.
class ABCBonusScatterFeature : public Respins {
    OBJECT(ABCBonusScatterFeature)

    Ref<Meter> totalMultiplier;

protected:
    void OnHeld() override {
        UpdateTotalMultiplier();
        UpdateSpotHighlights();
    }

    void SetPlaying(bool isPlaying) override {
        Respins::SetPlaying(isPlaying);
        // The list is emptied in the same step, so no mark is left over for the next round.
        for (const Cell spot : std::exchange(spotHighlights, {})) board->ReelAt(spot).Play("Relief");
        // Sets the remembered sum to 0 along with the text, as the next update compares with it.
        totalMultiplier->Show(MachineText("MULTIPLIER", {shown = 0}));
    }

    // Nothing where a bonus goes on with all that is held.
    Routine Pay() override {
        const auto credit = BonusValue<int64_t>("earnCredit");
        if (credit == 0) co_return;
        for (const Coin& coin : held) board->SymbolAt(coin.cell).Play("Win");
        totalMultiplier->Win();
        GSManager::Play("Bonus Credit Board");
        co_await PauseUnlessPressed(this, 1.2f);
        co_await flow().Collect(totalMultiplier->sceneObject, credit);
        co_await flow().popups->ShowTotal();
    }

private:
    void UpdateTotalMultiplier() {
        int64_t total = 0;
        for (const Coin& coin : held) total += coin.credit;
        // An unchanged sum neither plays the sound nor touches the meter.
        if (std::exchange(shown, total) == total) return;
        totalMultiplier->Update(MachineText("MULTIPLIER", {total}));
        GSManager::Play("Bonus Multiplier Up");
    }

    void UpdateSpotHighlights() {
        std::vector<Cell> missing;
        // With a first row of 0 nothing counts as missing, and the marks that still shine are
        // relieved below.
        for (int row = FirstRow(); FirstRow() > 0 && row < board->data().row; ++row) {
            std::vector<Cell> free;
            for (int column = 0; column < board->data().column; ++column)
                if (std::ranges::count(held, Cell{column, row}, &Coin::cell) == 0) free.push_back({column, row});
            if (free.size() == 1) missing.push_back(free[0]);
        }
        for (const Cell spot : spotHighlights)
            if (std::ranges::count(missing, spot) == 0) board->ReelAt(spot).Play("Relief");
        // A cell that was marked before is left alone, so its animation doesn't start again.
        for (const Cell spot : missing)
            if (std::ranges::count(spotHighlights, spot) == 0) {
                board->ReelAt(spot).Play("Suspense");
                GSManager::Play("Topboard Bouncing");
            }
        // Only now, since both loops compare with the old marks.
        spotHighlights = std::move(missing);
    }

    std::vector<Cell> spotHighlights;
    int64_t shown = 0;
};
DESCRIBE(ABCBonusScatterFeature, Respins, FIELDS(totalMultiplier))

}

}
