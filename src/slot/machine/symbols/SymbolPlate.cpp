#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/engine/symbols/SymbolBehaviour.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

// What a symbol stands on. It shines with it while it wins, over the veil that dims the others.
class SymbolPlate : public Component {
    OBJECT(SymbolPlate)

    Ref<SpriteRenderer> plate;
    int orderOfWinner = 9;

    void OnCreate() override {
        SymbolBehaviour* const behaviour = sceneObject->GetAbove<SymbolBehaviour>();
        if (!behaviour) return;  // a part of an effect, which has its own order
        Ref(behaviour->sceneObject->GetAbove<BaseSymbol>()->Get<SymbolLook>())->plates.push_back(plate);
        usualOrder = plate->sortingOrder;
        behaviour->onWin.listeners.Add(Bind(this, &SymbolPlate::Lift));
        behaviour->onSkip.listeners.Add(Bind(this, &SymbolPlate::Lower));
        behaviour->onEntry.listeners.Add(Bind(this, &SymbolPlate::Lower));
    }

private:
    void Lift() { plate->SetSortingOrder(std::max(usualOrder, orderOfWinner)); }
    void Lower() { plate->SetSortingOrder(usualOrder); }

    int usualOrder = 0;
};
DESCRIBE(SymbolPlate, Component, FIELDS(plate, orderOfWinner))

}

}
