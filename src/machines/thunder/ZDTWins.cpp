/*
 * Plays a single voice before the wins when the spin's win list has at least one entry with the
 * symbol index 0, however many there are, and otherwise does nothing.
 */
#include "blackboard/BlackboardUtils.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/MachineFeature.h"

namespace ZaruDovido::Slot::ZDT {  // thunder

namespace {

// A voice tells of wilds that win by themselves.
class ZDTWildWinController : public MachineFeature {
    OBJECT(ZDTWildWinController)

    Routine BeforeWins() override {
        const auto wins = BlackboardUtils::FindValue<List<SymbolWin>>("./spin/winList");
        if (std::ranges::count(wins, 0, &SymbolWin::symbolIndex) > 0) GSManager::Play("Vox Wild Win");
        co_return;
    }
};
DESCRIBE(ZDTWildWinController, MachineFeature)

}

}
