/*
 * Decides whether a symbol belongs to a line or to a scatter, and folds multipliers into one
 * number.
 */
#include "slot/engines2/wins/SpinWin.h"

namespace RedoDoror::Zerad {

bool SpinWin::IsHit(const OverridenSymbolEntity& symbol, const OverridenSymbolEntity*& winningSymbol) {
    // A leading wild gives way to what follows, so wild, A, wild, A is a run of A, which a B ends.
    if (winningSymbol && !winningSymbol->Equals(symbol) && !winningSymbol->IsWild()) return symbol.IsWild();
    winningSymbol = &symbol;
    return true;
}

bool SpinWin::IsHit(const OverridenSymbolEntity& symbol, const SymbolEntity& winningSymbol, EntityAttribute any) {
    return symbol.GetValue() == winningSymbol.value || symbol.HasAnyAttribute(any);
}

int64_t SpinWin::OperateMultiplier(int64_t a, int64_t b, OperationMethod method) {
    switch (method) {
    case OperationMethod::Set: return b;
    // Below 2 is nothing: from 1, adding 3 and 2 gives 5.
    case OperationMethod::Add: return (a < 2 ? 0 : a) + (b < 2 ? 0 : b);
    case OperationMethod::Multiply: return a * b;
    default: return a;
    }
}

DESCRIBE(SpinWin, Object)
DESCRIBE(SpinLineWin, SpinWin)
DESCRIBE(SpinWayWin, SpinWin)

}
