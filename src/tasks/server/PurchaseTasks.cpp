// A purchase for real money: the server registers it, the store takes the payment, the server grants it for the
// receipt, and the store learns of that. Until the server has judged a receipt, the device keeps it and the store
// counts the purchase as unclaimed, so whatever breaks off is recovered at a later start.

#include "analytics/BiEventUtils.h"
#include "app/errors/PurchaseRegion.h"
#include "app/messages/Campaigns.h"
#include "app/popup/MetaPopupUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "device/PurchaseManager.h"
#include "events/EventSender.h"
#include "shop/purchase/PopupWaitPendingPurchaseController.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/VipLounge.h"
#include "state/shop/Bucks.h"
#include "state/shop/Purchases.h"
#include "tasks/server/Products.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Session.h"
#include "wire/messages/Shop.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

template <class... A>
void LogPurchase(fmt::format_string<A...> text, A&&... arguments) {
    if (ApplicationSettings::LogSystem()) Log::Info(text, std::forward<A>(arguments)...);
}

// For the report of the purchase.
void KeepPotEvents(int multiplierEventId, int saleEventId) {
    SetMain("BI_POG_MULTIPLIER_EVENT_ID", multiplierEventId);
    SetMain("BI_POG_SALE_EVENT_ID", saleEventId);
}

// Otherwise the server was never reached, hasn't looked at the request, or its answer couldn't be read.
bool IsServersWord(const KorvaneHTTPError& error) {
    return error.responseCode == 200 && error.error.empty() && !GlobalErrorHandler::IsOfSession(error.errorCode);
}

void ReportProgress(Blackboard* product, const Text& contextId, bool shopEventFlag, const Text& levelMultiplierType,
                    const KorvaneHTTPError* error) {
    Columns dict{{"context_id", contextId}}, ofProduct;
    BiEventUtils::AppendCommonProductEventData(ofProduct, product);
    if (product)
        BiEventUtils::Append(dict, {{"price", ofProduct["price"]},
                                    {"product_id", ofProduct["product_id"]},
                                    {"type", ofProduct["type"].To<Text>()}});
    BiEventUtils::Append(dict, {{"shop_event_flag", shopEventFlag},
                                {"status", error ? "fail" : "success"},
                                {"error_code", error ? MetaTasks::NameOf(error->errorCode) : ""}});
    BiEventUtils::SendWithLevelMultiplier(
        "client_iap_create_progress", dict,
        levelMultiplierType.empty() ? BiEventUtils::GetLevelMultiplierFromItemType(product) : levelMultiplierType);
}

