/*
 * Makes the symbol that a strip place shows, in the order of strip, mystery table and sub-symbol.
 * The results are new objects, so changing one leaves the strip and the tables alone.
 */
#include "slot/engine/records/SlotUtils.h"

#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"

namespace RedoDoror::SlotUtils {

Shared<SymbolInfo> CreateSymbolInfo(int symbolIndex, const SymbolMask& symbolMask) {
    const auto mask = symbolIndex < 0 ? SymbolAttribute::Reject : symbolMask.GetMask(symbolIndex);
    return Shared(SymbolInfo{.symbol = symbolIndex, .mask = mask});
}

Shared<SymbolInfo> GetSymbol(int slotIndex, int reelIndex, const BaseReelStrip& strip, int index) {
    return GetSymbolOf(ContentCustomData::GetSlotData(slotIndex), reelIndex, strip, index);
}

Shared<SymbolInfo> GetSymbolOf(const SlotData* slot, int reelIndex, const BaseReelStrip& strip, int index) {
    const Shared<SymbolInfo> there = strip.GetSymbol(index);
    // Cloned because the constant is shared by all decks.
    if (!there) return Deck::reject->Clone();
    // Without a slot there is no table to ask, and the symbol stays unrevealed.
    const Shared<SymbolInfo> shown = slot ? slot->mysterySymbolTable.GetSymbol(reelIndex, *there) : there->Clone();
    if (strip.stripSubSymbolOffset == 0) return shown;
    const auto other = strip.GetSymbol(strip.CalcIndex(index + strip.stripSubSymbolOffset));
    // When the place at the offset carries no sub-symbol, the symbol keeps its own.
    if (other && other->subSymbol) shown->subSymbol = Shared(SubSymbolInfo(*other->subSymbol));
    return shown;
}

}
