#pragma once

#include "slot/engines2/cards/PokerPayTable.h"

namespace RedoDoror {

// What a sensible player holds of five cards where a pair of jacks pays: what wins already, so many bets, or what may
// become more than that.
PokerPayTable::Places ChooseHolds(std::span<const CardInfo> hand, PokerPayTable::Places winning, int64_t pay);

}
