#include "analytics/BiEventUtils.h"
#include "engine/device/NativeSide.h"
#include "net/KorvaneClientAPI.h"
#include "shop/Shop.h"
#include "shop/ShopTask.h"
#include "shop/boosters/BoosterOffers.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/shop/Bucks.h"
#include "state/shop/Purchases.h"
#include "ui/popup/PopupManager.h"
#include "views/Performing.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Shop.h"

namespace Korvane::Shopping {

using ShopUtils::Payment;

// One purchase, from its order to the last popup of its result. It covers the screen until it is paid.
class Checkout : public PopupView {
    OBJECT(Checkout)

    // There is one payment at a time, as the store's bridge holds only one.
    static bool IsPaying() { return paying; }

    void Take(const ShopUtils::Order& taken) {
        paying = this;
        order = taken;
        // The purchase may replace the list that it stands in.
        order.product = BlackboardUtils::GetOrCreateBlackboard(&Board(), "product");
        BlackboardUtils::CopyBlackboard(taken.product, order.product);
        if (Blackboard* const caller = order.caller ? Blackboard::Of(*order.caller) : nullptr)
            for (const char* const key : {"_biContextID", "iamId", "triggerType", "_levelMultiplierType"})
                if (const Variable* const variable = caller->GetVariable(key))
                    BlackboardUtils::CopyVariable(*variable, &Board(), key);
        Write("contextID", GetContextId());
        for (const auto& [key, value] : order.terms) Board().SetValue(key, value);
    }

protected:
    void SetUp() override { Run(); }

private:
    Routine Run() {
        UpdatePurchaseErrorCode("");
        const bool isGranted = co_await Pay();
        paying = nullptr;
        SetActive("Cover", false);
        if (!isGranted) co_await TellWhyNot();
        else if (order.showsResult) co_await ShowResult();
        CloseWith(isGranted);
    }

    Payment GetPayment() const {
        if (order.payment != Payment::Price) return order.payment;
        if (Read<int64_t>("product/gemPrice", 0) > 0) return Payment::Gems;
        return Read<double>("product/price", 0) > 0 ? Payment::Money : Payment::Free;
    }

    Task<bool> Pay() {
        switch (GetPayment()) {
        case Payment::Gems: return PayWithGems();
        case Payment::Free: return Succeeds("RedeemProduct", {{"valueA", "product"}});
        case Payment::Video: return Succeeds("RedeemDailyWheelProduct", {{"valueA", "product"}});
        case Payment::FreeCoinBooster:
        case Payment::FreeGemBooster:
        case Payment::FreePotBooster: return RedeemBooster();
        default: return PayWithMoney();
        }
    }

    Task<bool> Succeeds(std::string task, PopupValues given) {
        co_return co_await Await(this, task, given) && Read<bool>("isSuccess", false);
    }

    Task<bool> PayWithMoney() {
        const PopupValues ordered{{"productBBValue", "product"},
                                  {"targetPurchaseIDValue", "targetPurchaseID"},
                                  {"targetRewardType", Read<RewardType>("_targetRewardType", RewardType::UNKNOWN)}};
        if (!co_await Succeeds("PurchaseCreateProgress", ordered)) co_return false;
        Write("isEvent", Read<bool>("saveAsShopEventFlag"));
        Write("purchaseProgressID", Read<int64_t>("saveAsPurchaseProgressID"));
        if (PaysWithBucks() && !co_await Confirm(TellBucks("PURCHASE_CONFIRM_BUCKS"))) {
            KorvaneClientAPI::Purchase_Failed(
                {.purchaseProgressId = Read<int64_t>("purchaseProgressID"), .errorMessage = "USER_CANCEL"});
            co_return false;
        }
        const PopupValues paid{{"productBBValue", "product"}};
        if (!co_await Succeeds("PurchaseComplete", paid)) co_return false;
        Perform(*this, "BI_client_purchase");
        co_return true;
    }

    // They are spent at once, where a store would ask before it charges.
    bool PaysWithBucks() const {
        return Read<bool>("hasSufficientBucks", false) && GetEnableBucksPurchase(order.product);
    }
    // A text that names the price and what the player has.
    std::string TellBucks(const char* key) const {
        return GetGlobalText(key, {Read<double>("product/price"), static_cast<double>(GetUserTotalBucks()) / 100});
    }

    Task<bool> PayWithGems() {
        const PopupValues given{{"valueA", "product"}};
        const bool isPaid = co_await Succeeds("BuyItemWithGem", given);
        BiEventUtils::GemTransaction(order.product, GetContextId(), isPaid, false);
        co_return isPaid;
    }

