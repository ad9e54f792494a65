/*
 * Gives graphs the lookups of shops, product groups, products and items, each written to an Out
 * parameter. They chain: a shop type leads to groups, a group to its products, and a product to an
 * item by type or by index. Other tasks pick a product by its price or by a running sale, check
 * the region, or keep in the preferences from where the shop was opened.
 */
#include "analytics/AEUtils.h"
#include "app/errors/PurchaseRegion.h"
#include "engine/files/Preferences.h"
#include "state/PassiveEventManager.h"
#include "state/shop/Shops.h"
#include "tasks/MetaTask.h"
#include "wire/enums/Event.h"
#include "wire/enums/Inbox.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Common.h"

// Finding shops, their products, and the items of a product.
namespace Korvane::MetaTasks::TaskActions {

ACTION(GetShopBB, "{0} = Get {1} Shop", Out<Board> saveAs, ShopType shopType) { saveAs = GetShopBB(shopType); };

ACTION(GetShopProductGroups, "{0} = Get {1} Product Groups", Out<BlackboardList> saveAsProducGroupList,
       ShopType shopType) {
    saveAsProducGroupList = GetShopProductGroups(shopType);
};

ACTION(GetProductListFromGroup, "{0} = Get {1} Product List", Out<BlackboardList> saveAsProudctList,
       Board fromProductGroup) {
    saveAsProudctList = GetProductList(fromProductGroup);
};

ACTION(GetPurchaseItemBBFromProduct, "{0} = Get {1}({2}) Purchase Item BB", Out<Board> itemBB, At<Board> valueA,
       ItemType itemType) {
    itemBB = GetItemFromProduct(*valueA, itemType);
};

ACTION(GetPurchaseItemBBFromProductAt, "{0} = Get {1}({2}) Purchase Item BB", Out<Board> itemBB, At<Board> valueA,
       int index) {
    itemBB = GetItemFromProduct(*valueA, index);
};

// Without a price the output becomes null, so a product from an earlier run doesn't stay there.
ACTION(GetPOGBoosterProductBB, "{0} = Get POG Booster BB({1})", Out<Board> saveAsProductBB, At<double> priceValue) {
    saveAsProductBB =
        priceValue ? GetPriceMatchProduct(*priceValue, ShopType::POG_BOOSTER, ItemType::POG_BOOSTER) : nullptr;
};

ACTION(GetPotOfGoldProductBB, "{0} = Get POG BB with Passive Sale", Out<Board> productBB, Out<int> eventID) {
    // One lookup serves both outputs, so the event's id and the product, which is chosen by the
    // event's index, belong to the same sale.
    const EventRef sale = PassiveEventManager::GetActiveEventInfo(EventInfoType::PIGGY_BANK_SALE);
    eventID = IdOf(sale);
    productBB = GetPotOfGoldProduct(PassiveEventManager::GetEventInfoIndex(sale));
};

ACTION(GetRewardTicketedBonusBooster, "", Board product, InAppMessageType iamType, ShopType shopType, ItemType itemType,
       Out<Board> saveAsBoostProduct, Out<bool> saveAsIsNotCheckVIPLounge) {
    // For every other popup type both outputs keep what they held. The flag is only ever set to
    // true here, so the graph has to clear it itself before it uses the task again.
    if (iamType != InAppMessageType::SUPER_BONUS_PURCHASE_POPUP &&
        iamType != InAppMessageType::INSTANT_BONUS_PURCHASE_POPUP)
        return;
    // The booster is found by the product's own price, within the shop and item type that the
    // graph names.
    saveAsBoostProduct = GetPriceMatchProduct(product->GetValue<double>("price"), shopType, itemType);
    saveAsIsNotCheckVIPLounge = true;
};

// Turns the function's answer around: when it returns true, the task fails.
ACTION(CheckPurchaseProhibitedRegion, "") { return !CheckPurchaseProhibitedRegion(); };

}

namespace Korvane::MetaTasks {

ACTION(StoreShopOpenedFromType, "", Text fromType) {
    // An empty origin is stored as "default", so after this task the key holds a text.
    // ClearShopOpenedFromType removes the key altogether, which is a different state.
    Preferences::Current().SetText(AEUtils::SHOP_OPENED_FROM_TYPE, fromType.empty() ? "default" : fromType);
};

ACTION(ClearShopOpenedFromType, "") { Preferences::Current().Remove(AEUtils::SHOP_OPENED_FROM_TYPE); };

}
