#include "slot/engine/records/Deck.h"

#include "slot/engine/records/SymbolMask.h"

namespace RedoDoror {

const Shared<SymbolInfo> Deck::reject(SymbolInfo{.mask = SymbolAttribute::Reject});

const Shared<SymbolInfo>& Deck::GetSymbol(int reelIndex, int row) const {
    const Shared<SymbolInfo>& above = mask.at(reelIndex).at(row);
    const bool covers = SymbolMask::HasAnyAttribute(above->mask, SymbolAttribute::Overlay | SymbolAttribute::Reject);
    return covers ? above : GetOriginalSymbol(reelIndex, row);
}

const Shared<SymbolInfo>& Deck::GetDeckSymbol(int reelIndex, int row) const {
    const Shared<SymbolInfo>& above = mask.at(reelIndex).at(row);
    if (HasFlags(above->mask, SymbolAttribute::Overlay)) return reject;
    return SymbolMask::HasReject(*above) ? above : GetOriginalSymbol(reelIndex, row);
}

void Deck::UpdateHitMap(std::span<const Cell> cellList) const {
    for (const Cell cell : cellList) hitMap.at(cell.column).at(cell.row) = true;
}

Shared<Deck> Deck::Clone() const {
    Shared<Deck> clone(Deck{stripIndices.Copy(), CloneList2(deck), CloneList2(mask), hitMap.Copy()});
    for (List<bool>& hits : clone->hitMap) hits = hits.Copy();
    return clone;
}

DESCRIBE_RECORD(Deck, FIELDS(stripIndices, deck, mask, hitMap))
REGISTER_TYPE(Shared<Deck>)

}