ACTION(PurchaseCreateProgress, "BI Item Click\nCreate Purchase Progress {0}\nBI Iap Create Progress",
       Text productBBValue, At<int> targetPurchaseIDValue, Out<Text> contextID, int piggyBankEventID,
       int piggyBankSaleEventID, int potOfGoldBoosterEventID, int creditWheelEventID, int creditAllWheelEventID,
       int vipDealInfoID, int userGroupID, int metaGameEventID, int coinShopMultiplierEventID, int dailyWheelEventID,
       int gemShopMultiplierEventID, int gemBabShopMultiplyEventID, int gemBabPromotionShopMultiplyEventID,
       int voucherShopMultiplyEventID, int gemWheelEventID, int gemAllWheelEventID, int tierUpShopMultiplyEventID,
       int missionDealEventID, int spinDealID, int seasonPassEventID, Text vipDealUUID, List<int> ticketIDList,
       RewardType targetRewardType, Out<bool> saveAsShopEventFlag, Out<int64_t> saveAsPurchaseProgressID,
       Out<bool> isSuccess, Out<bool> hasSufficientBucks) {
    const bool isEvent =
        std::max({coinShopMultiplierEventID, gemShopMultiplierEventID, creditWheelEventID, dailyWheelEventID,
                  piggyBankEventID, piggyBankSaleEventID, potOfGoldBoosterEventID, creditAllWheelEventID,
                  gemBabShopMultiplyEventID, gemBabPromotionShopMultiplyEventID, voucherShopMultiplyEventID}) > 0;
    const auto product = ReadValue<Board>(self.board, productBBValue);
    const auto multiplierType = ReadValue<Text>(self.board, "_levelMultiplierType");
    Text context = contextID.Get();
    contextID = BiEventUtils::FillContextID(context);
    saveAsShopEventFlag = isEvent;
    saveAsPurchaseProgressID = 0;
    isSuccess = false;
    BiEventUtils::ItemClick(product, context, isEvent, multiplierType);
    if (CheckPurchaseProhibitedRegion()) return EndNow(true);
    if (!product || !product->GetVariable("id")) return EndWithout(self, "ItemId");

    KeepPotEvents(piggyBankEventID, piggyBankSaleEventID);
    const PurchaseCreateProgressRequest request{
        .productId = ReadValue<int>(product, "id"),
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
        .shopEventFlag = isEvent,
        .voucherShopMultiplyEventId = voucherShopMultiplyEventID,
        .tierUpShopMultiplyEventId = tierUpShopMultiplyEventID,
        .spinDealId = spinDealID,
        .ticketIdList = ticketIDList,
        .seasonPassEventId = seasonPassEventID,
        .missionDealEventId = missionDealEventID,
        .targetRewardType = self.board->GetVariable("_targetRewardType") ? targetRewardType : RewardType::UNKNOWN};
    const auto keep = [=](const PurchaseCreateProgressResponse& answer) {
        saveAsPurchaseProgressID = answer.purchaseProgressId;
        hasSufficientBucks = answer.hasSufficientBucks;
        isSuccess = true;
        ReportProgress(product, context, isEvent, multiplierType, nullptr);
    };
    const auto giveUp = [=](const KorvaneHTTPError& error) {
        KeepPotEvents(0, 0);
        ReportProgress(product, context, isEvent, multiplierType, &error);
    };
    return Serve(self, KorvaneClientAPI::Purchase_CreateProgress, WithMessage(self.board, request), {keep},
                 {.tells = false, .success = true, .first = giveUp});
};

// From the payment on. It goes to its end whether its task is still there or not.
struct OpenPurchase : std::enable_shared_from_this<OpenPurchase> {
    OpenPurchase(Board product, Out<bool> isSuccess) : product(product), isSuccess(isSuccess) {}

    void PayInStore() {
        PurchaseManager::Purchase(
            productId, sku, ReadValue<bool>(product, "isSubscription"), progressId,
            [self = shared_from_this()](const PurchaseResult& result) { self->OnPaid(result); },
            [self = shared_from_this()](const Text& code) { self->OnNotPaid(code); },
            [self = shared_from_this()](const Text&) { self->OnPending(); });
    }

    void Complete(const PurchaseResult& result) {
        LogPurchase("Purchase RequestPurchaseComplete");
        KorvaneClientAPI::Purchase_Complete(
            {.purchaseProgressId = progressId,
             .receipt = result.Receipt,
             .signature = result.Signature,
             .contextId = contextId,
             .currencyCode = result.CurrencyCode,
             .localPrice = result.LocalPrice,
             .useBucks = usesBucks},
            [self = shared_from_this()](const PurchaseCompleteResponseV2& answer) { self->OnGranted(answer); },
            [self = shared_from_this()](const KorvaneHTTPError& error) { self->OnNotGranted(error); });
    }

    const Board product;
    const Out<bool> isSuccess;
    const int productId = ReadValue<int>(product, "id");
    const Text sku = ReadValue<Text>(product, "sku" + ApplicationSettings::GetPlatformName());
    const double price = ReadValue<double>(product, "price"),
                 originalPrice = ReadValue<double>(product, "originalPrice");
    const Ending end;
    int64_t progressId = 0;
    Text contextId, multiplierType;
    bool isEvent = false, usesBucks = false;

private:
    void OnPending() {
        LogPurchase("BeginPending");
        if (pendingController) return;
        if (SceneObject* const popup = MetaPopupUtils::OpenPopup("Popup Wait Pending Purchase Scene", nullptr)) {
            pendingController = popup->Get<PopupWaitPendingPurchaseController>();
            pendingController->SetCalcenCallback([self = shared_from_this()] { self->OnCancelPending(); });
        }
    }

