/*
 * Owns the list of reels and keeps it in step with the grid: it creates, copies, inserts, merges
 * and splits them, and finds the symbols in them. With staticReel set, the reels stay and only
 * their contents are replaced; otherwise they are cleared and made anew. Each reel's reelIndex has
 * to match its place in the list, so operations that shift reels end with UpdateReelsIndex. Save
 * and Load copy reels and overlay symbols to a second machine and back.
 */
#include "slot/engine/reels/machine/BaseSlotMachine.h"

#include "engine/base/Log.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"

namespace RedoDoror {

Ref<SlotData> BaseSlotMachine::GetSlotData() const { return ContentCustomData::GetSlotData(slotIndex); }

Vector2 BaseSlotMachine::cellSize() const { return layoutGroup->cellSize; }
Vector4 BaseSlotMachine::spacing() const { return layoutGroup->spacing; }

// Builds a plain machine in a scene object of its own, which Load can read later. It gets an
// overlay only if there are overlay symbols to keep.
BaseSlotMachine& BaseSlotMachine::Save() {
    SceneObject& object = SceneObject::Create("Slot Machine");
    BaseSlotMachine& saved = object.Add<BaseSlotMachine>();
    saved.reelsTransform = &SceneObject::Create("Reels", &object).Add<Rectangle>();
    for (const auto& reel : reels) saved.CreateReel(*reel);
    if (HasOverlaySymbols()) {
        BaseSlotMachineOverlay& savedOverlay = saved.CreateOverlay();
        for (const auto& symbol : overlay->symbols) savedOverlay.AddSymbol(*symbol);
    }
    return saved;
}

void BaseSlotMachine::Load(const BaseSlotMachine& snapshot) {
    // Static reels are only emptied, because CreateReel then fills the ones that are there, by
    // reelIndex. Otherwise it appends new ones, so the old list must be gone first.
    if (staticReel) ClearSymbols();
    else Clear();
    for (const auto& reel : snapshot.reels) CreateReel(*reel);
    if (HasOverlaySymbols()) overlay->Clear();
    if (snapshot.HasOverlaySymbols())
        for (const auto& symbol : snapshot.overlay->symbols) overlay->AddSymbol(*symbol);
}

void BaseSlotMachine::Clear() {
    // The list is emptied before the first reel is cleared, so whatever that sets off finds no
    // half-cleared reels in it. The loop holds the references until it is done.
    for (const auto& reel : std::exchange(reels, {})) reel->Clear();
}

void BaseSlotMachine::ClearSymbols() {
    for (const auto& reel : reels) reel->ClearSymbols();
}

void BaseSlotMachine::Clean() {
    if (staticReel) ClearSymbols();
    else Clear();
    // Comes after the clearing, since reels go back to their pool when they are cleared.
    for (const auto& pool : {reelPool, symbolPool})
        if (pool) pool->ClearPool();
}

BaseReel* BaseSlotMachine::FindReel(int column, int row) const {
    const auto found =
        std::find_if(reels.begin(), reels.end(), [&](const auto& reel) { return reel->ContainsSymbol(column, row); });
    // Null when no reel shows the cell.
    return found == reels.end() ? nullptr : found->Get();
}

BaseReel& BaseSlotMachine::PlaceReel() {
    BaseReel& reel = CreateReel();
    if (reelsTransform) reel.sceneObject->SetParent(reelsTransform->sceneObject, false);
    return reel;
}

BaseReel& BaseSlotMachine::CreateReel(const Grid& bounds) {
    BaseReel& reel = PlaceReel();
    // The size before the push is the index of the new reel.
    reel.Initialize(*this, static_cast<int>(reels.size()), bounds);
    reels.push_back(&reel);
    return reel;
}

BaseReel& BaseSlotMachine::CreateReel(int reelIndex, const Grid& bounds) {
    // Makes no new reel: the one at that index gets new bounds.
    BaseReel& reel = GetReel(reelIndex);
    reel.Initialize(*this, reelIndex, bounds);
    return reel;
}

BaseReel& BaseSlotMachine::CreateReel(const BaseReel& src) {
    // A static machine reuses the reel with the same index as the source, so it must already have
    // one there.
    BaseReel& reel = staticReel ? GetReel(src.reelIndex) : PlaceReel();
    reel.Initialize(*this, src);
    if (!staticReel) reels.push_back(&reel);
    return reel;
}

BaseReel& BaseSlotMachine::InsertReel(int reelIndex, const Grid& bounds) {
    // Checked before a reel is made, so a wrong index leaves nothing behind. An index equal to the
    // size appends.
    if (reelIndex < 0 || reelIndex > static_cast<int>(reels.size())) throw std::out_of_range("no place for a reel");
    BaseReel& reel = PlaceReel();
    // Keeps the order of the scene children in line with the list. The reels behind it still have
    // their old reelIndex until the caller runs UpdateReelsIndex.
    reel.sceneObject->SetIndex(reelIndex);
    reel.Initialize(*this, reelIndex, bounds);
    reels.insert(reels.begin() + reelIndex, &reel);
    return reel;
}

// The end is exclusive: with 1 and 4, reels 2 and 3 go into reel 1, and the former reel 4 becomes
// reel 2.
void BaseSlotMachine::MergeReel(int begin, int end) {
    for (int i = begin + 1; i < end; ++i) GetReel(begin).Merge(GetReel(i));
    if (begin + 1 < end) reels.erase(reels.begin() + begin + 1, reels.begin() + end);
    UpdateReelsIndex();
}

void BaseSlotMachine::SplitPerSymbolReel(int index) {
    BaseReel& whole = GetReel(index);
    // Takes the whole reel out of the list first, so that its parts fill the same place.
    reels.erase(reels.begin() + index);
    // Goes down each column before the next one. A reel of two columns and three rows at index 1
    // becomes six reels at 1 to 6, the first three of them for its left column.
    for (int column = whole.beginColumn; column < whole.endColumn; ++column)
        for (int row = whole.beginRow; row < whole.endRow; ++row)
            InsertReel(index++, {column, row, column + 1, row + 1}).CopySymbols(whole);
    // Only now, as each part has copied its symbols from it.
    whole.Clear();
    UpdateReelsIndex();
}

void BaseSlotMachine::UpdateReelsIndex() {
    for (size_t i = 0; i < reels.size(); ++i) reels[i]->reelIndex = static_cast<int>(i);
}

void BaseSlotMachine::InitializeSymbols() {
    Visit([](BaseSymbol& symbol) { symbol.Initialize(); });
    // A count of 0 adds no further symbol, only the cells that the last one lacks when it covers
    // several.
    for (const auto& reel : reels) reel->PushBackSymbols(0);
}

const Ref<BaseSymbol>& BaseSlotMachine::GetSymbol(int reelIndex, int row) const {
    // The reel index also serves as the column, so this suits machines where each reel is one
    // column.
    return GetReel(reelIndex).GetSymbol(reelIndex, row);
}

Ref<BaseSymbol> BaseSlotMachine::GetPivotSymbol(int reelIndex, int row) const {
    return GetPivotSymbol(GetSymbol(reelIndex, row));
}

// Finds the symbol that stands for the whole of a tall or wide one. An overlay symbol on the same
// cell goes first, unless ignoreOverlay is set, and its pivot is looked up in the overlay too. The
// symbol passed in must not be null.
Ref<BaseSymbol> BaseSlotMachine::GetPivotSymbol(const Ref<BaseSymbol>& symbol) const {
    const Ref<BaseSymbol> above = ignoreOverlay ? nullptr : GetOverlaySymbol(symbol->GetHashCode());
    const Ref<BaseSymbol>& shown = above ? above : symbol;
    const SymbolLink& link = *shown->symbolInfo->link;
    if (link.isPivot()) return shown;
    // The link holds the way to the pivot: from row 0 with a row offset of 2 it is in row 2.
    const int column = shown->column + link.columnOffset, row = shown->row + link.rowOffset;
    const Ref<BaseSymbol> pivot = above             ? GetOverlaySymbol(Cell::GetHashCode(column, row))
                                  : HasReel(column) ? GetReel(column).FindSymbol(row)
                                                    : nullptr;
    // When the pivot can't be found, the symbol itself stands in, so callers needn't check for
    // null.
    return pivot ? pivot : shown;
}

std::vector<Ref<BaseSymbol>> BaseSlotMachine::GetSymbols() const {
    std::vector<Ref<BaseSymbol>> symbols;
    // Includes the symbols in the buffers above and below the visible rows.
    for (const auto& reel : reels) symbols.insert(symbols.end(), reel->symbols.begin(), reel->symbols.end());
    return symbols;
}

Ref<BaseSymbol> BaseSlotMachine::GetOverlaySymbol(int index) const {
    // The index is the hash code of a cell, as Cell::GetHashCode makes it.
    const auto* const found = overlaySymbols.Find(index);
    return found ? *found : nullptr;
}

void BaseSlotMachine::Skip() const {
    // Goes through the pivot, so a symbol that covers several cells may be skipped more than once.
    Visit([&](BaseSymbol& symbol) { GetPivotSymbol(&symbol)->Skip(); });
}

void BaseSlotMachine::Shuffle() {
    for (const auto& reel : reels) reel->Shuffle();
    InitializeSymbols();
}

void BaseSlotMachine::Shuffle(const List<int>& indices) {
    // Reels without an index keep their place, but the symbols of all reels are initialized
    // afterwards.
    for (size_t i = 0; i < std::min(reels.size(), indices.size()); ++i) reels[i]->Shuffle(indices[i]);
    InitializeSymbols();
}

void BaseSlotMachine::SetStripIndices(const List<int>& indices, int offset) {
    if (indices.size() < reels.size())
        Log::Error("[SlotMachine] {} reels have only {} places to stop at", reels.size(), indices.size());
    // Only notes where to stop; nothing moves yet. With an offset of 2, an index of 5 becomes 7.
    // Reels beyond the end of a short list keep the nextIndex they have, and surplus indices are
    // ignored.
    for (size_t i = 0; i < std::min(reels.size(), indices.size()); ++i) reels[i]->nextIndex = offset + indices[i];
}

BaseReel& BaseSlotMachine::CreateReel() {
    SceneObject& object = SceneObject::Create("Reel", sceneObject);
    Rectangle& rectangle = object.Add<Rectangle>();
    // One rectangle serves both as the reel's own and as the parent of its symbols.
    return object.Add<BaseReel>([&](BaseReel& reel) { reel.rectTransform = reel.symbolsTransform = &rectangle; });
}

BaseSymbol& BaseSlotMachine::CreateSymbol() { return SceneObject::Create("Symbol", sceneObject).Add<BaseSymbol>(); }

BaseSlotMachineOverlay& BaseSlotMachine::CreateOverlay() {
    BaseSlotMachineOverlay& created = sceneObject->Add<BaseSlotMachineOverlay>([&](BaseSlotMachineOverlay& layer) {
        // The overlay shares the machine's rectangle, which is added only if there is none.
        layer.rectTransform = layer.symbolsTransform = sceneObject->GetOrAdd<Rectangle>();
        layer.slotMachine = this;
    });
    overlay = &created;
    return created;
}

DESCRIBE(BaseSlotMachine, Component,
         FIELDS(reelPool, symbolPool, slotIndex, ignoreOverlay, staticReel, rectTransform, reelsTransform, layoutGroup,
                movement, overlay, reels),
         OPERATIONS(Clear, ClearSymbols, Clean, Skip, InitializeSymbols))

}
