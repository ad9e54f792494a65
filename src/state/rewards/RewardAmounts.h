#pragma once

#include "blackboard/BlackboardTree.h"
#include "state/rewards/ShownReward.h"

namespace Korvane::MetaCommonRewardUtils {

// How much of it there is: coins, spins, days or what else its kind counts. 1, with a warning, for a kind that counts
// nothing. Multipliers are those of the player's tier and level, which a result has had already.
int64_t GetRewardAmount(const ShownReward& shown, bool applyMultiplier = true);
// Nothing for a kind that always counts 1, and for a tier.
void SetRewardAmount(const ShownReward& shown, int64_t amount);

// Adds copies of rewards to a blackboard's list, where those that are alike become one. Returns that list.
BlackboardList CreateSimpleRewardResultOrInfoList(Blackboard* bb, std::string_view key,
                                                  const BlackboardList& rewardList,
                                                  RewardCheckScene rewardCheckScene = RewardCheckScene::DEFAULT);

// The amount where there is little room: "1.5M", "x3".
std::string GetCommonRewardAmountSimpleText(const ShownReward& shown);
// Only for infos of coins and gems.
std::string GetRewardText(Blackboard* rewardInfo);
const char* GetRewardSoundName(ClientModels::RewardType rewardType);

}
