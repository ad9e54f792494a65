/*
 * Reckons where symbols stand in a grid centred on the origin, in which order they are drawn, and
 * how many rows a reel needs to keep tall symbols whole when it jumps along its strips.
 */
#include "slot/engines2/reels/Placement.h"

namespace RedoDoror::Zerad {

int SymbolPositionStrategy::Repeat(Axis axis, float length) const {
    const float step = Along(GetSize(), axis);
    // Rounded up, so a partly covered cell counts: length 250 with step 100 gives 3.
    return step == 0 ? 0 : static_cast<int>(std::ceil(length / step));
}

Vector2 SymbolGridBasedPositionStrategy::GetPosition(int columnCount, int rowCount, int x, int y) const {
    // Rows count downwards but y grows upwards: of 3 rows, row 0 stands at +1 space and row 2 at
    // -1.
    return Vector2(2 * x - columnCount + 1, rowCount - 1 - 2 * y) * space * 0.5f;
}

Vector2 SymbolGridBasedPositionStrategy::GetLocalPosition(const OverridenSymbolEntity& symbol) const {
    const int columns = symbol.GetColumnCount(), rows = symbol.GetRowCount();
    const Vector2 offset = GetPosition(columns, rows, symbol.columnOffset, symbol.rowOffset);
    return {columns > 1 ? offset.x : 0, rows > 1 ? offset.y : 0};
}

StripPatchStrategy::PatchCounts StripPatchStrategy::CalcFrontPatch(Strips strips, int srcIndex, int dstIndex) const {
    PatchCounts counts;
    for (const auto& strip : strips) {
        // The column that needs the most rows decides for all. A source entry with row offset 2
        // still lacks the 2 rows above it, while a target entry brings the rows below it in first.
        counts.src = std::max(counts.src, strip->GetSymbol(srcIndex).rowOffset);
        counts.dst = std::max(counts.dst, strip->GetSymbol(dstIndex).GetRowsBelow());
    }
    return counts;
}

StripPatchStrategy::PatchCounts StripPatchStrategy::CalcBackPatch(Strips strips, int srcIndex, int dstIndex) const {
    // At the bottom the roles swap: the source needs its rows below, the target those above.
    const PatchCounts mirrored = StripPatchStrategy::CalcFrontPatch(strips, dstIndex, srcIndex);
    return {mirrored.dst, mirrored.src};
}

DESCRIBE(SymbolPositionStrategy, Asset)
DESCRIBE(SymbolGridBasedPositionStrategy, SymbolPositionStrategy, FIELDS(space, extents, size, spacing))
DESCRIBE(SymbolSortingOrderStrategy, Asset)
DESCRIBE(StripPatchStrategy, Asset)

class SymbolSpaceBasedSortingOrderStrategy : public SymbolSortingOrderStrategy {
    OBJECT(SymbolSpaceBasedSortingOrderStrategy)

    int startingOrder = 0;
    int xSpace = 0, ySpace = 0, zSpace = 0;

    int GetSortingOrder(int x, int y, int z) const override {
        // With starting order 10, xSpace 1, ySpace 0 and zSpace 100, cell 2, 0 in layer 1 gets
        // 112.
        return startingOrder + x * xSpace + y * ySpace + z * zSpace;
    }
};
DESCRIBE(SymbolSpaceBasedSortingOrderStrategy, SymbolSortingOrderStrategy,
         FIELDS(startingOrder, xSpace, ySpace, zSpace))

}
