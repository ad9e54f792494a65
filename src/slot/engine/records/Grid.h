#pragma once

#include <algorithm>

#include "core/Namespaces.h"
#include "engine/base/Math.h"

namespace RedoDoror {

// The bounds of a reel or of a whole machine, in cells. What begins is inside, what ends is not.
struct Grid {
    int beginColumn = 0, beginRow = 0;
    int endColumn = 0, endRow = 0;
    int expandTopCount = 0;  // rows that have grown above the top that it was built with

    int ColumnCount() const { return endColumn - beginColumn; }
    int RowCount() const { return endRow - beginRow; }
};

namespace GridUtils {

inline void Copy(Grid& dst, const Grid& src) { dst = src; }
// Grows the first to cover both.
inline void Merge(Grid& grid1, const Grid& grid2) {
    grid1 = {std::min(grid1.beginColumn, grid2.beginColumn), std::min(grid1.beginRow, grid2.beginRow),
             std::max(grid1.endColumn, grid2.endColumn), std::max(grid1.endRow, grid2.endRow),
             std::max(grid1.expandTopCount, grid2.expandTopCount)};
}
// The window that shows all cells: how far it is from the middle of the rows that were there first, and its size.
Vector4 GetClipRange(const Grid& grid, Vector2 cellSize, Vector4 spacing);

}

}
