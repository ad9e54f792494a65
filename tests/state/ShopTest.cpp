/*
 * Checks the shop functions, which read the shop list, the player's values and the running events
 * from the blackboard. Tests fill that board through AddShop, Set or the wire messages, move the
 * held clock where time matters, and read the result back. They cover which shop and product are
 * chosen, when bonuses are ready, who is kept from buying, and what purchases, bucks and the daily
 * boost leave behind.
 */
#include <gtest/gtest.h>

#include "HeldTimeZone.h"
#include "app/errors/ErrorPopupHandler.h"
#include "app/errors/PurchaseRegion.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/NotingAnalytics.h"
#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "state/PlayerRecord.h"
#include "state/ServerValues.h"
#include "state/TimedEvents.h"
#include "state/metagames/HiddenObjects.h"
#include "state/shop/Bucks.h"
#include "state/shop/DailyBoost.h"
#include "state/shop/Purchases.h"
#include "state/shop/Shops.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Shop.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

struct ShopTest : testing::Test, Test::ServerValues, Test::TimedEvents {
    ShopTest() {
        Set("/me/tier", 1);
        Set("/me/credit", int64_t{1000});
    }

    // Without times, a default one.
    void AddShop(int id, ShopType type, int64_t start = 0, int64_t end = 0, const ProductGroup& group = {}) {
        Shop shop;
        shop.id = id;
        shop.type = type;
        // A shop without an end is the default one, used when no timed shop of its type is open.
        shop.isDefault = end == 0;
        shop.startTimestamp = start;
        shop.endTimestamp = end;
        shop.productGroupList.push_back(group);
        shops.push_back(shop);
        // The whole list is written anew each time, so shops added earlier stay on the board.
        ClientAPI2Blackboard::SerializeList(&main, "shopList", shops);
    }
    // A product that isn't found reads as -1.
    static int GetId(Blackboard* bb) { return ReadValue(bb, "id", -1); }
    static Product MakeProduct(int id, double price, double originalPrice, ItemType type = ItemType::CREDIT) {
        Item item;
        item.itemType = type;
        Product product;
        product.id = id;
        product.price = price;
        product.originalPrice = originalPrice;
        product.itemList.push_back(item);
        return product;
    }

    // The type and the class of the result are chosen apart, so a test can also build a pair that
    // doesn't match.
    template <class Result>
    static ItemUseResult Give(ItemType type, const Result& result) {
        ItemUseResult item;
        item.itemType = type;
        item.result = result;
        return item;
    }

    MessageList<Shop> shops;
};

}

TEST_F(ShopTest, TheShopThatEndsFirstIsOpen) {
    EXPECT_EQ(GetShopBB(ShopType::COIN), nullptr);
    AddShop(1, ShopType::COIN);
    AddShop(2, ShopType::COIN);
    // Of two default shops, the one added later wins.
    EXPECT_EQ(GetId(GetShopBB(ShopType::COIN)), 2);
    AddShop(3, ShopType::COIN, now - 5, now);
    EXPECT_EQ(GetId(GetShopBB(ShopType::COIN)), 2) << "it has just ended";
    AddShop(4, ShopType::COIN, now, now + 9);
    AddShop(5, ShopType::COIN, now - 5, now + 5);
    AddShop(6, ShopType::COIN, now - 9, now + 5);
    // Shops 5 and 6 end at now + 5, before shop 4. Of these two, 5 wins, the one that started
    // later and was added first.
    EXPECT_EQ(GetId(GetShopBB(ShopType::COIN)), 5);
    // The end is exclusive, so 5 and 6 close at this moment and 4, open until now + 9, takes over.
    clock.Set(now + 5);
    EXPECT_EQ(GetId(GetShopBB(ShopType::COIN)), 4);
}

