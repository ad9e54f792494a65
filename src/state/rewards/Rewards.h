#pragma once

#include "state/Lists.h"
#include "wire/messages/Forward.h"

// Rewards, as answers of the server tell them: what has been given, a "RewardResult", and what is promised, a
// "RewardInfo".
namespace Korvane::BlackboardQueryUtils {

// Gives the player what the results tell, at once. What went to the inbox waits until it is accepted there.
void ApplyRewardResult(const BlackboardList& rewardResultBBList);
void ApplyRewardResult(Blackboard* rewardResultBB);
void ApplyRewardResult(const ClientModels::MessageList<ClientModels::RewardResult>& results);
// Without coins, gems and points, for an answer whose balances the bars tell at the end of the turn.
void ApplyRewardsBesideBalances(const ClientModels::MessageList<ClientModels::RewardResult>& results);

// The coins in it. A promise that needs an advertisement to be watched doesn't count.
int64_t GetRewardCoin(const BlackboardList& rewardResultBBList);
int64_t GetRewardCoin(Blackboard* rewardBB, bool isRewardInfo);
int64_t GetRewardGem(const BlackboardList& rewardResultBBList);

}
