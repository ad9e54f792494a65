/*
 * Sends purchase requests straight to the local server, without a client, to see which of them it
 * refuses. A purchase takes two steps: Order asks for a progress id, and PayBucks or PayInStore
 * completes that id. The tests put these steps in wrong orders, repeat them or mix up their ids,
 * and then look at the error, the balances or the inbox. Settings are amended in the server while
 * it runs.
 */
#include <gtest/gtest.h>

#include "local/PlayerFixture.h"
#include "local/features/Levels.h"
#include "local/features/account/Login.h"
#include "local/features/shop/Bucks.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

// What the local server does with requests that no honest client sends.
struct PurchaseRulesTest : PlayerFixture {
    static constexpr int COINS = 101, BOOSTER = 1100, DEARER_BOOSTER = 1101, POT_ON_SALE = 401;

    // Without promotions the prices and amounts stay fixed, and the pot on sale can't be ordered.
    PurchaseRulesTest() { server.Amend("promotions", Json::Parse(R"({"isOn": false})")); }

    // 0 when it is refused.
    int64_t Order(int productId, int64_t target = 0) {
        // A target is the purchase that a booster belongs to; 0 stands for none.
        const PurchaseCreateProgressRequest order{.productId = productId, .targetPurchaseId = static_cast<int>(target)};
        if (Try("/v0/purchase/create_progress", order) != Error::OK) return 0;
        return answer.As<PurchaseCreateProgressResponse>()->purchaseProgressId;
    }
    Error PayBucks(int64_t id) {
        return Try("/v2/purchase/complete", PurchaseCompleteRequestV2{.purchaseProgressId = id, .useBucks = true});
    }
    // The receipt is the same text in each call, so a second accepted payment would be one receipt
    // used twice.
    Error PayInStore(int64_t id, std::string signature) {
        return Try("/v2/purchase/complete",
                   PurchaseCompleteRequestV2{.purchaseProgressId = id, .receipt = "paid", .signature = signature});
    }
    std::pair<int64_t, int64_t> CoinsAndBucks() {
        std::pair<int64_t, int64_t> both;
        Visit([&](Call& call) { both = {call.player.me.credit, Bucks(call)}; });
        return both;
    }
};