TEST_F(ShopTest, MetaGamesHaveShopsOfTheirOwn) {
    AddShop(1, ShopType::COIN);
    AddShop(2, ShopType::COIN_WITH_BOSS_RAIDERS);
    AddShop(3, ShopType::COIN_WITH_CLUB_ARENA);
    AddShop(4, ShopType::GEM);
    EXPECT_EQ(GetId(GetShopBB(ShopType::COIN)), 1);
    EXPECT_EQ(GetId(GetShopBB(ShopType::COIN_WITH_CLUB_ARENA)), 3) << "asked for by its type it needs no event";
    StartEvent(EventInfoType::CLUB_ARENA);
    StartEvent(EventInfoType::BOSS_RAIDERS);
    // The club arena was started first, yet the shop of the boss raiders wins: the order of
    // starting doesn't decide.
    EXPECT_EQ(GetId(GetShopBB(ShopType::COIN)), 2);
    EXPECT_EQ(GetId(GetShopBB(ShopType::COIN_WITH_HOG_BOOSTER)), 2);
    // The running event has no gem shop of its own here, so the plain one answers.
    EXPECT_EQ(GetId(GetShopBB(ShopType::GEM_WITH_HOG_BOOSTER)), 4);
    StartEvent(EventInfoType::COLLECTING_GAME);
    // The collecting game goes before the other events but has no shop in the list. The search
    // then falls back to the plain shop instead of trying the next event.
    EXPECT_EQ(GetId(GetShopBB(ShopType::COIN)), 1) << "only the first event counts";
    EXPECT_EQ(GetShopBB(ShopType::VOUCHER), nullptr);

    bool isShowCoin = false;
    EXPECT_FALSE(IsFinderBundleShopEnabled(isShowCoin));
    // The flag is set even though the function returns false, so a caller can read it in both
    // cases.
    EXPECT_TRUE(isShowCoin);
    Set("/hiddenObjectsInfo/hiddenUniverseShopActive", true);
    EXPECT_FALSE(IsFinderShopEnabled()) << "there is nothing to buy";
    AddShop(5, ShopType::HIDDEN_UNIVERSE);
    EXPECT_TRUE(IsFinderShopEnabled());
}

TEST_F(ShopTest, ProductsAreFoundByPriceAndId) {
    ProductGroup group;
    group.productList.push_back(MakeProduct(10, 1, 4.5, ItemType::GEM));
    group.productList.push_back(MakeProduct(11, 1, 4.5));
    group.productList.push_back(MakeProduct(12, 5, 5));
    AddShop(1, ShopType::GEM, 0, 0, group);
    const auto find = [](double price) { return GetId(GetPriceMatchProduct(price, ShopType::GEM, ItemType::CREDIT)); };
    // The original price is what counts, as the price of 11 is 1. The cents don't matter: 4.99
    // finds 4.5, while 6 finds nothing. Product 10 costs the same but holds gems, so it is passed
    // over.
    EXPECT_EQ(find(4.99), 11);
    EXPECT_EQ(find(5), 12);
    EXPECT_EQ(find(6), -1);
    // UNKNOWN searches without regard to the type of shop, whereas COIN looks just among coin
    // shops and finds none here.
    EXPECT_EQ(GetId(GetProductFromID(12, ShopType::UNKNOWN)), 12);
    EXPECT_EQ(GetProductFromID(12, ShopType::COIN), nullptr);
    EXPECT_EQ(GetProductFromID(13, ShopType::UNKNOWN), nullptr);

    // Against an original price of 10. A price above it gives 0, not a negative sale. Halves go to
    // the even number: 87.5 becomes 88 and 62.5 becomes 62.
    const std::pair<double, int> sales[] = {{2.5, 75}, {10.5, 0}, {1.25, 88}, {3.75, 62}};
    for (const auto& [price, percent] : sales) {
        Blackboard* const product = BlackboardUtils::CreateBlackboard("Product");
        ClientAPI2Blackboard::Serialize(product, MakeProduct(1, price, 10));
        EXPECT_EQ(GetProductSalePercent(product), percent) << price;
    }
}

