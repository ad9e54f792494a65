/*
 * Carries a purchase from order to result behind a covering popup. Buy loads the popup, hands it
 * the order through Take and opens it, and Run then pays, explains a failure or shows the result,
 * and closes with the answer that Buy awaits. Money, gems and the free redemptions each have their
 * own path, but all end in a bool. What the server gave is read back from the shared purchase
 * response. The payment lock is released once paying ends, so a booster can be bought while the
 * first result is still open.
 */
#include "analytics/GameEvents.h"
#include "analytics/ShopEvents.h"
#include "app/errors/PurchaseRegion.h"
#include "app/messages/IAMRouter.h"
#include "app/popup/Ask.h"
#include "engine/device/NativeSide.h"
#include "net/KorvaneClientAPI.h"
#include "shop/Shop.h"
#include "shop/ShopWords.h"
#include "shop/boosters/BoosterOffers.h"
#include "shop/purchase/ItemResult.h"
#include "shop/purchase/Payments.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/shop/Bucks.h"
#include "state/shop/Purchases.h"
#include "ui/popup/PopupManager.h"
#include "views/effects/Suspense.h"
#include "views/rewards/RewardPopups.h"
#include "wire/messages/Shop.h"

namespace Korvane::Shopping {

using ShopUtils::Payment;

// One purchase, from its order to the last popup of its result. It covers the screen until it is paid.
class Checkout : public PopupView {
    OBJECT(Checkout)

    // There is one payment at a time, as the store's bridge holds only one.
    static bool IsPaying() { return paying; }

    // Has to run before the popup is opened, because SetUp starts Run, which reads the order at
    // once.
    void Take(const ShopUtils::Order& taken) {
        // Locks from here rather than from SetUp, so that a second Buy is turned away even before
        // this popup has opened.
        paying = this;
        order = taken;
        // The purchase may replace the list that it stands in.
        order.product = BlackboardUtils::GetOrCreateBlackboard(&Board(), "product");
        // From here on the order points at the copy, which the "product/..." paths below read as
        // well.
        BlackboardUtils::CopyBlackboard(taken.product, order.product);
        // The caller's context goes along for analytics and for the result popup. Keys that the
        // caller lacks are skipped.
        if (Blackboard* const caller = order.caller ? Blackboard::Of(*order.caller) : nullptr)
            for (const char* const key : {"_biContextID", "iamId", "triggerType", "_levelMultiplierType"})
                if (const Variable* const variable = caller->GetVariable(key))
                    BlackboardUtils::CopyVariable(*variable, &Board(), key);
        // Comes after the copying, so that the id of a calling view wins over one found in its
        // blackboard.
        if (const auto* const view = order.caller ? order.caller->Get<View>() : nullptr)
            Write("_biContextID", view->GetContextId());
    }

protected:
    void SetUp() override { Run(); }

private:
    Routine Run() {
        // Clears the reason of an earlier purchase, which TellWhyNot would otherwise report for
        // this one.
        UpdatePurchaseErrorCode("");
        // Starts before the payment, so that it already holds when the winnings arrive. ShowResult
        // ends it once the wheel's popup is there.
        if (HasWheel()) suspense.emplace();
        const bool isGranted = co_await Pay();
        // Released before the result is shown, since the booster offered there makes a purchase of
        // its own, which Buy would refuse otherwise.
        paying = nullptr;
        // A failed purchase shows no wheel, so there is nothing to wait for.
        if (!isGranted) suspense.reset();
        SetActive("Cover", false);
        if (isGranted && GetPayment() == Payment::Free) BiEventUtils::SendFreeBonuses();
        if (!isGranted) co_await TellWhyNot();
        else if (order.showsResult) co_await ShowResult();
        // This is the answer that Buy returns, given only after the messages or result popups are
        // through.
        CloseWith(isGranted);
    }

    // That tells what it brings once it has turned.
    bool HasWheel() const {
        const Data item = ItemAt(Read<BlackboardList>("product/itemList", {}), 0);
        return ReadValue(item, "itemType", ItemType::UNKNOWN) == ItemType::CREDIT_WHEEL;
    }

