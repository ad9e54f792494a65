/*
 * Reads a spin's result through two layers, with the mask lying over the deck. The readers ask
 * GetCover first and index the mask only when it reports a flag, so a mask that is empty or too
 * short falls through to the deck.
 */
#include "slot/engine/records/Deck.h"

#include "slot/engine/records/SymbolMask.h"

namespace RedoDoror {

const Shared<SymbolInfo> Deck::reject(SymbolInfo{.mask = SymbolAttribute::Reject});

SymbolAttribute Deck::GetCover(int reelIndex, int row) const {
    if (reelIndex < 0 || reelIndex >= static_cast<int>(mask.size())) return {};
    const SymbolList& column = mask[reelIndex];
    return row >= 0 && row < static_cast<int>(column.size()) ? column[row]->mask : SymbolAttribute();
}

const Shared<SymbolInfo>& Deck::GetSymbol(int reelIndex, int row) const {
    using enum SymbolAttribute;
    const bool isCovered = SymbolMask::HasAnyAttribute(GetCover(reelIndex, row), Overlay | Reject);
    return isCovered ? mask[reelIndex][row] : GetOriginalSymbol(reelIndex, row);
}

const Shared<SymbolInfo>& Deck::GetDeckSymbol(int reelIndex, int row) const {
    const SymbolAttribute cover = GetCover(reelIndex, row);
    // The overlay is tested first, so a cell with both flags gives the shared reject symbol and
    // not the one in the mask.
    if (HasFlags(cover, SymbolAttribute::Overlay)) return reject;
    return HasFlags(cover, SymbolAttribute::Reject) ? mask[reelIndex][row] : GetOriginalSymbol(reelIndex, row);
}

void Deck::UpdateHitMap(std::span<const Cell> cellList) const {
    // The method can be const because the lists are handles, and the marks land in the shared hit
    // map.
    for (const Cell cell : cellList) hitMap.at(cell.column).at(cell.row) = true;
}

Shared<Deck> Deck::Clone() const {
    Shared<Deck> clone(Deck{stripIndices.Copy(), CloneList2(deck), CloneList2(mask), hitMap.Copy()});
    // The copy of the outer list still holds the same columns, so each is copied too; otherwise a
    // hit marked on the clone would show on the original.
    for (List<bool>& hits : clone->hitMap) hits = hits.Copy();
    return clone;
}

DESCRIBE_RECORD(Deck, FIELDS(stripIndices, deck, mask, hitMap))
REGISTER_TYPE(Shared<Deck>)

}
