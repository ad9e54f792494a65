/*
 * Checks the pot of gold from its filling to its payout. A table pins down how PotFill turns
 * savings into a level, and two tours play the client against the local server. They set up events
 * and the player before the start, because the client has to find them there, then buy the pot
 * with bucks and go on to its booster.
 */
#include "shop/ShopTour.h"
#include "shop/pot/Pot.h"

namespace Korvane {

using PotTour = ShopTour;

// The proportion is the place between least and most, held within 0 and 1: 110 between 100 and 200
// gives 0.1, which just reaches the first section. Full means that the level equals the number of
// sections, so an empty list is full even at 0.5.
TEST(PotFillTest, ASectionIsReachedAtItsThreshold) {
    const struct {
        int64_t saved, least, most;
        List<double> sections;
        float proportion;
        int level;
        bool isFull;
    } cases[] = {
        {50, 100, 200, {0.1, 0.5, 1}, 0, 0, false},     {110, 100, 200, {0.1, 0.5, 1}, 0.1f, 1, false},
        {999, 100, 200, {0.1, 0.5, 1}, 1, 3, true},     {100, 100, 100, {0.5, 2}, 1, 1, false},
        {150, 100, 200, List<double>(), 0.5f, 0, true},
    };
    for (const auto& each : cases) {
        const auto fill = Shopping::PotFill::Of(each.saved, each.least, each.most, each.sections);
        EXPECT_EQ(std::tuple(fill.proportion, fill.level, fill.isFull),
                  std::tuple(each.proportion, each.level, each.isFull));
    }
}

TEST_F(PotTour, SpinsFillThePotWhichIsBoughtAndBoosted) {
    // The index counts from 0 through Mini, Minor, Major and Grand, so 3 leaves just Grand and
    // makes the payout predictable.
    RunEvent("POG_BOOSTER_WITHOUT", R"("minMultiplierIndex": 3)");
    Prepare([](Local::Call& call) { call.player.me.piggyCredit = 4'749'999; });
    Start();
    Enter("golden");
    Spin();
    WaitFor("Piggy Bank Information");
    Stop("growing");
    // Read after the spin, so that the pot's growth is in it. The factor 10 below covers the pot
    // itself and the booster's share.
    const ClientModels::UserInfoMe before = Me();
    Tap("Navigation Pot Of Gold");
    WaitForText("75%");
    Stop("pot");
    Buy("Button Green Pot Of Gold Take");
    WaitFor("Purchase Result");
    Stop("taken");
    Back();
    WaitForText("more than the MAJOR");
    Stop("booster");
    Buy("Pot Booster/Button Boost");
    WaitFor("Booster Total Result");
    EXPECT_TRUE(Find("Grand/Highlight"));
    Stop("boosted");
    Tap("Booster Total Result/Button OK");
    WaitForText("YOUR NEW POT");
    Stop("new");
    ExpectBalances();
    EXPECT_EQ(Me().credit, before.credit + 10 * before.piggyCredit);
    EXPECT_EQ(Get("/me/piggyCredit"), 1'000'000);
    Tap("Pot Of Gold/Button Ok");
}

TEST_F(PotTour, EventsLowerItsPriceAndRaiseItsCoins) {
    RunEvent("PIGGY_BANK_SALE", R"("productIndex": 1)");
    RunEvent("PIGGY_BANK_MULTIPLY", R"("multiplierNumerator": 300)");
    RunEvent("POG_BOOSTER_FREE");
    Start();
    WaitForText("33% OFF");
    Tap("Navigation Pot Of Gold");
    WaitForText("3,000,000");
    Stop("sale");
    Buy("Button Green Pot Of Gold Take");
    Tap("Purchase Result/Button Collect");
    WaitFor("Pot Booster");
    // Back must not close a booster that is free, or the next tap would find no button.
    Back();
    Tap("Pot Booster/Button Free");
    WaitFor("Highlight");
    Start();  // killed while the light runs
    // 1,000,000 to begin with and the pot's 3,000,000 at least doubled make 7,000,000.
    EXPECT_GE(Get("/me/credit"), 7'000'000);
    EXPECT_EQ(Bucks(), 20'000 - 199);
}

}