    Payment GetPayment() const {
        // A payment set in the order wins. Otherwise the product decides, gems first: a gem price
        // of 50 beside a price of 4.99 is paid in gems, and with both at 0 the product is free.
        if (order.payment != Payment::Price) return order.payment;
        if (Read<int64_t>("product/gemPrice", 0) > 0) return Payment::Gems;
        return Read<double>("product/price", 0) > 0 ? Payment::Money : Payment::Free;
    }

    Task<bool> Pay() {
        // The types with a case are gems and what is redeemed for nothing. Whatever remains is
        // paid with money.
        switch (GetPayment()) {
        case Payment::Gems: return PayWithGems();
        case Payment::Free: return Redeem(KorvaneClientAPI::RedeemBonus, {.productId = GetProductId()});
        case Payment::Video: return Redeem(KorvaneClientAPI::RedeemFreeDailySpin, {.productId = GetProductId()});
        case Payment::FreeCoinBooster: return RedeemCoinBooster();
        case Payment::FreeGemBooster: return RedeemGemBooster();
        case Payment::FreePotBooster: return RedeemPotBooster();
        case Payment::FreeVipDeal:
            return Redeem(KorvaneClientAPI::VipDealRedeem,
                          {.dealUuid = order.terms.vipDealUuid, .vipDealInfoId = order.terms.vipDealInfoId});
        default: return PayWithMoney();
        }
    }

    Task<bool> PayWithMoney() {
        // Registering comes first and charges nothing yet. The purchase can still be refused here,
        // or cancelled below.
        const auto registered =
            co_await Payments::Register({.product = order.product,
                                         .contextId = GetContextId(),
                                         .multiplierType = Read<std::string>("_levelMultiplierType", ""),
                                         .isEvent = Payments::IsBetterBy(order.terms, order.potSaleEventId)},
                                        Payments::WithMessage(&Board(), order.terms), order.potSaleEventId);
        if (!registered) {
            isRefused = !StateValue<bool>{"/isPurchaseProhibitedRegion"}();  // of which he has been told
            co_return false;
        }
        // Bucks are spent at once, where a store would ask before it charges.
        if (registered->UsesBucks() && !co_await Confirm(TellBucks("PURCHASE_CONFIRM_BUCKS"))) {
            // The registration exists already, so a player who says no has to have it withdrawn.
            Payments::Cancel(*registered);
            co_return false;
        }
        if (!co_await Payments::Complete(*registered)) co_return false;
        // Sent only for a completed payment, so that cancelled and failed ones are not counted as
        // purchases.
        BiEventUtils::SendPurchase(&Board(), registered->isEvent);
        co_return true;
    }

    // A text that names the price and what the player has.
    std::string TellBucks(const char* key) const {
        // The balance is held in hundredths and the price in whole units: 1250 is shown as 12.5.
        return GetGlobalText(key, {Read<double>("product/price"), static_cast<double>(GetUserTotalBucks()) / 100});
    }

    // Who lacks the gems is offered the shop instead.
    Task<bool> PayWithGems() {
        const std::string contextId = GetContextId();
        bool isPaid = false;
        // In a prohibited region the server is not asked. The attempt is still reported below, as
        // unpaid.
        if (!CheckPurchaseProhibitedRegion()) {
            // Holds its own copies of the id and the product reference, so it does not depend on
            // this popup when the answer comes.
            const auto take = [contextId, product = order.product](const auto& answer) {
                Payments::TakeForGems(answer, product, contextId);
            };
            // A lack of gems is listed as an expected refusal, which TellWhyNot answers with the
            // way to the gem shop.
            isPaid =
                bool(co_await Ask(KorvaneClientAPI::BuyItemWithGem,
                                  Payments::WithMessage<ClientModels::PurchaseGemPaymentRequest>(
                                      &Board(), {.productId = GetProductId(),
                                                 .metaGameEventId = order.terms.metaGameEventId,
                                                 .userGroupId = order.terms.userGroupId,
                                                 .contextId = contextId}),
                                  {.refusals = {{Error::NOT_ENOUGH_GEM_ERROR}}, .showsLoading = false, .apply = take}));
        }
        BiEventUtils::GemTransaction(order.product, contextId, isPaid, false);
        co_return isPaid;
    }

