#pragma once

#include "state/Lists.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// What the items of a purchase do to the player's state at once, before the next sync tells the sums.
namespace Korvane::BlackboardQueryUtils {

void ApplyPurchaseItems(const ClientModels::MessageList<ClientModels::ItemUseResult>& itemUseResultList,
                        const ClientModels::Nested<ClientModels::UserSyncInfo>& userSyncInfo);
void ApplyPurchaseItem(const ClientModels::ItemUseResult& itemUseResult,
                       const ClientModels::Nested<ClientModels::UserSyncInfo>& userSyncInfo);

// The spins that are left on the daily wheels. What isn't the mega wheel is the bonus wheel.
VariableOf<int> GetMetaSpinCountVariable(ClientModels::MetaJackpotType type);
inline int GetDailySpinCount(ClientModels::MetaJackpotType type) { return GetMetaSpinCountVariable(type).Or(0); }
void SetDailySpinCount(int count, ClientModels::MetaJackpotType type);
// Each new day brings one, before the next lobby tells of it.
void AddNewDaysSpin();

// Nothing below 1 is added.
void AddFinders(int finder);
void AddHogBoosters(ClientModels::HiddenUniverseBoosterType type, int count);
void UpdatePotOfGoldProductList(const ClientModels::MessageList<ClientModels::Product>& newProductList);

std::string GetItemName(ClientModels::ItemType itemType);
inline bool GetEnableBucksPurchase(Blackboard* product) {
    return !ReadValue(product, "isSubscription", true) && ReadValue<bool>(product, "enableBucksPurchase");
}
inline Blackboard* FindShopFromBBList(const BlackboardList& shopListBB, const std::string& shopName) {
    return FindElement(shopListBB, "name", shopName);
}
inline Blackboard* FindItemFromBBList(const BlackboardList& itemListBB, const std::string& itemID) {
    return FindElement(itemListBB, "itemId", itemID);
}

}
