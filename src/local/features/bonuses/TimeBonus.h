#pragma once

#include "local/Feature.h"

// The wait before each time bonus, and before the lucky spin that takes the place of one.
namespace Korvane::Local {

// When the player has last collected one of them.
int64_t& LastTimeBonus(Call& call);
// Refuses him before the next is due. An event shortens the wait; the client knows that too, and is told the usual one.
void NeedTimeBonus(Call& call);

}
