/*
 * Finds the run that opens a line, cut off before the first ignored symbol, and passes on its win
 * with a factor. A wild beyond the run doesn't count.
 */
#include "slot/machine/bonus/CalcWildFactorLineWin.h"

namespace Korvane::Tasks::Actions::Contents {

void CalcWildFactorLineWin::FindLineWin() {
    const auto isIgnored = [ignored = ignoreSymbolAttribute.Get()](const Place& place) {
        return IsIgnored(*place.symbol, ignored);
    };
    const Run run = FindRun({line.begin(), std::ranges::find_if(line, isIgnored)});
    if (run.count == 0) return;
    const bool hasWild = std::ranges::any_of(Places(line).first(run.count),
                                             [](const Place& place) { return SymbolMask::HasWild(*place.symbol); });
    const int factor = hasWild ? wildFactor.Get() : 1;
    // Where multipliers are added, a factor of 3 is handed on as 2, but 1 stays 1.
    Take(GetOffer(run), MultiplierOperation == OperationMethod::Add && factor != 1 ? factor - 1 : factor);
}

DESCRIBE(CalcWildFactorLineWin, SymbolLineCalculator, FIELDS(wildFactor, ignoreSymbolAttribute))

}
