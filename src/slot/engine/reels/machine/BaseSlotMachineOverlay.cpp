/*
 * Keeps symbols that lie over the reels in two places, its own list and the machine's map by cell,
 * so adding, removing and clearing change both together. The base class takes position and size
 * from a source symbol or leaves them to the caller. The derived class finds the reel under the
 * cell, places the symbol by it and keeps the list sorted by hash. The machine has to be set
 * before symbols are added or cleared.
 */
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"

#include <fmt/format.h>

namespace RedoDoror {

void BaseSlotMachineOverlay::Clear() {
    // The list is emptied before the first symbol is cleared, so code that runs meanwhile finds no
    // old ones in it.
    for (const auto& symbol : std::exchange(symbols, {}))
        if (symbol) symbol->Clear();
    slotMachine->ClearOverlaySymbols();
}

void BaseSlotMachineOverlay::AddSymbol(const BaseSymbol& src) {
    const Rectangle& from = src.rectTransform();
    // This call is virtual. Where an override has placed the symbol by its reel, the next lines
    // still move it to the original's place.
    Rectangle& to = AddSymbol(src.column, src.row, *src.symbolInfo).rectTransform();
    to.SetAnchoredPosition3D(from.GetAnchoredPosition3D());
    to.SetSize(from.GetSize());
}

BaseSymbol& BaseSlotMachineOverlay::AddSymbol(int column, int row, const SymbolInfo& newSymbol) {
    BaseSymbol& symbol = slotMachine->CreateSymbol();
    symbol.sceneObject->SetParent(symbolsTransform->sceneObject, false);
    symbol.column = column;
    symbol.row = row;
    symbol.symbolInfo = newSymbol.Clone();
    symbols.push_back(&symbol);
    slotMachine->AddOverlaySymbol(symbol);
    return symbol;
}

bool BaseSlotMachineOverlay::RemoveSymbol(int column, int row) {
    const int key = Cell::GetHashCode(column, row);
    const Ref<BaseSymbol> symbol = slotMachine->GetOverlaySymbol(key);
    if (!symbol) return false;
    std::erase(symbols, symbol);
    slotMachine->RemoveOverlaySymbol(key);
    symbol->Clear();
    return true;
}

BaseReel& SlotMachineOverlay::FindReel(int column, int row) const {
    switch (overlayStyle) {
    case OverlayStyle::DefaultOverlay: return slotMachine->GetReel(column);
    // With 5 columns, column 2 in row 1 is reel 2 + 1 * 5 = 7.
    case OverlayStyle::SpotOverlay: return slotMachine->GetReel(column + row * slotMachine->ColumnCount());
    default: return *Ref(slotMachine->FindReel(column, row));
    }
}

BaseSymbol& SlotMachineOverlay::AddSymbol(int column, int row, const SymbolInfo& newSymbol) {
    BaseReel& reel = FindReel(column, row);
    BaseSymbol& symbol = slotMachine->CreateSymbol();
    symbol.column = column;
    symbol.row = row;
    symbol.Initialize(reel, newSymbol);
    symbol.sceneObject->name = fmt::format("symbol {}x{}", column, row);

    // Among hashes 3, 7 and 9 a new 7 gets index 2, behind its equal. The scene index is the same,
    // so both orders agree.
    const auto place = std::find_if(symbols.begin(), symbols.end(),
                                    [&](const auto& other) { return other->GetHashCode() > symbol.GetHashCode(); });
    symbol.sceneObject->SetParent(symbolsTransform->sceneObject, false);
    symbol.sceneObject->SetIndex(static_cast<int>(place - symbols.begin()));

    Rectangle& rectangle = symbol.rectTransform();
    rectangle.SetSize(reel.cellSize());
    // First onto the reel's own position, then on by the cell's offset from the reel's first
    // column and row.
    symbol.sceneObject->SetWorldPosition(reel.sceneObject->WorldPosition());
    const Vector3 onReel = reel.CalcSymbolPosition(reel.beginColumn, reel.beginRow, column, row);
    rectangle.SetAnchoredPosition3D(rectangle.GetAnchoredPosition3D() + onReel -
                                    Vector3(0, 0, slotMachine->spacing().w));
    symbols.insert(place, &symbol);
    slotMachine->AddOverlaySymbol(symbol);
    return symbol;
}

DESCRIBE(BaseSlotMachineOverlay, Component, FIELDS(rectTransform, symbolsTransform, slotMachine), OPERATIONS(Clear))
DESCRIBE(SlotMachineOverlay, BaseSlotMachineOverlay, FIELDS(overlayStyle))

}
