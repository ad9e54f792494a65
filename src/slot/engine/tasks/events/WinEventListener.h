#pragma once

#include "slot/engine/records/HearsWins.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/machine/SlotMachinePart.h"

namespace RedoDoror {

// Hears of the wins of its machine, from its creation to its end.
class WinEventListener : public HearsWins<SlotMachinePart> {
    OBJECT(WinEventListener)

    static constexpr const char* WIN_ANIMATION_NAME = "Win";

protected:
    WinEventListener() = default;

    bool WantsSlot(int slotIndex) override { return slotIndex == machine().slotIndex; }
    // Plays each cell once, however many wins it has a part in.
    void OnTotalWin(const List<SymbolWin>& wins) override;
    void OnWin(const SymbolWin& win) override;
    virtual void PlayWin(Cell) {}
};

}
