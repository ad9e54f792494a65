#pragma once

#include <optional>
#include <vector>

#include "blackboard/BlackboardUtils.h"

// Sounds of a slot machine that come in sets: the base game's, then one for each of the bonuses.
namespace RedoDoror {

// Which bonus the player is in.
inline std::optional<int> CurrentBonus() {
    const auto bonus = BlackboardUtils::FindVariable<Ref<Blackboard>>("./bonus");
    if (!bonus || !*bonus) return std::nullopt;
    return (*bonus)->GetValue<int>("bonusId");
}

// A bonus without a set has that of the base game.
inline size_t FindSoundSet(const std::vector<int>& bonusIds, int bonusId) {
    const auto found = std::find(bonusIds.begin(), bonusIds.end(), bonusId);
    return found == bonusIds.end() ? 0 : found - bonusIds.begin() + 1;
}

// The set that counts now.
inline size_t CurrentSoundSet(const std::vector<int>& bonusIds) {
    const auto bonus = CurrentBonus();
    return bonus ? FindSoundSet(bonusIds, *bonus) : 0;
}

}
