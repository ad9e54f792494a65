/*
 * Orders wins for showing.
 */
#include "slot/engine/records/SymbolWin.h"

#include <tuple>

namespace RedoDoror {

int SymbolWin::CompareTo(const SymbolWin& other) const {
    // Credits and direction are compared with the sides swapped, so larger comes first: 500
    // against 200 gives -1. A missing line sorts before any number.
    const auto order =
        std::tie(other.earnCredit, lineIndex, other.direction) <=> std::tie(earnCredit, other.lineIndex, direction);
    return order < 0 ? -1 : order > 0;
}

DESCRIBE_RECORD(SymbolWin, FIELDS(earnCredit, multiplier, lineIndex, symbolIndex, cells, hitCount, wayCount, direction))
REGISTER_TYPE(SymbolWin)

}
