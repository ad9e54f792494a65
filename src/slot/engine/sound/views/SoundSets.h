#pragma once

#include <vector>

#include "blackboard/BlackboardUtils.h"

namespace RedoDoror {

// Which sounds of a view count now: the first ones for the base game, then one set for each of the bonuses. A bonus
// without its own has those of the base game.
inline size_t CurrentSoundSet(const std::vector<int>& bonusIds) {
    const auto bonus = BlackboardUtils::FindVariable<Ref<Blackboard>>("./bonus");
    if (!bonus || !*bonus) return 0;
    const auto found = std::find(bonusIds.begin(), bonusIds.end(), (*bonus)->GetValue<int>("bonusId"));
    return found == bonusIds.end() ? 0 : found - bonusIds.begin() + 1;
}

}
