#pragma once

#include <optional>

#include "core/singleton/WeakComponentSingleton.h"
#include "device/NativeCall.h"

namespace Korvane {

// What the store says of a purchase that is paid.
struct PurchaseResult {
    std::string Receipt, Signature;
    std::string CurrencyCode, LocalPrice;
    int64_t PurchaseProgressId = 0;  // by which the game server knows it
    std::string Sku;                 // told only of one that was left unclaimed
};

// The device's store, one purchase at a time. It stands beside NativeHelper, whose scene object the store answers to.
class PurchaseManager : public WeakComponentSingleton<PurchaseManager> {
    OBJECT(PurchaseManager)

    // Ends with success or failure. Before that it may be pending, for as long as the player takes to pay.
    static void Purchase(int productId, const std::string& sku, bool isSubscription, int64_t purchaseProgressId,
                         Callback<void(const PurchaseResult&)> success, TextCallback failure, TextCallback pending);
    // Nobody waits for it any more.
    static void EndPurchase() { Instance()->open = {}; }
    // Asks for one that was paid but never granted. The answer is an encoded receipt, "NO_UNCLAIMED_PURCHASE",
    // "NO_MATCHING_UNCLAIMED_PURCHASE", or begins with "Error".
    static void ConsumeUnclaimedPurchase(TextCallback callback);
    // The game server has had the receipt.
    static void ReportPurchaseFulfillment(TextCallback callback);

    // None for what is no encoded receipt.
    static std::optional<PurchaseResult> ParsePurchaseResult(std::string_view encodedJson);

    // The device keeps a receipt until the game server has confirmed it, also through a crash.
    static void SetLastPurchaseReceipt(const std::string& sku, const PurchaseResult& result);
    static void ClearLastPurchaseReceipt();
    // Empty without one.
    static std::string GetLastPurchaseReceiptEncodedJson();

private:
    void OnPurchaseManagerCallback(const std::string& answer);
    void OnConsumeUnclaimedPurchaseCallback(const std::string& answer) { AnswerOnce(consumeManagerCallback, answer); }
    void OnReportPurchaseFulfillmentCallback(const std::string& answer) {
        AnswerOnce(reportPurchaseFulfillmentCallback, answer);
    }

    struct OpenPurchase {
        Callback<void(const PurchaseResult&)> success;
        TextCallback failure, pending;
    } open;
    TextCallback consumeManagerCallback, reportPurchaseFulfillmentCallback;
};

}
