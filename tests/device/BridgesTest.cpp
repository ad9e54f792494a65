/*
 * Checks the bridges between the game and the native side of a device: purchases, logins, images,
 * server address and notifications. The callbacks handed to the bridges write what they hear into
 * one string, which the tests compare as a whole, so order and repeats count too. Without a Phone
 * the bridges answer as a desktop does. With one, calls are noted as text and the test plays the
 * native side by sending answers back with Tell.
 */
#include <gtest/gtest.h>

#include "TestFolders.h"
#include "device/NativeHelper.h"
#include "device/Phone.h"
#include "device/PurchaseManager.h"
#include "device/SocialManager.h"
#include "engine/text/Date.h"
#include "engine/text/Encoding.h"
#include "state/ServerValues.h"

using namespace Korvane;

namespace {

struct BridgesTest : testing::Test, TestFolders, ::Test::ServerValues {
    BridgesTest() {
        SceneObject& device = SceneObject::Create("Device");
        // Phone::Tell addresses its answers to an object named "Device", so the three components
        // must sit on an object of that name.
        device.Add<NativeHelper>(), device.Add<PurchaseManager>(), device.Add<SocialManager>();
    }
    TextCallback Note(const std::string& who) {
        // The result keeps a pointer to the fixture and a copy of who, so it can be called after
        // Note has returned, but not after the fixture is gone.
        return [this, who](const std::string& text) { heard += who + "(" + text + ")"; };
    }
    void Buy(int64_t progressId = 77) {
        const auto paid = [this](const PurchaseResult& result) {
            // Receipt and id are joined, so receipt "secret" of purchase 77 is heard as
            // "paid(secret77)".
            Note("paid")(result.Receipt + std::to_string(result.PurchaseProgressId));
        };
        PurchaseManager::Purchase(3, "coins", false, progressId, paid, Note("failed"), Note("pending"));
    }
    void LogIn() {
        SocialManager::LoginFB([this](const auto& user) { Note("login")(user ? user->id : "nobody"); });
    }
    std::string Take() { return std::exchange(heard, ""); }

    std::string heard;
};

}

TEST_F(BridgesTest, ADesktopRefusesWhatItCannotDo) {
    NativeHelper::Initialize();
    SocialManager::Initialize();
    Buy();
    PurchaseManager::ConsumeUnclaimedPurchase(Note("unclaimed"));
    LogIn();
    SocialManager::ShareMessengerFB("https://example.org", Note("shared"));
    NativeHelper::GetImage(10, 10, Note("image"));
    world.Frame(0.02);
    // Each request is answered even though no store or network is there, so a caller that waits
    // for its callback is not left hanging.
    EXPECT_EQ(heard,
              "failed(This device has no store.)unclaimed(NO_UNCLAIMED_PURCHASE)login(nobody)shared(Error)image()");
    EXPECT_FALSE(NativeHelper::GetAppSettingsPipModeAvailable());
    EXPECT_NE(NativeHelper::GetDeviceID(), "");
    EXPECT_GT(NativeHelper::GetFreeDiskSpace(), 0);
}

TEST_F(BridgesTest, APurchaseEndsOnce) {
    Phone phone;
    const std::string receipt = ToBase64(R"({"receipt": "secret", "signature": "s", "purchaseProgressId": 77})");
    const std::pair<std::vector<std::string>, const char*> cases[] = {
        {{"Pending cash", receipt, receipt}, "pending( cash)paid(secret77)"},
        {{"Error", receipt}, "failed()"},
        {{ToBase64(R"({"receipt": "secret"})")}, "failed(The store's answer can't be read.)"},
        {{"error!"}, "failed(The store's answer can't be read.)"},
    };
    for (const auto& [answers, expected] : cases) {
        Buy();
        EXPECT_EQ(phone.TakeCalls(), "purchase 3 coins false 77 OnPurchaseManagerCallback;");
        for (const std::string& answer : answers) phone.Tell("OnPurchaseManagerCallback", answer);
        EXPECT_EQ(Take(), expected);
    }
    // What was bought may be reported in the log, but the receipt's content must not show up
    // there.
    EXPECT_FALSE(log.Has("secret"));
}

