/*
 * Counts how many cells of a slot hold or stand for a symbol, without regard to lines or
 * neighbours. Spot numbers from 0 up to reelCount are turned into cells by CellOfSpot, and
 * StandsFor decides what counts for a symbol. CalcSpotWin asks the pay table about the count and
 * adds a win, while UpdateSpotWin compares it with a minimum and saves the cells for other tasks.
 * Each class collects into a member that it empties before the next symbol.
 */
#include "slot/tasks/wins/PayTable.h"
#include "slot/tasks/wins/WinCalculator.h"

// Slots in which each cell has a reel of its own.
namespace Korvane::Tasks::Actions::Contents {

namespace {

// Pays symbols by their number, wherever they stand. For a wild itself every symbol counts.
class CalcSpotWin : public WinCalculator {
    OBJECT(CalcSpotWin)

    Parameter<int> reelCount;
    Parameter<BlackboardList> payTable;
    Parameter<List<int64_t>> symbolMultipliers;  // by symbol; may be none
    Parameter<List<int>> symbolIndices;
    Parameter<int> symbolCount;  // kept in content, not needed

protected:
    void FindWins() override {
        pays.Read(payTable);
        const List<int64_t> multipliers = symbolMultipliers;
        for (const int index : symbolIndices.Get()) {
            // The entry of a wild takes every spot, so its count is reelCount whatever lies there:
            // with 15 spots, its pay is that for 15.
            const bool isWild = SymbolMask::HasAttribute(slot->symbolMask.GetMask(index), SymbolAttribute::Wild);
            places.clear();
            for (int spot = 0; spot < reelCount; ++spot)
                if (const Place place = PlaceAt(CellOfSpot(spot, column)); isWild || StandsFor(*place.symbol, index))
                    places.push_back(place);
            const int64_t pay = pays.Get(index, static_cast<int>(places.size()));
            if (pay <= 0) continue;
            // Multipliers are looked up by symbol number, not by position in symbolIndices. With
            // {1, 2, 5}, symbol 2 gets 5; an empty list gives 1 to all.
            SymbolWin& win = Add(index, places, pay, multipliers.empty() ? 1 : multipliers.at(index));
            win.direction = 1;
            win.wayCount = std::nullopt;
        }
    }
    bool MarksCells() const override { return false; }

private:
    PayTable pays;
    std::vector<Place> places;
};
DESCRIBE(CalcSpotWin, WinCalculator, FIELDS(reelCount, payTable, symbolMultipliers, symbolIndices, symbolCount))

// The cells of each symbol that came often enough, without a pay.
class UpdateSpotWin : public SlotTask {
    OBJECT(UpdateSpotWin)

    Parameter<int> reelCount, column;
    Parameter<int> row;  // kept in content, not needed
    Parameter<int> symbolCount;
    Parameter<int> minimumSymbolCount;
    Parameter<List<int>> symbolIndices;  // none for all
    bool ignoreOveray = false;           // overlays don't count
    Parameter<List<List<Cell>>> saveAsAddedSymbolList;
    Parameter<List<int>> saveAsSymbolIndices;

protected:
    void Update() override {
        const List<int> candidates = symbolIndices;
        auto groups = List<List<Cell>>::Empty();
        auto found = candidates.IsNone() ? List<int>::Empty() : candidates;
        for (int index = 0; index < symbolCount; ++index) {
            if (!candidates.IsNone() && !candidates.Contains(index)) continue;
            cells.clear();
            for (int spot = 0; spot < reelCount; ++spot)
                if (const Cell cell = CellOfSpot(spot, column); Counts(cell, index)) cells.push_back(cell);
            // The minimum itself is enough: with 3, three cells make a group and two don't.
            if (static_cast<int>(cells.size()) < minimumSymbolCount) continue;
            groups.push_back(List(cells));
            // Without candidates, both lists grow together, so the group at a position belongs to
            // the symbol at the same position.
            if (candidates.IsNone()) found.push_back(index);
        }
        saveAsAddedSymbolList = groups;
        saveAsSymbolIndices = found;
    }

private:
    bool Counts(Cell cell, int symbolIndex) const {
        const SymbolInfo& symbol = *slot->deck->GetSymbol(cell.column, cell.row);
        return StandsFor(symbol, symbolIndex) && !(ignoreOveray && SymbolMask::HasOverlay(symbol));
    }

    std::vector<Cell> cells;
};
DESCRIBE(UpdateSpotWin, SlotTask,
         FIELDS(reelCount, column, row, symbolCount, minimumSymbolCount, symbolIndices, ignoreOveray,
                saveAsAddedSymbolList, saveAsSymbolIndices))

}

}
