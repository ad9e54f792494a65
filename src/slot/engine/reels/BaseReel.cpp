/*
 * Keeps a list of symbols from top to bottom, buffer rows included, as a moving window on a strip.
 * The index is the strip place of the first symbol, and a row's place in the list is row +
 * topBuffer - beginRow. As symbols move, UpdateSymbolsBounds drops those that have left and pushes
 * new ones from the strip at either end. Changes of height move the bounds first, then edit the
 * list, and call the hooks last, since places are counted from beginRow.
 */
#include "slot/engine/reels/BaseReel.h"

#include "core/graph/FieldAs.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/engine/symbols/SymbolAssets.h"

namespace RedoDoror {

Ref<BaseReelStrip> BaseReel::strip() const {
    return ownStrip ? ownStrip : GlobalReelStrips::Instance()->GetReelStrips()->GetReelStrip(reelIndex);
}

Ref<SymbolAssets> BaseReel::symbolAssets() const {
    if (ownSymbolAssets) return ownSymbolAssets;
    return GlobalSymbolAssets::Instance();
}

Vector2 BaseReel::cellSize() const {
    // Compares the squared length, so a size shorter than about 0.00001 counts as not set.
    const bool isOverriden = Dot(overridenCellSize, overridenCellSize) >= 1e-10f;
    return isOverriden ? overridenCellSize : slotMachine->cellSize();
}
Vector4 BaseReel::spacing() const { return slotMachine->spacing(); }

void BaseReel::Shuffle() { index = strip()->GetRandomIndex(); }
void BaseReel::Shuffle(int stripIndex) { index = strip()->CalcIndex(stripIndex); }

void BaseReel::SwapIndex() {
    // A nextIndex of -1 means that none is waiting, so a second call changes nothing.
    if (nextIndex >= 0) index = std::exchange(nextIndex, -1);
}

// The given place is meant for row 0, but the index belongs to the top buffer row: 10 with
// beginRow 0 and a topBuffer of 1 gives 9.
void BaseReel::SetReelStripIndex(int stripIndex) { nextIndex = strip()->CalcIndex(stripIndex + beginRow - topBuffer); }

int BaseReel::backIndex() const { return strip()->CalcIndex(index + static_cast<int>(symbols.size()) - 1); }

// Not a plain query: a patch that matches the current index supplies the next place once and is
// cleared by the exchange. Without a match the strip goes on to the place before.
int BaseReel::GetNextFrontIndex() {
    if (!frontPatch.CheckSrcIndex(index)) return strip()->CalcIndex(index - 1);
    return strip()->CalcIndex(std::exchange(frontPatch, {}).dstIndex);
}

int BaseReel::GetNextBackIndex() {
    const int last = backIndex();
    if (!backPatch.CheckSrcIndex(last)) return strip()->CalcIndex(last + 1);
    return strip()->CalcIndex(std::exchange(backPatch, {}).dstIndex);
}

// The bounds and the layout offset have to be set before the loop, as rows and positions are taken
// from them. The hooks run once all symbols stand.
void BaseReel::Initialize(BaseSlotMachine& machine, int itsIndex, const Grid& bounds) {
    ClearSymbols();
    slotMachine = &machine;
    GridUtils::Copy(*this, bounds);
    reelIndex = itsIndex;
    CalcLayoutOffset();
    for (int column = beginColumn; column < endColumn; ++column)
        for (int row = beginRow - topBuffer; row < endRow + bottomBuffer; ++row) {
            BaseSymbol& symbol = CreateSymbol(symbols.size());
            symbol.Initialize(*this, column, row);
            UpdateSymbolTransform(symbol);
        }
    OnCreatedReel();
    OnChangedRect();
    OnChangedReel();
}

void BaseReel::Initialize(BaseSlotMachine& machine, const BaseReel& src) {
    ClearSymbols();
    slotMachine = &machine;
    GridUtils::Copy(*this, src);
    reelIndex = src.reelIndex;
    index = src.index;
    nextIndex = src.nextIndex;
    topBuffer = src.topBuffer;
    CalcLayoutOffset();
    // Follows the symbols that the source has now rather than the bounds, so the count is the same
    // even when it differs from the rows.
    for (const auto& original : src.symbols) {
        BaseSymbol& symbol = CreateSymbol(symbols.size());
        symbol.Initialize(*this, *original);
        UpdateSymbolTransform(symbol);
    }
    OnCreatedReel();
    OnChangedRect();
    OnChangedReel();
}

void BaseReel::CopySymbols(const BaseReel& src) {
    for (int column = beginColumn; column < endColumn; ++column)
        for (int row = beginRow - topBuffer; row < endRow + bottomBuffer; ++row)
            GetSymbol(column, row)->Initialize(*this, *src.GetSymbol(column, row));
}

void BaseReel::Clear() { OnDestroyedReel(); }

void BaseReel::ClearSymbols() {
    // The list is emptied before the symbols are cleared, so whatever runs during Clear finds a
    // reel without symbols.
    for (const auto& symbol : std::exchange(symbols, {}))
        if (symbol) symbol->Clear();
}

// The column is ignored. With beginRow 0 and a topBuffer of 1, row 0 is at place 1 and row -1 at
// place 0.
const Ref<BaseSymbol>& BaseReel::GetSymbol(int, int row) const { return symbols.at(row + topBuffer - beginRow); }

Ref<BaseSymbol> BaseReel::FindSymbol(int row) const {
    const int place = row + topBuffer - beginRow;
    return place >= 0 && place < static_cast<int>(symbols.size()) ? symbols[place] : nullptr;
}

// Buffer rows are outside here, though FindSymbol does find them.
bool BaseReel::ContainsSymbol(int column, int row) const {
    return column >= beginColumn && column < endColumn && row >= beginRow && row < endRow;
}

void BaseReel::Skip() {
    Visit([](BaseSymbol& symbol) { symbol.Skip(); });
}

BaseSymbol& BaseReel::CreateSymbol(size_t place) {
    BaseSymbol& symbol = slotMachine->CreateSymbol();
    symbol.sceneObject->SetParent(symbolsTransform->sceneObject, false);
    // Keeps the order of the scene objects equal to that of the list. At the end of the list no
    // move is asked for.
    if (place < symbols.size()) symbol.sceneObject->SetIndex(static_cast<int>(place));
    symbols.insert(symbols.begin() + place, &symbol);
    return symbol;
}

void BaseReel::ClearSymbol(size_t place) {
    // The local reference keeps hold of the symbol after its entry is erased, so it is already off
    // the reel when it is cleared.
    const Ref<BaseSymbol> symbol = symbols.at(place);
    symbols.erase(symbols.begin() + place);
    if (symbol) symbol->Clear();
}

// Fills one null entry per call and then calls itself, until none is left. The symbol methods that
// use entries unchecked, such as TranslateSymbols, need a list without nulls.
void BaseReel::ReplaceLostSymbols() {
    const auto lost = std::find(symbols.begin(), symbols.end(), nullptr);
    if (lost == symbols.end()) return;
    const auto place = static_cast<size_t>(lost - symbols.begin());
    // CreateSymbol inserts an entry of its own, so the null one has to go first or the list would
    // grow by one.
    symbols.erase(lost);
    BaseSymbol& symbol = CreateSymbol(place);
    symbol.Initialize(*this, beginColumn, static_cast<int>(place) + beginRow - topBuffer);
    UpdateSymbolTransform(symbol);
    // The others may be on their way.
    const auto other =
        std::find_if(symbols.begin(), symbols.end(), [&](const auto& each) { return each && each.Get() != &symbol; });
    if (other != symbols.end()) {
        // How far another symbol is from its resting position. If it is at -130 instead of -100,
        // the new one is moved by -30 too and stays in line.
        const Vector3 way = (*other)->rectTransform().GetAnchoredPosition3D() - CalcSymbolPosition(**other);
        symbol.sceneObject->transform.position = symbol.sceneObject->transform.position + way;
    }
    ReplaceLostSymbols();
}

// Moves positions only; rows, list and index stay as they are.
void BaseReel::TranslateSymbols(Vector3 translation) {
    for (const auto& symbol : symbols) {
        Vector3& position = symbol->sceneObject->transform.position;
        position = position + translation;
    }
}

void BaseReel::UpdateSymbolsBounds() {
    // The two counts have opposite signs: above zero means too many symbols at the front, but too
    // few at the back.
    const int above = GetFrontSymbolDiffCount();
    if (above > 0) PopFrontSymbols(above);
    else PushFrontSymbols(-above);
    if (above != 0) UpdateSymbolsZOrder();

    // The size is compared instead of the count, because popping may stop early and pushing may
    // add more to finish a stack.
    const size_t before = symbols.size();
    const int below = GetBackSymbolDiffCount();
    if (below < 0) PopBackSymbols(-below);
    else PushBackSymbols(below);
    if (symbols.size() != before) UpdateSymbolsZOrder();
}

void BaseReel::PushFrontSymbol() {
    OnBeforePushed();
    index = GetNextFrontIndex();
    // An empty reel starts in its last row, and further pushes build upwards from there.
    if (symbols.empty()) {
        BaseSymbol& symbol = CreateSymbol(0);
        symbol.Initialize(*this, beginColumn, endRow - 1, index);
        return UpdateSymbolTransform(symbol);
    }
    // Read before the new symbol is created, which then becomes the front.
    const BaseSymbol& first = *symbols.front();
    BaseSymbol& symbol = CreateSymbol(0);
    symbol.Initialize(*this, first.column, first.row - 1, index);
    UpdateFrontSymbolTransform(symbol);
}

void BaseReel::PushBackSymbol() {
    OnBeforePushed();
    const BaseSymbol& last = *symbols.back();
    // Taken before the symbol is created, because backIndex() depends on the size of the list.
    const int stripIndex = GetNextBackIndex();
    BaseSymbol& symbol = CreateSymbol(symbols.size());
    symbol.Initialize(*this, last.column, last.row + 1, stripIndex);
    UpdateBackSymbolTransform(symbol);
    // After a patch the places are counted from the end.
    if (stripIndex != backIndex()) index = strip()->CalcIndex(stripIndex - static_cast<int>(symbols.size()) + 1);
}

void BaseReel::PushFrontSymbols(int count) {
    for (int i = 0; i < count; ++i) PushFrontSymbol();
}

void BaseReel::PushBackSymbols(int count) {
    if (symbols.empty()) return;
    for (int i = 0; i < count; ++i) PushBackSymbol();
    // No further than the symbol can reach: the links of a strip may be wrong.
    for (;;) {
        const SymbolLink& link = *symbols.back()->symbolInfo->link;
        // A last symbol above its pivot would leave the stack cut off, so pushing goes on to the
        // pivot. With endRow 3, a bottomBuffer of 1 and 3 rows in the stack it ends at row 5 at
        // the latest, where a stack that begins in row 3 has its pivot.
        if (link.rowOffset == 0 || symbols.back()->row >= endRow + bottomBuffer + link.rowCount - 2) return;
        PushBackSymbol();
    }
}

void BaseReel::PopFrontSymbols(int count) {
    count = std::min(count, static_cast<int>(symbols.size()));
    // The index moves on with the front: removing 2 symbols from index 4 leaves it at 6, as far as
    // the strip reaches.
    index = strip()->CalcIndex(index + count);
    for (int i = 0; i < count; ++i) ClearSymbol(0);
}

bool BaseReel::IsLastOutOfBound() const {
    if (symbols.empty()) return false;
    const BaseSymbol& last = *symbols.back();
    // With endRow 3 and a bottomBuffer of 1, a single symbol is out from row 4 on, but the pivot
    // of a stack of 3 only from row 6 on.
    const SymbolLink& link = *last.symbolInfo->link;
    // Of a pivot, the cells above it may still be inside.
    return last.row > endRow + bottomBuffer - 1 + (link.isPivot() ? link.rowCount - 1 : 0);
}

void BaseReel::PopBackSymbols(int count) {
    // The count is an upper limit. A stack that still reaches into the window stays whole.
    for (int i = 0; i < count && IsLastOutOfBound(); ++i) ClearSymbol(symbols.size() - 1);
}

void BaseReel::RemoveOutBoundSymbols() {
    while (IsLastOutOfBound()) ClearSymbol(symbols.size() - 1);
}

// Negative rows lower the top again. The count of grown rows is kept in step with beginRow, which
// lets ClearExpandTop undo all of them at once.
void BaseReel::RaiseTop(int rows) {
    expandTopCount += rows;
    beginRow -= rows;
    CalcLayoutOffset();
}

void BaseReel::ExpandTop(int count) {
    RaiseTop(count);
    // The pushed symbols continue upwards from the first one's row, so those already there keep
    // their rows.
    PushFrontSymbols(count);
    OnExpandedTop();
    OnChangedReel();
}

void BaseReel::ContractTop(int count) {
    // Only the bounds move here; no symbol is taken off in this method.
    RaiseTop(-count);
    OnContractedTop();
    OnChangedReel();
}

void BaseReel::ClearExpandTop() {
    if (expandTopCount != 0) ContractTop(expandTopCount);
}

// Puts the new symbols just above the one in the given row and pushes what is above them up. The
// top has to be raised first, since InsertSymbols counts with the new beginRow.
void BaseReel::Insert(int row, int count, const SymbolInfo& newSymbol) {
    RaiseTop(count);
    InsertSymbols(row, count, newSymbol);
    UpdateSymbolsTransform();
    OnInserted(row, count);
    OnExpandedTop();
    OnChangedReel();
}

void BaseReel::Replace(int row, int count, const SymbolInfo& newSymbol) {
    ReplaceSymbols(row, count, newSymbol);
    OnReplaced(row, count);
}

void BaseReel::Remove(int row, int count) {
    // Lowered before the symbols go, because RemoveSymbols adds the count to make up for it.
    RaiseTop(-count);
    RemoveSymbols(row, count);
    UpdateSymbolsTransform();
    OnRemoved(row, count);
    OnContractedTop();
    OnChangedReel();
}

void BaseReel::InsertSymbols(int row, int count, const SymbolInfo& newSymbol) {
    // Taking off the count cancels the raise: for row 1, count 2, a topBuffer of 1 and beginRow
    // gone from 0 to -2, the place is 2, as it was before. The new symbols end up in rows -1 and
    // 0.
    const int place = row + topBuffer - beginRow - count;
    if (place < 0 || place > static_cast<int>(symbols.size())) throw std::out_of_range("no such row on the reel");
    for (int i = 0; i < count; ++i) CreateSymbol(place + i).Initialize(*this, newSymbol);
}

void BaseReel::ReplaceSymbols(int row, int count, const SymbolInfo& newSymbol) {
    for (int i = 0; i < count; ++i) {
        BaseSymbol& symbol = *GetSymbol(beginColumn, row + i);
        // Each row gets its own clone, so the replaced symbols share no link or sub-symbol.
        symbol.Change(newSymbol.Clone());
        symbol.Apply();
    }
}

void BaseReel::RemoveSymbols(int row, int count) {
    // The place stays the same for each pass, as the list closes up after every removal.
    for (int i = 0; i < count; ++i) ClearSymbol(row + count + topBuffer - beginRow);
}

void BaseReel::Merge(BaseReel& src) {
    if (src.beginColumn == beginColumn) {
        RemoveOutBoundSymbols();
        src.RemoveOutBoundSymbols();
        PopBackSymbols(1);
        src.PopFrontSymbols(1);
    }
    // Only the end moves, so the other reel has to lie beyond this one: rows 0 to 3 and 3 to 6
    // become 0 to 6.
    endColumn = src.endColumn;
    endRow = src.endRow;
    CalcLayoutOffset();
    // The symbols are made anew from the other reel's, which is why it is cleared only afterwards.
    for (const auto& original : src.symbols) CreateSymbol(symbols.size()).Initialize(*this, *original);
    src.Clear();
    UpdateSymbolsTransform();
    OnChangedRect();
    OnChangedReel();
}

// Numbers the rows afresh from the places in the list, which is needed after symbols are inserted
// or removed in the middle. The given method runs after that and sees the new row.
void BaseReel::UpdateSymbols(void (BaseReel::*put)(BaseSymbol&)) {
    for (size_t place = 0; place < symbols.size(); ++place) {
        BaseSymbol& symbol = *symbols[place];
        symbol.column = beginColumn;
        symbol.row = static_cast<int>(place) + beginRow - topBuffer;
        (this->*put)(symbol);
    }
}

Vector3 BaseReel::CalcSymbolPosition(const BaseSymbol& symbol) const {
    return CalcSymbolPosition(beginColumn, beginRow, symbol.column, symbol.row);
}

DESCRIBE(BaseReel, Component,
         FIELDS(beginColumn, beginRow, endColumn, endRow, expandTopCount, topBuffer, bottomBuffer, index, nextIndex,
                reelIndex, rectTransform, symbolsTransform, movement, slotMachine, overridenCellSize) +
             FIELDS_AS((ownStrip, _strip), (ownSymbolAssets, _symbolAssets)),
         OPERATIONS(Skip, Play))

}
