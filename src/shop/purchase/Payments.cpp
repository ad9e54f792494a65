/*
 * Carries a real-money purchase from its registration with the server to the items that the player
 * gets. Register obtains a progress id, and Complete needs the purchase that Register returned,
 * because that id goes into the later requests. Complete starts an OpenPurchase, which takes the
 * payment through the store or, with bucks, goes straight to the server. The callbacks of store
 * and server then move it on until `end` hands the outcome to the waiting Complete. Results reach
 * the rest of the game through the main blackboard, where "purchaseResponse" is replaced first and
 * extended afterwards. A payment in gems is shorter: its answer is already there and is just
 * applied.
 */
#include "shop/purchase/Payments.h"

#include "analytics/GameEvents.h"
#include "app/errors/PurchaseRegion.h"
#include "app/messages/Campaigns.h"
#include "app/popup/Ask.h"
#include "app/popup/MetaPopupUtils.h"
#include "app/requests/Ending.h"
#include "core/settings/ApplicationSettings.h"
#include "device/PurchaseManager.h"
#include "engine/base/Log.h"
#include "net/AnswerTime.h"
#include "net/KorvaneClientAPI.h"
#include "shop/purchase/PopupWaitPendingPurchaseController.h"
#include "state/PlayerRecord.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/VipLounge.h"
#include "state/shop/Bucks.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Session.h"

namespace Korvane::Payments {

using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;
using namespace ClientModels;

namespace {

// The format string is checked against the argument types at compile time. The arguments
// themselves are evaluated even when logging is off, so they should stay cheap and free of side
// effects.
template <class... A>
void LogPurchase(fmt::format_string<A...> text, A&&... arguments) {
    if (ApplicationSettings::LogSystem()) Log::Info(text, std::forward<A>(arguments)...);
}

// For the report of the purchase.
void KeepPotEvents(int multiplierEventId, int saleEventId) {
    // Both ids are shared state: Register sets them before it asks the server, and a failure puts
    // them back to 0 so that no later report picks them up.
    SetOrCreateValue(MainBlackboard::Get(), "BI_POG_MULTIPLIER_EVENT_ID", multiplierEventId);
    SetOrCreateValue(MainBlackboard::Get(), "BI_POG_SALE_EVENT_ID", saleEventId);
}

// A null error means success. Without a product the price, id and type columns are left out;
// `ofProduct` is only a scratch set from which these three are taken.
void ReportProgress(Blackboard* product, const std::string& contextId, bool shopEventFlag,
                    const std::string& levelMultiplierType, const KorvaneHTTPError* error) {
    Columns dict{{"context_id", contextId}}, ofProduct;
    BiEventUtils::AppendCommonProductEventData(ofProduct, product);
    if (product)
        BiEventUtils::Append(dict, {{"price", ofProduct["price"]},
                                    {"product_id", ofProduct["product_id"]},
                                    {"type", ofProduct["type"].To<std::string>()}});
    BiEventUtils::Append(dict, {{"shop_event_flag", shopEventFlag},
                                {"status", error ? "fail" : "success"},
                                {"error_code", error ? Value(error->errorCode).Text() : ""}});
    BiEventUtils::SendWithLevelMultiplier(
        "client_iap_create_progress", dict,
        levelMultiplierType.empty() ? BiEventUtils::GetLevelMultiplierFromItemType(product) : levelMultiplierType);
}

// From the payment on. It goes to its end whether anybody waits for it or not.
struct OpenPurchase : std::enable_shared_from_this<OpenPurchase> {
    // UsesBucks is asked once here, so the choice between store and bucks can't change while the
    // purchase is under way.
    explicit OpenPurchase(const Purchase& purchase)
        : product(purchase.product),
          progressId(purchase.progressId),
          contextId(purchase.contextId),
          multiplierType(purchase.multiplierType),
          isEvent(purchase.isEvent),
          usesBucks(purchase.UsesBucks()) {}

    // Each callback holds a shared pointer to this object, which keeps it alive while the store
    // works, even if the coroutine that started it is gone. OnPending is no outcome: one of the
    // other two callbacks, or the player's cancelling, still has to follow.
    void PayInStore() {
        PurchaseManager::Purchase(
            productId, sku, ReadValue<bool>(product, "isSubscription"), progressId,
            [self = shared_from_this()](const PurchaseResult& result) { self->OnPaid(result); },
            [self = shared_from_this()](const std::string& code) { self->OnNotPaid(code); },
            [self = shared_from_this()](const std::string&) { self->OnPending(); });
    }

    // Reached from OnPaid with the store's receipt, or directly with an empty result when bucks
    // pay. In that case `useBucks` tells the server why there is no receipt.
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

