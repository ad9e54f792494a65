/*
 * Loads the shop in the layout that suits the device, describes on its blackboard what it should
 * show, and can open it and wait for the caller's event. The blackboard is filled between loading
 * and opening, so the values are there when the shop becomes active.
 */
#include "app/popup/ShopScene.h"

#include "app/objects/MetaStringDefine.h"
#include "app/popup/MetaPopupUtils.h"
#include "events/Trigger.h"

namespace Korvane::MetaPopupUtils {

Task<Ref<SceneObject>> MakeShopSceneCoroutine(ShopScene shop) {
    const auto scene = co_await MakeOrientedSceneCoroutine(MetaStringDefine::LOBBY_BUNDLE_NAME(), "Shop Scene",
                                                           "Shop Vertical Scene", "SHOP");
    if (!scene) co_return scene;
    Blackboard* const board = Blackboard::Of(*scene);
    if (!shop.contextId.empty()) BlackboardUtils::SetOrCreateValue(board, "_biContextID", shop.contextId);
    BlackboardUtils::SetOrCreateValue(board, "coinShopType", shop.coinShopType);
    BlackboardUtils::SetOrCreateValue(board, "gemShopType", shop.gemShopType);
    // Coins are tab 0 and gems tab 1.
    BlackboardUtils::SetOrCreateValue(board, "initTabIndex", shop.isCoinShop ? 0 : 1);
    if (shop.caller) BlackboardUtils::SetOrCreateValue(board, "caller", shop.caller);
    co_return scene;
}

Routine OpenYieldingShopSceneCoroutine(ShopScene shop, Callback<void(SceneObject&)> callback, bool useLoading,
                                       std::string callbackEvent) {
    const Ref loading = useLoading ? OpenLoadingPopup() : nullptr;
    const auto scene = co_await MakeShopSceneCoroutine(shop);
    if (scene) callback(*scene);
    OpenPopup(scene);
    // The cover goes after the shop has opened, so there is no gap between them. It also goes when
    // the load failed, and is null without useLoading.
    ClosePopup(loading);
    // Without a caller or an event name there is nothing to wait for.
    if (!scene || !shop.caller || callbackEvent.empty()) co_return;
    EventTrigger closed(shop.caller, callbackEvent);
    co_await WaitUntilTrigger(&closed);
}

}
