/*
 * Fits a changing number of rows into a fixed height by changing how high each row is. A row count
 * waiting in nextRowCount is applied in SwapIndex, before the reel takes its next place, and adds
 * or drops rows at the top. CalcLayoutOffset derives the row height from the count, and the other
 * methods size and place symbols by it.
 */
#include "slot/engine/reels/GrandwaysReel.h"

#include "slot/engine/symbols/BaseSymbol.h"

namespace RedoDoror {

void GrandwaysReel::SwapRowCountIndex() {
    // Resets the count to -1 as it is read, so one result changes the rows only once.
    if (nextRowCount > 0) ChangeRowCount(std::exchange(nextRowCount, -1));
}

void GrandwaysReel::ChangeRowCount(int targetRowCount) {
    const int missing = targetRowCount - RowCount();
    if (missing > 0) ExpandTop(missing);
    else if (missing < 0) ContractTop(-missing);
}

void GrandwaysReel::SwapIndex() {
    SwapRowCountIndex();
    Reel::SwapIndex();
}

// The symbols of the new rows come in as it scrolls.
void GrandwaysReel::ExpandTop(int count) {
    RaiseTop(count);
    OnExpandedTop();
    OnChangedReel();
}

void GrandwaysReel::RemoveOutBoundSymbols() {
    const float bottom = cellSize().y * static_cast<float>(endRow) * -0.5f;
    while (!symbols.empty()) {
        const Rectangle& last = symbols.back()->rectTransform();
        // A symbol goes once its middle is more than its own height below the bottom edge. With 4
        // cells of 100 the edge is at -200, and a symbol 50 high is cleared below -250.
        if (last.GetAnchoredPosition().y >= bottom - last.GetSize().y) return;
        ClearSymbol(symbols.size() - 1);
    }
}

void GrandwaysReel::CalcLayoutOffset() {
    const Vector2 cell = cellSize();
    const Vector4 gap = spacing();
    const auto rows = static_cast<float>(std::max(RowCount(), 1));
    // With an end row of 4, cells 100 high and no gap, 8 rows are 50 high each, and the first
    // stands at 175. At least one row is assumed above, so an empty reel doesn't divide by zero.
    const Vector2 unit{cell.x + gap.x, gap.y + cell.y * static_cast<float>(endRow) / rows};
    layoutOffset = {-0.5f * unit.x * static_cast<float>(ColumnCount() - 1), 0.5f * unit.y * (rows - 1), unit.x, unit.y};
}

void GrandwaysReel::UpdateSymbolTransform(BaseSymbol& symbol) {
    Reel::UpdateSymbolTransform(symbol);
    symbol.rectTransform().SetSize(unitSize());
}

void GrandwaysReel::UpdateFrontSymbolTransform(BaseSymbol& symbol) {
    const Rectangle& next = symbols.at(1)->rectTransform();
    const Vector2 at = next.GetAnchoredPosition();
    symbol.rectTransform().SetSize(unitSize());
    // Half of each height, so that the edges meet even when the row height has just changed: a
    // symbol of 50 above one of 100 stands 75 higher.
    symbol.rectTransform().SetAnchoredPosition3D(
        {at.x, at.y + (next.GetSize().y + layoutOffset.w) * 0.5f, GetZPosition(symbol.column, symbol.row)});
}

DESCRIBE(GrandwaysReel, Reel, FIELDS(onBeforePushed, nextRowCount))

}