    // Members are initialised in the order of their declaration, so `product` must stay above the
    // fields that read from it. Those values are copied now, and what is reported at the end is
    // what was bought even if the product's blackboard changes meanwhile.
    const Ref<Blackboard> product;
    const int productId = ReadValue<int>(product, "id");
    const std::string sku = ReadValue<std::string>(product, "sku" + ApplicationSettings::GetPlatformName());
    const double price = ReadValue<double>(product, "price"),
                 originalPrice = ReadValue<double>(product, "originalPrice");
    const Ending end;  // with whether it was granted
    const int64_t progressId;
    const std::string contextId, multiplierType;
    const bool isEvent, usesBucks;

private:
    void OnPending() {
        LogPurchase("BeginPending");
        // The store may report pending more than once; one popup is enough. If the popup can't be
        // opened, the purchase simply goes on without it.
        if (pendingController) return;
        if (SceneObject* const popup = MetaPopupUtils::OpenPopup("Popup Wait Pending Purchase Scene", nullptr)) {
            pendingController = popup->Get<PopupWaitPendingPurchaseController>();
            pendingController->SetCalcenCallback([self = shared_from_this()] { self->OnCancelPending(); });
        }
    }

    void OnCancelPending() {
        LogPurchase("OnCancelPending");
        // The popup closes itself after this callback. Emptying the pointer first keeps EndInStore
        // from closing it a second time.
        pendingController = nullptr;
        PurchaseManager::EndPurchase();
        EndInStore(false, "Pending wait. CUSTOM_USER_CANCEL");
        end(false);
    }

    // Shared by all ways out of the store step: paid, not paid and cancelled while pending. It
    // removes the waiting popup, if there is one, and reports the transaction; the code matters
    // only for an unpaid one.
    void EndInStore(bool isPaid, const std::string& code = "") {
        if (pendingController) {
            LogPurchase("EndPending");
            // The member is emptied before Close runs, so nothing that Close sets off can find the
            // popup here again.
            std::exchange(pendingController, nullptr)->Close();
        }
        BiEventUtils::IAPTransaction(product, contextId, isPaid, isEvent, code, multiplierType);
        if (!isPaid) UpdatePurchaseErrorCode(code);
    }

    void OnPaid(const PurchaseResult& result) {
        // The receipt is stored before anything else happens. If the game stopped between the
        // payment and the server's answer without it, the device would have no proof of the
        // payment.
        PurchaseManager::SetLastPurchaseReceipt(sku, result);
        EndInStore(true);
        Complete(result);
    }

    // A receipt that the device keeps is that of an earlier purchase, and stays.
    void OnNotPaid(const std::string& code) {
        EndInStore(false, code);
        KorvaneClientAPI::Purchase_Failed(
            {.purchaseProgressId = progressId, .errorMessage = code},
            [end = end](const PurchaseUpdateProgressResponse&) { end(false); },
            [self = shared_from_this()](const KorvaneHTTPError& error) {
                // The server didn't take note of the failure. The pot's ids are dropped at once,
                // but here only a refusal releases the waiting caller; other errors are left to
                // GlobalError.
                KeepPotEvents(0, 0);
                GlobalErrorHandler::GlobalError(error);
                if (GlobalErrorHandler::IsRefusal(error)) self->end(false);
            });
    }

    void OnGranted(const PurchaseCompleteResponseV2& answer) {
        LogPurchase("Purchase RequestPurchaseComplete Response(Success)");
        // The store learns of the fulfilment first, and the items are applied in its callback. The
        // answer is captured by value, since the reference is good only during this call.
        PurchaseManager::ReportPurchaseFulfillment(
            [self = shared_from_this(), answer](const std::string&) { self->Apply(answer); });
        if (answer.needToReloadCampaign) Campaigns::Reload();
    }

    void OnNotGranted(const KorvaneHTTPError& error) {
        LogPurchase("Purchase RequestPurchaseComplete Response({})", Value(error.errorCode).Text());
        // An error that isn't a refusal leaves open whether the server has judged the receipt.
        // Returning here keeps the receipt and leaves the purchase unreported to the store, so
        // both can still serve to recover it.
        if (!GlobalErrorHandler::IsRefusal(error)) return GlobalErrorHandler::GlobalError(error);
        // A refusal is a final judgement, so the receipt has done its work. With bucks there was
        // none, and one that is stored would belong to another purchase.
        if (!usesBucks) PurchaseManager::ClearLastPurchaseReceipt();
        PurchaseManager::ReportPurchaseFulfillment(
            [self = shared_from_this(), error](const std::string&) { self->Refuse(error); });
    }

    void Apply(const PurchaseCompleteResponseV2& answer) const {
        // It has a name so that it lives until the function returns and spans all the updates
        // below; an unnamed temporary would be gone at the end of this line.
        const AnswerTime applied(answer.serverTime);
        BiEventUtils::ItemAcquired(product, contextId, isEvent, multiplierType);
        BiEventUtils::RememberBuyin(std::to_string(productId));
        // Replaces the whole child, so it must come before the AddToResponse calls below, whose
        // keys it would otherwise wipe out.
        ClientAPI2Blackboard::ReplaceChild(MainBlackboard::Get(), "purchaseResponse", answer);
        UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
        UpdateUserPurchase();
        ApplyPurchaseItems(answer.itemUseResultList, answer.userSyncInfo);
        SetOrCreateValue(MainBlackboard::Get(), "hasPreBbbReward", answer.hasPreBbbReward);
        UpdateVIPLoungeInfo(answer.vipLoungeInfo, answer.serverTime);
        LevelUpDash::Utils::UpdateExpBoosterEndTimestamp(answer.anyPurchaseBoosterEndTimestamp);
        UpdateUserBucks(answer.userBucks);
        AddToResponse("productID", productId);
        AddToResponse("price", price);
        AddToResponse("originalPrice", originalPrice);
        // Comes after the updates: as long as they are not done, the receipt stays on the device.
        // The waiting caller is released last and finds everything in place.
        if (!usesBucks) PurchaseManager::ClearLastPurchaseReceipt();
        end();
    }

