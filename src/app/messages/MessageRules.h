#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// When one of the server's messages may show. How often and when it has shown is kept on the device, for all who play
// on it.
namespace IAMRules {

// For a trigger; by its id; as the deal that is on offer, which has no time to rest. A message that is gone isn't.
bool IsValidIAM(Blackboard* iamInfo);
bool IsValidIAMbyID(Blackboard* iamInfo, bool usingCoolTime, bool usingExposureCount);
bool IsValidIAMasDeal(Blackboard* iamInfo);

// Whether its images are on the device. Fetches the first one that isn't.
bool IsVaildImages(Blackboard* iamInfo);
// A message for a new tier is for the tiers that it names.
bool CheckTriggerData(Blackboard* iamInfo, ClientModels::InAppMessageTriggerType triggerType);
// Compares the player's "userProperty" with a "value" by an "operation". False where that can't be done.
bool CheckRestriction(Blackboard* restriction);

// It has shown.
void SetCoolTime(Blackboard* iamInfo);
void SetExposureCount(Blackboard* iamInfo);

}

namespace IAMTriggerCheck {
bool TierCheck(Blackboard* iamInfo);
}

namespace IAMUtils {

inline constexpr const char* IAM_DEAL_KEY = "IAMDeal_ID";
inline constexpr const char* IAM_PURCHASE_COUNT_KEY = "IAM_PURCHASE_COUNT_{0}";

// What its timer counts down to: 0 without a timer, -1 when it is not to be shown.
int64_t GetEndTimestamp(Blackboard* iamInfo);

// The message has shown: it becomes the deal on offer, or ends the one that it is or follows.
void MakeDeal(Blackboard* iamInfo);
// The deal on offer, while its time runs. One that is gone or used up is forgotten.
Blackboard* FindDeal();

bool IsAdsTypeIamTrigger(ClientModels::InAppMessageTriggerType triggerType);
// The eight whose message may be followed by another.
bool IsFollowedInHouseAds(ClientModels::InAppMessageTriggerType triggerType);

}

}
