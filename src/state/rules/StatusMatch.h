#pragma once

#include <algorithm>
#include <vector>

#include "core/Namespaces.h"
#include "state/rules/TierUtils.h"

// The VIP programs of other apps, whose statuses are matched with tiers here.
namespace Korvane::StatusMatch {

// The apps and the statuses of a program follow each other in their enumerations, from those of the program before.
struct VipProgram {
    int firstApp, apps;
    int firstStatus;
    std::vector<int> tiers;  // for each status
};

// In the order of StatusMatchVipProgram, from 1.
inline const VipProgram VIP_PROGRAMS[] = {
    {1, 3, 1, {8, 15, 19, 20}},
    {4, 4, 5, {6, 10, 14, 17, 20, 20}},
    {8, 1, 11, {6, 6, 6, 12, 12, 12, 15, 15, 15, 18}},
    {9, 1, 21, {6, 10, 13, 15, 17, 19, 20}},
    {10, 1, 28, {6, 10, 13, 15, 17, 19, 20}},
};
inline constexpr int VIP_PROGRAM_COUNT = 5;

// What a player really gets: no status of another app is worth more than the middle tier.
inline int GetGivenTier(int tier) { return std::min(tier, TierUtils::GetMaxTier() / 2); }

}
