#pragma once

#include "meta/common/LevelUtils.h"

// What a club means to its members.
namespace Korvane::ClubUtils {

// Whether the player is in a club.
bool IsClubber();
inline int64_t GetClubRewardMultiplierNumerator() { return LevelUtils::GetLevelMultiplierNumerator("clubReward"); }

}
