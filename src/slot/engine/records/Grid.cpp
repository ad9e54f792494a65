/*
 * Turns cell counts into lengths, where n cells have n - 1 gaps between them.
 */
#include "slot/engine/records/Grid.h"

namespace RedoDoror {

Vector4 GridUtils::GetClipRange(const Grid& grid, Vector2 cellSize, Vector4 spacing) {
    const auto columns = static_cast<float>(grid.ColumnCount()), rows = static_cast<float>(grid.RowCount());
    // Growth at one end moves the middle by half: 2 new rows of height 100 without spacing give
    // -100.
    return {0, -(cellSize.y + spacing.y) * static_cast<float>(grid.expandTopCount) * 0.5f,
            cellSize.x * columns + spacing.x * (columns - 1), cellSize.y * rows + spacing.y * (rows - 1)};
}

}
