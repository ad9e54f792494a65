#include "slot/machine/GameFlow.h"
#include "slot/machine/symbols/TableSymbolBehaviour.h"

namespace ZaruDovido::Slot {

namespace {

// A symbol that shows what the server has said of it: the sprite of its "index", and by what it multiplies wins. One
// with an index above 0 lands in the state "Told Effect".
class ToldSymbolBehaviour : public TableSymbolBehaviour {
    OBJECT(ToldSymbolBehaviour)

protected:
    void OnEntry() override {
        SetSprite(CustomNumber("index"));
        if (const int multiplier = CustomNumber("multiplier", 1); multiplier > 1)
            look().text->SetText(MachineText("TIMES", {multiplier}));
        TableSymbolBehaviour::OnEntry();
    }
    void OnStopEffect() override { Enter(CustomNumber("index") > 0 ? "Told Effect" : "Stop Effect"); }
};
DESCRIBE(ToldSymbolBehaviour, TableSymbolBehaviour)

}

}
