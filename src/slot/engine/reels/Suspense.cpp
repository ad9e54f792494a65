/*
 * Walks the reels in order with two numbers: the symbols found so far and the most that the reels
 * still uncounted can add. Whether a reel is marked depends on the reels before it alone; its own
 * symbols are counted afterwards. OnColumns prepares the input with one entry per column.
 */
#include "slot/engine/reels/Suspense.h"

namespace RedoDoror {

void AwaitSymbols(SlotData& slot, const AwaitedSymbols& awaited) {
    int hidden = 0, found = 0;
    for (const AwaitedSymbols::Reel& reel : awaited.reels) hidden += reel.most;
    for (const AwaitedSymbols::Reel& reel : awaited.reels) {
        // The reel at hand is still part of hidden. With 3 needed on five reels of at most one
        // each, three empty reels leave 2, and the walk ends before the fourth. Marks already set
        // stay.
        if (hidden + found < awaited.needed) return;
        if (reel.index >= awaited.first && !awaited.isQuiet && found >= awaited.fewest && found < awaited.enough)
            slot.expectation.expectations.at(reel.index) = true;
        int here = 0;
        for (int row = reel.first.row; row < reel.first.row + reel.rows; ++row) {
            const SymbolInfo& symbol = *slot.deck->GetDeckSymbol(reel.first.column, row);
            if (!awaited.isAwaited(symbol)) continue;
            // rowOffset leads down to the pivot, so only the top cell has rowCount - 1. The first
            // row counts in any case, as the top of a tall symbol may be cut off above it.
            const bool goesOn = row > reel.first.row && symbol.link->rowOffset < symbol.link->rowCount - 1;
            here += !goesOn;  // a tall one counts once
            List<Cell>& spots = slot.expectation.expectationSpots.at(reel.index);
            const Cell spot{reel.spotColumn, row};  // which may land with an effect anyway
            if (awaited.hasEffects && !spots.Contains(spot)) spots.push_back(spot);
        }
        found += awaited.countsEach ? here : here > 0;
        if (here == 0 && awaited.endsWithout) return;
        hidden -= reel.most;
    }
}

AwaitedSymbols OnColumns(const SlotData& slot, SymbolAttribute attribute, int needed, int columns) {
    const auto isAwaited = [=](const SymbolInfo& symbol) { return SymbolMask::HasAttribute(symbol, attribute); };
    // One symbol short of the number is enough to await a reel: with 3 needed, from 2 on.
    AwaitedSymbols awaited{.reels = {}, .isAwaited = isAwaited, .needed = needed, .fewest = needed - 1};
    for (int column = 0; column < std::min(slot.column, columns); ++column)
        awaited.reels.push_back({column, {column, 0}, slot.row, slot.visibleCounts.at(column)});
    return awaited;
}

}
