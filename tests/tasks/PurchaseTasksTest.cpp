/*
 * Plays purchases through between the shop's tasks, the store on the phone and the server. Buy
 * leaves the task waiting for the store, Pay brings the receipt and lets the server answer,
 * IsFulfilled looks for the report to the store and confirms it, and GoOn then steps the task to
 * its result. The receipt that PurchaseManager keeps links these steps: it has to outlast an
 * answer that decides nothing, and to go once the purchase is granted or refused.
 */
#include "device/NativeHelper.h"
#include "device/Phone.h"
#include "device/PurchaseManager.h"
#include "engine/text/Encoding.h"
#include "tasks/ServedTasksFixture.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Shop.h"

using namespace Korvane;
using namespace Korvane::ClientModels;
using ::Test::SetState;

namespace {

struct PurchaseTasksTest : Test::ServedTasksFixture {
    PurchaseTasksTest()
        : ServedTasksFixture({"ERROR_DAILY_BOOST_ALREADY_EXIST", "PURCHASE_NEEDS_SUPPORT",
                              "POPUP_PURCHASE_RECOVER_DEFAULT_TEXT", "ITEM_NAME_GEM"}) {
        SceneObject::Create("Device").Add<PurchaseManager>();
        SetState(main, "/me/gem", int64_t{100});
        SetState(board, "/product/id", 7);
        SetState(board, "/product/price", 4.99);
        SetState(board, "/product/skuAndroid", "coins");
        SetState(board, "/product/isSubscription", false);
    }

    // The extra fields are put right behind the last one, so they have to begin with a comma.
    std::string Buy(const std::string& more = "") {
        return Do("PurchaseComplete", R"("productBBValue": "product", "purchaseProgressID": 5)" + more, {"isSuccess"});
    }
    void Pay() {
        Phone::Tell("OnPurchaseManagerCallback", receipt);
        Settle();
    }
    // Whether the store was told that all is delivered. It confirms that.
    bool IsFulfilled() {
        // TakeCalls empties the record, so the same report is not found twice.
        if (phone.TakeCalls().find("reportPurchaseFulfillment") == std::string::npos) return false;
        Phone::Tell("OnReportPurchaseFulfillmentCallback", "");
        return true;
    }
    static bool KeepsReceipt() { return !PurchaseManager::GetLastPurchaseReceiptEncodedJson().empty(); }

