#include "core/events/ChannelBehaviour.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

// Smears the symbols of the slot machine beside it while their reels are fast.
class ReelSmear : public SlotChannelBehaviour {
    OBJECT(ReelSmear)

    float speed = 1500;  // units a second

    ReelSmear()
        : SlotChannelBehaviour("OnSlotEvent",
                               {{"SpinSlotMachine", [this](const EventData&) { SetCalled(Moment::Update, true); }}}) {}

    void OnEnable() override {
        SlotChannelBehaviour::OnEnable();
        SetCalled(Moment::Update, true);
    }

    void OnUpdate() override {
        bool isMoving = false;
        for (const auto& reel : Ref(Get<BaseSlotMachine>())->reels) {
            isMoving |= !reel->movement->IsStopped();
            const bool isFast = std::abs(reel->movement->GetVelocity()) > speed;
            reel->Visit([&](const BaseSymbol& symbol) {
                if (const auto* const look = symbol.Get<SymbolLook>()) look->SetSmeared(isFast);
            });
        }
        SetCalled(Moment::Update, isMoving);
    }
};
DESCRIBE(ReelSmear, SlotChannelBehaviour, FIELDS(speed))

}

}
