#include "shop/ShopTour.h"

namespace Korvane {

TEST_F(ShopTour, SellsCoinsAndGemsWithTheirBoosters) {
    Prepare([](Local::Call& call) { call.player.Number("badBeat/thanked") = 0; });
    Start();
    const int64_t before = Me().credit;
    OpenShop();
    Stop("coins");
    Tap("Shop Item 2/Wheel");
    WaitForText("27,500,000");
    Stop("information");
    Back();

    Tap("Shop Item 2/Buy");
    TryTap("Shop Item 2/Buy");
    WaitFor("Purchase Result");
    Stop("bought");
    EXPECT_EQ(Me().credit, before + 2'750'000);
    Back();
    Tap("Booster/Button Odds");
    WaitForText("BOOSTER ODDS");
    Stop("odds");
    Back();
    Stop("booster");
    Tap("Booster/Button Boost");
    WaitFor("Booster Total Result");
    Stop("boosted");
    const double multiplier = Get<double>("/purchaseResponse/itemUseResultList/0/multiplier");
    EXPECT_EQ(Me().credit, before + 2'750'000 * multiplier);
    EXPECT_NE(Text("Text Multiplier Result").find(fmt::format("×{}", multiplier)), std::string::npos);
    Tap("Button Green");

    WaitFor("Shop Gift");
    Stop("thanks");
    Tap("Shop Gift/Button Collect");
    Tap("Popup Common Reward/Button Collect");
    ExpectBalances();
    EXPECT_EQ(Bucks(), 20'000 - 2 * 499);
    WaitForText("$190.02");

    Tap("Tab Gem");
    WaitFor("Shop Item Gem 2/Tier Up");
    Stop("gems");
    Tap("Shop Item Gem 2/Buy");
    Tap("Purchase Result/Button Collect");
    Tap("Booster/Button Close");
    WaitFor("Popup Tier Up");
    Back();
    ExpectBalances();
    WaitForText("1,500");  // the third pack, by the new tier

    Tap("Button Item Sale");
    WaitFor("Item Sale");
    Stop("sale");
    const int64_t gems = Me().gem;
    Tap("Item Sale/Shop Item 1/Button Buy");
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
    EXPECT_EQ(Text("Shop Item 1").find("2,000,000"), std::string::npos);
    WaitForText("2,000,000");
    Run(1);
    Stop("flipped");
    Tap("Shop Item 4/Buy");
    WaitForText("28,000,000");
    Tap("Purchase Result/Button Collect");
    Tap("Popup Common Reward/Button Collect");
    WaitFor("Booster/Button Free");
    Back();
    Stop("free");
    Tap("Booster/Button Free");
    Tap("Button Green");
    WaitFor("Popup Tier Up");
    Back();
    ExpectBalances();
    EXPECT_GE(Me().credit, before.credit + 42'000'000);
    EXPECT_EQ(Bucks(), 20'000 - 1999);

    Tap("Tab Gem");
    Tap("Shop Item Gem 2/Buy");
    Tap("Purchase Result/Button Collect");
    Tap("Booster/Button Boost");
    Tap("Button Green");
    ExpectBalances();
    EXPECT_EQ(Me().gem, before.gem + 6870);
    Back();
    Spin();
}

TEST_F(ShopTour, ADailyBoostPaysOnceEachDay) {
    Start();
    Tap("Button Lobby Coin Shop");
    Tap("Daily Boost Item/Collect");
    WaitFor("Purchase Result");
    Stop("bought");
    Back();
    WaitForText("Next in");
    Stop("waiting");
    const int64_t before = Me().credit;
    Skip(Local::DAY);
    Tap("Daily Boost Item/Collect");
    WaitForText("Next in");
    EXPECT_EQ(Me().credit, before + 500'000);
    ExpectBalances();
    Skip(6 * Local::DAY);
    WaitForText("a day");
}

TEST_F(ShopTour, WhoHasLostWhatHeBoughtGetsSomeBack) {
    Start();
    OpenShop();
    Tap("Shop Item 1/Buy");
    WaitFor("Purchase Result");
    Prepare([](Local::Call& call) { call.player.me.credit = 5; });
    Start();
    WaitFor("Bad Beat Bonus");
    Stop("comfort");
    Back();
    WaitUntilGone("Bad Beat Bonus");
    EXPECT_EQ(Get("/me/credit"), 200'005);
}

}
