#pragma once

// What is known of clubs wherever the player is.
namespace Korvane::ClubUtils {

// The tiers that look alike: 0 for none, then one for the first tier and one for each three behind it.
constexpr int GetClubTierGroup(int clubTier) { return clubTier < 1 || clubTier > 13 ? 0 : (clubTier + 1) / 3 + 1; }

}
