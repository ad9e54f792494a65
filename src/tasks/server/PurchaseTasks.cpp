// A purchase for real money, and what is recovered of one that has broken off.

#include "analytics/BiEventUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "device/PurchaseManager.h"
#include "shop/purchase/Payments.h"
#include "state/shop/Purchases.h"
#include "tasks/server/Serve.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Session.h"
#include "wire/messages/Shop.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

// Writes to the log only while the system log is switched on. The arguments are worked out by the
// caller in either case, so they shouldn't have side effects.
template <class... A>
void LogPurchase(fmt::format_string<A...> text, A&&... arguments) {
    if (ApplicationSettings::LogSystem()) Log::Info(text, std::forward<A>(arguments)...);
}

ACTION(PurchaseCreateProgress, "BI Item Click\nCreate Purchase Progress {0}\nBI Iap Create Progress",
       Text productBBValue, At<int> targetPurchaseIDValue, Out<Text> contextID, int piggyBankEventID,
       int piggyBankSaleEventID, int potOfGoldBoosterEventID, int creditWheelEventID, int creditAllWheelEventID,
       int vipDealInfoID, int userGroupID, int metaGameEventID, int coinShopMultiplierEventID, int dailyWheelEventID,
       int gemShopMultiplierEventID, int gemBabShopMultiplyEventID, int gemBabPromotionShopMultiplyEventID,
       int voucherShopMultiplyEventID, int gemWheelEventID, int gemAllWheelEventID, int tierUpShopMultiplyEventID,
       int missionDealEventID, int spinDealID, int seasonPassEventID, Text vipDealUUID, List<int> ticketIDList,
       RewardType targetRewardType, Out<bool> saveAsShopEventFlag, Out<int64_t> saveAsPurchaseProgressID,
       Out<bool> isSuccess, Out<bool> hasSufficientBucks)
    ->Task<bool> {
    // The task fails only without a usable product. If the registration doesn't succeed, it still
    // ends in success, and `isSuccess` is what the graph must look at.
    isSuccess = false;
    saveAsPurchaseProgressID = 0;
    // `productBBValue` is the name of a variable on the agent's board, which holds the product's
    // own board. A board without "id" counts as no product.
    const auto product = ReadValue<Board>(self.board, productBBValue);
    if (!product || !product->GetVariable("id")) co_return co_await EndWithout(self, "ItemId");
    // Some parameters go by another name in the request, such as `creditWheelEventID` as
    // `cmwBonusEventId` and `gemWheelEventID` as `gemBoosterBonusEventId`. Designated initializers
    // must keep the order in which the message declares its fields. `piggyBankSaleEventID` isn't
    // part of it and goes to Payments separately. The reward type counts only if the agent has the
    // variable "_targetRewardType"; else UNKNOWN is sent.
    const PurchaseCreateProgressRequest request{
        .targetPurchaseId = targetPurchaseIDValue.Or(0),
        .piggyBankEventId = piggyBankEventID,
        .pogBoosterEventId = potOfGoldBoosterEventID,
        .cmwBonusEventId = creditWheelEventID,
        .cmwMultiplyEventId = creditAllWheelEventID,
        .metaGameEventId = metaGameEventID,
        .vipDealUuid = vipDealUUID,
        .vipDealInfoId = vipDealInfoID,
        .userGroupId = userGroupID,
        .coinShopMultiplyEventId = coinShopMultiplierEventID,
        .gemShopMultiplyEventId = gemShopMultiplierEventID,
        .dailyWheelEventId = dailyWheelEventID,
        .gemBabShopMultiplyEventId = gemBabShopMultiplyEventID,
        .gemBoosterBonusEventId = gemWheelEventID,
        .gemBoosterMultiplyEventId = gemAllWheelEventID,
        .gemBabPromotionShopMultiplyEventId = gemBabPromotionShopMultiplyEventID,
        .voucherShopMultiplyEventId = voucherShopMultiplyEventID,
        .tierUpShopMultiplyEventId = tierUpShopMultiplyEventID,
        .spinDealId = spinDealID,
        .ticketIdList = ticketIDList,
        .seasonPassEventId = seasonPassEventID,
        .missionDealEventId = missionDealEventID,
        .targetRewardType = self.board->GetVariable("_targetRewardType") ? targetRewardType : RewardType::UNKNOWN};
    Text context = contextID.Get();
    // `contextID` is both read and written: the graph gets the filled value back and can hand it
    // to PurchaseComplete. This comes before `purchase` is built, which takes `context`.
    contextID = BiEventUtils::FillContextID(context);
    const Payments::Purchase purchase{.product = product,
                                      .contextId = context,
                                      .multiplierType = ReadValue<Text>(self.board, "_levelMultiplierType"),
                                      .isEvent = Payments::IsBetterBy(request, piggyBankSaleEventID)};
    // Written before the registration, so it is set even if that fails.
    saveAsShopEventFlag = purchase.isEvent;
    const auto registered =
        co_await Payments::Register(purchase, Payments::WithMessage(self.board, request), piggyBankSaleEventID);
    // Nothing was registered: `isSuccess` is false and the progress ID 0, while
    // `hasSufficientBucks` keeps its earlier value.
    if (!registered) co_return true;
    saveAsPurchaseProgressID = registered->progressId;
    hasSufficientBucks = registered->hasSufficientBucks;
    isSuccess = true;
    co_return true;
};

