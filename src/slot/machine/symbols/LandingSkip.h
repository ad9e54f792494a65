#pragma once

#include "core/events/ChannelBehaviour.h"
#include "slot/engine/records/SymbolAttribute.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace ZaruDovido::Slot {

// Calms the special symbols that have landed, once the reels that still spin can't bring enough of them. Those that
// land later have come in vain.
class LandingSkip : public SlotChannelBehaviour {
    OBJECT(LandingSkip)

    int minSymbolCount = 3;
    std::vector<bool> columns;  // the reels that count, which are the first ones
    SymbolAttribute mask{};
    bool isContinuous = false;  // they must land on reels side by side

protected:
    explicit LandingSkip(std::string skipState);

private:
    void OnSpinSlotMachine();
    void OnPrepareStoppedReel(int reelIndex);
    void OnLanded(const Ref<BaseSymbol>& symbol);
    bool HasSpecialSymbol(int reelIndex) const;

    const std::string skipState;
    std::vector<Ref<BaseSymbol>> landed;
    int foundCount = 0;  // reels that have brought one
    bool isBroken = false, isOver = false;
};

}
