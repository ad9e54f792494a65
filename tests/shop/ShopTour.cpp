/*
 * Walks through the shop as a player does and checks that the client shows what the server has
 * granted. Each test prepares the player, events or server answers, starts the client, buys
 * through Buy and its question about the price, and closes the popups in the order in which they
 * come. Me and Bucks read the server's side, Get the client's, and ExpectBalances compares the
 * two. Calling Start a second time stands for a game that was closed and opened again.
 */
#include "shop/ShopTour.h"

#include "HeldTimeZone.h"
#include "app/popup/MetaPopupUtils.h"
#include "app/screen/Orientation.h"
#include "events/EventSender.h"
#include "local/features/Rewards.h"
#include "state/PassiveEventManager.h"
#include "state/shop/Shops.h"
#include "views/Element.h"
#include "wire/enums/Event.h"
#include "wire/enums/Lobby.h"

namespace Korvane {

TEST_F(ShopTour, SellsCoinsAndGemsWithTheirBoosters) {
    // Undoes what the ShopTour constructor has set, because this test wants to see the gift for a
    // first purchase.
    Prepare([](Local::Call& call) { call.player.Number("badBeat/thanked") = 0; });
    RunEvent("GEM_BAB_PROMOTION_SHOP_EVENT_MULTIPLY", R"("multiplierNumerator": 150)");
    Start();
    const int64_t before = Me().credit;
    OpenShop();
    Stop("coins");
    Tap("Shop Item 6/More Benefits");
    WaitForText("20 free spins");
    Stop("extras");
    // The wheel's best prize for this pack is 2,750,000 times 10.
    Tap("Shop Item 2/Wheel");
    WaitForText("27,500,000");
    Stop("information");
    Back();

    Tap("Shop Item 2/Buy");
    // A second tap at once must not open a second checkout. One "No" below has to be enough to get
    // rid of it.
    TryTap("Shop Item 2/Buy");
    WaitForText("Pay $4.99 with your bucks?\nYou have $200.00.");
    Stop("price");
    Tap("Button No");
    WaitUntilGone("Checkout");
    // Declining costs nothing and grants nothing.
    EXPECT_EQ(std::pair(Me().credit, Bucks()), std::pair(before, int64_t{20'000}));
    Buy("Shop Item 2/Buy");
    WaitFor("Purchase Result");
    Stop("bought");
    // The coins are the player's as soon as the result appears, before it is closed.
    EXPECT_EQ(Me().credit, before + 2'750'000);
    Back();
    Tap("Booster/Button Odds");
    WaitForText("BOOSTER ODDS");
    Stop("odds");
    Back();
    Stop("booster");
    Buy("Booster/Button Boost");
    WaitFor("Booster Total Result");
    Stop("boosted");
    // The draw is random, so the multiplier comes from the server's answer. It applies to the pack
    // as a whole: with 3 the player ends up with 8,250,000, of which the booster adds 5,500,000.
    const double multiplier = Get<double>("/purchaseResponse/itemUseResultList/0/multiplier");
    EXPECT_EQ(Me().credit, before + 2'750'000 * multiplier);
    EXPECT_NE(Text("Text Multiplier Result").find(fmt::format("x{}", multiplier)), std::string::npos);
    Tap("Button Green");

    WaitFor("Shop Gift");
    Stop("thanks");
    Tap("Shop Gift/Button Collect");
    Tap("Popup Common Reward/Button Collect");
    ExpectBalances();
    // The pack and its booster cost 499 cents each. 20,000 less 998 is 19,002, which the shop
    // shows as $190.02.
    EXPECT_EQ(Bucks(), 20'000 - 2 * 499);
    WaitForText("$190.02");

    Tap("Tab Gem");
    WaitFor("Shop Item Gem 2/Tier Up");
    Stop("gems");
    Buy("Shop Item Gem 2/Buy");
    Tap("Purchase Result/Button Collect");
    // The news of the new tier waits until the booster is dealt with, here by turning it down.
    Tap("Booster/Button Close");
    WaitFor("Popup Tier Up");
    Back();
    ExpectBalances();
    WaitForText("1,500");  // the third pack, by the new tier

    Tap("Button Item Sale");
    WaitFor("Item Sale");
    Stop("sale");
    // Read just before the purchase, since the gems of the pack bought above are already in the
    // balance.
    const int64_t gems = Me().gem;
    Buy("Item Sale/Shop Item 1/Button Buy");
    Tap("Purchase Result/Button Collect");
    WaitUntilGone("Item Sale");
    EXPECT_EQ(Me().gem, gems + 562);
    ExpectBalances();
}

TEST_F(ShopTour, EventsRaisePacksAndGiveBoostersAtAMachineToo) {
    RunEvent("COIN_SHOP_EVENT_MULTIPLY", R"("multiplierNumerator": 200)");
    RunEvent("FREE_COIN_BOOSTER");
    RunEvent("GEM_BOOSTER", R"("multiplierNumerator": 1000)");
    Amend("tour", R"({"answers": {"LoginResponse": {"values": {"misc": {"INFLATION_NUMERATOR_SHOP": 200}}}}})");
    Start();
    Enter("golden");
    const ClientModels::UserInfoMe before = Me();
    OpenShop();
    // The old amount stands on the card first. Looking without a wait proves that it flips to the
    // raised one and didn't begin with it.
    EXPECT_EQ(Text("Shop Item 1").find("2,000,000"), std::string::npos);
    WaitForText("2,000,000");
    Run(1);
    Stop("flipped");
    Buy("Shop Item 4/Buy");
    WaitForText("28,000,000");
    Tap("Purchase Result/Button Collect");
    Tap("Popup Common Reward/Button Collect");
    WaitFor("Booster/Button Free");
    // Back must leave a free booster open; its button is tapped afterwards.
    Back();
    Stop("free");
    Tap("Booster/Button Free");
    Tap("Button Green");
    WaitFor("Popup Tier Up");
    Back();
    ExpectBalances();
    // A lower bound, because the wheel decides how much more it is.
    EXPECT_GE(Me().credit, before.credit + 42'000'000);
    // Just the pack's $19.99 is gone, so the booster was really free.
    EXPECT_EQ(Bucks(), 20'000 - 1999);

    Tap("Tab Gem");
    Buy("Shop Item Gem 2/Buy");
    Tap("Purchase Result/Button Collect");
    Buy("Booster/Button Boost");
    Tap("Button Green");
    ExpectBalances();
    EXPECT_EQ(Me().gem, before.gem + 6870);
    Back();
    // The shop was opened at a machine, and once it is closed the machine must take a spin again.
    Spin();
}

TEST_F(ShopTour, AFreeBoosterThatWasPromisedIsSentToWhoClosesTheGame) {
    RunEvent("FREE_COIN_BOOSTER");
    RunEvent("FREE_GEM_BOOSTER");
    RunEvent("POG_BOOSTER_FREE");
    Amend("inbox", R"({"mail": null, "banners": null, "ads": null})");
    Amend("shop", R"({"wheels": {"booster": null, "pot": null}})");
    // With nothing but 300 on the wheels, each draw pays three times, and the sums at the end can
    // be exact.
    Amend("shop", R"({"wheels": {"booster": [300], "pot": [300, 300, 300, 300]}})");
    Start();
    const ClientModels::UserInfoMe before = Me();
    // Waits until the free booster is on the screen, which is the promise, and starts the game
    // again without tapping it.
    const auto leave = [this](const char* booster) {
        Tap("Purchase Result/Button Collect");
        WaitFor(booster);
        Stop("promised");
        Start();
    };
    OpenShop();
    Buy("Shop Item 2/Buy");
    leave("Booster/Button Free");
    OpenShop();
    Tap("Tab Gem");
    Buy("Shop Item Gem 2/Buy");
    leave("Booster/Button Free");
    Tap("Navigation Pot Of Gold");
    Buy("Button Green Pot Of Gold Take");
    leave("Pot Booster/Button Free");
    Tap("Button Lobby Inbox");
    Run(2);
    Stop("inbox");
    // The condition also does the work: each time it is asked, it accepts the letters in sight and
    // closes a tier popup that may cover them, until the inbox is empty.
    WaitUntil("an empty inbox", [&] {
        for (SceneObject* const button : FindAll("Inbox Cell/Button Accept")) Element::Of(button).Click();
        TryTap("Popup Tier Up/Button OK");
        return Find("Inbox Empty") != nullptr;
    });
    // Each purchase has paid once by itself, and its letter adds the other two parts of the 300
    // percent.
    EXPECT_EQ(Me().credit, before.credit + 3 * (2'750'000 + before.piggyCredit));
    EXPECT_EQ(Me().gem, before.gem + 3 * 550);
    // Points are doubled where coins are tripled: 50, 50 and 30 make 130, and twice that is 260.
    EXPECT_EQ(Me().accRp, before.accRp + 2 * (50 + 50 + 30));
}

TEST_F(ShopTour, AFreeBoosterStaysFreeWhenItsEventEndsAfterThePurchase) {
    RunEvent("FREE_COIN_BOOSTER");
    Start();
    OpenShop();
    Buy("Shop Item 2/Buy");
    WaitFor("Purchase Result");
    Skip(Local::DAY / 2);
    // The client must have noticed the end before the booster is offered, or the test would just
    // show an event that still runs.
    WaitUntil("the event's end",
              [] { return !PassiveEventManager::GetActiveEventID(ClientModels::EventInfoType::FREE_COIN_BOOSTER); });
    Tap("Purchase Result/Button Collect");
    Tap("Booster/Button Free");
    WaitFor("Booster Total Result");
    Tap("Button Green");
    ExpectBalances();
    EXPECT_EQ(Bucks(), 20'000 - 499);
}

TEST_F(ShopTour, TheBoostersOfDealsMultiplyBetsAndScratchers) {
    using ClientModels::ShopType;
    // Twelve equal fields of 250 make each draw 2.5. A bet of 333 becomes 832.5 and is shown as
    // 832, and 3 cards become 7.5, shown as 7.
    Amend("shop", R"({"wheels": {"sure": [250, 250, 250, 250, 250, 250, 250, 250, 250, 250, 250, 250]}, "shops": [
        {"id": 90, "type": "SPIN_BOOST", "itemType": "SPIN_BOOST", "wheel": "sure", "products": [{"price": 1.99}]},
        {"id": 91, "type": "SCRATCHER_DEAL_BOOSTER", "itemType": "SCRATCHER_DEAL_BOOSTER", "wheel": "sure", "products": [{"price": 1.99}]}]})");
    Start();
    OpenShop();
    const std::tuple<const char*, ShopType, const char*> boosters[] = {
        {"Popup Control Spin Booster Scene", ShopType::SPIN_BOOST, "a bet of 832"},
        {"Popup Scratcher Deal Booster Scene", ShopType::SCRATCHER_DEAL_BOOSTER, "7 scratch cards"}};
    for (const auto& [scene, shop, total] : boosters) {
        Buy("Shop Item 1/Buy");
        Tap("Purchase Result/Button Collect");
        ExpectBalances();
        Blackboard* const group = BlackboardQueryUtils::GetShopProductGroups(shop)[0];
        // The popup is opened directly with made-up values for the bet and the cards. The purchase
        // id must be that of the pack just bought, because the booster is paid for on top of it.
        MetaPopupUtils::OpenPopup(scene, nullptr,
                                  {{"product", BlackboardQueryUtils::GetProductList(group)[0]},
                                   {"targetPurchaseID", Get<int>("/purchaseResponse/purchaseId")},
                                   {"purchasedCredit", int64_t{1'000'000}},
                                   {"baseBet", int64_t{333}},
                                   {"scratcherCount", 3},
                                   {"gameId", 1}});
        Stop("offer");
        Buy("Booster/Button Boost");
        WaitFor("Booster Total Result");
        Stop("total");
        EXPECT_NE(Text("Booster Total Result/Total Result").find(total), std::string::npos);
        Tap("Button Green");
    }
    // Each round brings 1,000,000 times 2.5. Two rounds and the 1,000,000 at the start make
    // 6,000,000.
    EXPECT_EQ(Me().credit, 6'000'000);
}

TEST_F(ShopTour, ADailyBoostPaysOnceEachDay) {
    Amend("tour", R"({"answers": {"LobbyResponseV8": {"bottomIconList": [{"type": "DEAL_SHOP"}]}}})");
    Start();
    Tap("Button Lobby Shop Deal");  // there is none, so it leads to the shop
    Tap("Shop/Button Close");
    Tap("Button Lobby Coin Shop");
    Buy("Daily Boost Item/Collect");
    WaitFor("Purchase Result");
    Stop("bought");
    Back();
    WaitForText("Next in");
    Stop("waiting");
    // Read after the first share was paid with the purchase, so the next day's 500,000 stands
    // alone.
    const int64_t before = Me().credit;
    Skip(Local::DAY);
    Tap("Daily Boost Item/Collect");
    WaitForText("Next in");
    EXPECT_EQ(Me().credit, before + 500'000);
    ExpectBalances();
    Skip(Local::DAY);
    WaitForText("COLLECT");
    // The share offered since the last skip is left uncollected for a day, and the client must say
    // that it has gone to the inbox.
    Skip(Local::DAY);
    WaitForText("is in your inbox");
    Stop("missed");
    Tap("Button Yes");
    WaitForText("COLLECT");
    Skip(4 * Local::DAY);
    Tap("Button Yes");
    WaitForText("a day");
}

TEST_F(ShopTour, TheInboxBringsBucksAndTheDaysOfADelivery) {
    // In this notation the sign is reversed, so -13 means 13 hours ahead of UTC. The local date
    // then differs from the UTC date for much of the day. The object has to live as long as the
    // test.
    const HeldTimeZone east("XXX-13");  // where it is tomorrow already
    Amend("inbox", R"({"mail": null, "banners": null, "ads": null})");
    Prepare([](Local::Call& call) {
        Local::Grant(call, Json::Parse(R"({"DAILY_DELIVERY": {}})"));
        // Keeps the daily bonus from coming up during the two days that are skipped.
        call.player.me.dailybonusTimestamp = call.now + 2 * Local::DAY;
        Local::Bucks(call) = 0;
    });
    Start();
    Skip(2 * Local::DAY);
    const int64_t before = Me().credit;
    Tap("Button Lobby Inbox");
    WaitForText("POCKET MONEY");
    Stop("inbox");
    // The letters may come in either order, so they are accepted one by one until the delivery is
    // open and the bucks have arrived. The notice about the bucks has to be closed before the next
    // letter can be tapped.
    while (!Find("Daily Delivery") || Bucks() == 0) {
        Tap("Inbox Cell/Button Accept");
        Run(1.5);
        if (Text().find("yours to spend") != std::string::npos) Tap("Button Yes");
    }
    WaitFor("Daily List Cell 1/Get");  // it came by letter
    Stop("today");
    Tap("Daily Delivery/Button Collect");
    WaitFor("Daily List Cell 2/Get");
    Stop("tomorrow");
    // Two days have passed, so the second share can be collected right after the first. Together
    // they bring 200,000.
    Tap("Daily Delivery/Button Collect");
    EXPECT_EQ(Me().credit, before + 200'000);
    EXPECT_EQ(Bucks(), 2500);
}

TEST_F(ShopTour, TheServerMayDressTheShopAndTurnItUpright) {
    Prepare([](Local::Call& call) { Local::Bucks(call) = 0; });
    Amend("tour", R"({"answers": {"LobbyResponseV8": {"shopHeaderList": [{"shopType": "GEM", "commonComponentList": [
        {"type": "TEXT", "posX": 220, "posY": 38, "data": {"text": "GEM WEEK", "showOutline": true}}]}]}}})");
    Start();
    OpenShop();
    // The header belongs to the gem tab and must not appear above the coins, which the shop opens
    // with.
    EXPECT_EQ(Text().find("GEM WEEK"), std::string::npos);
    Tap("Tab Gem");
    WaitForText("GEM WEEK");
    Stop("header");
    Back();
    WaitUntilGone("Shop List Gem");

    MetaGameUtils::SetOrientation(ClientModels::Orientation::PORTRAIT, {});
    Run(2);
    // Opens the shop by its event, so that the test doesn't depend on where the upright lobby has
    // its buy button.
    EventSender::SendGlobalEvent({"OpenShop"});
    WaitFor("Shop Item 6");
    Stop("upright");
    EXPECT_TRUE(CanTap("Shop Item 6/Buy") && CanTap("Button Item Sale"));
    Back();
    Tap("Navigation Pot Of Gold");
    Stop("upright pot");
    EXPECT_TRUE(CanTap("Button Green Pot Of Gold Take"));
}

TEST_F(ShopTour, WhoHasLostWhatHeBoughtGetsSomeBack) {
    Start();
    OpenShop();
    Buy("Shop Item 1/Buy");
    WaitFor("Purchase Result");
    // The balance drops on the server while the client still shows the purchase; the next start
    // finds the loss.
    Prepare([](Local::Call& call) { call.player.me.credit = 5; });
    Start();
    WaitFor("Bad Beat Bonus");
    Stop("comfort");
    Back();
    WaitUntilGone("Bad Beat Bonus");
    // The bonus of 200,000, a fifth of the pack's 1,000,000, comes on top of the 5 coins left.
    EXPECT_EQ(Get("/me/credit"), 200'005);
}

}
