/*
 * Finds the vertical runs of medusas to be merged, by first marking the cells of winning lines and
 * then walking down each column.
 */
#include "machines/medusa/MDUBoard.h"

namespace ZaruDovido::Slot::MDU {  // medusa

namespace {

constexpr int SHORTEST_WIN = 2;

std::array<bool, COLUMNS * MOST_ROWS> MarkWinningCells(const BoardRows& rows, const std::vector<LineRows>& lines) {
    std::array<bool, COLUMNS * MOST_ROWS> winCheck{};
    for (const LineRows& line : lines) {
        const auto counts = [&](int column) {
            const int symbol = rows.at(line[column])[column];
            return symbol == MEDUSA || symbol == WHEEL_MEDUSA;
        };
        // A win has to start in the first column without a gap: medusas in columns 0, 1 and 3 give
        // a length of 2.
        int length = 0;
        while (length < COLUMNS && counts(length)) ++length;
        if (length < SHORTEST_WIN) continue;
        for (int column = 0; column < length; ++column) winCheck.at(IndexOf({column, line[column]})) = true;
    }
    return winCheck;
}

}

std::vector<MergedRun> FindMergedRuns(const BoardRows& rows, const std::vector<LineRows>& lines) {
    const auto winCheck = MarkWinningCells(rows, lines);
    std::vector<MergedRun> runs;
    for (int column = 0; column < COLUMNS; ++column) {
        int length = 0;
        bool wins = false;
        // Goes one past the last row, so that a run touching the bottom is closed too.
        for (int row = 0; row <= std::ssize(rows); ++row) {
            if (row < std::ssize(rows) && rows[row][column] == MEDUSA) {
                ++length;
                wins = wins || winCheck.at(IndexOf({column, row}));
                continue;
            }
            // Medusas in rows 3 to 5 are closed at row 6, giving last row 5 and length 3.
            if (wins) runs.push_back({{column, row - 1}, length});
            length = 0;
            wins = false;
        }
    }
    return runs;
}

}
