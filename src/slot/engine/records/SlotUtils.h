#pragma once

#include "slot/engine/records/SymbolMask.h"

namespace RedoDoror {

class BaseReelStrip;
class SlotData;

namespace SlotUtils {

// A new symbol with the attributes that the table gives it. A negative one is rejected.
Shared<SymbolInfo> CreateSymbolInfo(int symbolIndex, const SymbolMask& symbolMask);

// A new symbol as the reel shows it and the deck holds it: the one at that place of the strip, with its mystery
// revealed.
Shared<SymbolInfo> GetSymbol(int slotIndex, int reelIndex, const BaseReelStrip& strip, int index);
// The same for any slot, not only those of the open game.
Shared<SymbolInfo> GetSymbolOf(const SlotData* slot, int reelIndex, const BaseReelStrip& strip, int index);

}

}
