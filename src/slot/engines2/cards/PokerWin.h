#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

// What a hand of cards has won.
struct PokerWin {
    RECORD(PokerWin)

    int owner = 0;          // the place of the hand among those in play; 0 is the player's own
    int paytableIndex = 0;  // its rank in the pay table
    List<bool> hitmap;      // by card: whether it belongs to the rank
    int64_t earnCredit = 0;
    int64_t multiplier = 0;  // the earned credit includes it
};

}
