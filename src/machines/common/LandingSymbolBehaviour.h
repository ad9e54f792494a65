#pragma once

#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot {

// A symbol that lands as its effect 0. A skip doesn't cut that short: it waits until most of it is over.
class LandingSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(LandingSymbolBehaviour)

    void ForceSkip() { Show({.picture = true, .border = false}); }

protected:
    void OnEntry() override { ShowPicture(true); }
    void OnStopEffect() override;
    void OnSkip() override;

    // In place of all effects.
    void Show(SymbolState state);
    void ShowAfterLanding(const SymbolState& state);

private:
    Routine PlayAfterStopEffect(SymbolState state);

    Ref<SceneObject> landing;
    SoleRoutine waiting;
};

}
