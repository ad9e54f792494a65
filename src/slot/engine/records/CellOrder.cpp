/*
 * Compares cells for sorting and picks one of four shared comparers by sort order. The comparers
 * live as long as the program, so their pointers can be kept.
 */
#include "slot/engine/records/CellOrder.h"

namespace RedoDoror {

int CellComparer::Compare(Cell a, Cell b) const {
    // Swapping the cells reverses both coordinates, not just the major one.
    if (descending) std::swap(a, b);
    // With the coordinates exchanged, the same comparisons below serve rows first. The cells are
    // copies, so the caller's stay untouched.
    if (major == MajorOrder::RowMajor) std::swap(a.column, a.row), std::swap(b.column, b.row);
    if (a.column != b.column) return a.column < b.column ? -1 : 1;
    return a.row == b.row ? 0 : a.row < b.row ? -1 : 1;
}

const CellComparer* MajorSortOrderCellComparer::Get(MajorSortOrder sortOrder) {
    switch (sortOrder) {
    case MajorSortOrder::ColumnMajorAscendingOrder: return &columnMajorAscendingCellComparer;
    case MajorSortOrder::ColumnMajorDescendingOrder: return &columnMajorDescendingCellComparer;
    case MajorSortOrder::RowMajorAscendingOrder: return &rowMajorAscendingCellComparer;
    case MajorSortOrder::RowMajorDescendingOrder: return &rowMajorDescendingCellComparer;
    default: return nullptr;
    }
}

}
