#pragma once

#include "core/events/ChannelBehaviour.h"
#include "slot/engine/records/SymbolAttribute.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace ZaruDovido::Slot {

// Calms the special symbols that have landed, once the reels that still spin can't bring enough of them.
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
    Ref<BaseSymbol> FindSpecialSymbol(int reelIndex) const;
    void CheckLandSymbolSkip(int reelIndex) const;
    void SkipLandSymbols() const;
    bool IsContinuousSequenceBroken() const { return isContinuous && !prevReelContinuous; }

    const std::string skipState;
    std::vector<Ref<BaseSymbol>> landSymbolList;  // one of each reel at most
    bool prevReelContinuous = true;
};

}
