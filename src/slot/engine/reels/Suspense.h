#pragma once

#include <climits>

#include "slot/engine/records/SlotData.h"

namespace RedoDoror {

// Symbols that count anywhere, such as scatters, as they come from reel to reel.
struct AwaitedSymbols {
    // What one reel shows of the deck: a column, or a single cell.
    struct Reel {
        int index;  // in the expectation
        Cell first;
        int rows = 1;
        int most = 1;                   // that it can add
        int spotColumn = first.column;  // how the expectation names the column
    };

    std::vector<Reel> reels;  // that take part, in their order
    std::function<bool(const SymbolInfo&)> isAwaited;
    int needed = 0, fewest = 0;  // a reel is awaited once the fewest have come,
    int first = 1;               // none before this one,
    int enough = INT_MAX;        // and none any more once so many have
    bool isQuiet = false;        // then none is
    bool hasEffects = true;      // each lands with an effect
    bool countsEach = true;      // else a reel adds one at most
    bool endsWithout = false;    // at a reel that has none
};

// Marks the reels that are awaited: those for which enough symbols have come, while those still hidden can complete the
// number. Once they no longer can, nothing more is marked.
void AwaitSymbols(SlotData& slot, const AwaitedSymbols& awaited);
// So many symbols on whole columns, or on the first few, of which the last one is awaited.
AwaitedSymbols OnColumns(const SlotData& slot, SymbolAttribute attribute, int needed, int columns = INT_MAX);

}
