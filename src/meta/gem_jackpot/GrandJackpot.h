#pragma once

#include "state/metagames/GemJackpot.h"
#include "views/View.h"

namespace Korvane {

// Lets a text with a ChaseTypeLong run along with the grand jackpot, as an event multiplies it.
void ShowGrandJackpot(const Element& text, int64_t eventNumerator = GemJackpotUtils::EventRewardMultiply());

}
