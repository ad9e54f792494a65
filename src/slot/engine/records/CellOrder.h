#pragma once

#include "slot/engine/records/Cell.h"

namespace RedoDoror {

enum class MajorSortOrder {
    DoNothing,
    ColumnMajorAscendingOrder,
    ColumnMajorDescendingOrder,
    RowMajorAscendingOrder,
    RowMajorDescendingOrder,
};
ENUM_NAMES(MajorSortOrder, DoNothing, ColumnMajorAscendingOrder, ColumnMajorDescendingOrder, RowMajorAscendingOrder,
           RowMajorDescendingOrder)

// Orders cells by their major coordinate, then by the other.
struct CellComparer {
    MajorOrder major;
    bool descending;

    // Negative when a comes first, positive when b does, 0 for equal cells.
    int Compare(Cell a, Cell b) const;
    bool operator()(Cell a, Cell b) const { return Compare(a, b) < 0; }
};

namespace MajorSortOrderCellComparer {

inline constexpr CellComparer columnMajorAscendingCellComparer{MajorOrder::ColumnMajor, false};
inline constexpr CellComparer columnMajorDescendingCellComparer{MajorOrder::ColumnMajor, true};
inline constexpr CellComparer rowMajorAscendingCellComparer{MajorOrder::RowMajor, false};
inline constexpr CellComparer rowMajorDescendingCellComparer{MajorOrder::RowMajor, true};

// Null for DoNothing: the cells then stay as they are.
const CellComparer* Get(MajorSortOrder sortOrder);

}

}
