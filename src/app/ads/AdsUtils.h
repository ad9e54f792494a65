#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"
#include "wire/messages/Forward.h"

// An advertisement for a reward, of whichever kind the server has turned on: a message of our own, or else a video.
namespace Korvane::AdsUtils {

struct Offer {
    std::string placementVariableName;  // in "/videoAdsPlacementNames"
    ClientModels::InAppMessageTriggerType triggerType;
    // For the reports.
    std::string rewardType;
    int rewardAmount = 0;
    std::string contextId;
};

struct Availability {
    bool isAdsEnabled = false, isInHouseAds = false;
    std::string placementKey;
};
// The trigger of the message that comes first: of one about notifications, if there is any, for who has them off.
ClientModels::InAppMessageTriggerType ChooseTrigger(ClientModels::InAppMessageTriggerType usual);
Availability CheckAds(const std::string& placementVariableName, ClientModels::InAppMessageTriggerType triggerType);

// Whether the player has seen one, and earned the reward.
Task<bool> ShowPreferredAdsCoroutine(Component* agent, Offer offer);
// For what costs nothing but an advertisement, and not even that where the server has turned on neither kind. It is
// only free while one is ready: ask before offering it.
bool IsFree(const Offer& offer);
Task<bool> PayWithAd(Component* agent, Offer offer);
void ReportNoVideo(const Offer& offer);  // for what is given without one

}