// The second half of a purchase. Progress ID, context, event flag and `hasSufficientBucks` are
// meant to be those that PurchaseCreateProgress has left in its outputs; the multiplier type is
// read again from the agent's board, so it has to be unchanged there.
ACTION(PurchaseComplete, "Purchase Complete", Text productBBValue, int64_t purchaseProgressID, Text contextID,
       bool isEvent, bool hasSufficientBucks, Out<bool> isSuccess)
    ->Task<bool> {
    isSuccess = false;
    const auto product = ReadValue<Board>(self.board, productBBValue);
    if (!product || !product->GetVariable("id")) co_return co_await EndWithout(self, "ItemId");
    // Only `isSuccess` carries the outcome, as the task itself ends in success whether or not the
    // purchase could be completed.
    isSuccess = co_await Payments::Complete({.product = product,
                                             .contextId = contextID,
                                             .multiplierType = ReadValue<Text>(self.board, "_levelMultiplierType"),
                                             .isEvent = isEvent,
                                             .hasSufficientBucks = hasSufficientBucks,
                                             .progressId = purchaseProgressID});
    co_return true;
};

// What the graph tells the player next. For a purchase that the server can't grant, he is sent to the support.
void TellRecovered(const MessageList<ItemUseResult>& items) {
    // The other values on the main board aren't touched here, so a graph should look at
    // `needPurchaseCS` as well as `enableRecoverProduct`.
    if (items.empty()) return SetMain("needPurchaseCS", true);
    Text name;
    // The first item that has a name stands for the whole purchase: of "", "Coins" and "Gems" it
    // is "Coins". If none has one, the text for an unknown product is used.
    for (const auto& item : items)
        if (name.empty()) name = GetItemName(item.itemType);
    SetMain("enableRecoverProduct", true);
    SetMain("unknownRecoverProduct", name.empty());
    SetMain("recoverProductMessage", name.empty() ? GetGlobalText("POPUP_PURCHASE_RECOVER_UNKNOWN_TEXT")
                                                  : GetGlobalText("POPUP_PURCHASE_RECOVER_DEFAULT_TEXT", {name}));
}

// Takes what the device says of an unclaimed purchase: a marker, an error or the purchase itself.
// Each way through has to call `end` once it is done, since PurchaseRecover waits for that.
void Recover(const Text& unclaimed, Ending end) {
    LogPurchase("Native Recover");
    if (unclaimed.empty() || unclaimed == "NO_UNCLAIMED_PURCHASE") return LogPurchase("NO_UNCLAIMED_PURCHASE"), end();
    // The device couldn't tell, so nothing is reported or forgotten.
    if (unclaimed.starts_with("Error")) return end();
    if (unclaimed == "NO_MATCHING_UNCLAIMED_PURCHASE") {
        LogPurchase("NoMatchingUnclaimedPurchase");
        SetMain("needPurchaseCS", true);
        return end();
    }
    // Closes the purchase on the device. Receipt and unclaimed entry go only after the fulfillment
    // has been reported, and the task ends last. It must not run before the server has decided, or
    // the proof of a payment that wasn't granted would be gone.
    const auto settle = [=] {
        PurchaseManager::ReportPurchaseFulfillment([=](const Text&) {
            PurchaseManager::ClearLastPurchaseReceipt();
            PurchaseManager::ForgetUnclaimed(unclaimed);
            end();
        });
    };
    const std::optional<PurchaseResult> paid = PurchaseManager::ParsePurchaseResult(unclaimed);
    // Nothing can be sent to the server without a receipt, and the same text would fail in the
    // same way next time, so the purchase is closed.
    if (!paid) return Log::Error("Purcase Recover: the unclaimed purchase can't be read"), settle();

    LogPurchase("Purchase recover. CurrencyCode : ({}), Price : {}", paid->CurrencyCode, paid->LocalPrice);
    const auto onGranted = [=](const PurchaseRecoverResponseV4& answer) {
        LogPurchase("Purchase Recover : Success");
        // The main board is filled before `settle`, so the graph finds the values there when the
        // task ends.
        TellRecovered(answer.itemUseResultList);
        settle();
    };
    const auto onError = [=](const KorvaneHTTPError& error) {
        LogPurchase("Purchase Recover : {}", MetaTasks::NameOf(error.errorCode));
        // Only a refusal is the server's final word. After any other error the purchase isn't
        // closed, and a later run of the task can try it again.
        if (!GlobalErrorHandler::IsRefusal(error)) return end();
        if (error.errorCode == Error::IMPOSSIBLE_PURCHASE_RECOVERY_ERROR) SetMain("needPurchaseCS", true);
        settle();
    };
    // Everything sent comes from the parsed purchase, the progress ID included, so recovery needs
    // no outputs of the task that began the purchase.
    KorvaneClientAPI::Purchase_Recover({.sku = paid->Sku,
                                        .receipt = paid->Receipt,
                                        .signature = paid->Signature,
                                        .currencyCode = paid->CurrencyCode,
                                        .localPrice = paid->LocalPrice,
                                        .purchaseProgressId = paid->PurchaseProgressId},
                                       onGranted, onError);
}

ACTION(PurchaseRecover, "Consume Unclaimed Product & Recover") {
    // Copies of an Ending belong together: the callback's copy is called deep inside Recover, and
    // the task waiting on this one then ends. No way through Recover ends it with false, so the
    // graph learns the outcome from the main board.
    const Ending end;
    PurchaseManager::ConsumeUnclaimedPurchase([end](const Text& unclaimed) { Recover(unclaimed, end); });
    return end.Wait();
};

}

}
