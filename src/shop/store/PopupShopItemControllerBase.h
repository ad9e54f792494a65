#pragma once

#include "core/text/StringTable.h"
#include "shop/ShopWords.h"

namespace Korvane::Shopping {

// A cell that sells the first product of its "productList", and tells its "parentShop" of a sale by "OnPurchased".
class PopupShopItemControllerBase : public View {
    OBJECT(PopupShopItemControllerBase)

    static constexpr const char* ON_PURCHASED = "OnPurchased";

    StringTableType tableType = StringTableType::Global;

    // After its blackboard was filled, or the player's tier or the events have changed.
    void Refresh();

protected:
    void SetUp() override;
    virtual void UpdateValues() = 0;
    virtual ClientModels::PurchaseCreateProgressRequest GetTerms() const = 0;
    virtual bool OffersBooster() const { return false; }

    Routine Buy();
    // The icons of what comes on top of the product.
    void UpdateRewards();

    Data product;

private:
    void ShowRewardPackage(Blackboard* look);
    void MakeReward(Blackboard* reward, int number, int64_t quantity);
};

}
