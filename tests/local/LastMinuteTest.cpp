/*
 * Checks what a price, a multiplier or a gift is worth when a request names an event that is
 * running, has just ended or is over. The fixture sets up four events of 24 hours and keeps their
 * running ids. A request then carries one of these ids, or 0 for none, and the tests compare the
 * gems, coins or bucks that moved. No test waits for real time: each sets the clock around the
 * day's end, and the ids stay those of the first day.
 */
#include "local/PlayerFixture.h"
#include "local/features/Events.h"
#include "local/features/shop/Bucks.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Play.h"
#include "wire/messages/Shop.h"

namespace Korvane::Local {

// An event that ends with the day, and a minute for who has still seen it.
struct LastMinuteTest : PlayerFixture {
    // Both amendments must come before the visit, which looks up what is running. A running
    // event's id ends in the configured one, so the remainder by 1000 finds it again: ids[3] is
    // the running TIME_BONUS.
    LastMinuteTest() {
        server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
        server.Amend("events", Json::Parse(R"({"events": [
            {"hours": 24, "info": {"id": 1, "type": "BONUS_SALE", "constraints": {"gameId": 1, "saleNumerator": 50}}},
            {"hours": 24, "info": {"id": 2, "type": "COIN_SHOP_EVENT_MULTIPLY", "constraints": {"multiplierNumerator": 200}}},
            {"hours": 24, "info": {"id": 3, "type": "TIME_BONUS", "constraints": {"multiplierNumerator": 300}}},
            {"hours": 24, "info": {"id": 4, "type": "DAILY_WHEEL_MULTIPLY", "constraints": {"multiplierNumerator": 300}}}]})"));
        Visit([this](Call& call) {
            call.player.me.gem = 1'000'000;
            for (const EventInfo& event : GetRunningEvents(call)) ids[event.id % 1000] = event.id;
        });
    }

