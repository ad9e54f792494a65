/*
 * Reads rows of a slot's deck as decimal numbers and turns them into wins. Perform picks the rows,
 * has ReadRow build a win for each, and keeps those that earn something. ReadRow walks the columns
 * in the row's direction, adding each symbol's value at a growing place value. The settings by row
 * and by symbol are lists, most of them optional, with EntryOr supplying the fallback.
 */
#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engines2/wins/Paytable.h"

namespace RedoDoror::Zerad {

// Pays each row of a classic machine's deck as the number that its symbols spell. The first one read is the lowest
// place.
class CalcNumberCombinationPerRowWin : public InstantTask {
    OBJECT(CalcNumberCombinationPerRowWin)

    Parameter<int> slotIndex, row, column;
    Parameter<int64_t> baseBet, baseWager;
    Parameter<int64_t> totalMultiplier = 1;
    Parameter<bool> checkAll = true;
    CombinationRule combinationRule = CombinationRule::LeftToRight;
    // By row.
    Parameter<List<bool>> masks;
    Parameter<List<int64_t>> multiplierPerRow;
    Parameter<List<CombinationRule>> combinationRulePerRow;
    // By symbol.
    Parameter<List<int>> numberValuePerSymbol, digitNumberPerSymbol;
    Parameter<List<bool>> ignoreFlagPerSymbol;
    Parameter<List<SymbolWin>> saveAs;

protected:
    void Perform() override {
        const Deck& deck = *ContentCustomData::GetSlotData(slotIndex)->deck;
        auto wins = List<SymbolWin>::Empty();
        for (int each = 0; each < row; ++each) {
            // With checkAll off, a row needs a true entry in masks; a row beyond the end of that
            // list is skipped.
            if (!checkAll && !EntryOr(masks, each, false)) continue;
            const SymbolWin win = ReadRow(deck, each);
            if (win.earnCredit <= 0) continue;
            // Comes after the check of the credit, so rows that pay nothing leave no mark in the
            // hit map.
            deck.UpdateHitMap(*win.cells);
            wins.push_back(win);
        }
        // Written even when no row pays, so that an earlier result doesn't linger.
        saveAs = wins;
    }

private:
    template <class T>
    static T EntryOr(const Parameter<List<T>>& parameter, int index, T otherwise) {
        const List<T> list = parameter;
        return index >= 0 && index < std::ssize(list) ? list[index] : otherwise;
    }

    SymbolWin ReadRow(const Deck& deck, int rowIndex) const {
        const bool isFromRight =
            EntryOr(combinationRulePerRow, rowIndex, combinationRule) == CombinationRule::RightToLeft;
        SymbolWin win{.multiplier = totalMultiplier * EntryOr(multiplierPerRow, rowIndex, int64_t{1}),
                      .lineIndex = rowIndex + 1};
        int64_t number = 0, placeValue = 1;
        size_t withoutLeadingZeros = 0;
        for (int step = 0; step < column; ++step) {
            const Cell cell{isFromRight ? column - 1 - step : step, rowIndex};
            const SymbolInfo& symbol = *deck.GetSymbol(cell.column, cell.row);
            // A skipped symbol takes up no place: 5, blank, 2 reads as 25, not 205.
            if (EntryOr(ignoreFlagPerSymbol, symbol.symbol, false) || SymbolMask::HasBlank(symbol)) continue;
            win.cells.push_back(cell);
            // Both lists need an entry for each symbol that gets this far, unlike those read
            // through EntryOr.
            if (const int value = numberValuePerSymbol.Get().at(symbol.symbol); value > 0) {
                number += placeValue * value;
                // Remembers how many cells there were at the last nonzero symbol. With one digit
                // each, 5, 0, 2, 0 gives 205 and a count of 3, so the resize below drops the final
                // 0, which is a leading zero of the number.
                withoutLeadingZeros = win.cells.size();
            }
            // A symbol may stand for several digits: one with two moves the next symbol up by a
            // factor of 100, one with none leaves the place as it is.
            for (int digits = digitNumberPerSymbol.Get().at(symbol.symbol); digits > 0; --digits) placeValue *= 10;
        }
        win.cells->resize(withoutLeadingZeros);
        // The bet is divided first and in whole numbers, so 50 over 20 counts as 2. A wager of
        // zero gives no credit, and Perform then drops the row.
        win.earnCredit = win.multiplier * number * (baseWager == 0 ? 0 : baseBet / baseWager);
        return win;
    }
};
DESCRIBE(CalcNumberCombinationPerRowWin, InstantTask,
         FIELDS(slotIndex, row, column, baseBet, baseWager, totalMultiplier, multiplierPerRow, checkAll, masks,
                combinationRule, combinationRulePerRow, numberValuePerSymbol, digitNumberPerSymbol, ignoreFlagPerSymbol,
                saveAs))

}
