/*
 * Searches the types from the highest down, skipping those without a multiplier: with BIG 10,
 * SUPER_BIG 20 and MEGA 30, a win of 250 on a bet of 10 gives 1.
 */
#include "slot/engine/records/BigWin.h"

namespace RedoDoror {

int GetBigWinType(int64_t win, int64_t bet, const Dictionary<std::string, int>& multipliers,
                  const List<std::string>& types) {
    int reached = static_cast<int>(types.size()) - 1;
    for (; reached >= 0; --reached)
        if (const int* multiplier = multipliers.Find(types[reached]); multiplier && win >= bet * *multiplier) break;
    return reached;
}

}
