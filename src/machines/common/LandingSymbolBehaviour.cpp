/*
 * Lets the landing effect play past 0.8 of its animation before the state of a skip replaces it,
 * while Show drops that wait and applies its state at once.
 */
#include "machines/common/LandingSymbolBehaviour.h"

namespace ZaruDovido::Slot {

void LandingSymbolBehaviour::OnStopEffect() {
    ShowPicture(false);
    landing = &ShowEffect(0);
}

void LandingSymbolBehaviour::OnSkip() {
    ShowBorder(false);
    ShowAfterLanding({.picture = true});
}

void LandingSymbolBehaviour::Show(SymbolState state) {
    waiting.Stop();
    state.hidesEffects = true;
    Do(state);
}

void LandingSymbolBehaviour::ShowAfterLanding(const SymbolState& state) {
    if (!IsActive()) return Show(state);
    waiting = PlayAfterStopEffect(state);
}

Routine LandingSymbolBehaviour::PlayAfterStopEffect(SymbolState state) {
    // Where the effect is missing or no longer active, there is nothing to wait for and the state
    // comes at once.
    while (landing && landing->IsActive() && Ref(landing->GetBelow<Animator>())->GetState().time <= 0.8)
        co_await NextFrame();
    state.hidesEffects = true;
    Do(state);
}

DESCRIBE(LandingSymbolBehaviour, TableSymbolBehaviour, OPERATIONS(ForceSkip))

}
