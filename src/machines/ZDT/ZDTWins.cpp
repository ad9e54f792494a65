/*
 * Plays a voice at this step of a spin when the win list holds a win of symbol index 0, and
 * otherwise lets one frame pass.
 */
#include "blackboard/BlackboardUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/FeatureStep.h"

namespace ZaruDovido::Slot::ZDT {

namespace {

// A voice tells of wilds that win by themselves.
class ZDTWildWinController : public FeatureStep {
    OBJECT(ZDTWildWinController)

    ZDTWildWinController() : FeatureStep("CheckWildWin", "CheckWildWinDone") {}

protected:
    Routine OnPlayCoroutine() override {
        const auto wins = BlackboardUtils::FindValue<List<SymbolWin>>("./spin/winList");
        // The voice isn't awaited, so the step can end while it still sounds.
        if (std::ranges::count(wins, 0, &SymbolWin::symbolIndex) > 0) GSManager::Play("Vox Wild Win");
        else co_await NextFrame();
    }
};
DESCRIBE(ZDTWildWinController, FeatureStep)

}

}
