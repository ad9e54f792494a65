#pragma once

#include "state/StateValue.h"

namespace Korvane::BlackboardQueryUtils {

// From which the player rose last; a spin may bring several levels.
inline constexpr StateValue<int> LevelBefore{"/levelBefore"};

}
