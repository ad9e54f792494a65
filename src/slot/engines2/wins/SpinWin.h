#pragma once

#include "core/graph/OperationUtils.h"
#include "slot/engine/records/Cell.h"
#include "slot/engines2/output/OverridenSymbolEntity.h"
#include "slot/engines2/wins/Paytable.h"

namespace RedoDoror::Zerad {

// One win. It lasts until its subset is evaluated again.
class SpinWin : public Object {
    OBJECT(SpinWin)

    int64_t earnCredit = 0;
    int64_t multiplier = 1;
    Ref<WinningCombination> winningCombination;
    CombinationRule combinationRule{};  // the direction in which it was found
    std::vector<Cell3> spots;
    int hitCount = 0;

    // Whether a line goes on with that symbol. The first one that isn't wild becomes the line's own.
    static bool IsHit(const OverridenSymbolEntity& symbol, const OverridenSymbolEntity*& winningSymbol);
    // Whether it counts as that scatter.
    static bool IsHit(const OverridenSymbolEntity& symbol, const SymbolEntity& winningSymbol, EntityAttribute any);
    // In a sum, only what multiplies counts.
    static int64_t OperateMultiplier(int64_t a, int64_t b, OperationMethod method);
};

class SpinLineWin : public SpinWin {
    OBJECT(SpinLineWin)

    int lineIndex = 0;
};

class SpinWayWin : public SpinWin {
    OBJECT(SpinWayWin)

    int wayCount = 0;
};

}
