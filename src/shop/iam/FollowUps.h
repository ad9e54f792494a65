#pragma once

#include "core/Namespaces.h"
#include "engine/base/List.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"
#include "wire/messages/Forward.h"

// Where the buttons of messages and notices lead. The owner is the caller of what opens, and lends it its context id.
namespace Korvane::IAMUtils {

// Ends once the popup is open. Of one that this app doesn't have, the player is told so.
Routine OpenPopupCoroutine(Ref<SceneObject> owner, ClientModels::ActionOpenPopupType type);
void ChangeScene(ClientModels::ActionChangeSceneType type, const std::string& fromType);

// The first whose event is on; UNKNOWN when none is.
ClientModels::EventInfoType GetPreemptivePromotionType(const List<ClientModels::EventInfoType>& types);
// To where that promotion is: the daily wheel, the pot of gold, or else the shop.
Routine OpenPromotionShopCoroutine(Ref<SceneObject> owner, ClientModels::EventInfoType targetEventInfoType,
                                   std::string fromType);

}