    Task<bool> RedeemBooster() {
        const bool isGems = order.payment == Payment::FreeGemBooster, isPot = order.payment == Payment::FreePotBooster;
        const std::string task = isGems  ? "RedeemFreeGemBooster"
                                 : isPot ? "RedeemFreePotOfGoldBooster"
                                         : "RedeemFreeCoinBooster";
        const PopupValues given{{"product", "product"},
                                {"targetPurchaseId", "targetPurchaseID"},
                                {isGems ? "freeGemBoosterEventId" : "freeCoinBoosterEventId", "freeEventID"}};
        if (!co_await Await(this, task, given)) co_return false;
        if (isPot)
            Perform(
                *this, "BI_client_free_pot_of_gold_booster",
                {{"earnCoin", Read<int64_t>("pogbEarnCoin", 0)}, {"multiplier", Read<double>("pogbMultiplier", 0)}});
        else
            Perform(*this, isGems ? "BI_redeem_free_gem_booster" : "BI_redeem_free_coin_booster",
                    {{"credit", std::string("itemUseResultList/0/") + (isGems ? "earnGem" : "earnCredit")},
                     {"multiplier", "itemUseResultList/0/multiplier"}});
        co_return true;
    }

    Routine TellWhyNot() {
        const auto reason = Read<std::string>("/me/purchaseErrorCode", "");
        if (GetPayment() == Payment::Gems && !IsMyGemEnough(Read<int64_t>("product/gemPrice", 0))) {
            if (co_await Confirm(GetGlobalText("PURCHASE_NOT_ENOUGH_GEMS")))
                EventSender::SendGlobalEvent({"OpenGemShop"});
        } else if (!reason.empty() && !reason.ends_with("USER_CANCEL")) {
            co_await ShowMessage(NativeSide::Current()                   ? GetGlobalText("PURCHASE_FAILED")
                                 : GetEnableBucksPurchase(order.product) ? TellBucks("PURCHASE_NOT_ENOUGH_BUCKS")
                                                                         : GetGlobalText("PURCHASE_NO_STORE"));
        }
    }

    Routine ShowResult() {
        ShowItem();
        co_await BackOnTop();

        const auto rewards = Read<BlackboardList>("/purchaseResponse/rewardResultList", {});
        BiEventUtils::SendGifts(rewards, "purchase_bonus_reward");
        if (MetaCommonRewardUtils::IsVisibleRewardList(rewards))
            MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, rewards, true);
        co_await BackOnTop();

        if (order.offersBooster) co_await OfferBooster(sceneObject, order.product);
        co_await ShopUtils::Settle(sceneObject);
        co_await BackOnTop();
    }

    void ShowItem() {
        const Data item = ShopUtils::GetItemUseResult();
        if (!item) return;
        Write("_useItem", item);
        Write("_itemType", ReadValue(item, "itemType", ItemType::UNKNOWN));
        Perform(*this, "OpenBuyItemResultPopupAsync");
        if (const auto popup = Read<Ref<SceneObject>>("saveAsResultPopup", nullptr); popup && !popup->IsActiveInScene())
            MetaPopupUtils::OpenPopup(popup);
    }

    // A popup may hand on to another.
    Routine BackOnTop() {
        while (PopupManager::Instance()->Peek() != Get<RedoDoror::Popup>()) co_await NextFrame();
    }

    inline static Ref<Checkout> paying;
    ShopUtils::Order order;
};
DESCRIBE(Checkout, PopupView)

}

namespace Korvane::ShopUtils {

Task<bool> Buy(Order order) {
    if (!order.product || Shopping::Checkout::IsPaying()) co_return false;
    const Ref popup = MetaPopupUtils::LoadPopup("Checkout Scene");
    if (!popup) co_return false;
    popup->Get<Shopping::Checkout>()->Take(order);
    MetaPopupUtils::OpenPopup(popup);
    const Value isGranted = co_await PopupView::AnswerOf(popup);
    co_return !isGranted.IsNone() && isGranted.To<bool>();
}

Routine Settle(Ref<SceneObject> caller) {
    co_await MetaCommonRewardUtils::CheckTierUpCoroutine(caller);
    BlackboardQueryUtils::ApplyUserSyncInfo(true);
}

Blackboard* GetItemUseResult() {
    using namespace BlackboardQueryUtils;
    return ItemAt(ReadValue<BlackboardList>(Shopping::GetPurchaseResponse(), "itemUseResultList"), 0);
}

}