    // What the store has taken money for, only the support can settle.
    void Refuse(const KorvaneHTTPError& error) const {
        // These two refusals have texts of their own, because the player already has the product.
        // When TellRefusal doesn't handle the error, the player is sent to the support.
        constexpr Refusal HAS_ONE[] = {HAS_SUBSCRIPTION, HAS_DAILY_BOOST};
        if (usesBucks) GlobalErrorHandler::GlobalError(error);
        else if (!GlobalErrorHandler::TellRefusal(error, HAS_ONE))
            GlobalErrorHandler::OpenAlertPopup("PURCHASE_NEEDS_SUPPORT");
        end(false);
    }

    Ref<PopupWaitPendingPurchaseController> pendingController;
};

}

// Creates the child if it is missing, so it also works without a server answer. Keys added before
// a ReplaceChild are lost, so call it afterwards.
void AddToResponse(std::string_view key, const Value& value) {
    GetOrCreateBlackboard(MainBlackboard::Get(), "purchaseResponse")->SetValue(key, value);
}

bool IsBetterBy(const PurchaseCreateProgressRequest& request, int potSaleEventId) {
    // One positive id is enough. With all ids 0 and potSaleEventId 7 the maximum is 7 and the
    // result true; with nothing but zeros it is false.
    return std::max({request.coinShopMultiplyEventId, request.gemShopMultiplyEventId, request.cmwBonusEventId,
                     request.dailyWheelEventId, request.piggyBankEventId, potSaleEventId, request.pogBoosterEventId,
                     request.cmwMultiplyEventId, request.gemBabShopMultiplyEventId,
                     request.gemBabPromotionShopMultiplyEventId, request.voucherShopMultiplyEventId}) > 0;
}

// The parameters are taken by value because they must outlive the caller's temporaries while the
// coroutine waits. The click is reported before the region check, so a click in a prohibited
// region is counted as well.
Task<std::optional<Purchase>> Register(Purchase purchase, PurchaseCreateProgressRequest request, int potSaleEventId) {
    const auto report = [purchase](const KorvaneHTTPError* error) {
        ReportProgress(purchase.product, purchase.contextId, purchase.isEvent, purchase.multiplierType, error);
    };
    BiEventUtils::ItemClick(purchase.product, purchase.contextId, purchase.isEvent, purchase.multiplierType);
    if (CheckPurchaseProhibitedRegion()) co_return std::nullopt;
    KeepPotEvents(request.piggyBankEventId, potSaleEventId);
    request.productId = ReadValue<int>(purchase.product, "id");
    request.shopEventFlag = purchase.isEvent;
    const auto answer = co_await Ask(
        KorvaneClientAPI::Purchase_CreateProgress, request,
        {.refusals = {{Error::INVALID_PURCHASE_ERROR}}, .unlisted = Unlisted::GoOn, .showsLoading = false});
    report(answer ? nullptr : &answer.error);
    if (!answer) {
        KeepPotEvents(0, 0);
        co_return std::nullopt;
    }
    // Both values come from the server. Before this point hasSufficientBucks has its default of
    // false unless the caller set it, so UsesBucks is worth asking only on the returned purchase.
    purchase.progressId = answer->purchaseProgressId;
    purchase.hasSufficientBucks = answer->hasSufficientBucks;
    co_return purchase;
}

Task<bool> Complete(Purchase purchase) {
    // Checked again, since time may have passed since Register. On this path neither the store nor
    // the server is contacted.
    if (CheckPurchaseProhibitedRegion()) co_return false;
    const auto open = std::make_shared<OpenPurchase>(purchase);
    if (open->usesBucks) open->Complete({});
    else open->PayInStore();
    co_return co_await open->end.Wait();
}

void Cancel(const Purchase& purchase) {
    // Sent without callbacks: nobody waits for the answer. It needs the progress id from Register.
    KorvaneClientAPI::Purchase_Failed({.purchaseProgressId = purchase.progressId, .errorMessage = "USER_CANCEL"});
}

void TakeForGems(const PurchaseGemPaymentResponse& answer, Blackboard* product, const std::string& contextId) {
    // Id and price are read before anything is applied, so the updates below can't alter what is
    // booked as spent.
    const int id = ReadValue<int>(product, "id");
    const auto price = ReadValue<int64_t>(product, "gemPrice");
    BiEventUtils::ItemAcquired(product, contextId, false);
    ClientAPI2Blackboard::ReplaceChild(MainBlackboard::Get(), "purchaseResponse", answer);
    SpentGems(price);
    AddToResponse("productID", id);
    TakeItems(answer);
}

}
