#pragma once

#include "core/Namespaces.h"
#include "core/graph/OperationUtils.h"
#include "slot/engine/records/Cell.h"
#include "slot/engine/records/SymbolInfo.h"

// What features change of a spin's symbols. Cells outside of a deck throw std::out_of_range.
namespace ZaruDovido::Slot::DeckEdits {

void SetSymbol(SymbolInfo& symbol, int symbolIndex, SymbolAttribute mask, BitwiseOperationMethod operation);
void SetDeckSymbol(int slotIndex, Cell cell, int symbolIndex, SymbolAttribute mask, BitwiseOperationMethod operation);
// With the attributes that the symbol usually has.
void SetDeckSymbol(int slotIndex, Cell cell, int symbolIndex);
// From its column and its row.
Cell ToCell(const List<int>& position);

}
