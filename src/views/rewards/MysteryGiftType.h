#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

namespace Korvane {

// The "giftType" of "Popup Mystery Gift Scene", beside its "_mysteryGiftList" and, for a level, "_mysteryGiftInfo".
enum class MysteryGiftType { NONE, LEVEL_UP, LEADER_PUSH };
ENUM_NAMES(MysteryGiftType, NONE, LEVEL_UP, LEADER_PUSH)

}
