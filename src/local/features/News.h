#pragma once

#include "local/Feature.h"

namespace Korvane::Local {

// Comes to the client with its next poll. The data is the member of PollData for that type.
void Announce(Call& call, PollType type, AnyMessage data);

}
