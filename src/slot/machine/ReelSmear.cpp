/*
 * Follows the slot machine beside it and sets each symbol's smear by the speed of its reel, in
 * either direction. At exactly the limit a symbol is still sharp.
 */
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "slot/machine/ReelFollower.h"
#include "slot/machine/symbols/SymbolLook.h"

namespace ZaruDovido::Slot {

namespace {

// Smears the symbols of the slot machine beside it while their reels are fast.
class ReelSmear : public ReelFollower {
    OBJECT(ReelSmear)

    float speed = 1500;  // units a second

protected:
    BaseSlotMachine& FindMachine() const override { return *Ref(Get<BaseSlotMachine>()); }
    void Follow(const BaseSlotMachine& machine) override {
        for (const auto& reel : machine.reels) {
            const bool isFast = std::abs(reel->movement->GetVelocity()) > speed;
            // Sets the look in both cases, so symbols turn sharp again when their reel slows down;
            // those without a look are skipped.
            reel->Visit([&](const BaseSymbol& symbol) {
                if (const auto* const look = symbol.Get<SymbolLook>()) look->SetSmeared(isFast);
            });
        }
    }
};
DESCRIBE(ReelSmear, ReelFollower, FIELDS(speed))

}

}
