#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// Whether the machine is one of the next that the player's level will open, for which there is early access.
bool IsInEarlyAccess(Call& call, const Json& machine);
bool IsEarlyMember(Call& call);

}
