#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/messages/Forward.h"

// The shops, "/shopList". Each has groups of products, and each product a list of items. While a meta-game is on, some
// shops have a variant that sells its items too.
namespace Korvane::BlackboardQueryUtils {

// The shop of exactly that type: one that is open for a time, or else the default one.
Blackboard* GetShopLogic(ClientModels::ShopType targetShopType);
// The shop to show for that type, which may be a variant of it or what it is a variant of.
Blackboard* GetShopBB(ClientModels::ShopType targetShopType);

inline BlackboardList GetShopProductGroups(Blackboard* targetShopBB) {
    return targetShopBB ? ReadValue<BlackboardList>(targetShopBB, "productGroupList") : BlackboardList::Empty();
}
inline BlackboardList GetShopProductGroups(ClientModels::ShopType targetShopType) {
    return GetShopProductGroups(GetShopBB(targetShopType));
}
inline BlackboardList GetProductList(Blackboard* productGroup) {
    return ReadValue<BlackboardList>(productGroup, "productList");
}
inline Blackboard* GetItemFromProduct(Blackboard* product, ClientModels::ItemType targetItemType) {
    return FindElement(ReadValue<BlackboardList>(product, "itemList"), "itemType", targetItemType);
}
inline Blackboard* GetItemFromProduct(Blackboard* product, int index) {
    return ItemAt(ReadValue<BlackboardList>(product, "itemList"), index);
}

// The first product with such an item whose price is the same but for its cents. Tells the shop even without one.
Blackboard* GetPriceMatchProduct(double targetPrice, ClientModels::ShopType shopType, ClientModels::ItemType itemType,
                                 Blackboard** outShopBB = nullptr);
// In any shop for the type UNKNOWN.
Blackboard* GetProductFromID(int targetProductID, ClientModels::ShopType type);

// The coins that a product gives this player: what it has by itself, and with what comes on top.
struct PredictCoin {
    int64_t baseCoin = 0;
    int64_t totalItemCoins = 0;
    int64_t totalEventCoins = 0;
};
PredictCoin GetCoinProductPredictCoin(Blackboard* productBB);

double GetFirstProductEventMultiplier(Blackboard* targetShopBB);
int GetFirstProductSalePercent(Blackboard* targetShopBB);
int GetProductSalePercent(Blackboard* productBB);
bool IsShopEventPercentText(ClientModels::ShopType targetShopType);

inline Blackboard* GetPotOfGoldProduct(int index) {
    return ItemAt(StateValue<BlackboardList>{"/piggyBankProductList"}(), index);
}
inline int GetPotOfGoldSalePercent(int index) { return GetProductSalePercent(GetPotOfGoldProduct(index)); }
void UpdatePiggyBankProduct(const ClientModels::Product& newProduct);

// By which the reports know one visit to the shop.
inline constexpr StateValue<std::string> GetShopBiContextId{"/shopBiContextId"};
inline void SetShopBiContextId(const std::string& contextId) { GetShopBiContextId.Set(contextId); }

int64_t GetNextShopVipBonusTimestamp();
bool IsReadyShopVipBonus();  // always without an account
bool MayCollectShopVipBonus();

inline constexpr StateValue<bool> IsVipDealEnabled{"/values/misc/ENABLE_VIP_DEAL"};
Blackboard* GetActiveVipDealInfo();
bool IsVipDealTierLock();

}
