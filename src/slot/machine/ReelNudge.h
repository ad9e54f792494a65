#pragma once

#include <optional>

#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

// Moves a whole reel that rests: so many rows down, or up below 0. The deck follows it. On a way down that renews all
// that shows, it may come to rest at another place of its strip.
Routine NudgeReel(Ref<ReelWindow> window, int column, int rows, float seconds, std::optional<int> stop = {});

}
