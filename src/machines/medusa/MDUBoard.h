#pragma once

#include <array>
#include <vector>

#include "core/Namespaces.h"
#include "slot/engine/records/Cell.h"

namespace ZaruDovido::Slot::MDU {  // medusa

constexpr int MEDUSA = 1, SCATTER = 10, BLANK = 11, POWER_UP = 12;  // symbols
constexpr int WHEEL_MEDUSA = 20;  // on the board only: a medusa that shows what a wheel has paid
constexpr int COLUMNS = 5, BASE_ROWS = 6, MOST_ROWS = 10, LINES_PER_ROW = 10, SCATTER_ROWS = 3;

enum class PowerUp { LevelUp, Expanding, RandomPosition, Wheel };

using BoardRows = std::vector<std::array<int, COLUMNS>>;
using LineRows = std::array<int, COLUMNS>;

// Cells are numbered column by column, as the server lists them.
constexpr int IndexOf(Cell cell) { return cell.column * MOST_ROWS + cell.row; }

// Medusas one above the other that are shown as one.
struct MergedRun {
    Cell last;
    int length = 0;

    bool operator==(const MergedRun&) const = default;
};
// The runs of which a medusa is on a line that wins. Throws std::out_of_range for a line that leaves the rows.
std::vector<MergedRun> FindMergedRuns(const BoardRows& rows, const std::vector<LineRows>& lines);

}
