#pragma once

#include "slot/tasks/SlotTask.h"

namespace Korvane::Tasks::Actions::Contents {

// Where a task works: at an index that counts the cells row by row or, when the graph sets that to none, at a column
// and row.
inline Cell GetPosition(const Parameter<int>& column, const Parameter<int>& row, const Parameter<int>& index,
                        int columns) {
    const bool isNone = index.IsBound() && index.GetVariableName().empty();
    return isNone ? Cell{column, row} : CellOfSpot(index, columns);
}

}
