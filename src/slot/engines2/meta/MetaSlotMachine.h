#pragma once

#include "slot/engine/reels/Reel.h"
#include "slot/engine/reels/machine/SlotMachine.h"
#include "slot/engine/symbols/Symbol.h"

namespace RedoDoror {

// A small machine of a meta-game: a classic one that takes its data from MetaSlots, and its strips from the set of its
// slot in MetaSlotMachineGlobalReelStrips.
class MetaSlotMachine : public SlotMachine {
    OBJECT(MetaSlotMachine)

    Ref<SlotData> GetSlotData() const override;
};

class MetaSlotMachineReel : public Reel {
    OBJECT(MetaSlotMachineReel)

    // Its own, else that of the set which is selected.
    Ref<BaseReelStrip> strip() const override;
};

class MetaSlotMachineSymbol : public Symbol {
    OBJECT(MetaSlotMachineSymbol)

    SceneEvent<Ref<MetaSlotMachineSymbol>> onStop;

    // Its reel is about to stand.
    virtual void Stop() { onStop(this); }
};

}
