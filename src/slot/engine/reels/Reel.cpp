/*
 * Places the symbols of a reel around the middle of its rectangle and measures how far they have
 * scrolled from there. CalcLayoutOffset must run first, as positions, new end symbols and the
 * scroll counts all read layoutOffset. Symbols at rest are placed by their row, while those that
 * come in at an end are placed by their neighbour. Changes to the reel are passed on as scene
 * events.
 */
#include "slot/engine/reels/Reel.h"

#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace RedoDoror {

namespace {

// The part of a row that counts as none: a symbol that has moved by whole rows may be that far off.
constexpr float TOLERANCE = 0.002f;

}

void Reel::Clear() {
    ClearSymbols();
    if (!pooledObject) pooledObject = Get<PooledObject>();
    // The symbols are cleared before the reel returns to the pool, and listeners hear of it only
    // afterwards.
    pooledObject->ReturnToPool();
    OnDestroyedReel();
}

void Reel::Skip() {
    BaseReel::Skip();
    onSkip();
}

void Reel::OnChangedReel() {
    onChangedReel();
    slotMachine->SetDirty();
}

void Reel::CalcLayoutOffset() {
    const Vector2 cell = cellSize();
    const Vector4 gap = spacing();
    const float width = cell.x + gap.x, height = cell.y + gap.y;
    // Rows added at the top don't count for centring, so the others stay where they are. Three
    // rows of 100 start at 100; with one more on top the first is at 200, and the old ones are
    // still at 100, 0 and -100.
    const float rows = static_cast<float>(RowCount() - expandTopCount);
    layoutOffset = {-0.5f * width * static_cast<float>(ColumnCount() - 1),
                    height * (0.5f * (rows - 1) + static_cast<float>(expandTopCount)), width, height};
}

Vector3 Reel::CalcSymbolPosition(int fromColumn, int fromRow, int column, int row) const {
    // Rows count downwards but y grows upwards, hence fromRow - row.
    return {layoutOffset.x + layoutOffset.z * static_cast<float>(column - fromColumn),
            layoutOffset.y + layoutOffset.w * static_cast<float>(fromRow - row), GetZPosition(column, row)};
}

float Reel::GetZPosition(int column, int row) const {
    const Vector4 gap = spacing();
    return -(gap.w * static_cast<float>(column) + gap.z * static_cast<float>(row));
}

void Reel::UpdateSymbolTransform(BaseSymbol& symbol) {
    Rectangle& rectangle = symbol.rectTransform();
    rectangle.SetSize(cellSize());
    rectangle.SetAnchoredPosition3D(BaseReel::CalcSymbolPosition(symbol));
}

void Reel::UpdateFrontSymbolTransform(BaseSymbol& symbol) {
    // Takes the neighbour's present position, not one derived from the row, so the new symbol
    // keeps the scroll offset. There must be a second symbol, else at() throws.
    const Rectangle& next = symbols.at(1)->rectTransform();
    const Vector2 at = next.GetAnchoredPosition();
    symbol.rectTransform().SetSize(next.GetSize());
    symbol.rectTransform().SetAnchoredPosition3D(
        {at.x, at.y + layoutOffset.w, GetZPosition(symbol.column, symbol.row)});
}

void Reel::UpdateBackSymbolTransform(BaseSymbol& symbol) {
    // With a single symbol the subtraction wraps around, and at() throws.
    const Rectangle& next = symbols.at(symbols.size() - 2)->rectTransform();
    const Vector2 at = next.GetAnchoredPosition();
    symbol.rectTransform().SetSize(next.GetSize());
    symbol.rectTransform().SetAnchoredPosition3D(
        {at.x, at.y - layoutOffset.w, GetZPosition(symbol.column, symbol.row)});
}

void Reel::UpdateSymbolZPosition(BaseSymbol& symbol) {
    // Leaves x and y alone, so a reel that is scrolling doesn't jump.
    symbol.sceneObject->transform.position.z = GetZPosition(symbol.column, symbol.row);
}

int Reel::CountRows(size_t place, float home) const {
    if (place >= symbols.size() || layoutOffset.w == 0) return 0;
    const float rows = (symbols[place]->rectTransform().GetAnchoredPosition().y - home) / layoutOffset.w;
    // The cast cuts towards zero, so the tolerance is added away from zero first: 1.999 rows count
    // as 2, -0.999 as -1, and 0.6 as 0.
    return static_cast<int>(rows + std::copysign(TOLERANCE, rows));
}

int Reel::GetFrontSymbolDiffCount() const {
    // Looks at the lowest symbol of the upper buffer, whose home is one row above the first
    // visible one: 200 for three rows of 100. Without an upper buffer the place wraps to a huge
    // number, and CountRows returns 0.
    return CountRows(topBuffer - 1, layoutOffset.w * static_cast<float>(RowCount() + expandTopCount + 1) * 0.5f);
}

int Reel::GetBackSymbolDiffCount() const {
    // The first symbol of the lower buffer, at home one row below the last visible one. Without a
    // lower buffer the place is past the end and counts as 0.
    return CountRows(symbols.size() - bottomBuffer,
                     layoutOffset.w * static_cast<float>(RowCount() - expandTopCount + 1) * -0.5f);
}

bool Reel::IsOutOfBound() const {
    const size_t place = topBuffer - 1;
    // True once the lowest symbol of the upper buffer has sunk to the height of the first row.
    return place < symbols.size() && layoutOffset.w > 0 &&
           symbols[place]->rectTransform().GetAnchoredPosition().y < layoutOffset.y + layoutOffset.w * TOLERANCE;
}

Vector4 Reel::GetClipRange() const { return GridUtils::GetClipRange(*this, cellSize(), spacing()); }

DESCRIBE(Reel, BaseReel,
         FIELDS(onSkip, onChangedReel, onCreatedReel, onDestroyedReel, onChangedRect, onExpandedTop, onContractedTop,
                onInserted, onReplaced, onRemoved, onPlay))

}
