#pragma once

#include "blackboard/BlackboardTree.h"
#include "core/Namespaces.h"
#include "core/graph/OperationUtils.h"
#include "slot/engine/records/Cell.h"
#include "slot/engine/records/SymbolInfo.h"

// What features change of a spin's symbols, and keep of its answer. Cells outside of a deck throw std::out_of_range.
namespace ZaruDovido::Slot::DeckEdits {

void SetSymbol(SymbolInfo& symbol, int symbolIndex, SymbolAttribute mask, BitwiseOperationMethod operation);
void SetDeckSymbol(int slotIndex, Cell cell, int symbolIndex, SymbolAttribute mask, BitwiseOperationMethod operation);
// With the attributes that the symbol usually has.
void SetDeckSymbol(int slotIndex, Cell cell, int symbolIndex);
// From its column and its row.
Cell ToCell(const List<int>& position);

// The values themselves are shared. Nothing where a path leads nowhere.
template <class T>
void CopyDictionary(std::string_view pathToVariable, std::string_view saveAs) {
    const auto source = BlackboardUtils::FindVariable<Dictionary<int64_t, T>>(pathToVariable);
    const auto target = BlackboardUtils::GetOrCreateVariable<Dictionary<int64_t, T>>(saveAs);
    if (!source || !target) return;
    Dictionary<int64_t, T> copy;
    for (const auto& [key, value] : *source) copy[key] = value;
    target.Set(copy);
}

}
