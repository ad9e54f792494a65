/*
 * Lists which fields describe a symbol's pays, the pay table and the pay lines.
 */
#include "slot/engines2/wins/Paytable.h"

namespace RedoDoror::Zerad {

DESCRIBE(WinningCombination, VariableLongList, FIELDS(symbol, any, combinationRule, combinationMask))
DESCRIBE(Paytable, VariableListOf<Ref<WinningCombination>>)
DESCRIBE(Paylines, JsonVariableIntList2, FIELDS(min, max))

}
