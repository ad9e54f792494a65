#include "slot/engine/records/SlotData.h"

namespace RedoDoror {

DESCRIBE_RECORD(MixedLineWinInfo, FIELDS(payIndex, masks))
DESCRIBE_RECORD(Expectation, FIELDS(expectations, expectationSpots))
DESCRIBE_RECORD(SymbolMask, FIELDS(mask))
DESCRIBE(SlotData, Component,
         FIELDS(column, row, visibleCounts, symbolMask, mixedLineWinInfos, deck, expectation, mysterySymbolTable,
                slotMachine, symbolRefLinkTable))

}
