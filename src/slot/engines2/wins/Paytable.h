#pragma once

#include "slot/engines2/output/SymbolEntity.h"

namespace RedoDoror::Zerad {

// Both are bits.
enum class CombinationRule { LeftToRight = 1, RightToLeft = 2, Scatter = 4 };
enum class CombinationMask {
    Combination1 = 1 << 0,
    Combination2 = 1 << 1,
    Combination3 = 1 << 2,
    Combination4 = 1 << 3,
    Combination5 = 1 << 4,
    Combination6 = 1 << 5,
    Combination7 = 1 << 6,
    Combination8 = 1 << 7,
    Combination9 = 1 << 8,
    Combination10 = 1 << 9,
};
ENUM_NAMES(CombinationRule, LeftToRight, RightToLeft, Scatter)
ENUM_NAMES(CombinationMask, Combination1, Combination2, Combination3, Combination4, Combination5, Combination6,
           Combination7, Combination8, Combination9, Combination10)

// What one symbol pays for one cell, for two and so on: in bets of a line, a scatter in whole bets.
class WinningCombination : public VariableLongList {
    OBJECT(WinningCombination)

    Ref<SymbolEntity> symbol;
    EntityAttribute any = EntityAttribute::Wild;                      // what else counts as a scatter
    CombinationRule combinationRule = CombinationRule::LeftToRight;   // of a scatter
    CombinationMask combinationMask = CombinationMask::Combination1;  // the evaluations in which it pays

    // Nothing for a count that it doesn't list.
    int64_t GetPay(int hitCount) const {
        return hitCount > 0 && hitCount <= std::ssize(value) ? value[hitCount - 1] : 0;
    }
    bool HasCombinationMask(CombinationMask mask) const { return HasFlags(combinationMask, mask); }
};

// By the id of the symbol. The first is the wild's.
class Paytable : public VariableListOf<Ref<WinningCombination>> {
    OBJECT(Paytable)
};

// For each line, its row in each visible area.
class Paylines : public JsonVariableIntList2 {
    OBJECT(Paylines)

    Ref<VariableInt> min, max;  // the lines in play; all without them

    int Begin() const { return min ? std::max(min->value, 0) : 0; }
    int End() const {
        const int count = static_cast<int>(value.size());
        return max ? std::min(max->value, count) : count;
    }
};

}
