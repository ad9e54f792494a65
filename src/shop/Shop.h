#pragma once

#include "app/popup/MetaPopupUtils.h"
#include "graph/Blackboard.h"
#include "wire/messages/Shop.h"

// How any view sells a product:
//
//     if (co_await ShopUtils::Buy({.product = product, .caller = sceneObject})) Close();
//
// Once begun, a purchase goes to its end in popups of its own, whatever becomes of the caller.
namespace Korvane::ShopUtils {

// Without one of these, the product's price tells: bucks or the store, gems, or nothing.
enum class Payment { Price, Money, Gems, Free, Video, FreeCoinBooster, FreeGemBooster, FreePotBooster, FreeVipDeal };

struct Order {
    Ref<Blackboard> product;
    // Its "_biContextID", "iamId", "triggerType" and "_levelMultiplierType" go with the order.
    Ref<SceneObject> caller;
    // What makes it better or belongs to it, as the server wants to know it: {.vipDealInfoId = 3}.
    ClientModels::PurchaseCreateProgressRequest terms;
    Payment payment = Payment::Price;
    // Its item, its rewards and their boosters. Who shows them himself finds them in "/purchaseResponse", and calls
    // Settle afterwards.
    bool showsResult = true;
    bool offersBooster = false;  // for its coins, gems or pot, if there is one of its price
    int freeEventId = 0;         // that gives a booster for nothing
    int potSaleEventId = 0;
};

// Whether it was granted; ends when all its popups are closed. The player has been told why it wasn't.
Task<bool> Buy(Order order);
// Tells the player of a new tier, and takes his balances from the server.
Routine Settle(Ref<SceneObject> caller);

// What the last purchase's first item gave, or null.
Blackboard* GetItemUseResult();

}
