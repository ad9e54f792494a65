#pragma once

#include <cstdint>

#include "core/Namespaces.h"
#include "engine/base/List.h"

namespace Korvane::BlackboardQueryUtils {

// What the segments of a daily wheel pay the player, by the list that the server has at the path. A free spin grows
// with his level by other steps than one that was bought.
List<int64_t> GetWheelCoins(const char* path, bool isFreebie);
// Of a spin that was bought.
inline constexpr const char *DAILY_WHEEL = "/values/dailySpin/purchasedWheelBaseCreditList",
                            *MEGA_WHEEL = "/values/dailyMegaWheel/wheelBaseCreditList";

}
