/*
 * Introduces the free spins and offers two handlers through which content can copy a dictionary or
 * add credit. PRBFreeSpins pays for the trigger, then has PRBFindFSTriggerSymbolsController show
 * the winning symbols before the popup opens. It finds both helpers beside it on the same object,
 * so they must be there.
 */
#include "blackboard/ContentBlackboardUtils.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/FeatureStep.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/DeckEdits.h"

namespace ZaruDovido::Slot::PRB {

using namespace BlackboardUtils;

namespace {

// Shows the symbols that have won free spins as one win: reel after reel, up to the first that has none.
class PRBFindFSTriggerSymbolsController : public FeatureStep {
    OBJECT(PRBFindFSTriggerSymbolsController)

    PRBFindFSTriggerSymbolsController() : FeatureStep("StartFindSymbolsTrigger", "FindSymbolsTriggerFinish") {}

protected:
    Routine OnPlayCoroutine() override {
        SymbolWin symbolsWin;
        for (const auto& reel : flow().reels().machine().reels) {
            // A reel that adds no cell ends the search. With matches on reels 1, 2, 3 and 5, the
            // win has the cells of the first three only.
            const size_t before = symbolsWin.cells.size();
            reel->VisitVisible([&](const BaseSymbol& symbol) {
                if (symbol.symbolIndex() == WILD_INDEX || symbol.symbolIndex() == SCATTER_INDEX)
                    symbolsWin.cells.push_back({symbol.column, symbol.row});
            });
            if (symbolsWin.cells.size() == before) break;
        }
        MachineEvents::SendWinEvent("SingleWin", symbolsWin);
        co_return;
    }

private:
    // Compared with symbolIndex(), so these must agree with the machine's symbol set.
    static constexpr int WILD_INDEX = 0, SCATTER_INDEX = 12;
};
DESCRIBE(PRBFindFSTriggerSymbolsController, FeatureStep)

class PRBCopyDictionaryHandler : public Component {
    OBJECT(PRBCopyDictionaryHandler)

    void CopyDictionary(const std::string& pathToVariable, const std::string& saveAs) {
        DeckEdits::CopyDictionary<Ref<Blackboard>>(pathToVariable, saveAs);
    }
};
DESCRIBE(PRBCopyDictionaryHandler, Component, OPERATIONS(CopyDictionary))

class PRBCreditPayUpdateHandler : public Component {
    OBJECT(PRBCreditPayUpdateHandler)

    void UpdateCredit(int64_t earnCredit, const std::string& path) {
        // Does nothing if there is no blackboard at the path.
        if (const auto node = FindVariable<Ref<Blackboard>>(path))
            ContentBlackboardUtils::AddEarnCredit(*node, earnCredit);
    }
};
DESCRIBE(PRBCreditPayUpdateHandler, Component, OPERATIONS(UpdateCredit))

// Wilds count among the symbols that win them, which in the base game pay too.
class PRBFreeSpins : public FreeSpins {
    OBJECT(PRBFreeSpins)

protected:
    Routine Introduce(int count, int64_t multiplier) override {
        // Adds the trigger's pay to the bonus before the turn's credit is updated, so that the
        // update can take it in.
        Ref(Get<PRBCreditPayUpdateHandler>())
            ->UpdateCredit(FindValue<int64_t>("./bonus/response/triggerPay"), "./bonus");
        MachineEvents::UpdateTurnCredit(false);
        return Announce(count, MachineText("FREE_SPINS"), multiplier);
    }
    // Shows the same as the introduction but adds no trigger pay.
    Routine AnnounceMore(int count, int64_t multiplier) override {
        return Announce(count, MachineText("MORE_FREE_SPINS"), multiplier);
    }

private:
    Routine Announce(int count, std::string caption, int64_t multiplier) {
        // Takes the earlier wins off first, so that the trigger symbols stand alone as one win.
        flow().winShow->Clear();
        // Awaited, so the win has been sent before the sound and the pause in which the player
        // sees it.
        co_await Ref(Get<PRBFindFSTriggerSymbolsController>())->Run();
        GSManager::Play("Scatter_Land");
        co_await PauseUnlessPressed(this, 1.8f);
        GSManager::Play("Free_Spins");
        co_await flow().popups->Announce(std::to_string(count), caption, MachineText(detail, {multiplier}));
    }
};
DESCRIBE(PRBFreeSpins, FreeSpins)

}

}
