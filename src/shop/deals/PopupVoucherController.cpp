/*
 * Shows the coins and the price of one voucher, sells it and tells the caller the outcome when the
 * popup closes. ShowCoins looks up the multiplier event and stores it, and OnBuyItem puts the id
 * of that stored event into the order, so the purchase names the event the displayed coins were
 * worked out with. A successful purchase sets isBought before Close, and OnClose reads it.
 */
#include "shop/Shop.h"
#include "shop/ShopWords.h"
#include "state/rules/LevelUtils.h"
#include "wire/enums/Event.h"

namespace Korvane::Shopping {

// Sells the coins of a voucher, its "_rewardInfo". Its caller hears "OnSuccessPurchase" or "OnCancelPurchase".
class PopupVoucherController : public PopupView {
    OBJECT(PopupVoucherController)

protected:
    void SetUp() override {
        product = Read<Data>("_rewardInfo/product");
        ShowCoins();
        ShowPrice();
        FollowChanges(&PopupVoucherController::ShowCoins);
        OnClick("Button Redeem", &PopupVoucherController::OnBuyItem);
    }
    void OnClose() override {
        // However the popup is closed, it counts as cancelled unless a purchase has succeeded. A
        // failed purchase leaves it open, so the player can try again and nothing is reported yet.
        EventSender::SendEvent(GetCaller(), {isBought ? "OnSuccessPurchase" : "OnCancelPurchase"});
    }

private:
    void ShowCoins() {
        event = FindEvent({EventInfoType::VOUCHER_SHOP_EVENT_MULTIPLY});
        Blackboard* const item = GetItemFromProduct(product, 0);
        int64_t coins = TierUtils::GetCurrentTierMultiplierValue(ReadValue<int64_t>(item, "baseCredit"));
        coins = NumberUtils::GetAdditionalMultiplierNumeratorValue(
            LevelUtils::GetLevelMultiplierNumeratorValue(coins, "coin"),
            ReadValue<int64_t>(item, "additionalCreditMultiplierNumerator"));
        const int64_t numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
        SetGlobalText("Text Coins", "POPUP_VOUCHER_TEXT_AFTER", GetMultiplierNumeratorValue(coins, numerator),
                      ReadValue<int64_t>(item, "rp"));
        SetActive("Multiplier", bool(event));
        // This amount already holds the tier, level and additional multipliers. Only the event's
        // is missing, which makes it the "before" to the amount above.
        SetGlobalText("Multiplier/Text", "POPUP_VOUCHER_TEXT_BEFORE", coins);
        SetGlobalText("Multiplier/Badge/Text", "POPUP_VOUCHER_MULTIPLIER", GetMultiplierFromNumerator(numerator));
    }

    void ShowPrice() const {
        const double price = ReadValue<double>(product, "price"),
                     original = ReadValue<double>(product, "originalPrice");
        const bool isSale = original > price;
        SetActive("Button Redeem/Sale Tag", isSale);
        // The share saved, not the price: 7.5 instead of 10 gives 1 - 0.75 = 0.25. An original
        // price of 0 isn't above the price, so the division isn't reached then.
        if (isSale) SetGlobalText("Button Redeem/Sale Tag/Text", "POPUP_VOUCHER_TEXT_SALE_PRICE", 1 - price / original);
        SetGlobalText("Button Redeem/Text", isSale ? "POPUP_VOUCHER_REEDEM_SALE" : "POPUP_VOUCHER_REEDEM", price,
                      original);
    }

    Routine OnBuyItem() {
        const ShopUtils::Order order{product, sceneObject, {.voucherShopMultiplyEventId = IdOf(event)}};
        isBought = co_await ShopUtils::Buy(order);
        if (isBought) Close();
    }

    Data product;
    EventRef event;
    bool isBought = false;
};
DESCRIBE(PopupVoucherController, PopupView)

}
