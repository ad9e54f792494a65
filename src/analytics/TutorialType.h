#pragma once

#include "engine/describe/Describe.h"

namespace Korvane {

// What a new player is being shown, as the reports name it.
enum class TutorialType { WELCOME, PLAY, LEVEL_UP, MYSTERY_GIFT, CHALLENGE, TOURNAMENT, CLUB, EARLY_ACCESS };
ENUM_NAMES(TutorialType, WELCOME, PLAY, LEVEL_UP, MYSTERY_GIFT, CHALLENGE, TOURNAMENT, CLUB, EARLY_ACCESS)

}