    Phone phone;
    const std::string receipt = ToBase64(R"({"sku": "coins", "receipt": "the-receipt", "signature": "s"})");
};

TEST_F(PurchaseTasksTest, APurchaseIsRegisteredPaidGrantedAndConfirmed) {
    SetState(board, "/triggerType", InAppMessageTriggerType::CLOSE_SHOP);
    Grant("/v0/purchase/create_progress", PurchaseCreateProgressResponse{.purchaseProgressId = 5});
    EXPECT_EQ(Do("PurchaseCreateProgress", R"("productBBValue": "product", "creditWheelEventID": 3)",
                 {"isSuccess", "saveAsPurchaseProgressID", "saveAsShopEventFlag"}),
              "true 5 true");
    const auto registered = LastRequest<PurchaseCreateProgressRequest>();
    EXPECT_EQ(std::tuple(registered.productId, registered.cmwBonusEventId, registered.iamTriggerType),
              std::tuple(7, 3, "CLOSE_SHOP"));
    // The price of 4.99 is reported in hundredths, as 499.
    EXPECT_NE(reports.find("price=499 product_id=7"), reports.npos);

    EXPECT_EQ(Buy(), "running");
    EXPECT_EQ(phone.TakeCalls(), "purchase 7 coins false 5 OnPurchaseManagerCallback;");
    Pay();
    EXPECT_EQ(LastRequest<PurchaseCompleteRequestV2>().receipt, "the-receipt");
    // The server has granted the purchase, but the receipt stays until the store confirms.
    EXPECT_TRUE(KeepsReceipt());
    ASSERT_TRUE(IsFulfilled());
    EXPECT_EQ(GoOn({"isSuccess", "/purchaseResponse/productID"}), "true 7");
    EXPECT_FALSE(KeepsReceipt() || log.Has("the-receipt"));
}

TEST_F(PurchaseTasksTest, ARefusedReceiptIsDoneWith) {
    for (const auto& [error, told] :
         {std::pair(Error::DAILY_BOOST_ALREADY_EXIST_ERROR, "ERROR_DAILY_BOOST_ALREADY_EXIST"),
          std::pair(Error::INVALID_PURCHASE_ERROR, "PURCHASE_NEEDS_SUPPORT")}) {
        Refuse("/v2/purchase/complete", error);
        Buy();
        Pay();
        // A refusal is final, so the receipt goes at once, before the store has confirmed
        // anything.
        EXPECT_FALSE(KeepsReceipt());
        ASSERT_TRUE(IsFulfilled());
        EXPECT_EQ(GoOn({"isSuccess"}), "false");
        EXPECT_EQ(Told(), told);
    }
}

TEST_F(PurchaseTasksTest, AReceiptThatTheServerHasNotJudgedIsKeptUntilItIsRecovered) {
    // The transfer succeeds but its body can't be read, so the purchase is neither granted nor
    // refused.
    const HttpServer::Answer unreadable{200, "\x08\x01\x12\x7f"};
    Answer("/api/v2/purchase/complete", unreadable);
    Buy();
    Pay();
    EXPECT_FALSE(IsFulfilled());
    EXPECT_EQ(Told(), "ERROR_UNEXPECTED");

    // Another one that fails doesn't take it along.
    Buy();
    Phone::Tell("OnPurchaseManagerCallback", "Error3");
    EXPECT_EQ(GoOn({"isSuccess", "/me/purchaseErrorCode"}), "false 3");
    EXPECT_EQ(LastRequest<PurchaseUpdateProgressRequest>().errorMessage, "3");

    // Each round first checks that the one before it left the receipt in place. The task ends with
    // success either way, so it is the report to the store that shows whether the purchase went
    // through.
    const auto recover = [&] {
        EXPECT_TRUE(KeepsReceipt());
        EXPECT_EQ(Do("PurchaseRecover"), "running");
        Phone::Tell("OnConsumeUnclaimedPurchaseCallback", receipt);
        Settle();
        const bool isFulfilled = IsFulfilled();
        EXPECT_EQ(GoOn(), "");
        return isFulfilled;
    };
    Answer("/api/v4/purchase/recover", unreadable);
    EXPECT_FALSE(recover());
    for (const Error error : {Error::SERVER_UNDER_CONSTRUCTION, Error::INTERNAL_ERROR}) {
        Refuse("/v4/purchase/recover", error);
        EXPECT_FALSE(recover());
    }
    PurchaseRecoverResponseV4 granted;
    granted.itemUseResultList.push_back(ItemUseResult{.itemType = ItemType::GEM});
    Grant("/v4/purchase/recover", granted);
    EXPECT_TRUE(recover());
    EXPECT_FALSE(KeepsReceipt());
    EXPECT_EQ(Show({"/enableRecoverProduct", "/unknownRecoverProduct"}), "true false");
}

TEST_F(PurchaseTasksTest, WhatIsPaidIsGrantedEvenIfTheShopIsGone) {
    Buy();
    // The task and its blackboard go while the store is still busy, so the price of 4.99 below
    // can't come from either of them.
    task = nullptr;
    board.Clear();
    Pay();
    ASSERT_TRUE(IsFulfilled());
    EXPECT_EQ(Show({"/purchaseResponse/price"}), "4.99");
}

TEST_F(PurchaseTasksTest, BucksPayWithoutTheStoreButNoSubscription) {
    SetState(board, "/product/enableBucksPurchase", true);
    // With enough bucks the server is asked without a payment in the store, and the first thing
    // the store hears is the report of the delivery.
    Buy(R"(, "hasSufficientBucks": true)");
    EXPECT_TRUE(LastRequest<PurchaseCompleteRequestV2>().useBucks);
    EXPECT_TRUE(phone.TakeCalls().starts_with("reportPurchaseFulfillment"));
    SetState(board, "/product/isSubscription", true);
    Buy(R"(, "hasSufficientBucks": true)");
    EXPECT_TRUE(phone.TakeCalls().starts_with("purchase 7"));
}

TEST_F(PurchaseTasksTest, GemsAreSpentOnlyForWhatIsGranted) {
    SetState(board, "/product/gemPrice", int64_t{30});
    Refuse("/v0/purchase/gem_payment", Error::NOT_ENOUGH_GEM_ERROR);
    EXPECT_EQ(Do("BuyItemWithGem", R"("valueA": "product")", {"isSuccess"}) + Show({"/me/gem"}) + Told(), "false100");
    // The refusal above served one request. This one is granted by default, and 100 gems less 30
    // leave 70.
    EXPECT_EQ(Do("BuyItemWithGem", R"("valueA": "product")", {"isSuccess"}) + Show({"/me/gem"}), "true70");

    const char* const booster = R"("product": "product", "freeCoinBoosterEventId": "event")";
    // The field holds the name of a variable. Without a value there the task fails, and once it is
    // 4, that number goes into the request.
    EXPECT_EQ(Do("RedeemFreePotOfGoldBooster", booster), "failed");
    SetState(board, "/event", 4);
    EXPECT_EQ(Do("RedeemFreePotOfGoldBooster", booster), "");
    EXPECT_EQ(LastRequest<PurchaseRedeemFreePogBoosterRequest>().freePogBoosterEventId, 4);
}

}
