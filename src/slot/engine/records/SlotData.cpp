/*
 * Builds the resting states of a slot: an expectation without suspense and a mask that hides only
 * unused cells.
 */
#include "slot/engine/records/SlotData.h"

namespace RedoDoror {

Expectation Expectation::NoneOf(int reelCount) {
    Expectation none{List(std::vector<bool>(reelCount)), List(std::vector<List<Cell>>(reelCount))};
    // A default list is none rather than empty, so each reel gets a real empty list.
    for (List<Cell>& spots : none.expectationSpots) spots = List<Cell>::Empty();
    return none;
}

void SlotData::ClearMask() const {
    List<SymbolList> layer = List<SymbolList>::Empty();
    for (int reel = 0; reel < column; ++reel) {
        SymbolList cells = SymbolList::Empty();
        for (int r = 0; r < row; ++r) {
            cells.push_back(Shared(SymbolInfo()));
            // With 5 rows and 3 visible, rows 0 and 1 are rejected, and rows 2 to 4 keep an empty
            // mask.
            if (r < row - visibleCounts.at(reel)) cells.back()->mask = SymbolAttribute::Reject;
        }
        layer.push_back(cells);
    }
    // The new layer is put in whole, so a holder of the former list keeps its old contents.
    deck->mask = layer;
}

DESCRIBE_RECORD(MixedLineWinInfo, FIELDS(payIndex, masks))
DESCRIBE_RECORD(Expectation, FIELDS(expectations, expectationSpots))
DESCRIBE_RECORD(SymbolMask, FIELDS(mask))
DESCRIBE(SlotData, Component,
         FIELDS(column, row, visibleCounts, symbolMask, mixedLineWinInfos, deck, expectation, mysterySymbolTable,
                slotMachine, symbolRefLinkTable))

}
