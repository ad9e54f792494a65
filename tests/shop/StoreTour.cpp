/*
 * Buys packs through a pretended phone store and over a failing connection, and checks that a
 * payment is granted once however the answers arrive. A tap makes the client ask StorePhone, which
 * notes the progress id; TakePayment makes a signed payment for that id, and Say brings the
 * store's answer to the client. A payment stays unclaimed in the phone until the client reports
 * its delivery, so a new start can pick it up again.
 */
#include "device/Phone.h"
#include "engine/text/Encoding.h"
#include "local/features/shop/Products.h"
#include "shop/ShopTour.h"
#include "tours/BadLine.h"

namespace Korvane {

// Purchases for which the player has no bucks.
struct StoreTour : ShopTour {
    // It keeps what is paid until it hears that it was delivered.
    struct StorePhone : Phone {
        // Apart from the network question, a handled call still goes on to Phone::Call. The first
        // argument names the method that the client wants to be answered on.
        Value Call(std::string_view type, std::string_view method, std::span<const Value> arguments) override {
            if (method == "isNetworkAvailable") return true;
            if (method == "purchase") progressId = arguments[3].To<int64_t>();
            // Hands the payment out but keeps it. Just the report of its delivery clears it, so a
            // crash in between loses nothing.
            if (method == "consumeUnclaimedPurchase")
                Answer("Device", arguments[0].Text(), unclaimed.empty() ? "NO_UNCLAIMED_PURCHASE" : unclaimed);
            if (method == "reportPurchaseFulfillment" && hearsOfDelivery) {
                unclaimed.clear();
                Answer("Device", arguments[0].Text(), "");
            }
            return Phone::Call(type, method, arguments);
        }
        void Say(const std::string& answer) { Answer("Device", "OnPurchaseManagerCallback", answer); }
        // Gives a reference to the payment that is cleared on delivery, so a caller who needs the
        // text later has to copy it. It must be called while progressId is still that of the order
        // to be paid.
        const std::string& TakePayment() {
            return unclaimed = ToBase64(fmt::format(
                       R"({{"sku": "cents_199", "receipt": "paid {0}", "signature": "store", "purchaseProgressId": {0}}})",
                       progressId));
        }

        int64_t progressId = 0;
        std::string unclaimed;
        bool hearsOfDelivery = true;
    };

    StoreTour() {
        Amend("shop", R"({"storeSignature": "store"})");
        // 100 cents are less than the pack's $1.99, so the purchase has to go to the store.
        Prepare([](Local::Call& call) { Local::Bucks(call) = 100; });
    }
    void AskStore(StorePhone& phone) {
        // Reset first, or the wait below would end at once with the id of an earlier order.
        phone.progressId = 0;
        Tap("Shop Item 1/Buy");
        WaitUntil("the store is asked", [&] { return phone.progressId != 0; });
    }
    // The player starts with 1,000,000 coins, and the pack has as many: two packs make 3,000,000.
    void ExpectPacks(int count) { EXPECT_EQ(Me().credit, (1 + count) * 1'000'000); }
};

TEST_F(StoreTour, ADesktopHasNone) {
    Start();
    OpenShop();
    Tap("Shop Item 1/Buy");
    WaitForText("This costs $1.99.\nYou have $1.00");
    Stop("too few bucks");
    ExpectPacks(0);
    EXPECT_EQ(Bucks(), 100);
}

TEST_F(ShopTour, WhatIsSoldNoMoreSaysSo) {
    Start();
    OpenShop();
    // Changed after the shop was opened, so the client still offers the pack and learns of it from
    // the refusal.
    Prepare([](Local::Call& call) { Local::OfferProduct(call, {.id = 100}); });  // which has no price
    Tap("Shop Item 1/Buy");
    WaitForText("You have paid nothing.");
    Stop("refused");
    Back();
    ExpectBalances();
    EXPECT_EQ(Bucks(), 20'000);
}

TEST_F(ShopTour, OnABadLineEachPackIsPaidAndGrantedOnce) {
    constexpr int PACKS = 6;
    BadLine line(server->OpenPort());
    url = line.GetUrl();
    Start();
    OpenShop();
    // Mishaps begin once the shop is open, so they strike the purchases and not the start.
    line.mishapShare = 0.5;
    for (int bought = 0; bought < PACKS; ++bought) {
        Tap("Shop Item 1/Buy");
        const auto isShown = [&] {
            TryTap("Button Yes");  // to the price, and to try again
            return TryTap("Purchase Result/Button Collect");
        };
        WaitUntil("the result", isShown, 600);
    }
    ExpectBalances();
    // Makes sure that the line really failed often enough for the balances below to mean
    // something.
    EXPECT_GT(line.mishaps, PACKS / 2);
    EXPECT_EQ(Me().credit, (1 + PACKS) * 1'000'000);
    EXPECT_EQ(Bucks(), 20'000 - PACKS * 199);
}

TEST_F(StoreTour, APhonesStoreSucceedsWaitsAndFails) {
    Start();
    StorePhone phone;
    OpenShop();
    AskStore(phone);
    phone.Say("Error6");
    WaitForText("not taken your payment");
    Tap("Button Yes");
    ExpectPacks(0);

    AskStore(phone);
    phone.Say("Pending");
    Tap("Popup Wait Pending Purchase/Button Close");
    WaitUntilGone("Checkout");
    // Pays for the order whose popup was closed. The copy is needed, because the next payment
    // overwrites the phone's own.
    const std::string late = phone.TakePayment();

    AskStore(phone);
    phone.Say("Pending");
    // The payment for the first order arrives while the second is pending. It must neither close
    // the second one's popup nor grant a pack yet.
    phone.Say(late);
    WaitFor("Popup Wait Pending Purchase");
    Run(2);
    ExpectPacks(0);
    phone.Say(phone.TakePayment());
    Tap("Purchase Result/Button Collect");
    ExpectBalances();
    ExpectPacks(1);
    EXPECT_EQ(phone.unclaimed, "");

    Start();
    // The phone has nothing unclaimed any more, so what arrives now is the late payment it
    // reported earlier.
    WaitForText("Your purchase of coins has arrived");
    ExpectPacks(2);
}

TEST_F(StoreTour, WhatIsPaidBeforeACrashIsGrantedOnce) {
    StorePhone phone;
    Start();
    OpenShop();
    AskStore(phone);
    // Paid, but the client isn't told. It finds the payment when it asks the phone after the next
    // start.
    phone.TakePayment();
    Start();
    WaitForText("Your purchase of coins has arrived");
    Stop("recovered");
    Tap("Button Yes");
    ExpectBalances();
    ExpectPacks(1);

    // This time the server has granted it, and only the store doesn't know.
    OpenShop();
    AskStore(phone);
    phone.hearsOfDelivery = false;
    phone.Say(phone.TakePayment());
    WaitUntil("it is granted", [&] { return Me().purchaseCount == 2; });
    phone.hearsOfDelivery = true;
    // The phone offers the same payment again. The count must stay at two, and the phone must now
    // hear of the delivery and let the payment go.
    Start();
    ExpectBalances();
    ExpectPacks(2);
    EXPECT_EQ(phone.unclaimed, "");
}

}