    void OnCancelPending() {
        LogPurchase("OnCancelPending");
        pendingController = nullptr;
        PurchaseManager::EndPurchase();
        EndInStore(false, "Pending wait. CUSTOM_USER_CANCEL");
        end();
    }

    void EndInStore(bool isPaid, const Text& code = "") {
        if (pendingController) {
            LogPurchase("EndPending");
            std::exchange(pendingController, nullptr)->Close();
        }
        BiEventUtils::IAPTransaction(product, contextId, isPaid, isEvent, code, multiplierType);
        if (!isPaid) UpdatePurchaseErrorCode(code);
    }

    void OnPaid(const PurchaseResult& result) {
        PurchaseManager::SetLastPurchaseReceipt(sku, result);
        EndInStore(true);
        Complete(result);
    }

    // A receipt that the device keeps is that of an earlier purchase, and stays.
    void OnNotPaid(const Text& code) {
        EndInStore(false, code);
        KorvaneClientAPI::Purchase_Failed(
            {.purchaseProgressId = progressId, .errorMessage = code},
            [end = end](const PurchaseUpdateProgressResponse&) { end(); },
            [self = shared_from_this()](const KorvaneHTTPError& error) {
                KeepPotEvents(0, 0);
                self->Tell(error);
            });
    }

    void OnGranted(const PurchaseCompleteResponseV2& answer) {
        LogPurchase("Purchase RequestPurchaseComplete Response(Success)");
        PurchaseManager::ReportPurchaseFulfillment(
            [self = shared_from_this(), answer](const Text&) { self->Apply(answer); });
        if (answer.needToReloadCampaign) Campaigns::Reload();
    }

    void OnNotGranted(const KorvaneHTTPError& error) {
        LogPurchase("Purchase RequestPurchaseComplete Response({})", MetaTasks::NameOf(error.errorCode));
        if (!IsServersWord(error)) return Tell(error);
        if (!usesBucks) PurchaseManager::ClearLastPurchaseReceipt();
        PurchaseManager::ReportPurchaseFulfillment(
            [self = shared_from_this(), error](const Text&) { self->Tell(error); });
    }

    void Apply(const PurchaseCompleteResponseV2& answer) const {
        BiEventUtils::ItemAcquired(product, contextId, isEvent, multiplierType);
        DestroyBlackboard(MainBlackboard::Get(), "purchaseResponse");
        ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "purchaseResponse", answer);
        UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
        UpdateUserPurchase();
        ApplyPurchaseItems(answer.itemUseResultList, answer.userSyncInfo);
        SetMain("hasPreBbbReward", answer.hasPreBbbReward);
        UpdateVIPLoungeInfo(answer.vipLoungeInfo, answer.serverTime);
        LevelUpDash::Utils::UpdateExpBoosterEndTimestamp(answer.anyPurchaseBoosterEndTimestamp);
        UpdateUserBucks(answer.userBucks);
        AddToPurchaseResponse("productID", productId);
        AddToPurchaseResponse("price", price);
        AddToPurchaseResponse("originalPrice", originalPrice);
        if (!usesBucks) PurchaseManager::ClearLastPurchaseReceipt();
        isSuccess = true;
        end();
    }

    void Tell(const KorvaneHTTPError& error) const {
        if (Otherwise{.known = {HAS_SUBSCRIPTION, HAS_DAILY_BOOST}}.Handle(error)) end();
    }

    Ref<PopupWaitPendingPurchaseController> pendingController;
};

