/*
 * Edits symbols in place: the index is replaced, and the mask is combined with the old one by the
 * given operation. Both deck versions end in SetSymbol; the shorter one first takes the mask from
 * the slot's own data.
 */
#include "slot/machine/bonus/DeckEdits.h"

#include "slot/engine/records/ContentCustomData.h"

namespace ZaruDovido::Slot::DeckEdits {

void SetSymbol(SymbolInfo& symbol, int symbolIndex, SymbolAttribute mask, BitwiseOperationMethod operation) {
    symbol.symbol = symbolIndex;
    symbol.mask = OperationUtils::Operate(symbol.mask, mask, operation);
}

void SetDeckSymbol(int slotIndex, Cell cell, int symbolIndex, SymbolAttribute mask, BitwiseOperationMethod operation) {
    const Deck& deck = *ContentCustomData::GetSlotData(slotIndex)->deck;
    SetSymbol(*deck.GetOriginalSymbol(cell.column, cell.row), symbolIndex, mask, operation);
}

void SetDeckSymbol(int slotIndex, Cell cell, int symbolIndex) {
    const SymbolAttribute mask = ContentCustomData::GetSlotData(slotIndex)->symbolMask.GetMask(symbolIndex);
    SetDeckSymbol(slotIndex, cell, symbolIndex, mask, BitwiseOperationMethod::Set);
}

// A list of fewer than two entries throws; {2, 0} is column 2, row 0.
Cell ToCell(const List<int>& position) { return {position.at(0), position.at(1)}; }

}
