#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"
#include "events/EventSender.h"
#include "wire/enums/Lobby.h"
#include "wire/messages/Forward.h"

namespace Korvane::MetaPopupUtils {

struct ShopScene {
    Ref<SceneObject> caller;  // learns what the player does there
    bool isCoinShop = true;   // else it opens with the gems
    ClientModels::ShopType coinShopType = ClientModels::ShopType::COIN;
    ClientModels::ShopType gemShopType = ClientModels::ShopType::GEM;
    std::string contextId;  // for analytics
};

// Not open yet.
Task<Ref<SceneObject>> MakeShopSceneCoroutine(ShopScene shop = {});
// Opens it, and ends when the caller, if there is one, has got the event. The callback hears of the scene before it
// opens.
Routine OpenYieldingShopSceneCoroutine(ShopScene shop, Callback<void(SceneObject&)> callback = {},
                                       bool useLoading = true,
                                       std::string callbackEvent = std::string(EventSender::ON_CALLEE_CALLBACK));

}
