/*
 * Turns cells into single numbers and back; both directions need the same totals and order.
 */
#include "slot/engine/records/Cell.h"

namespace RedoDoror {

// In 5 columns and 3 rows, column 3 of row 1 is 3 * 3 + 1 = 10 by columns and 1 * 5 + 3 = 8 by
// rows.
int Cell::Pack(int totalColumn, int totalRow, Cell cell, MajorOrder majorOrder) {
    return majorOrder == MajorOrder::ColumnMajor ? cell.column * totalRow + cell.row
                                                 : cell.row * totalColumn + cell.column;
}

Cell Cell::UnPack(int totalColumn, int totalRow, int value, MajorOrder majorOrder) {
    // The divisor is the length of one major line: a column has totalRow cells.
    const int total = majorOrder == MajorOrder::ColumnMajor ? totalRow : totalColumn;
    if (total <= 0) throw std::invalid_argument("cells of a grid without columns or rows");
    return UnPack(value / total, value % total, majorOrder);
}

Cell Cell::UnPack(int firstValue, int secondValue, MajorOrder majorOrder) {
    return majorOrder == MajorOrder::ColumnMajor ? Cell{firstValue, secondValue} : Cell{secondValue, firstValue};
}

DESCRIBE_RECORD(Cell, FIELDS(column, row))
DESCRIBE_RECORD(Cell3, FIELDS(x, y, z))
REGISTER_TYPE(Cell)
REGISTER_TYPE(Cell3)

}
