/*
 * Sends purchase requests to the device's store and sorts the texts that come back. An answer
 * settles the open purchase unless it carries another purchase's progress id; then its receipt
 * joins a list in the preferences, which a later request for unclaimed purchases falls back on
 * until the receipt is forgotten. The last receipt is kept there too, field by field, and can be
 * put together again in the encoded form that the parser reads.
 */
#include "device/PurchaseManager.h"

#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "engine/text/Encoding.h"

namespace Korvane {

namespace {

// Ties a field of the result to its name in the store's JSON and to its key in the preferences, so
// that parsing, keeping, clearing and encoding go through the same table.
struct ReceiptText {
    std::string PurchaseResult::* field;
    const char *member, *preference;
};
constexpr ReceiptText RECEIPT_TEXTS[] = {
    {&PurchaseResult::Sku, "sku", "LAST_PURCHASE_SKU"},
    {&PurchaseResult::Receipt, "receipt", "LAST_PURCHASE_RECEIPT"},
    {&PurchaseResult::Signature, "signature", "LAST_PURCHASE_SIGNATURE"},
    {&PurchaseResult::CurrencyCode, "currencyCode", "LAST_PURCHASE_CURRENCY_CODE"},
    {&PurchaseResult::LocalPrice, "localPrice", "LAST_PURCHASE_LOCAL_PRICE"},
};
constexpr const char* LOCAL_LAST_PURCHASE_PROGRESS_ID = "LAST_PURCHASE_PROGRESS_ID";
constexpr const char* LATE_PURCHASES = "LATE_PURCHASES";  // encoded receipts, one a line

// Saves at once, so that the receipt outlives a crash. The line break ends an entry, and the
// readers below count on it.
void KeepLatePurchase(const std::string& encodedJson) {
    Preferences::Current().SetText(LATE_PURCHASES, Preferences::Current().GetText(LATE_PURCHASES) + encodedJson + '\n');
    Preferences::Current().Save();
}

// Stores send a receipt as a text or as an object, and a price as a text or as a number.
std::string TextOfMember(const Json& member) {
    // A text comes back without quotes, anything else as it is written in JSON: "4.99" and 4.99
    // both give 4.99. A missing member isn't written out as null.
    return member.IsNull() || member.Is<std::string>() ? member.Text() : member.Write();
}

}

void PurchaseManager::Purchase(int productId, const std::string& sku, bool isSubscription, int64_t purchaseProgressId,
                               Callback<void(const PurchaseResult&)> success, TextCallback failure,
                               TextCallback pending) {
    Instance()->open = {purchaseProgressId, std::move(success), std::move(failure), std::move(pending)};
    AppActivity("purchase", {productId, sku, isSubscription, purchaseProgressId, "OnPurchaseManagerCallback"});
}

void PurchaseManager::OnPurchaseManagerCallback(const std::string& answer) {
    constexpr std::string_view ERROR = "Error", PENDING = "Pending";
    // Pending settles nothing, so the purchase stays open. The callback is copied because it may
    // start or end a purchase, which would replace the one that is running.
    if (answer.starts_with(PENDING)) return TextCallback(open.pending)(answer.substr(PENDING.size()));
    const bool isError = answer.starts_with(ERROR);
    const auto result = isError ? std::nullopt : ParsePurchaseResult(answer);
    const int64_t paid = result ? result->PurchaseProgressId : 0;
    // With 7 open, a receipt for 5 is put aside and 7 stays open. A receipt without an id counts
    // as 0 and goes to the open purchase.
    if (paid != 0 && paid != open.progressId) {
        // Once 7 has succeeded nothing is open, so a second receipt for 7 also arrives here;
        // lastPaid keeps it off the list.
        if (paid != lastPaid) KeepLatePurchase(answer);
        return;
    }
    // Emptied before the callbacks run, so that one of them can start the next purchase without
    // losing it afterwards.
    const OpenPurchase ended = std::exchange(open, {});
    if (isError) return ended.failure(answer.substr(ERROR.size()));
    // If it was paid, the store still has it as unclaimed at the next start.
    if (!result) return ended.failure("The store's answer can't be read.");
    lastPaid = paid;
    ended.success(*result);
}

std::optional<PurchaseResult> PurchaseManager::ParsePurchaseResult(std::string_view encodedJson) {
    try {
        const Json json = Json::Parse(FromBase64(encodedJson));
        if (json["receipt"].IsNull() || json["signature"].IsNull()) throw std::invalid_argument("no receipt");
        PurchaseResult result;
        for (const ReceiptText& text : RECEIPT_TEXTS) result.*text.field = TextOfMember(json[text.member]);
        // Without an id the result keeps 0. One that isn't a number, or is too large for 64 bits,
        // makes stoll throw, and the whole receipt is refused.
        if (const std::string id = TextOfMember(json["purchaseProgressId"]); !id.empty())
            result.PurchaseProgressId = std::stoll(id);
        return result;
    } catch (const std::exception&) {
        Log::Error("Purcase Result: the store's answer is no receipt");
        return {};
    }
}

void PurchaseManager::ConsumeUnclaimedPurchase(TextCallback callback) {
    Instance()->consumeManagerCallback = std::move(callback);
    AppActivity("consumeUnclaimedPurchase", {"OnConsumeUnclaimedPurchaseCallback"});
}

void PurchaseManager::OnConsumeUnclaimedPurchaseCallback(const std::string& answer) {
    const std::string late = Preferences::Current().GetText(LATE_PURCHASES);
    // What the store itself has unclaimed goes first. The list is only asked when the store has
    // nothing.
    const bool isLate = answer == "NO_UNCLAIMED_PURCHASE" && !late.empty();
    // From "A\nB\n" this hands out A. It stays on the list until ForgetUnclaimed, so an
    // interrupted attempt gets it again.
    AnswerOnce(consumeManagerCallback, isLate ? late.substr(0, late.find('\n')) : answer);
}

void PurchaseManager::ForgetUnclaimed(std::string_view encodedJson) {
    std::string late = Preferences::Current().GetText(LATE_PURCHASES);
    const size_t place = late.find(encodedJson);
    // A receipt that came from the store was not on the list, and nothing needs saving.
    if (place == std::string::npos) return;
    // One more than the receipt's length takes its line break too: "A\nB\n" without A is "B\n".
    Preferences::Current().SetText(LATE_PURCHASES, late.erase(place, encodedJson.size() + 1));
    Preferences::Current().Save();
}

void PurchaseManager::ReportPurchaseFulfillment(TextCallback callback) {
    Instance()->reportPurchaseFulfillmentCallback = std::move(callback);
    AppActivity("reportPurchaseFulfillment", {"OnReportPurchaseFulfillmentCallback"});
}

void PurchaseManager::SetLastPurchaseReceipt(const std::string& sku, const PurchaseResult& result) {
    PurchaseResult kept = result;
    // The caller's sku counts, as the store's answer to an ordinary purchase may have none.
    kept.Sku = sku;
    for (const ReceiptText& text : RECEIPT_TEXTS) Preferences::Current().SetText(text.preference, kept.*text.field);
    PlayerPrefsUtils::SetInt64(LOCAL_LAST_PURCHASE_PROGRESS_ID, kept.PurchaseProgressId);
    Preferences::Current().Save();
}

void PurchaseManager::ClearLastPurchaseReceipt() {
    for (const ReceiptText& text : RECEIPT_TEXTS) Preferences::Current().Remove(text.preference);
    Preferences::Current().Remove(LOCAL_LAST_PURCHASE_PROGRESS_ID);
    Preferences::Current().Save();
}

void PurchaseManager::ClearPreferences() {
    Preferences& preferences = Preferences::Current();
    // What must outlast the clearing is copied first. The keys are compared as pointers, which is
    // enough because each constant goes in once.
    std::map<const char*, std::string> kept;
    for (const char* const key : {LOCAL_LAST_PURCHASE_PROGRESS_ID, LATE_PURCHASES})
        kept[key] = preferences.GetText(key);
    for (const ReceiptText& text : RECEIPT_TEXTS) kept[text.preference] = preferences.GetText(text.preference);
    preferences.Clear();
    for (const auto& [key, value] : kept)
        if (!value.empty()) preferences.SetText(key, value);
}

std::string PurchaseManager::GetLastPurchaseReceiptEncodedJson() {
    Json json;
    for (const ReceiptText& text : RECEIPT_TEXTS)
        json.Set(text.member, Preferences::Current().GetText(text.preference));
    json.Set("purchaseProgressId", PlayerPrefsUtils::GetInt64(LOCAL_LAST_PURCHASE_PROGRESS_ID, 0));
    // Sku and receipt must both be there; a progress id alone doesn't make a receipt.
    return json["sku"].Text().empty() || json["receipt"].Text().empty() ? "" : ToBase64(json.Write());
}

DESCRIBE(PurchaseManager, Component,
         OPERATIONS(OnPurchaseManagerCallback, OnConsumeUnclaimedPurchaseCallback, OnReportPurchaseFulfillmentCallback))

}