    template <class Request, class Response>
    Task<bool> Redeem(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request) {
        // An answer that fails converts to false. One that succeeds is applied to the purchase
        // response by TakeRedeemed.
        co_return bool(co_await Ask(endpoint, request, {.showsLoading = false, .apply = Payments::TakeRedeemed}));
    }

    // A booster that an event gives for a purchase. Returns what it gave, or none.
    template <class Request, class Response>
    Task<Data> RedeemBooster(Endpoint<Request, Response> endpoint, int32_t Request::* eventField) {
        Request request{.productId = GetProductId(), .targetPurchaseId = order.terms.targetPurchaseId};
        // The requests differ in the name of their event field, so the caller passes a pointer to
        // that member and one function serves all three boosters.
        request.*eventField = order.freeEventId;
        // Without a product or a free event there is nothing to redeem, and the server is not
        // asked.
        if (request.productId == 0 || order.freeEventId == 0) co_return nullptr;
        const auto answer = co_await Ask(endpoint, request, {.showsLoading = false, .apply = Payments::TakeBooster});
        // By now TakeBooster has taken the answer, so the first item result is the booster's.
        co_return answer ? ShopUtils::GetItemUseResult() : nullptr;
    }
    Task<bool> RedeemCoinBooster() {
        const Data item = co_await RedeemBooster(KorvaneClientAPI::RedeemFreeCoinBooster,
                                                 &CoinBoosterRequest::freeCoinBoosterEventId);
        if (item)
            BiEventUtils::SendFreeCoinBooster(ReadValue<int64_t>(item, "earnCredit"),
                                              ReadValue<double>(item, "multiplier"));
        co_return bool(item);
    }
    Task<bool> RedeemGemBooster() {
        const Data item =
            co_await RedeemBooster(KorvaneClientAPI::RedeemFreeGemBooster, &GemBoosterRequest::freeGemBoosterEventId);
        if (item)
            BiEventUtils::SendFreeGemBooster(ReadValue<int64_t>(item, "earnGem"),
                                             ReadValue<double>(item, "multiplier"));
        co_return bool(item);
    }
    Task<bool> RedeemPotBooster() {
        const Data item =
            co_await RedeemBooster(KorvaneClientAPI::POGBRedeem, &PotBoosterRequest::freePogBoosterEventId);
        if (!item) co_return false;
        // The reveal finds the booster's product by this id, so it has to be in the response
        // before Buy returns.
        Payments::AddToResponse("productID", GetProductId());
        Payments::AddToResponse("price", Read<double>("product/price", 0));
        BiEventUtils::SendFreePotBooster(ReadValue<int64_t>(item, "earnCredit"), ReadValue<double>(item, "multiplier"));
        co_return true;
    }

    int GetProductId() const { return Read<int>("product/id", 0); }

    Routine TellWhyNot() {
        const auto reason = Read<std::string>("/me/purchaseErrorCode", "");
        // Checked first and against the present balance, so the message about gems does not depend
        // on an error code.
        if (GetPayment() == Payment::Gems && !IsMyGemEnough(Read<int64_t>("product/gemPrice", 0))) {
            // Whoever declines the shop triggers an in-app message instead.
            if (co_await Confirm(GetGlobalText("PURCHASE_NOT_ENOUGH_GEMS")))
                EventSender::SendGlobalEvent({"OpenGemShop"});
            else IAMRouter::Instance()->TriggerIAM(IAMRouter::Trigger::GEM_ALL_IN);
        } else if (isRefused) {
            // Refused at registration, so no payment was tried and there may be no error code to
            // go by.
            co_await ShowMessage(GetGlobalText("PURCHASE_REFUSED"));
        } else if (!reason.empty() && !reason.ends_with("USER_CANCEL")) {
            // A player who cancelled needs no message, and the code is matched by its ending, so a
            // prefix does not matter. On a device the store has failed. Elsewhere it is either too
            // few bucks or no store at all.
            co_await ShowMessage(NativeSide::Current()                   ? GetGlobalText("PURCHASE_FAILED")
                                 : GetEnableBucksPurchase(order.product) ? TellBucks("PURCHASE_NOT_ENOUGH_BUCKS")
                                                                         : GetGlobalText("PURCHASE_NO_STORE"));
        }
    }

