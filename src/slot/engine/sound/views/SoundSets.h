#pragma once

#include <optional>
#include <vector>

#include "blackboard/BlackboardUtils.h"

namespace RedoDoror {

// Which bonus the player is in.
inline std::optional<int> CurrentBonus() {
    const auto bonus = BlackboardUtils::FindVariable<Ref<Blackboard>>("./bonus");
    if (!bonus || !*bonus) return std::nullopt;
    return (*bonus)->GetValue<int>("bonusId");
}

// Which sounds of a view count now: the first ones for the base game, then one set for each of the bonuses. A bonus
// without its own has those of the base game.
inline size_t CurrentSoundSet(const std::vector<int>& bonusIds) {
    const auto bonus = CurrentBonus();
    const auto found = bonus ? std::find(bonusIds.begin(), bonusIds.end(), *bonus) : bonusIds.end();
    return found == bonusIds.end() ? 0 : found - bonusIds.begin() + 1;
}

}
