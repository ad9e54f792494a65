#pragma once

#include "slot/engine/records/SymbolMask.h"

namespace RedoDoror {

// What the mystery symbols of each reel turn into. Until it is initialized, every symbol stays what it is.
struct MysterySymbolTable {
    RECORD(MysterySymbolTable)

    using MysterySymbolInfos = Dictionary<int, Shared<SymbolInfo>>;

    List<MysterySymbolInfos> mysterySymbolReels;
    bool initialized = false;
    bool singleMysteryTable = false;  // one for all reels

    void Initialize(int reelCount, const SymbolMask& symbolMask, bool useSingleMysteryTable);
    // The place of a reel's table.
    int GetReelIndex(int reelIndex) const { return singleMysteryTable ? 0 : reelIndex; }

    // None when that symbol is no mystery.
    Shared<SymbolInfo> TryGetSymbolInfo(int reelIndex, int symbolIndex) const;
    void SetSymbol(int reelIndex, int index, int symbolIndex, const SymbolMask& symbolMask);
    void SetSymbolMultiplier(int reelIndex, int index, int symbolMultiplier);

    // A new symbol as the reel shows it. What isn't in the table - link, custom data, sub-symbol - stays the given
    // one's.
    Shared<SymbolInfo> GetSymbol(int reelIndex, const SymbolInfo& symbolInfo) const;
};

}
