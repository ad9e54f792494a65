/*
 * Sets up this machine's symbols from ready-made state tables: royals use the moving states, the
 * others the effect states. Scatter and wild add one operation each for a moment of their own,
 * outside those tables.
 */
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::WPD {

namespace {

class WPDRoyalBehaviour : public TableSymbolBehaviour {
    OBJECT(WPDRoyalBehaviour)

    WPDRoyalBehaviour() { states = MovingStates(); }
};
DESCRIBE(WPDRoyalBehaviour, TableSymbolBehaviour)

class WPDHighMiddleBehaviour : public TableSymbolBehaviour {
    OBJECT(WPDHighMiddleBehaviour)

    WPDHighMiddleBehaviour() { states = EffectStates(true); }
};
DESCRIBE(WPDHighMiddleBehaviour, TableSymbolBehaviour)

class WPDScatterBehaviour : public WPDHighMiddleBehaviour {
    OBJECT(WPDScatterBehaviour)

    void Expectation() { Do({.hidesEffects = true, .picture = false, .effect = 1}); }
};
DESCRIBE(WPDScatterBehaviour, WPDHighMiddleBehaviour, OPERATIONS(Expectation))

// Its multiplier, from 2 to 5, stays on it once it has appeared.
class WPDWildBehaviour : public WPDHighMiddleBehaviour {
    OBJECT(WPDWildBehaviour)

    void Appear() {
        // Falls back to 2 if the symbol has no "wild" number. The text is set before the effect
        // starts, so the effect doesn't open with an old multiplier.
        look().text->SetText(MachineText("WILD_TIMES", {CustomNumber("wild", 2)}));
        Do({.hidesEffects = true, .picture = false, .effect = 0, .sound = "Chime"});
    }
};
DESCRIBE(WPDWildBehaviour, WPDHighMiddleBehaviour, OPERATIONS(Appear))

}

}
