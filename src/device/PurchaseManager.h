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
//
// A payment that comes for a purchase which is no longer open is nobody else's: it is kept, and is the next one that
// counts as unclaimed.
class PurchaseManager : public WeakComponentSingleton<PurchaseManager> {
    OBJECT(PurchaseManager)

    // Ends with success or failure. Before that it may be pending, for as long as the player takes to pay.
    static void Purchase(int productId, const std::string& sku, bool isSubscription, int64_t purchaseProgressId,
                         Callback<void(const PurchaseResult&)> success, TextCallback failure, TextCallback pending);
    // Nobody waits for it any more, though it may still be paid.
    static void EndPurchase() { Instance()->open = {}; }
    // Asks for one that was paid but never granted. The answer is an encoded receipt, "NO_UNCLAIMED_PURCHASE",
    // "NO_MATCHING_UNCLAIMED_PURCHASE", or begins with "Error".
    static void ConsumeUnclaimedPurchase(TextCallback callback);
    // The game server has had the receipt.
    static void ReportPurchaseFulfillment(TextCallback callback);
    // An unclaimed purchase is settled.
    static void ForgetUnclaimed(std::string_view encodedJson);

    // None for what is no encoded receipt.
    static std::optional<PurchaseResult> ParsePurchaseResult(std::string_view encodedJson);

    // The device keeps a receipt until the game server has confirmed it, also through a crash.
    static void SetLastPurchaseReceipt(const std::string& sku, const PurchaseResult& result);
    static void ClearLastPurchaseReceipt();
    // Empty without one.
    static std::string GetLastPurchaseReceiptEncodedJson();
    // All else that the device remembers goes.
    static void ClearPreferences();

private:
    void OnPurchaseManagerCallback(const std::string& answer);
    void OnConsumeUnclaimedPurchaseCallback(const std::string& answer);
    void OnReportPurchaseFulfillmentCallback(const std::string& answer) {
        AnswerOnce(reportPurchaseFulfillmentCallback, answer);
    }

    struct OpenPurchase {
        int64_t progressId = 0;
        Callback<void(const PurchaseResult&)> success;
        TextCallback failure, pending;
    } open;
    int64_t lastPaid = 0;  // a store may say it twice
    TextCallback consumeManagerCallback, reportPurchaseFulfillmentCallback;
};

}
