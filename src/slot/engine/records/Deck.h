#pragma once

#include <span>

#include "slot/engine/records/Cell.h"
#include "slot/engine/records/SymbolInfo.h"

namespace RedoDoror {

// What a slot shows as the result of its spin, by reel and row.
struct Deck {
    RECORD(Deck)

    List<int> stripIndices;  // of each reel, the place of its strip that lands in row 0
    List<SymbolList> deck;
    List<SymbolList> mask;  // a layer above: an overlay covers the symbol below it, a reject takes its cell out of play
    List<List<bool>> hitMap;  // the cells that took part in a win

    // What stands for a symbol under an overlay.
    static const Shared<SymbolInfo> reject;

    // The symbol in play.
    const Shared<SymbolInfo>& GetSymbol(int reelIndex, int row) const;
    // The same without overlays.
    const Shared<SymbolInfo>& GetDeckSymbol(int reelIndex, int row) const;
    // Whatever the mask says.
    const Shared<SymbolInfo>& GetOriginalSymbol(int reelIndex, int row) const { return deck.at(reelIndex).at(row); }

    void UpdateHitMap(std::span<const Cell> cellList) const;
    Shared<Deck> Clone() const;

private:
    // The attributes of the mask; none where it has no such cell.
    SymbolAttribute GetCover(int reelIndex, int row) const;
};

}
