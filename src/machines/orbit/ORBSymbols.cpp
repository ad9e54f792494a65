#include "slot/engines2/reels/Reel2D.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/symbols/SymbolLook.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::ORB {  // orbit

namespace {

// Dresses a symbol of the second stack as the machine's table has it.
class ORBFace : public Component {
    OBJECT(ORBFace)

    Ref<SymbolLook> look;

    void Dress(Ref<Zerad::SymbolInstance> instance) const {
        const SymbolKind& kind = SymbolTable::Current().Of(instance->symbol.GetValue());
        look->picture->sprite = kind.sprites.at(0);
        look->text->SetText(kind.caption.empty() ? "" : MachineText(kind.caption));
    }
};
DESCRIBE(ORBFace, Component, FIELDS(look), OPERATIONS(Dress))

// Smears the symbols of the reel beside it while that is fast.
class ORBSmear : public Component {
    OBJECT(ORBSmear)

    float speed = 1900;  // units a second

    void OnEnable() override { SetCalled(Moment::Update, false); }
    void Begin() { SetCalled(Moment::Update, true); }
    void OnUpdate() override {
        const auto& reel = *Ref(Get<Zerad::Reel2D>());
        const bool isFast = std::abs(reel.GetVelocity().y) > speed;
        for (const SymbolLook* const look : sceneObject->GetAllBelow<SymbolLook>()) look->SetSmeared(isFast);
        if (reel.GetSpinState() == SpinState::Stopped) SetCalled(Moment::Update, false);
    }
};
DESCRIBE(ORBSmear, Component, FIELDS(speed), OPERATIONS(Begin))

}

}
