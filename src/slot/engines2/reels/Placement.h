#pragma once

#include "engine/ui/layout/Axis.h"
#include "slot/engines2/output/SymbolStrip.h"

namespace RedoDoror::Zerad {

// Where symbols stand on a reel.
class SymbolPositionStrategy : public Asset {
    OBJECT(SymbolPositionStrategy)

    // From the middle of one cell to that of the next, and to its own edge.
    virtual Vector2 GetSize() const = 0;
    virtual Vector2 GetExtents() const = 0;
    // The middle of a cell, in a grid of that size around the origin.
    virtual Vector2 GetPosition(int columnCount, int rowCount, int x, int y) const = 0;
    // From the middle of a large symbol to that of the cell which the entry is.
    virtual Vector2 GetLocalPosition(const OverridenSymbolEntity& symbol) const = 0;

    // The middle of a symbol that has this entry in that cell.
    Vector2 GetSymbolPosition(int columnCount, int rowCount, int x, int y, const OverridenSymbolEntity& symbol) const {
        return GetPosition(columnCount, rowCount, x, y) - GetLocalPosition(symbol);
    }
    // How many cells cover a length.
    int Repeat(Axis axis, float length) const;
};

class SymbolGridBasedPositionStrategy : public SymbolPositionStrategy {
    OBJECT(SymbolGridBasedPositionStrategy)

    Vector2 space;
    Vector2 extents;
    Vector2 size, spacing;  // from which whoever edits it has reckoned these

    Vector2 GetSize() const override { return space; }
    Vector2 GetExtents() const override { return extents; }
    Vector2 GetPosition(int columnCount, int rowCount, int x, int y) const override;
    Vector2 GetLocalPosition(const OverridenSymbolEntity& symbol) const override;
};

// Which symbols are drawn over which.
class SymbolSortingOrderStrategy : public Asset {
    OBJECT(SymbolSortingOrderStrategy)

    virtual int GetSortingOrder(int x, int y, int z) const = 0;
};

// How a reel leaves one place of its strips for another one without cutting a tall symbol.
class StripPatchStrategy : public Asset {
    OBJECT(StripPatchStrategy)

    // The rows that finish the symbols at the place that it leaves, and those that begin the symbols at the other.
    struct PatchCounts {
        int src = 0, dst = 0;
    };
    using Strips = std::span<const Ref<SymbolStrip>>;

    // For rows that come in at the top, and at the bottom.
    virtual PatchCounts CalcFrontPatch(Strips strips, int srcIndex, int dstIndex) const;
    virtual PatchCounts CalcBackPatch(Strips strips, int srcIndex, int dstIndex) const;
};

}