ACTION(PurchaseComplete, "Purchase Complete", Text productBBValue, int64_t purchaseProgressID, Text contextID,
       bool isEvent, bool hasSufficientBucks, Out<bool> isSuccess) {
    isSuccess = false;
    if (CheckPurchaseProhibitedRegion()) return EndNow(true);
    const auto product = ReadValue<Board>(self.board, productBBValue);
    if (!product || !product->GetVariable("id")) return EndWithout(self, "ItemId");

    const auto purchase = std::make_shared<OpenPurchase>(product, isSuccess);
    purchase->progressId = purchaseProgressID;
    purchase->contextId = contextID;
    purchase->multiplierType = ReadValue<Text>(self.board, "_levelMultiplierType");
    purchase->isEvent = isEvent;
    purchase->usesBucks = hasSufficientBucks && GetEnableBucksPurchase(product);
    if (purchase->usesBucks) purchase->Complete({});
    else purchase->PayInStore();
    return purchase->end.Wait();
};

// What the graph tells the player next. For a purchase that the server can't grant, he is sent to the support.
void TellRecovered(const MessageList<ItemUseResult>& items) {
    if (items.empty()) return SetMain("needPurchaseCS", true);
    Text name;
    for (const auto& item : items)
        if (name.empty()) name = GetItemName(item.itemType);
    SetMain("enableRecoverProduct", true);
    SetMain("unknownRecoverProduct", name.empty());
    SetMain("recoverProductMessage", name.empty() ? GetGlobalText("POPUP_PURCHASE_RECOVER_UNKNOWN_TEXT")
                                                  : GetGlobalText("POPUP_PURCHASE_RECOVER_DEFAULT_TEXT", {name}));
}

void Recover(const Text& unclaimed, Ending end) {
    LogPurchase("Native Recover");
    if (unclaimed.empty() || unclaimed == "NO_UNCLAIMED_PURCHASE") return LogPurchase("NO_UNCLAIMED_PURCHASE"), end();
    if (unclaimed.starts_with("Error")) return end();
    if (unclaimed == "NO_MATCHING_UNCLAIMED_PURCHASE") {
        LogPurchase("NoMatchingUnclaimedPurchase");
        SetMain("needPurchaseCS", true);
        return end();
    }
    const auto settle = [=] {
        PurchaseManager::ReportPurchaseFulfillment([=](const Text&) {
            PurchaseManager::ClearLastPurchaseReceipt();
            PurchaseManager::ForgetUnclaimed(unclaimed);
            end();
        });
    };
    const std::optional<PurchaseResult> paid = PurchaseManager::ParsePurchaseResult(unclaimed);
    if (!paid) return Log::Error("Purcase Recover: the unclaimed purchase can't be read"), settle();

    LogPurchase("Purchase recover. CurrencyCode : ({}), Price : {}", paid->CurrencyCode, paid->LocalPrice);
    const auto onGranted = [=](const PurchaseRecoverResponseV4& answer) {
        LogPurchase("Purchase Recover : Success");
        TellRecovered(answer.itemUseResultList);
        settle();
    };
    const auto onError = [=](const KorvaneHTTPError& error) {
        LogPurchase("Purchase Recover : {}", MetaTasks::NameOf(error.errorCode));
        if (!IsServersWord(error)) return end();
        if (error.errorCode == Error::IMPOSSIBLE_PURCHASE_RECOVERY_ERROR) SetMain("needPurchaseCS", true);
        settle();
    };
    KorvaneClientAPI::Purchase_Recover({.sku = paid->Sku,
                                        .receipt = paid->Receipt,
                                        .signature = paid->Signature,
                                        .currencyCode = paid->CurrencyCode,
                                        .localPrice = paid->LocalPrice,
                                        .purchaseProgressId = paid->PurchaseProgressId},
                                       onGranted, onError);
}

ACTION(PurchaseRecover, "Consume Unclaimed Product & Recover") {
    const Ending end;
    PurchaseManager::ConsumeUnclaimedPurchase([end](const Text& unclaimed) { Recover(unclaimed, end); });
    return end.Wait();
};

}

}
