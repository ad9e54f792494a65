/*
 * Keeps a dictionary per reel from a mystery symbol to what it shows as, and applies it to copies
 * of symbols. Initialize has to come before SetSymbol, which needs the reel's dictionary to exist.
 * The setters and GetSymbol turn the reel into a table place with GetReelIndex, while
 * TryGetSymbolInfo takes that place as given.
 */
#include "slot/engine/records/MysterySymbolTable.h"

#include "slot/engine/records/SlotUtils.h"

namespace RedoDoror {

void MysterySymbolTable::Initialize(int reelCount, const SymbolMask&, bool useSingleMysteryTable) {
    mysterySymbolReels = List<MysterySymbolInfos>::Empty();
    for (int i = 0; i < reelCount; ++i) mysterySymbolReels.push_back(MysterySymbolInfos::Empty());
    initialized = true;
    singleMysteryTable = useSingleMysteryTable;
}

Shared<SymbolInfo> MysterySymbolTable::TryGetSymbolInfo(int reelIndex, int symbolIndex) const {
    if (!initialized || reelIndex < 0 || reelIndex >= static_cast<int>(mysterySymbolReels.size())) return nullptr;
    const Shared<SymbolInfo>* const found = mysterySymbolReels[reelIndex].Find(symbolIndex);
    return found ? *found : nullptr;
}

void MysterySymbolTable::SetSymbol(int reelIndex, int index, int symbolIndex, const SymbolMask& symbolMask) {
    // A reference into the dictionary, so that a new entry is stored by the assignment below.
    Shared<SymbolInfo>& entry = mysterySymbolReels.at(GetReelIndex(reelIndex))[index];
    if (!entry) entry = SlotUtils::CreateSymbolInfo(index, symbolMask);
    // An entry that was there before keeps its multiplier; a new one starts at 1.
    entry->symbol = symbolIndex;
    entry->mask = symbolMask.GetMask(symbolIndex);
}

void MysterySymbolTable::SetSymbolMultiplier(int reelIndex, int index, int symbolMultiplier) {
    // The entry is shared with the table, so the write reaches it. Without an earlier SetSymbol
    // nothing happens.
    if (const auto entry = TryGetSymbolInfo(GetReelIndex(reelIndex), index)) entry->multiplier = symbolMultiplier;
}

Shared<SymbolInfo> MysterySymbolTable::GetSymbol(int reelIndex, const SymbolInfo& symbolInfo) const {
    const Shared<SymbolInfo> shown = symbolInfo.Clone();
    if (const auto entry = TryGetSymbolInfo(GetReelIndex(reelIndex), symbolInfo.symbol)) {
        shown->symbol = entry->symbol;
        shown->multiplier = entry->multiplier;
        shown->mask = entry->mask;
    }
    return shown;
}

DESCRIBE_RECORD(MysterySymbolTable, FIELDS(mysterySymbolReels, initialized, singleMysteryTable))

}