TEST_F(ShopTest, VipOffersComeInTime) {
    Set("/vipDailyBonusCooltime", int64_t{100});
    Set("/me/vipDailybonusTimestamp", now);
    EXPECT_TRUE(IsReadyShopVipBonus()) << "without an account";
    // With an account the waiting time applies: the bonus was taken at now and the wait is 100, so
    // it isn't ready yet.
    Set("/ssoAccountInfo/email", std::string("a@b.c"));
    EXPECT_FALSE(IsReadyShopVipBonus());

    Set("/values/misc/ENABLE_VIP_DEAL", true);
    Set("/vipDealInfo/startTimestamp", now);
    Set("/vipDealInfo/endTimestamp", now + 100);
    EXPECT_FALSE(GetActiveVipDealInfo());
    clock.Set(now + 100);
    EXPECT_TRUE(GetActiveVipDealInfo());
    EXPECT_TRUE(IsReadyShopVipBonus());
}

TEST_F(ShopTest, WhoMayNotBuyIsTold) {
    std::string notes;
    Analytics::InitializeAnalytics(std::make_unique<::Test::NotingAnalytics>(notes));
    SceneObject::Create("Strings").Add<StringTable>(
        [](StringTable& table) { table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>(); });
    StringTableUtils::UpdateString(StringTableType::Global,
                                   {{"ERROR_PURCHASE_PROHIBITED_REGION", "See {0}"}, {"BUTTON_OKAY", "OK"}});
    Blackboard* const popup = BlackboardUtils::CreateBlackboard("Popup");
    SceneObject::Create("Errors").Add<ErrorPopupHandler>([&](ErrorPopupHandler& handler) {
        // The handler gets a board of its own, so the popup text can be read there and not on the
        // main one.
        handler.handlerBB = popup;
        handler.handlerOwner = &SceneObject::Create("Graph").Add<GraphOwner>();
    });
    Set("/values/misc/SUPPORT_PAGE_URL", std::string("help"));
    EXPECT_FALSE(CheckPurchaseProhibitedRegion());
    Set("/isPurchaseProhibitedRegion", true);
    EXPECT_TRUE(CheckPurchaseProhibitedRegion());
    // The support page takes the place of {0} in the text.
    EXPECT_EQ(ReadValue<std::string>(popup, "popupText"), "See help");
    EXPECT_EQ(notes, "client_purchase_prohibited_region");
    // The analytics hold on to the local string, so they are removed before it goes.
    Analytics::InitializeAnalytics(nullptr);
}

TEST_F(ShopTest, PurchasesCountAtOnce) {
    ItemResultCredit credit;
    credit.earnCredit = 500;
    ItemResultGem gem;
    gem.earnGem = 50;
    gem.earnRp = 20;
    ItemResultTierBoost tierBoost;
    tierBoost.earnCredit = 7;
    ItemResultDailyBonusWheel wheel;
    wheel.totalSpinCount = 3;
    ItemResultHiddenUniverseBooster booster;
    booster.addedCount = 2;
    ItemResultPiggyBank piggyBank;
    piggyBank.newPiggyProductList.push_back(MakeProduct(9, 5, 10));
    UserSyncInfo sync;
    sync.piggyCredit = 77;
    Set("/dailyBonusSpinCount", 8);

    MessageList<ItemUseResult> items;
    for (const ItemUseResult& item :
         {Give(ItemType::CREDIT, credit), Give(ItemType::TIER_BOOST, tierBoost), Give(ItemType::GEM, gem),
          Give(ItemType::GEM, credit), ItemUseResult(), Give(ItemType::DAILY_BONUS_WHEEL, wheel),
          Give(ItemType::HIDDEN_UNIVERSE_BOOSTER, booster), Give(ItemType::PIGGY_BANK, piggyBank),
          Give(ItemType::CREDIT, credit)})
        items.push_back(item);
    // Coins: 1000 + 500 + 500 from the two matching credit items. The 7 of the tier boost, the
    // credit result under a gem type and the empty item add nothing.
    ApplyPurchaseItems(items, sync);
    EXPECT_EQ(GetMyCoin(), 2000) << "a result of another class, or of a kind that only the sync tells, adds nothing";
    EXPECT_EQ(GetMyGem(), 50);
    EXPECT_EQ(Get<int64_t>("/me/accRp"), 20);
    // The wheel brings a total, so 3 is read afterwards and not 8 + 3.
    EXPECT_EQ(GetDailySpinCount(MetaJackpotType::GEM_JACKPOT), 3);
    // This comes from the sync, not from one of the items.
    EXPECT_EQ(Get<int64_t>("/me/piggyCredit"), 77);
    // The new product costs 5 instead of 10, hence 50 percent. At index 1 there is no product,
    // which gives 0.
    EXPECT_EQ(GetPotOfGoldSalePercent(0), 50);
    EXPECT_EQ(GetPotOfGoldSalePercent(1), 0);

    Blackboard* const product = BlackboardUtils::CreateBlackboard("Product");
    product->SetValue("enableBucksPurchase", true);
    // As long as isSubscription isn't set, the purchase with bucks stays off.
    EXPECT_FALSE(GetEnableBucksPurchase(product)) << "it may be a subscription";
    product->SetValue("isSubscription", false);
    EXPECT_TRUE(GetEnableBucksPurchase(product));
}

