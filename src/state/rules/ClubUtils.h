#pragma once

#include "state/rules/LevelUtils.h"

// What a club means to its members.
namespace Korvane::ClubUtils {

// Whether the player is in a club.
bool IsClubber();
inline int64_t GetClubRewardMultiplierNumerator() { return LevelUtils::GetLevelMultiplierNumerator("clubReward"); }
// The tiers that look alike: 0 for none, then one for the first tier and one for each three behind it.
constexpr int GetClubTierGroup(int clubTier) { return clubTier < 1 || clubTier > 13 ? 0 : (clubTier + 1) / 3 + 1; }

}