    // Measures the price as the gems gone between two looks at the player. Bet and bonus are the
    // same in each call, so two results differ only by the event.
    int64_t PayForBonus(int saleEventId) {
        const int64_t before = Me().gem;
        EXPECT_EQ(
            Try("/v0/gem/use/bonus",
                GemUseBonusRequest{.gameId = 1, .ticketedBonusId = 1, .bet = 20'000, .bonusSaleEventId = saleEventId}),
            Error::OK);
        return before - Me().gem;
    }
    // Calls GiveProduct directly, not by a path, so a refusal is thrown out of here for ErrorOf to
    // catch.
    int64_t BuyCoins(int eventId) {
        const int64_t before = Me().credit;
        Visit([&](Call& call) { GiveProduct(call, {.productId = 100, .coinShopMultiplyEventId = eventId}); });
        return Me().credit - before;
    }

    std::map<int, int> ids;
};

TEST_F(LastMinuteTest, WhatTheScreenShowsCountsForAMomentAfterTheEnd) {
    const int64_t price = PayForBonus(0), coins = BuyCoins(0);
    // The division drops what has passed of the day: from 20'000 * DAY the end is 20'001 * DAY.
    const int64_t end = (now / DAY + 1) * DAY;
    // The second moment is past the end but within the grace, which is over at end + MINUTE.
    for (const int64_t moment : {end - 1, end + 30'000}) {
        now = moment;
        // A saleNumerator of 50 halves the price, and 10 gems either way are left for rounding.
        EXPECT_NEAR(PayForBonus(ids[1]), price / 2, 10);
        EXPECT_EQ(PayForBonus(0), price) << "nobody pays less than he has seen, either";
        EXPECT_EQ(BuyCoins(ids[2]), 2 * coins);
        EXPECT_EQ(BuyCoins(0), coins);
    }
    // The clock still stands at end + 30'000 from the loop's last round, so the wheel and the time
    // bonus are tried within the grace too.
    const auto wheel = Ask<DailyBonusWheelSpinResponse>("/v0/main/daily_bonus_wheel/spin",
                                                        DailyBonusWheelSpinRequest{.dailyWheelEventId = ids[4]});
    EXPECT_EQ(wheel.multiplier, 3);
    const auto collect = [this](int eventId) {
        return Ask<TimeBonusCollectResponse>("/v0/main/time_bonus/collect",
                                             TimeBonusCollectRequest{.timeBonusEventId = eventId})
            .earnCredit;
    };
    const int64_t bonus = collect(ids[3]);

    now = end + MINUTE;
    EXPECT_EQ(Try("/v0/gem/use/bonus",
                  GemUseBonusRequest{.gameId = 1, .ticketedBonusId = 1, .bet = 20'000, .bonusSaleEventId = ids[1]}),
              Error::INVALID_PURCHASE_ERROR);
    EXPECT_EQ(ErrorOf([&] { BuyCoins(ids[2]); }), Error::INVALID_PURCHASE_ERROR);
    now += DAY / 2;
    // The first collection was multiplied by 300 hundredths, so one without an event gives a third
    // of it.
    EXPECT_EQ(collect(0), bonus / 3);
}

// The kind of the event must fit, even while it runs. A purchase that names the time bonus gives
// plain coins, whereas a collection that names the wheel's event is refused.
TEST_F(LastMinuteTest, NoOtherEventTakesThePlaceOfTheOneThatWasShown) {
    EXPECT_EQ(BuyCoins(ids[3]), BuyCoins(0));
    EXPECT_EQ(Try("/v0/main/time_bonus/collect", TimeBonusCollectRequest{.timeBonusEventId = ids[4]}),
              Error::INVALID_PURCHASE_ERROR);
}

TEST_F(LastMinuteTest, BucksPayWhatWasOrderedOnlyWhileItIsShown) {
    Visit([](Call& call) { Bucks(call) = 100'000; });
    const auto order = [this] {
        return Ask<PurchaseCreateProgressResponse>(
                   "/v0/purchase/create_progress",
                   PurchaseCreateProgressRequest{.productId = 100, .coinShopMultiplyEventId = ids[2]})
            .purchaseProgressId;
    };
    // Both orders are made while the event runs, so only the time of payment tells them apart. The
    // coins are read last, before anything is paid.
    const int64_t paid = order(), forgotten = order(), before = Me().credit;
    const auto pay = [this](int64_t id) {
        return Try("/v2/purchase/complete", PurchaseCompleteRequestV2{.purchaseProgressId = id, .useBucks = true});
    };
    now = (now / DAY + 1) * DAY + 1;
    EXPECT_EQ(pay(paid), Error::OK);
    EXPECT_GT(Me().credit, before);
    now += HOUR;
    EXPECT_EQ(pay(forgotten), Error::INVALID_PURCHASE_ERROR);
}

TEST_F(LastMinuteTest, TheOddsOfABoosterAreThoseThatWereOnAtItsPurchase) {
    server.Amend("boosters", Json::Parse(R"({"events": [{"hours": 24, "info":
        {"id": 5, "type": "CREDIT_MULTIPLIER_WHEEL_MULTIPLY", "constraints": {"multiplierNumerator": 200}}}]})"));
    int booster = 0, event = 0;
    Visit([&](Call& call) {
        event = FindEvent(call, EventInfoType::CREDIT_MULTIPLIER_WHEEL_MULTIPLY)->id;
        for (const Shop& shop : GetShops(call))
            if (shop.type == ShopType::COIN_BOOSTER) booster = shop.productGroupList[0].productList[0].id;
    });
    Visit([](Call& call) { GiveProduct(call, {.productId = 101}); });  // of its price
    const auto getBest = [&](int eventId) {
        const ProbsRequest request{
            .probType = ProbType::CREDIT_MULTIPLIER_WHEEL, .eventId = eventId, .productId = booster};
        return Ask<ProbsResponse>("/v0/main/probs", request).probsInfo->probList[0].value;
    };
    const std::string doubled = getBest(event);
    EXPECT_NE(doubled, getBest(0));
    // An hour past the end is far beyond the grace, so it can't be what keeps the doubled odds:
    // they stay with the booster bought the day before.
    now = (now / DAY + 1) * DAY + HOUR;
    EXPECT_EQ(getBest(event), doubled);
}

TEST_F(LastMinuteTest, PocketMoneyIsPaidForAsLongAsItIsShown) {
    // Looking is more than a query here: a gift can be redeemed later only if the inbox has listed
    // it. 0 stands for an empty list.
    const auto look = [this]() -> int64_t {
        const auto inbox = Ask<InboxListResponseV1>("/v1/inbox/list");
        const auto& gifts = inbox.userBucksInfo->giftList;
        return gifts.empty() ? 0 : gifts[0].giftId;
    };
    const auto redeem = [this](int64_t day) {
        return Try("/v0/bucks/redeem_gift", BucksRedeemGiftRequest{.giftId = static_cast<int>(day)});
    };
    const auto count = [this] {
        int64_t bucks = 0;
        Visit([&](Call& call) { bucks = Bucks(call); });
        return bucks;
    };
    Visit([](Call& call) { Bucks(call) = 0; });
    now += DAY;
    const int64_t shown = look();
    now += 5 * DAY;
    EXPECT_EQ(redeem(shown), Error::OK);
    const int64_t gift = count();
    EXPECT_GT(gift, 0);
    // In turn: the gift already redeemed, a day on which he never looked, today's gift before he
    // looks, and tomorrow's.
    for (const int64_t day : {shown, shown + 1, shown + 5, shown + 6})
        EXPECT_NE(redeem(day), Error::OK) << "once, and only what he has seen";
    EXPECT_EQ(redeem(look()), Error::OK);
    EXPECT_EQ(count(), 2 * gift) << "no refusal pays";
}

}
