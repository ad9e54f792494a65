#include <fmt/format.h>

#include "slot/tasks/wins/WinCalculator.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Pays groups of equal symbols that touch each other side by side or one above the other: the sum of the values that
// the symbols carry, times the bet of a line.
class CalcMatchScatterWin : public WinCalculator {
    OBJECT(CalcMatchScatterWin)

    Parameter<int> matchCount;  // so many at least
    Parameter<std::string> customDataKey;

protected:
    void FindWins() override {
        columns = column;
        rows = row;
        check.assign(size_t(columns) * rows, false);
        const int64_t bet = GetBetPerLine();
        for (int r = 0; r < rows; ++r)
            for (int c = 0; c < columns; ++c) {
                cluster.clear();
                const int index = PlaceAt({c, r}).symbol->symbol;
                Fill({c, r}, index);
                if (cluster.empty() || static_cast<int>(cluster.size()) < matchCount) continue;
                SymbolWin win;
                win.symbolIndex = index;
                for (const Place& place : cluster) {
                    win.cells.push_back(place.cell);
                    win.earnCredit += bet * std::max(0, GetValue(*place.symbol));
                }
                winList.push_back(std::move(win));
            }
    }
    // They stay in the order in which they stand.
    void Sort() override {}
    bool MarksCells() const override { return false; }

private:
    // Moves the cells around that one which show the symbol to the cluster.
    void Fill(Cell cell, int symbolIndex) {
        if (cell.column < 0 || cell.column >= columns || cell.row < 0 || cell.row >= rows) return;
        const size_t index = cell.row * columns + cell.column;
        const Place place = PlaceAt(cell);
        if (check[index] || place.symbol->symbol != symbolIndex) return;
        check[index] = true;
        cluster.push_back(place);
        Fill({cell.column, cell.row + 1}, symbolIndex);
        Fill({cell.column, cell.row - 1}, symbolIndex);
        Fill({cell.column + 1, cell.row}, symbolIndex);
        Fill({cell.column - 1, cell.row}, symbolIndex);
    }

    int GetValue(const SymbolInfo& symbol) const {
        const std::string key = customDataKey;
        const Value* const value = symbol.customData.Find(key);
        if (const int* number = value ? value->As<int>() : nullptr) return *number;
        throw std::runtime_error(fmt::format("symbol {} carries no number \"{}\"", symbol.symbol, key));
    }

    int columns = 0, rows = 0;
    std::vector<bool> check;  // by row and column: whether a cluster has the cell
    std::vector<Place> cluster;
};
DESCRIBE(CalcMatchScatterWin, WinCalculator, FIELDS(matchCount, customDataKey))

}

}
