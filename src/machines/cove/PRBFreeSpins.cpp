/*
 * Adds a multiplier meter and the announcements to the free spins. Introduce sets the meter and
 * books the trigger's pay, and AnnounceMore only announces; both end in Announce, which shows the
 * triggering symbols before the popup. During the spins, BeforeWins lets the meter cheer.
 */
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::PRB {  // cove

using namespace BlackboardUtils;

namespace {

// Wilds count among the symbols that win them, which in the base game pay too. A meter cheers for each win that they
// multiply.
class PRBFreeSpins : public FreeSpins {
    OBJECT(PRBFreeSpins)

    Ref<Meter> factor;

    Routine BeforeWins() override {
        // A hidden meter or a spin without wins gets no cheer.
        if (factor->sceneObject->IsActive() && !FindValue<List<SymbolWin>>("./spin/winList").empty()) factor->Win();
        co_return;
    }

protected:
    // Not a coroutine itself: the meter and the credit are dealt with at the call, before the
    // routine of Announce is handed back.
    Routine Introduce(int count, int64_t multiplier) override {
        factor->Show(MachineText("TIMES", {multiplier}));
        BonusUtils::AddBonusEarnCredit(BonusValue<int64_t>("triggerPay"));
        return Announce(count, MachineText("FREE_SPINS", {count}), multiplier);
    }
    Routine AnnounceMore(int count, int64_t multiplier) override {
        return Announce(count, MachineText("MORE_FREE_SPINS", {count}), multiplier);
    }

private:
    // The caption is taken by value, so that it lives in the coroutine across the pause.
    Routine Announce(int count, std::string caption, int64_t multiplier) {
        flow().winShow->Clear();
        MachineEvents::SendWinEvent("SingleWin", FindTrigger());
        GSManager::Play("Scatter_Land");
        co_await PauseUnlessPressed(this, 1.8f);
        co_await flow().popups->Announce(std::to_string(count), caption, MachineText(detail, {multiplier}));
    }

    // Reel after reel, up to the first that has none.
    SymbolWin FindTrigger() const {
        constexpr int WILD = 0, SCATTER = 12;
        SymbolWin win;
        for (const auto& reel : flow().reels().machine().reels) {
            const size_t before = win.cells.size();
            reel->VisitVisible([&](const BaseSymbol& symbol) {
                if (symbol.symbolIndex() == WILD || symbol.symbolIndex() == SCATTER)
                    win.cells.push_back({symbol.column, symbol.row});
            });
            // The count has not grown, so this reel has neither symbol. With hits on reels 0, 1, 2
            // and 4, the cells of the first three are returned and reel 4 is left out.
            if (win.cells.size() == before) break;
        }
        return win;
    }
};
DESCRIBE(PRBFreeSpins, FreeSpins, FIELDS(factor))

}

}