TEST_F(BridgesTest, ALatePaymentIsKeptForItsOwnPurchase) {
    Phone phone;
    const auto pay = [&](int64_t id) {
        const std::string receipt =
            ToBase64(fmt::format(R"({{"receipt": "r", "signature": "s", "purchaseProgressId": {}}})", id));
        phone.Tell("OnPurchaseManagerCallback", receipt);
        return receipt;
    };
    const auto getUnclaimed = [&](const char* ofStore) {
        PurchaseManager::ConsumeUnclaimedPurchase(Note(""));
        phone.Tell("OnConsumeUnclaimedPurchaseCallback", ofStore);
        return Take();
    };
    Buy(1);
    phone.Tell("OnPurchaseManagerCallback", "Pending");
    // The first purchase is given up while its payment is still pending, which lets the second one
    // begin.
    PurchaseManager::EndPurchase();
    Buy(2);
    Take();
    const std::string late = pay(1);
    // The payment carries id 1 while purchase 2 is open, so it must not end that one; it is put
    // aside instead.
    EXPECT_EQ(Take(), "");
    pay(2);
    pay(2);  // it has come already
    EXPECT_EQ(Take(), "paid(r2)");

    // An answer from the store goes first. The receipt put aside is handed out when the store has
    // none, in the same encoded form in which it came.
    EXPECT_EQ(getUnclaimed("another"), "(another)");
    EXPECT_EQ(getUnclaimed("NO_UNCLAIMED_PURCHASE"), "(" + late + ")");
    PurchaseManager::ForgetUnclaimed(late);
    // Nothing is left after the late one is forgotten, so the repeated payment of purchase 2 was
    // not put aside.
    EXPECT_EQ(getUnclaimed("NO_UNCLAIMED_PURCHASE"), "(NO_UNCLAIMED_PURCHASE)");
}

TEST_F(BridgesTest, KeepsAReceiptUntilItIsCleared) {
    // The id is larger than 32 bits can hold, so this also shows that it is not cut short on its
    // way into the JSON.
    PurchaseManager::SetLastPurchaseReceipt("coins", {"r", "s", "USD", "1.99", 5'000'000'000});
    EXPECT_EQ(
        FromBase64(PurchaseManager::GetLastPurchaseReceiptEncodedJson()),
        R"({"sku":"coins","receipt":"r","signature":"s","currencyCode":"USD","localPrice":"1.99","purchaseProgressId":5000000000})");
    PurchaseManager::ClearLastPurchaseReceipt();
    EXPECT_EQ(PurchaseManager::GetLastPurchaseReceiptEncodedJson(), "");
}

TEST_F(BridgesTest, TheLastWhoAskedGetsTheAnswerEvenADamagedOne) {
    Phone phone;
    NativeHelper::GetImage(1, 2, Note("first"));
    NativeHelper::GetImage(3, 4, Note("second"));
    // The second request has replaced the first. It takes the first answer, and the other answer
    // finds nobody waiting.
    for (int i = 0; i < 2; ++i) phone.Tell("OnProfileImageLoaded", ToBase64("png"));
    NativeHelper::GetImage(3, 4, Note("third"));
    phone.Tell("OnProfileImageLoaded", "#!");
    for (const char* const answer : {R"({"id": "42"})", "error"}) LogIn(), phone.Tell("OnLoginFBCallback", answer);
    // An answer that can't be decoded still reaches the caller, as an empty image or as no user.
    EXPECT_EQ(heard, "second(png)third()login(42)login(nobody)");

    phone.Tell("SetBlackboardValue", "campaign:spring:more");
    // The text is split at the colons into name and value, and what follows a second colon is
    // dropped.
    EXPECT_EQ(Get<std::string>("/campaign"), "spring");
}

TEST_F(BridgesTest, AsksForAnAddressUntilThereIsOne) {
    Phone phone;
    EXPECT_EQ(NativeHelper::GetServerBaseUrl(), "");
    phone.results["getServerBaseUrl"] = "https://a";
    EXPECT_EQ(NativeHelper::GetServerBaseUrl() + NativeHelper::GetServerBaseUrl(), "https://ahttps://a");
    // Three reads make two calls: the empty answer is not kept, so it is asked for again, but the
    // address is.
    EXPECT_EQ(phone.calls, "getServerBaseUrl;getServerBaseUrl;");
}

TEST_F(BridgesTest, ANotificationWaitsForTheEndOfTheQuietHours) {
    Phone phone;
    Set("/values/misc/LOCAL_PUSH/DO_NOT_DISTURB_SETTING/ALTERNATIVE_HOUR", 9);
    Set("/values/misc/LOCAL_PUSH/DO_NOT_DISTURB_SETTING/HOUR_LIST", List<int>{23, 2, 9});
    // The offset is subtracted to get the moment of local midnight, so the hours below hold in
    // whatever time zone the test runs.
    const int64_t day = Date{2026, 7, 1}.ToMoment(), midnight = day - LocalOffset(day);
    const HeldClock clock(midnight);
    // 23:30 waits 9.5 hours until 09:00 the next day, and 02:15 waits 6.75 hours until 09:00 the
    // same day. 09:10 is in a quiet hour too, but that day's 09:00 is past, so it waits 23 hours
    // 50 minutes. Noon is not shifted.
    for (const auto& [minute, shift] : {std::pair{23 * 60 + 30, 34200}, {135, 24300}, {550, 85800}, {720, 0}}) {
        NativeHelper::SetLocalPush(1, "s", "m", minute * 60, "t", true);
        const int delay = minute * 60 + shift;
        // The native side gets the delay in seconds and the moment itself in milliseconds.
        EXPECT_EQ(phone.TakeCalls(), fmt::format("setLocalPush 1 s m t {} {};", delay, midnight + delay * 1000));
    }
}