TEST_F(PurchaseRulesTest, NothingIsGrantedTwiceOrUnpaid) {
    const int64_t id = Order(COINS);
    // The order for the pack exists, but a booster needs a purchase that is completed.
    EXPECT_EQ(Order(BOOSTER, id), 0) << "its pack isn't paid";
    EXPECT_EQ(PayInStore(id, ""), Error::INVALID_PURCHASE_ERROR);
    EXPECT_EQ(PayBucks(id + 100), Error::INVALID_PURCHASE_ERROR);
    EXPECT_EQ(Try("/v0/purchase/redeem_bonus", PurchaseRedeemBonusRequest{.productId = COINS}),
              Error::INVALID_PURCHASE_ERROR);
    // One sum checks three refusals, since an accepted order would add its id.
    EXPECT_EQ(Order(POT_ON_SALE) + Order(199) + Order(-1), 0);

    EXPECT_EQ(PayBucks(id), Error::OK);
    EXPECT_EQ(PayBucks(id), Error::ALREADY_PROCESSED_RECEIPT_ERROR);
    // 1,000,000 at the start and the pack's 2,750,000 make 3,750,000. Bucks are counted in cents,
    // so 499 is $4.99, taken once although the id was sent twice.
    EXPECT_EQ(CoinsAndBucks(), std::pair(int64_t{3'750'000}, int64_t{20'000 - 499}));

    EXPECT_EQ(Order(DEARER_BOOSTER, id), 0);
    EXPECT_EQ(Try("/v0/purchase/redeem_free_coin_booster",
                  PurchaseRedeemFreeCoinBoosterRequest{.productId = BOOSTER, .targetPurchaseId = static_cast<int>(id)}),
              Error::INVALID_PURCHASE_ERROR);
    // Both orders are made before either is paid, so both get an id. The rule of one booster for a
    // pack must therefore be checked again at the payment.
    const int64_t first = Order(BOOSTER, id), second = Order(BOOSTER, id);
    EXPECT_EQ(PayBucks(first), Error::OK);
    EXPECT_EQ(PayBucks(second), Error::INVALID_PURCHASE_ERROR);

    server.Amend("shop", Json::Parse(R"({"storeSignature": "store"})"));
    EXPECT_EQ(PayInStore(Order(COINS), "forged"), Error::INVALID_PURCHASE_ERROR);
    EXPECT_EQ(PayInStore(Order(COINS), "store"), Error::OK);
    // The order is new but the receipt was used in the line before, so the receipt itself must be
    // remembered and not just the id.
    EXPECT_EQ(PayInStore(Order(COINS), "store"), Error::ALREADY_PROCESSED_RECEIPT_ERROR);
}

TEST_F(PurchaseRulesTest, AFreeBoosterIsSentOnlyWhereItsScreenHasPromisedIt) {
    constexpr int CHEAP_COINS = 100, LOUNGE_DAYS = 3301;
    server.Amend("test", Json::Parse(R"({"events": [{"hours": 24, "info": {"id": 900, "type": "FREE_COIN_BOOSTER",
        "constraints": {}}}]})"));
    // Logs in before it counts, as a reopened game would, because that is when the server sends
    // what was promised and not taken.
    const auto countLetters = [this] {
        Ask<LoginResponse>(LOGIN_PATH, LoginRequest());
        return std::ranges::count(Ask<InboxListResponseV1>("/v1/inbox/list").inboxList,
                                  RewardCauseType::REDEEM_FREE_COIN_BOOSTER, &InboxInfoV1::rewardCauseType);
    };
    // These two packs promise no free booster, even while the event runs, so no letter may follow.
    for (const int pack : {CHEAP_COINS, LOUNGE_DAYS}) {
        ASSERT_EQ(PayBucks(Order(pack)), Error::OK);
        EXPECT_EQ(countLetters(), 0) << pack;
    }
    const int64_t taken = Order(COINS);
    ASSERT_EQ(PayBucks(taken), Error::OK);
    // This booster is taken at once, so the next login has nothing left to send for its purchase.
    const PurchaseRedeemFreeCoinBoosterRequest take{.productId = BOOSTER, .targetPurchaseId = static_cast<int>(taken)};
    EXPECT_EQ(Try("/v0/purchase/redeem_free_coin_booster", take), Error::OK);
    EXPECT_EQ(countLetters(), 0);
    ASSERT_EQ(PayBucks(Order(COINS)), Error::OK);
    EXPECT_EQ(countLetters(), 2) << "coins and points";
    EXPECT_EQ(countLetters(), 2) << "once";
}

TEST_F(PurchaseRulesTest, AVoucherThatIsPaidForDoesntComeBack) {
    Visit([](Call& call) { SetLevel(call, 5); });
    // Gives the product of the first voucher among the lobby's letters, or 0. Letters of another
    // kind fail one of the two casts and are passed over.
    const auto findVoucher = [this] {
        const auto lobby = Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest());
        for (const InboxInfoV1& letter : lobby.inboxList)
            if (const auto* const inside = letter.extraData.As<InboxExtraDataReward>())
                if (const auto* const voucher = inside->reward->value.As<RewardInfoValuePurchaseCoupon>())
                    return voucher->product->id;
        return 0;
    };
    const int voucher = findVoucher();
    // Buying something else must leave the voucher in place.
    ASSERT_EQ(PayBucks(Order(COINS)), Error::OK);
    EXPECT_EQ(findVoucher(), voucher);
    ASSERT_EQ(PayBucks(Order(voucher)), Error::OK);
    EXPECT_EQ(findVoucher(), 0) << "the game was closed before the inbox took it";
}

TEST_F(PurchaseRulesTest, AnItemOfNoKindIsPassedOverAndHugeAmountsAreExact) {
    // The amount is 1,000,000 below the largest int64_t, so with the player's first 1,000,000 it
    // lands exactly on the limit. A double couldn't hold it exactly. The second purchase would
    // overflow and has to stop at the limit.
    server.Amend("test",
                 Json::Parse(R"({"anywhere": [{"id": 99000, "price": 1, "enableBucksPurchase": true, "itemList": [
        {"itemType": 999}, {"itemType": "CREDIT", "itemDetailInfo": {"baseCredit": 9223372036853775807}}]}]})"));
    EXPECT_EQ(PayBucks(Order(99000)), Error::OK);
    EXPECT_EQ(CoinsAndBucks().first, std::numeric_limits<int64_t>::max());
    EXPECT_EQ(PayBucks(Order(99000)), Error::OK);
    EXPECT_EQ(CoinsAndBucks().first, std::numeric_limits<int64_t>::max()) << "a balance stops there";
}

}
