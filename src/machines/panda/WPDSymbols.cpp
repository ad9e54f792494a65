/*
 * Gives two kinds of table symbol an operation to be started by name, each with its own effect.
 */
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot::WPD {  // panda

namespace {

class WPDScatterBehaviour : public TableSymbolBehaviour {
    OBJECT(WPDScatterBehaviour)

    void Expectation() { Do({.hidesEffects = true, .picture = false, .effect = 1}); }
};
DESCRIBE(WPDScatterBehaviour, TableSymbolBehaviour, OPERATIONS(Expectation))

// Its multiplier, from 2 to 5, stays on it once it has appeared.
class WPDWildBehaviour : public TableSymbolBehaviour {
    OBJECT(WPDWildBehaviour)

    void Appear() {
        // WPDWilds stores "wild" in the symbol's custom data before it plays Appear, so the number
        // is there to be read.
        look().text->SetText(MachineText("WILD_TIMES", {CustomNumber("wild", 2)}));
        Do({.hidesEffects = true, .picture = false, .effect = 0, .sound = "Chime"});
    }
};
DESCRIBE(WPDWildBehaviour, TableSymbolBehaviour, OPERATIONS(Appear))

}

}
