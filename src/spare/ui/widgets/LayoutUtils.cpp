/*
 * Works out how many grid cells fit along one axis of a rectangle, with one calculation for
 * columns and rows.
 */
#include "spare/ui/widgets/LayoutUtils.h"

#include <limits>

namespace RedoDoror::LayoutUtils {

namespace {

int CountFitting(const Rectangle& room, const GridLayout& grid, Axis axis) {
    constexpr float ROUNDING = 0.001f;
    const float spacing = Along(grid.spacing, axis), cell = Along(grid.cellSize, axis) + spacing;
    if (cell <= 0) return std::numeric_limits<int>::max();
    // Cells have one gap fewer than their number, so one spacing is added: 320 wide, padding 20,
    // cells of 90 and spacing 10 give 310 / 100, so 3. ROUNDING keeps an exact fit from losing a
    // cell.
    const float length = Along(room.GetSize(), axis) - grid.padding.Sum(axis) + spacing + ROUNDING;
    return std::max(1, static_cast<int>(length / cell));
}

}

int CalcGridLayoutGroupMaxColumn(const Rectangle& referenceRect, const GridLayout& gridLayoutGroup) {
    return CountFitting(referenceRect, gridLayoutGroup, Axis::Horizontal);
}

int CalcGridLayoutGroupMaxRow(const Rectangle& referenceRect, const GridLayout& gridLayoutGroup) {
    return CountFitting(referenceRect, gridLayoutGroup, Axis::Vertical);
}

}
