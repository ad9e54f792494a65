#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::HHC {  // bloom

namespace {

// Copies the bonus machine that the server has chosen into the lowest rows of the main one, before the wins are
// counted.
class HHCReplaceSlotMachineController : public MachineFeature {
    OBJECT(HHCReplaceSlotMachineController)

    int rowCount = 3, colCount = 5;
    std::vector<Ref<Animator>> frames;  // of the bonus machines, with "Chosen"

    Routine AfterStop() override {
        const int chosen = SpinValue<int>("bonusSlotIndex");
        if (chosen == 0) co_return;
        const ReelWindow &main = flow().reels(), &source = *flow().spunReels().at(chosen);
        frames.at(chosen - 1)->SetTrigger("Chosen");
        source.machine().VisitVisible([](BaseSymbol& symbol) { symbol.Play("Win"); });
        GSManager::Play("Bonus Machine Chosen");
        co_await PauseUnlessPressed(this, 0.8f);
        const int firstRow = main.data().row - rowCount;
        for (int row = 0; row < rowCount; ++row)
            for (int column = 0; column < colCount; ++column)
                main.Put({column, firstRow + row}, source.SymbolAt({column, row}).symbolInfo->Clone())
                    .Play("SB Replace");
        source.machine().Skip();
        GSManager::Play("Pop");
        co_await PauseUnlessPressed(this, 0.6f);
    }
};
DESCRIBE(HHCReplaceSlotMachineController, MachineFeature, FIELDS(rowCount, colCount, frames))

}

}
