#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

// What an amount comes to for this player: first by his level, then by his tier, then by what else multiplies it.
namespace Korvane::MultiplierUtils {

struct Multipliers {
    std::string_view type;  // the kind of reward, as LevelUtils knows it
    bool level = true;
    bool tier = true;
    bool usePrevLevel = false;  // as it was in the section of levels before
    bool applyVersion = true;   // a reward of version 0 is worth nothing
};

int64_t GetMultiplierValue(int64_t origin, const Multipliers& by, int64_t eventMultiplierNumerator = 0);
// The reward may turn either multiplier off, or bring a numerator of its own for it.
int64_t GetRewardMultiplierValue(int64_t origin, Blackboard* rewardBB, const Multipliers& by);
// The same for a bet, as the reward's game takes it with its extra bet.
int64_t GetTotalRewardMultiplierValue(int64_t baseBet, Blackboard* rewardBB, const Multipliers& by,
                                      int64_t winxNumerator = 0);

}
