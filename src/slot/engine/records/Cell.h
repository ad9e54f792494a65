#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

// Which coordinate of a list of cells changes last.
enum class MajorOrder { ColumnMajor, RowMajor };
ENUM_NAMES(MajorOrder, ColumnMajor, RowMajor)

// A place in the grid of a slot: the column counts reels from the left, the row from the top downwards, both from 0.
struct Cell {
    RECORD(Cell)

    int column = 0, row = 0;

    // The key of a cell in dictionaries and sorted lists.
    static constexpr int GetHashCode(int column, int row) { return column * 10000 + row; }
    int GetHashCode() const { return GetHashCode(column, row); }

    // A cell as one number, as the server sends it. Totals are those of the whole grid.
    static int Pack(int totalColumn, int totalRow, Cell cell, MajorOrder majorOrder);
    static Cell UnPack(int totalColumn, int totalRow, int value, MajorOrder majorOrder);
    // From two numbers, the major coordinate first.
    static Cell UnPack(int firstValue, int secondValue, MajorOrder majorOrder);

    bool operator==(const Cell&) const = default;
};

// The cell of a slot in which each has a reel of its own: they are numbered row by row.
inline Cell CellOfSpot(int spot, int columns) {
    return columns == 0 ? Cell{spot, 0} : Cell{spot % columns, spot / columns};
}

// A place of three parts, for slots whose reels have reels of their own.
struct Cell3 {
    RECORD(Cell3)

    int x = 0, y = 0, z = 0;

    int GetHashCode() const { return x * 1000000 + y * 1000 + z; }
    bool operator==(const Cell3&) const = default;
};

}
