#pragma once

#include "engine/base/Json.h"
#include "wire/messages/Forward.h"

// What the actions behind links and messages have in common.
namespace Korvane::MetaActionUtils {

// The advertisement that has brought the player here is kept until the server has been asked for the slot that it
// promised.
void KeepAdvertisement(const Engine::Json& attribution);
ClientModels::UaFeaturedSlotRequestV1 GetAdvertisement();
void RemoveAdjustFTUEKeys();

}
