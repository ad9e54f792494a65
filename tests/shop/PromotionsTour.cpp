/*
 * Plays the shop while its promotions run by the clock, so a test waits for an event's turn
 * instead of adding the event itself. AwaitTurnOf moves the time until the server runs the event
 * and the client has heard of it; the test then reads the offer on the screen, buys, and compares
 * the promise with the player's balance. The last test does without promotions: it uses the plain
 * ShopTour, with amended shop data and pictures from a small web server.
 */
#include "HttpServer.h"
#include "blackboard/MainBlackboard.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Texture.h"
#include "engine/text/Format.h"
#include "local/features/Events.h"
#include "shop/ShopTour.h"
#include "state/PassiveEventManager.h"
#include "state/rules/LevelUtils.h"
#include "wire/enums/Event.h"

namespace Korvane {

using ClientModels::EventInfoType;

// Switches the promotions on before a test starts the client, and keeps other popups away that
// would cover the buttons.
struct PromotionsTour : ShopTour {
    PromotionsTour() {
        Amend("promotions", R"({"isOn": true})");
        // Neither a daily bonus nor a new tier comes between.
        Prepare([](Local::Call& call) {
            call.player.me.dailybonusTimestamp = call.now + 30 * Local::DAY;
            call.player.me.accRp = 150'000;
            call.player.me.tier = 6;
        });
    }

