#pragma once

#include "ui/context/ContextElement.h"

namespace Korvane::MetaGameUtils {

// Counts down to the end of a meta-game. From a hundred days up it hides the area instead, and returns false.
bool UpdateMetaGameRemainingTimer(ContextElement* areaElement, ContextElement* timerElement, int64_t targetTime);

}
