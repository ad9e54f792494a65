#pragma once

#include "slot/tasks/wins/SymbolLineCalculator.h"

namespace Korvane::Tasks::Actions::Contents {

// Equal symbols from the start of a line on. Wilds among them multiply it once, however many they are.
class CalcWildFactorLineWin : public SymbolLineCalculator {
    OBJECT(CalcWildFactorLineWin)

    Parameter<int> wildFactor = 1;
    Parameter<SymbolAttribute> ignoreSymbolAttribute;  // ends a line

protected:
    void FindLineWin() override;
};

}
