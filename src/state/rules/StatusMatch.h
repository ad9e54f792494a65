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

// What a player really gets. There the best of 20 tiers is the highest, here it is worth the middle one.
inline int GetGivenTier(int tier) {
    constexpr int BEST = 20;
    return tier < 1 ? tier : std::max((tier * (TierUtils::GetMaxTier() / 2) + BEST / 2) / BEST, 1);
}

// Whether only a picture can show a status: in the app without player IDs, and in those that aren't listed. Both by
// their place in the form's lists.
inline constexpr int APP_WITHOUT_ID = 2;
inline bool NeedsPicture(int program, int app) {
    return program > VIP_PROGRAM_COUNT || (program > 0 && VIP_PROGRAMS[program - 1].firstApp + app == APP_WITHOUT_ID);
}

}
