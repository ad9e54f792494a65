/*
 * Binds a symbol to a reel and gives it a record. The versions of Initialize that get a reel call
 * Enter before anything that needs it, because Show finds the strip and the slot data through the
 * reel and machine set there. A new record goes through Change, which calls OnChange, and then
 * Apply lets the subclass react. A copy of another symbol sets its record directly and ends with
 * Restore.
 */
#include "slot/engine/symbols/BaseSymbol.h"

#include "slot/engine/records/SlotData.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/engine/symbols/movement/SymbolMovement.h"

namespace RedoDoror {

void BaseSymbol::Enter(BaseReel& itsReel) {
    slotMachine = itsReel.slotMachine;
    reel = &itsReel;
}

void BaseSymbol::Show(int stripIndex) {
    Change(SlotUtils::GetSymbolOf(slotMachine->GetSlotData(), reel->reelIndex, *reel->strip(), stripIndex));
    Apply();
}

// Needs a reel from an earlier call, and keeps column and row as they are.
void BaseSymbol::Initialize() { Show(reel->strip()->CalcIndex(physicalRow() + reel->index)); }

void BaseSymbol::Initialize(BaseReel& itsReel, int itsColumn, int itsRow) {
    column = itsColumn;
    row = itsRow;
    Enter(itsReel);
    Initialize();
}

void BaseSymbol::Initialize(BaseReel& itsReel, int itsColumn, int itsRow, int stripIndex) {
    column = itsColumn;
    row = itsRow;
    Enter(itsReel);
    Show(stripIndex);
}

void BaseSymbol::Initialize(BaseReel& itsReel, const SymbolInfo& newSymbol) {
    Enter(itsReel);
    // Cloned because Change keeps the very record it is given, and newSymbol belongs to the
    // caller.
    Change(newSymbol.Clone());
    Apply();
}

void BaseSymbol::Initialize(BaseReel& itsReel, BaseSymbol& src) {
    Enter(itsReel);
    column = src.column;
    row = src.row;
    // Set without Change, so OnChange is not called for a copy; Apply and Restore are what its
    // subclass gets.
    symbolInfo = src.symbolInfo->Clone();
    Apply();
    Restore(src);
}

void BaseSymbol::Change(Shared<SymbolInfo> newSymbol) {
    symbolInfo = std::move(newSymbol);
    OnChange();
}

Rectangle& BaseSymbol::rectTransform() const {
    // Looked up at first use and then kept, which a const method can do because the field is
    // mutable.
    if (!rectangle) rectangle = sceneObject->GetOrAdd<Rectangle>();
    return *rectangle;
}

SymbolMovement* BaseSymbol::movement() const { return Get<SymbolMovement>(); }

Ref<SymbolAssets> BaseSymbol::symbolAssets() const {
    if (reel) return reel->symbolAssets();
    return static_cast<SymbolAssets*>(GlobalSymbolAssets::Instance().Get());
}

// With topBuffer 2 and beginRow 0, row 0 gives 2 and row -2 gives 0, the first of the buffer.
int BaseSymbol::physicalRow() const { return row + reel->topBuffer - reel->beginRow; }

DESCRIBE(BaseSymbol, Component, FIELDS(column, row, symbolInfo, slotMachine, reel),
         OPERATIONS(Apply, Play, Skip, Clear))

}