TEST_F(ShopTest, BucksNeedTheirRecord) {
    UserBucks bucks;
    bucks.paidBucks = 3;
    bucks.freeBucks = 4;
    // Without a record there is nothing to update, so the total stays 0. UpdateUserBucksInfo makes
    // the record, and the same update then counts: 3 + 4.
    UpdateUserBucks(bucks);
    EXPECT_EQ(GetUserTotalBucks(), 0);
    BucksGift gift;
    gift.giftId = 5;
    UserBucksInfo info;
    info.bucks = UserBucks();
    info.giftList.push_back(gift);
    UpdateUserBucksInfo(info);
    UpdateUserBucks(bucks);
    EXPECT_EQ(GetUserTotalBucks(), 7);
    // No gift has this id, so the list stays as it is.
    RemoveInboxVizadBucksItem(4);
    EXPECT_EQ(GetBucksGiftList().size(), 1u);
    RemoveInboxVizadBucksItem(5);
    EXPECT_EQ(GetBucksGiftList().size(), 0u);
}

TEST_F(ShopTest, ADailyBoostIsCollectedOnceADay) {
    // In this notation a negative offset lies east of Greenwich, so local time is two hours ahead
    // of UTC.
    const HeldTimeZone zone("AAA-02:00");
    const int64_t day = 86'400'000, today = now - now % day;
    // Days are counted from today: a collection one millisecond before it was yesterday's, so the
    // boost can be collected and four days are left. One just after it leaves three. Once the last
    // day is collected the boost is terminated though its end is still ahead, and so it is when
    // the end has been reached.
    struct Case {
        int64_t lastCollect, end;
        bool isTerminated, isCollectable;
        int left;
    };
    // By the player's clock it is noon.
    clock.Set(today + day / 2 - 7'200'000);
    for (const auto& [lastCollect, end, isTerminated, isCollectable, left] :
         {Case{today - 1, today + 4 * day, false, true, 4},
          {today + 1, today + 4 * day, false, false, 3},
          {today + 1, today + day, true, false, 0},
          {today - 2 * day, today, true, false, 0}}) {
        DailyBoost boost;
        boost.lastCollect = lastCollect;
        boost.end = end;
        boost.gem = 6;
        ApplyDailyBoostInfo(boost);
        // Works out the state from the info just applied and the clock, so it has to come second.
        UpdateDailyBoostState();
        EXPECT_EQ(Get<bool>("/dailyBoost/isTerminated"), isTerminated);
        EXPECT_EQ(Get<bool>("/dailyBoost/isCollectable"), isCollectable);
        EXPECT_EQ(Get<int>("/dailyBoost/leftCollectDayCount"), left);
        // The next local midnight, which lies two hours before the one in UTC, whatever has been
        // collected.
        EXPECT_EQ(Get<int64_t>("/dailyBoost/nextCollectTime"), today + day - 7'200'000);
    }
    // An empty board sets the end back to 0 but leaves the gems from before.
    ApplyDailyBoostInfo(BlackboardUtils::CreateBlackboard("Boost"));
    EXPECT_EQ(Get<int64_t>("/dailyBoost/end"), 0);
    EXPECT_EQ(Get<int64_t>("/dailyBoost/gem"), 6);
}