    // Steps by the hour for up to 24 hours and stops at the first one in which the event runs. The
    // clock stays there, so the next call goes on from that time.
    void AwaitTurnOf(EventInfoType type) {
        bool runs = false;
        // Hour 0 is checked without a skip, so an event that is already running costs no time.
        for (int hours = 0; hours <= 24 && !runs; ++hours) {
            if (hours > 0) Skip(Local::HOUR);
            Prepare([&](Local::Call& call) { runs = Local::FindEvent(call, type).has_value(); });
        }
        // The new day's greeting would come between.
        BlackboardUtils::SetOrCreateValue(MainBlackboard::Get(), "loginDay", static_cast<int>(Now() / Local::DAY));
        ASSERT_TRUE(runs) << "it has no turn within a day";
        // The server's event alone changes nothing on the screen; the client must have taken it up
        // before a test looks for prices or tags.
        WaitUntil("the client knows", [&] { return bool(PassiveEventManager::GetActiveEventInfo(type)); });
    }
    // Looks once and doesn't wait, so the caller first has to wait for the screen that holds the
    // text.
    bool Shows(std::string_view path, std::string_view part) const {
        return Text(path).find(part) != std::string::npos;
    }
};

TEST_F(PromotionsTour, TheShopGivesWhatItsEventsPromise) {
    Start();
    AwaitTurnOf(EventInfoType::DAILY_WHEEL_MULTIPLY);
    WaitFor("Button Daily Spin/Event Tag");
    Stop("lobby");
    Tap("Button Daily Spin");
    WaitFor("Daily Spin/Badge Area");
    // The event ends while the wheel's screen is open, and the badge has to go without the screen
    // being opened again.
    Skip(5 * Local::HOUR);
    WaitUntilGone("Daily Spin/Badge Area");
    Back();
    WaitUntilGone("Button Daily Spin/Event Tag");
    OpenShop();
    AwaitTurnOf(EventInfoType::GEM_SHOP_EVENT_MULTIPLY);
    Tap("Tab Gem");
    WaitForText("2,400");
    int64_t before = Me().gem;
    Buy("Shop Item Gem 1/Buy");
    Tap("Purchase Result/Button Collect");
    ExpectBalances();
    EXPECT_EQ(Me().gem, before + 2400);

    Tap("Tab Coin");
    AwaitTurnOf(EventInfoType::CREDIT_MULTIPLIER_WHEEL_MULTIPLY);
    WaitForText("ALL x2");
    Stop("booster event");
    // Taken before the pack is bought, because the booster's total on the screen includes the
    // pack's own coins.
    before = Me().credit;
    Buy("Shop Item 2/Buy");
    Tap("Purchase Result/Button Collect");
    WaitForText("440,000,000");
    Buy("Booster/Button Boost");
    WaitFor("Booster Total Result");
    // "N0" groups the thousands and drops decimals, as the screen does, so the two texts can be
    // compared.
    EXPECT_TRUE(Shows("Text Coin Result", FormatValue(Me().credit - before, "N0")));
    Tap("Button Green");
    ExpectBalances();

    AwaitTurnOf(EventInfoType::GEM_BAB_PROMOTION_SHOP_DISCOUNT_EVENT_MULTIPLY);
    Tap("Button Item Sale");
    WaitForText("$5.98");
    Stop("discount");
    EXPECT_TRUE(Shows("Item Sale/Shop Item 1", "4,800"));
    before = Me().gem;
    Buy("Item Sale/Shop Item 1/Button Buy");
    Tap("Purchase Result/Button Collect");
    EXPECT_EQ(Me().gem, before + 4800);
}

// The second round goes back 100 days, to about where the first began. Nothing noted in the later
// time may hold up the turns, which must again come within a day.
TEST_F(PromotionsTour, EventsTakeTurnsAlsoOnceTheClockIsSetBack) {
    Start();
    for (const int64_t days : {100, -100}) {
        Skip(days * Local::DAY);
        AwaitTurnOf(EventInfoType::DAILY_WHEEL_MULTIPLY);
        AwaitTurnOf(EventInfoType::GEM_SHOP_EVENT_MULTIPLY);
    }
}

TEST_F(PromotionsTour, ThePotsBoosterPaysWhatItsBoardShows) {
    Start();
    // Both lists fit a wheel of 2, 3, 5 and 10. Doubled it gives 4, 6, 10 and 20; with 4 as the
    // lowest it gives 4, 4, 5 and 10. The order is that of the jackpots below.
    const std::pair<EventInfoType, std::vector<int>> boards[] = {
        {EventInfoType::POG_BOOSTER_MULTIPLY, {4, 6, 10, 20}},
        {EventInfoType::POG_BOOSTER_MIN_MULTIPLIER, {4, 4, 5, 10}}};
    const char* const jackpots[] = {"Mini", "Minor", "Major", "Grand"};
    for (const auto& [event, multipliers] : boards) {
        AwaitTurnOf(event);
        const int64_t before = Me().credit;
        Tap("Navigation Pot Of Gold");
        Buy("Button Green Pot Of Gold Take");
        Tap("Purchase Result/Button Collect");
        WaitFor("Pot Booster");
        Stop("board");
        for (int i = 0; i < 4; ++i)
            EXPECT_TRUE(Shows(fmt::format("{}/Text Jackpot", jackpots[i]), fmt::format("x{}", multipliers[i])));
        Buy("Pot Booster/Button Boost");
        Tap("Booster Total Result/Button OK");
        ExpectBalances();
        // The draw is random, so the expected win is looked up by the index in the server's
        // answer: index 2 on the first board is 10, which makes 80,000,000 with the pot included.
        const int drawn = Get<int>("/purchaseResponse/itemUseResultList/0/multiplierIndex");
        EXPECT_EQ(Me().credit, before + 8'000'000LL * multipliers.at(drawn));
        Tap("Pot Of Gold/Button Ok");
    }

    AwaitTurnOf(EventInfoType::PIGGY_BANK_SALE);
    Tap("Navigation Pot Of Gold");
    WaitForText("$1.99");
    Stop("sale");
    // The sale runs out while the pot's screen is open, and the old price must not stay on the
    // button.
    Skip(2 * Local::HOUR);
    Run(0.5);
    EXPECT_FALSE(Shows("Button Green Pot Of Gold Take", "$1.99"));
}

TEST_F(ShopTour, ANewLevelRaisesPacksAndTheWebBringsPictures) {
    Texture orange(480, 120);
    std::ranges::fill(orange.EditPixels(), ToPixel({1, 0.6f, 0.1f, 1}));
    const std::string picture = EncodePng(orange);
    // The handler holds a reference to the picture, which therefore has to be declared before the
    // server and outlive it. It gives the same picture for the header and the package.
    HttpServer web([&](const HttpServer::Request&) { return HttpServer::Answer{200, picture}; });
    // Each pair is a level and its percentage. The player is at level 61, so 350 percent turns a
    // pack of 1,000,000 into 3,500,000.
    Amend("levels", R"({"gifts": [{"kinds": ["coin"], "percent": [[60, 100], [61, 350]]}]})");
    Amend("tour", fmt::format(R"({{"answers": {{"LobbyResponseV8":
        {{"shopHeaderList": [{{"shopType": "COIN", "imageUrl": "{}"}}]}}}}}})",
                              web.GetUrl("/header")));
    // Doubled braces come out of the formatting as single ones; the lone pair takes the address.
    // The first product holds just an item of an unknown kind, so the second one moves up to be
    // Gem 1.
    Amend("shop", fmt::format(R"({{"shops": [{{"id": 90, "type": "GEM", "itemType": "GEM", "products": [
        {{"price": 1.99, "itemList": [{{"itemType": 999}}]}},
        {{"price": 2.99, "item": {{"gem": 5}}, "rewardListVisualizeInfo":
            {{"useRewardPackageIcon": true, "rewardPackageIconUrl": "{}", "rewardPackageIconSize": "ONE_BY_TWO"}}}}]}}]}})",
                              web.GetUrl("/package")));
    Prepare([](Local::Call& call) {
        call.player.me.level = 61;
        Local::Bucks(call) = 0;
    });
    Start();
    LevelUtils::UpdatePrefsLevelMultiplier();
    OpenShop();
    // Checked right after the opening, without a wait: the card first shows its old amount and
    // then flips to the raised one.
    EXPECT_EQ(Text("Shop Item 1").find("3,500,000"), std::string::npos);
    WaitForText("3,500,000");
    EXPECT_NE(Text("Shop Item 1/Sale").find("x3.5"), std::string::npos);
    WaitFor("Header Coin/Image");
    Run(1);
    Stop("flipped");

    Tap("Tab Gem");
    WaitFor("Shop Item Gem 1/Reward Item Area 3");
    EXPECT_FALSE(Find("Shop Item Gem 2")) << "the product of an unknown kind is passed over";
    EXPECT_FALSE(Find("Reward Item Area 3/Badge"));
    Stop("package");
}

}
