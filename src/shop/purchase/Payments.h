#pragma once

#include <optional>

#include "app/errors/GlobalErrorHandler.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/time/Routine.h"
#include "state/UserSync.h"
#include "state/shop/Purchases.h"
#include "wire/messages/Shop.h"

// How products are paid. Whatever the server grants counts, whether anybody still waits for it or not, and its answer
// stands in "/purchaseResponse".
namespace Korvane::Payments {

using GlobalErrorHandler::Refusal;

// A purchase for real money: the server registers it, the store takes the payment, the server grants it for the
// receipt, and the store learns of that. Until the server has judged a receipt, the device keeps it and the store
// counts the purchase as unclaimed, so whatever breaks off is recovered at a later start.
struct Purchase {
    Ref<Blackboard> product;
    std::string contextId, multiplierType;  // for the reports; without a type, the product's
    bool isEvent = false;                   // some event makes it better
    bool hasSufficientBucks = false;
    int64_t progressId = 0;

    bool UsesBucks() const { return hasSufficientBucks && BlackboardQueryUtils::GetEnableBucksPurchase(product); }
};
// The request says what makes it better, and the sale of the pot, which has no field there. None when that fails.
Task<std::optional<Purchase>> Register(Purchase purchase, ClientModels::PurchaseCreateProgressRequest request,
                                       int potSaleEventId = 0);
Task<bool> Complete(Purchase purchase);
void Cancel(const Purchase& purchase);
bool IsBetterBy(const ClientModels::PurchaseCreateProgressRequest& request, int potSaleEventId);

// For the popups that show what the player has got.
void AddToResponse(std::string_view key, const Value& value);

// With the answer to other payments: gives the player its items.
inline constexpr auto TakeItems = [](const auto& answer) {
    BlackboardQueryUtils::UpdateUserSyncInfo(answer.userSyncInfo, answer.serverTime);
    BlackboardQueryUtils::ApplyPurchaseItems(answer.itemUseResultList, answer.userSyncInfo);
};
inline constexpr auto TakeRedeemed = [](const auto& answer) {
    ClientAPI2Blackboard::ReplaceChild(MainBlackboard::Get(), "purchaseResponse", answer);
    TakeItems(answer);
};
// A booster adds to the purchase that it raises.
inline constexpr auto TakeBooster = [](const auto& answer) {
    ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "purchaseResponse", answer);
    TakeItems(answer);
};
void TakeForGems(const ClientModels::PurchaseGemPaymentResponse& answer, Blackboard* product,
                 const std::string& contextId);

inline constexpr Refusal HAS_DAILY_BOOST{ClientModels::Error::DAILY_BOOST_ALREADY_EXIST_ERROR,
                                         "ERROR_DAILY_BOOST_ALREADY_EXIST"};
inline constexpr Refusal HAS_SUBSCRIPTION{ClientModels::Error::ALREADY_USED_SUBSCRIPTION_ERROR,
                                          "ERROR_ALREADY_USED_SUBSCRIPTION_ERROR"};

// The in-app message that has led to a purchase, from the seller's blackboard into a request.
template <class Request>
Request WithMessage(Blackboard* seller, Request request) {
    using namespace BlackboardQueryUtils;
    using ClientModels::InAppMessageTriggerType;
    request.iamId = ReadValue<int>(seller, "iamId");
    if (const auto trigger = BlackboardUtils::FindVariable<InAppMessageTriggerType>(seller, "triggerType"))
        request.iamTriggerType = Value(*trigger).Text();
    return request;
}

}