    Routine ShowResult() {
        // Taken before any popup opens, so that what happens meanwhile does not change the event
        // that the offer gets.
        const EventRef boosterEvent = GetBoosterEvent();
        ShowItem();
        // Gives the item's popup a frame to appear before the suspense ends.
        co_await NextFrame();
        suspense.reset();  // its popup has one of its own now
        // Each stage waits until this popup is on top again, so that the item, the gifts and the
        // booster follow one another instead of piling up.
        co_await BackOnTop();

        const auto rewards = Read<BlackboardList>("/purchaseResponse/rewardResultList", {});
        BiEventUtils::SendGifts(rewards, "purchase_bonus_reward");
        if (MetaCommonRewardUtils::IsVisibleRewardList(rewards))
            MetaCommonRewardUtils::OpenCommonRewardResultPopup(sceneObject, rewards, true);
        co_await BackOnTop();

        if (order.offersBooster) co_await OfferBooster(sceneObject, order.product, boosterEvent);
        // Comes last, so that a tier-up and the new balances do not show ahead of the rewards that
        // caused them.
        co_await ShopUtils::Settle(sceneObject);
        co_await BackOnTop();
    }

    void ShowItem() {
        const Data item = ShopUtils::GetItemUseResult();
        if (!item) return;
        // OpenItemResult reads these two keys from the blackboard, so they have to be written
        // before it is called.
        Write("_useItem", item);
        Write("_itemType", ReadValue(item, "itemType", ItemType::UNKNOWN));
        // Most popups come back already opened. A pot's is only made, and is opened here.
        if (const Ref popup = OpenItemResult(&Board(), sceneObject).popup; popup && !popup->IsActiveInScene())
            MetaPopupUtils::OpenPopup(popup);
    }

    // A popup may hand on to another.
    Routine BackOnTop() {
        while (PopupManager::Instance()->Peek() != Get<RedoDoror::Popup>()) co_await NextFrame();
    }

    using Error = ClientModels::Error;
    using CoinBoosterRequest = ClientModels::PurchaseRedeemFreeCoinBoosterRequest;
    using GemBoosterRequest = ClientModels::PurchaseRedeemFreeGemBoosterRequest;
    using PotBoosterRequest = ClientModels::PurchaseRedeemFreePogBoosterRequest;

    // Set in Take and cleared in Run after paying, whatever the outcome.
    inline static Ref<Checkout> paying;
    // Optional, so that it can end partway through the result while the popup lives on.
    std::optional<Suspense> suspense;
    ShopUtils::Order order;
    bool isRefused = false;  // before any payment, such as what is sold out
};
DESCRIBE(Checkout, PopupView)

}

namespace Korvane::ShopUtils {

Task<bool> Buy(Order order) {
    // Returns false without a message, so a second tap during a payment does nothing.
    if (!order.product || Shopping::Checkout::IsPaying()) co_return false;
    const Ref popup = MetaPopupUtils::LoadPopup("Checkout Scene");
    // Leaves before Take, so a popup that fails to load does not leave the payment locked.
    if (!popup) co_return false;
    popup->Get<Shopping::Checkout>()->Take(order);
    MetaPopupUtils::OpenPopup(popup);
    // A popup that closes without an answer gives none, which counts as not granted.
    const Value isGranted = co_await PopupView::AnswerOf(popup);
    co_return !isGranted.IsNone() && isGranted.To<bool>();
}

Routine Settle(Ref<SceneObject> caller) {
    // Awaited first, so the tier-up is shown before the held-back user data is applied.
    co_await MetaCommonRewardUtils::CheckTierUpCoroutine(caller);
    BlackboardQueryUtils::ApplyUserSyncInfo(true);
}

Blackboard* GetItemUseResult() {
    using namespace BlackboardQueryUtils;
    // Of several results only the first is used, by the result popups and the boosters alike.
    return ItemAt(ReadValue<BlackboardList>(Shopping::PurchaseResponse(), "itemUseResultList"), 0);
}

}
