#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// Whether the player has asked to be removed, and the time for changing his mind is over.
bool IsRemovalDue(Player& player, int64_t now);

bool HasLinkedEmail(Call& call);

}
