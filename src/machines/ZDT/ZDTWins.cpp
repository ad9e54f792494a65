#include "blackboard/BlackboardUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/tasks/events/LineEventForwarders.h"
#include "slot/machine/FeatureStep.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot::ZDT {

namespace {

// Content knows these by the machine's name; they need nothing of their own. An animator that isn't active takes no
// trigger, so lines that don't show stay still.
class ZDTPayLines : public PayLines {
    OBJECT(ZDTPayLines)
};
DESCRIBE(ZDTPayLines, PayLines)

class ZDTSlotMachineEventForwarder_Line : public SlotMachineEventForwarder_Line {
    OBJECT(ZDTSlotMachineEventForwarder_Line)
};
DESCRIBE(ZDTSlotMachineEventForwarder_Line, SlotMachineEventForwarder_Line)

class ZDTFlyingObjectNotifier : public FlyingObjectNotifier {
    OBJECT(ZDTFlyingObjectNotifier)
};
DESCRIBE(ZDTFlyingObjectNotifier, FlyingObjectNotifier)

// A voice tells of wilds that win by themselves.
class ZDTWildWinController : public FeatureStep {
    OBJECT(ZDTWildWinController)

    ZDTWildWinController() : FeatureStep("CheckWildWin", "CheckWildWinDone") {}

protected:
    Routine OnPlayCoroutine() override {
        const auto wins = BlackboardUtils::FindValue<List<SymbolWin>>("./spin/winList");
        if (std::ranges::count(wins, 0, &SymbolWin::symbolIndex) > 0) GSManager::Play("Vox Wild Win");
        else co_await NextFrame();
    }
};
DESCRIBE(ZDTWildWinController, FeatureStep)

}

}
