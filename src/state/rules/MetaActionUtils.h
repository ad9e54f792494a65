#pragma once

#include "engine/base/Json.h"
#include "wire/enums/Notice.h"
#include "wire/messages/Forward.h"

// What the actions behind links and messages have in common.
namespace Korvane::MetaActionUtils {

// Whether it has to be asked for before the lobby, and whether it brings the reward of an invitation.
constexpr bool IsPreloadAction(ClientModels::ActionType type) {
    return type == ClientModels::ActionType::UA_FEATURED_SLOT || type == ClientModels::ActionType::UA_HOG_FTUE;
}
constexpr bool IsRedeemReward(ClientModels::ActionType type) {
    using enum ClientModels::ActionType;
    return type == SNS_INVITE || type == FB_MESSAGE_INVITE || type == SNS_INVITE_WITH_TIER;
}

// The advertisement that has brought the player here is kept until the server has been asked for the slot that it
// promised.
void KeepAdvertisement(const Engine::Json& attribution);
ClientModels::UaFeaturedSlotRequestV1 GetAdvertisement();
void RemoveAdjustFTUEKeys();

}
