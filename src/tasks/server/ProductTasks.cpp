// Products that are free or paid with gems, and tickets that are shared by links.

#include "app/errors/PurchaseRegion.h"
#include "shop/purchase/Payments.h"
#include "state/PlayerRecord.h"
#include "state/shop/Bucks.h"
#include "state/shop/Purchases.h"
#include "state/shop/VipDeal.h"
#include "tasks/server/Serve.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Session.h"
#include "wire/messages/Shop.h"
#include "wire/messages/Social.h"

namespace Korvane::Tasks::Actions::ClientAPI {

namespace {

using Payments::HAS_DAILY_BOOST, Payments::HAS_SUBSCRIPTION;

// Naming the response type, as in TakeRedeemed<PurchaseRedeemVipDealResponse>, gives one definite
// function that a list of steps can hold.
template <class Response>
void TakeRedeemed(const Response& answer) {
    Payments::TakeRedeemed(answer);
}

// clang-format off
const ServerTask PRODUCT_TASKS[] = {
    {"RequestVipDealRedeem", "Request Vip Deal Redeem", KorvaneClientAPI::VipDealRedeem,
        {{"dealUuid", "vipDealUUID"}, {"vipDealInfoId", "vipDealInfoID"}},
        {TakeRedeemed<PurchaseRedeemVipDealResponse>, Success("isSuccess")}},
};
// clang-format on
const ServerTasks<PRODUCT_TASKS> PRODUCT_CLASSES;

ACTION(RequestVipDealSelectComplete, "Request Vip Deal Select Complete.", At<int> vipDealInfoIDValue) {
    // The deal is marked as viewed in a step on the answer, so a failed request leaves it
    // unmarked.
    return Serve(self, KorvaneClientAPI::VipDealSelectComplete, {.vipDealInfoId = *vipDealInfoIDValue},
                 {[] { VipDealV2::Utils::SetIsViewed(true, VipDealKind::FIRST_FORM); }});
};

// Shared by the two actions below, which differ only in their endpoint. The product is a path on
// the task's blackboard: "offer" leads to the variable "offer/id".
template <class Request, class Response>
Task<bool> Redeem(const TaskCall& task, const Endpoint<Request, Response>& endpoint, const Text& product,
                  Out<bool> isSuccess) {
    isSuccess = false;
    // Looked up as a pointer, so that a missing id can be told from an id of 0. Without one, the
    // task ends before anything is sent.
    const auto id = FindVariable<int>(task.board, product + "/id");
    if (!id) return EndWithout(task, "ItemId");
    return Serve(task, endpoint, {.productId = *id}, {TakeRedeemed<Response>, Assign(isSuccess, true)},
                 {.refusals = {HAS_DAILY_BOOST}});
}
ACTION(RedeemProduct, "Request Redeem Product {0}", Text valueA, Out<bool> isSuccess) {
    return Redeem(self, KorvaneClientAPI::RedeemBonus, valueA, isSuccess);
};
ACTION(RedeemDailyWheelProduct, "Request Redeem Daily Wheel Product {0}", Text valueA, Out<bool> isSuccess) {
    return Redeem(self, KorvaneClientAPI::RedeemFreeDailySpin, valueA, isSuccess);
};

// The booster that an event gives for a purchase.
template <class Request, class Response>
Task<bool> RedeemBooster(const TaskCall& task, const Endpoint<Request, Response>& endpoint,
                         int32_t Request::* eventField, const Text& product, At<int> purchaseId, At<int> eventId,
                         Step last = Step([] {})) {
    Request request{.productId = ReadValue<int>(task.board, product + "/id"), .targetPurchaseId = purchaseId.Or(0)};
    // The request types name their event field differently. The caller passes a pointer to the
    // member, so that one template can fill any of them.
    request.*eventField = eventId.Or(0);
    // A missing product or event ends the task with false before the server is asked. The purchase
    // isn't checked: with product 12 and event 7, the request goes out even if targetPurchaseId is
    // 0.
    if (request.productId == 0 || request.*eventField == 0) return EndNow(false);
    const auto take = [](const Response& answer) { Payments::TakeBooster(answer); };
    // The caller's own step comes last, when the booster has been taken and the answer stored. By
    // default it does nothing.
    return Serve(task, endpoint, request, {take, Into(""), last}, TellAndFail);
}
ACTION(RedeemFreeCoinBooster, "Redeem Free Coin Booster", Text product, At<int> targetPurchaseId,
       At<int> freeCoinBoosterEventId) {
    return RedeemBooster(self, KorvaneClientAPI::RedeemFreeCoinBooster,
                         &PurchaseRedeemFreeCoinBoosterRequest::freeCoinBoosterEventId, product, targetPurchaseId,
                         freeCoinBoosterEventId);
};
ACTION(RedeemFreeGemBooster, "Redeem Free Gem Booster", Text product, At<int> targetPurchaseId,
       At<int> freeGemBoosterEventId) {
    return RedeemBooster(self, KorvaneClientAPI::RedeemFreeGemBooster,
                         &PurchaseRedeemFreeGemBoosterRequest::freeGemBoosterEventId, product, targetPurchaseId,
                         freeGemBoosterEventId);
};
ACTION(RedeemFreePotOfGoldBooster, "Redeem Free Coin Booster", Text product, At<int> targetPurchaseId,
       At<int> freeCoinBoosterEventId, Out<int64_t> pogbEarnCoin, Out<double> pogbMultiplier) {
    // The id and the price are read now and captured by value, so a change on the blackboard while
    // the request is under way doesn't reach the stored response.
    const int id = ReadValue<int>(self.board, product + "/id");
    const double price = ReadValue<double>(self.board, product + "/price");
    const auto keep = [=](const PurchaseRedeemFreePogBoosterResponse& answer) {
        Payments::AddToResponse("productID", id);
        Payments::AddToResponse("price", price);
        // The outputs are written only if the first item is an ItemResultPogBooster. An empty list
        // or another type leaves them as they were, and further items aren't looked at.
        if (answer.itemUseResultList.empty()) return;
        if (const auto* const booster = answer.itemUseResultList[0].result.As<ItemResultPogBooster>()) {
            pogbEarnCoin = booster->earnCredit;
            pogbMultiplier = booster->multiplier;
        }
    };
    // The value of freeCoinBoosterEventId goes into the request's freePogBoosterEventId, whatever
    // the parameter's name suggests.
    return RedeemBooster(self, KorvaneClientAPI::POGBRedeem,
                         &PurchaseRedeemFreePogBoosterRequest::freePogBoosterEventId, product, targetPurchaseId,
                         freeCoinBoosterEventId, keep);
};

// Who lacks the gems is told nothing: the graph offers him the shop.
ACTION(BuyItemWithGem, "Request Buy Item {0} with Gem", Text valueA, int userGroupID, int metaGameEventID,
       Text contextID, Out<bool> isSuccess) {
    isSuccess = false;
    // Ends with true although nothing was bought, so the graph has to look at isSuccess, which is
    // still false here.
    if (CheckPurchaseProhibitedRegion()) return EndNow(true);
    const auto product = ReadValue<Board>(self.board, valueA);
    // Checks the handle before asking it for the variable, as the path may lead to no product at
    // all.
    if (!product || !product->GetVariable("id")) return EndWithout(self, "ItemId");
    // Captures the product and the context by value, because the step runs after this function has
    // returned.
    const auto take = [=](const PurchaseGemPaymentResponse& answer) {
        Payments::TakeForGems(answer, product, contextID);
    };
    return Serve(
        self, KorvaneClientAPI::BuyItemWithGem,
        Payments::WithMessage<PurchaseGemPaymentRequest>(self.board, {.productId = ReadValue<int>(product, "id"),
                                                                      .metaGameEventId = metaGameEventID,
                                                                      .userGroupId = userGroupID,
                                                                      .contextId = contextID}),
        {take, Assign(isSuccess, true)},
        {.refusals = {HAS_DAILY_BOOST, HAS_SUBSCRIPTION, {Error::NOT_ENOUGH_GEM_ERROR}}});
};

ACTION(RequestVizadBucksAmount, "Request Refresh Bucks Amount", bool isAvailableBucks, Out<bool> isSuccess) {
    isSuccess = false;
    // Bucks that aren't available are no failure: the task ends with true and sends nothing, and
    // isSuccess stays false.
    if (!isAvailableBucks) return EndNow(true);
    return Serve(
        self, KorvaneClientAPI::RequestBucksAmount, {},
        {[](const BucksAmountResponse& answer) { UpdateUserBucks(answer.userBucks); }, Assign(isSuccess, true)},
        {.tells = false, .success = true, .first = LogCode});
};

ACTION(AddfcfsTicket, "Addfcfs Ticket", Out<Text> encodedAction) {
    return Serve(self, KorvaneClientAPI::AddFCFSTicket, {},
                 {[=](const FcfsTicketAddResponse& answer) { encodedAction = answer.encodedAction; }}, Succeed);
};

ACTION(UsefcfsTicket, "Usefcfs Ticket", int64_t ticketId, Text uri, Out<Text> popupTitle, Out<Text> popupContent) {
    // Makes a step that looks the text up only when it runs. The step keeps the bare pointer to
    // the key, so keys have to be string literals or live as long.
    const auto say = [](Out<Text> where, const char* key) { return [=] { where = GetGlobalText(key); }; };
    // A failure's title is set whatever the error is, its content only for the four known ones. An
    // expired ticket gives POPUP_FCFS_FAIL_TITLE with POPUP_FCFS_FAIL_EXPIRE_TEXT, and so does one
    // that doesn't exist. An error outside the list leaves popupContent unwritten here.
    return Serve(
        self, KorvaneClientAPI::UseFCFSTicket, {.fcfsTicketId = ticketId, .deeplinkUrl = uri},
        {Into(""), say(popupTitle, "POPUP_FCFS_SUCCESS_TITLE"), say(popupContent, "POPUP_FCFS_SUCCESS_TEXT")},
        {.known = {{{Error::NOT_EXIST_FCFS_TICKET_ERROR, Error::FCFS_TICKET_EXPIRED_ERROR},
                    say(popupContent, "POPUP_FCFS_FAIL_EXPIRE_TEXT")},
                   {Error::NOT_ELIGIBLE_FCFS_TICKET_ERROR, say(popupContent, "POPUP_FCFS_FAIL_NOT_ELIGIBLE_TEXT")},
                   {Error::ALREADY_USED_FCFS_TICKET_ERROR, say(popupContent, "POPUP_FCFS_FAIL_ALREADY_USED_TEXT")}},
         .success = true,
         .first = [=](const KorvaneHTTPError&) { popupTitle = GetGlobalText("POPUP_FCFS_FAIL_TITLE"); }});
};

}

}
