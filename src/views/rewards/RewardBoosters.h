#pragma once

#include "blackboard/BlackboardTree.h"
#include "engine/object/SceneObject.h"

// Who has bought a deal of spins, bonuses or scratchers is offered a booster for it, at the same price.
namespace Korvane::RewardBoosters {

// For the first such reward of a popup whose caller holds the "product" that was bought. True once the booster's popup
// is open, which has that caller too.
Task<bool> CheckRewardBoost(Ref<SceneObject> rewardPopup, BlackboardList rewardList);

List<int> GetRewardTicketIdList(Blackboard* purchaseResponse);
const char* GetTicketedBonusTitleKey(Blackboard* purchasedReward);

}
