/*
 * Wraps any index onto the ring of a strip.
 */
#include "slot/engine/reels/strips/BaseReelStrip.h"

namespace RedoDoror {

int BaseReelStrip::CalcIndex(int idx) const {
    const int count = stripCount();
    if (idx >= 0 && idx < count) return idx;
    // Keeps the remainder below from dividing by zero.
    if (count == 0) return 0;
    // The remainder has the sign of idx: with 10 symbols, -13 gives -3, then 7.
    const int rest = idx % count;
    return rest < 0 ? rest + count : rest;
}

DESCRIBE(BaseReelStrip, Component, FIELDS(stripIndex, stripSubSymbolOffset, strip))

}
