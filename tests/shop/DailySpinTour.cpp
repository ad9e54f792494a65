/*
 * Plays the daily spin screen from the free spin to bought packs, the mega wheel, the growing
 * jackpot and the spins paid for by a video. The tests compare three things with each other: the
 * prize the wheel visibly stops at, the balance and the server's count of spins. Most set the
 * credit to zero before Start, so that the balance afterwards is the prize itself.
 */
#include <fmt/core.h>

#include <numbers>

#include "core/text/FormatUtility.h"
#include "device/Phone.h"
#include "engine/object/SceneObject.h"
#include "shop/ShopTour.h"
#include "views/Element.h"

namespace Korvane {

struct DailySpinTour : ShopTour {
    // The prize under the pointer.
    int64_t ReadWheel(const std::string& wheel, const char* prizesPath) {
        const auto prizes = Get<List<int64_t>>(prizesPath);
        const int count = static_cast<int>(prizes.size());
        // Turning the upward direction back by the disc's rotation tells which part of the disc
        // now lies at the top.
        const Vector3 top = Find(wheel + "/Disc")->transform.rotation.Inverse() * Vector3(0, 1, 0);
        // The angle is measured from the top towards the right and rounded to the nearest field.
        // To the left it is negative, so count is added before the remainder: with 8 fields a
        // quarter turn left gives -2, which becomes 6.
        return prizes[(std::lround(std::atan2(top.x, top.y) / (2 * std::numbers::pi) * count) + count) % count];
    }
};

TEST_F(DailySpinTour, OneSpinIsFreeAndMoreAreBought) {
    RunEvent("DAILY_WHEEL_MULTIPLY", R"("multiplierNumerator": 200)");
    Prepare([](Local::Call& call) { call.player.me.credit = 0; });
    Start();
    Tap("Button Daily Spin");
    Stop("wheel");
    Tap("Button Auto Spin");
    WaitFor("Button Buy Daily Spin");
    // The event's numerator of 200 doubles what is written on the wheel.
    EXPECT_EQ(Me().credit, 2 * ReadWheel("Daily Spin/Wheel", "/values/dailySpin/purchasedWheelBaseCreditList"));
    Stop("won");

    Tap("Button Buy Daily Spin");
    Tap("Spin Shop/Arrow Right");
    Stop("packs");
    Tap("Spin Shop/Arrow Left");
    Run(0.5);
    Buy("Spin Pack/Button Buy");
    Tap("Purchase Result/Button Collect");
    WaitUntilGone("Spin Shop");
    const int bought = Get<int>("/dailyBonusSpinCount");
    // Three spins are used up below, and at least one must remain to show that the tap, not an
    // empty stock, ended them.
    ASSERT_GE(bought, 4);
    Hold("Button Auto Spin", 1);
    WaitUntil("three spins", [&] { return Get<int>("/dailyBonusSpinCount") == bought - 3; });
    Tap("Button Auto Spin");
    WaitFor("Total Result");
    Stop("total");
    EXPECT_EQ(Get<int>("/dailyBonusSpinCount"), bought - 3);
    ExpectBalances();
}

TEST_F(DailySpinTour, TheMegaWheelTurnsForABoughtSpin) {
    Prepare([](Local::Call& call) { call.player.me.credit = 0; });
    Start();
    Tap("Button Daily Spin");
    Tap("Tab Mega");
    Tap("Daily Spin/Button Odds");
    WaitForText("MEGA WHEEL ODDS");
    Stop("odds");
    Back();
    Buy("Button Buy Mega Wheel Spin");
    Tap("Purchase Result/Button Collect");
    Tap("Button Mega Spin");
    WaitFor("Button Buy Mega Wheel Spin");
    Stop("mega");
    EXPECT_EQ(Me().credit, ReadWheel("Mega Wheel", "/values/dailyMegaWheel/wheelBaseCreditList"));
    ExpectBalances();
}

TEST_F(DailySpinTour, AJackpotGrowsAndPaysWhatShows) {
    // The old list is set to null before the new one, whose whole weight lies on the first entry,
    // so that the spin is sure to win the jackpot.
    for (const char* const chances : {"null", "[1, 0, 0, 0, 0, 0, 0, 0]"})
        Amend("tour", fmt::format(R"({{"answers": {{"LoginResponse": {{"values": {{"dailySpin": {{
            "purchasedWheelBaseCreditProbability": {}}}}}}}}}}})",
                                  chances));
    Prepare([](Local::Call& call) { call.player.me.credit = 0, call.player.me.tier = 2; });
    Start();
    Tap("Button Daily Spin");
    const auto read = [&] { return Element::Of(Find("Daily Spin/Jackpot/Text")).GetText(); };
    WaitForText("1,500,1");  // half as much again, by the tier
    Run(60);
    const std::string shown = read();
    Tap("Button Auto Spin");
    WaitFor("Wheel Jackpot Won");
    Run(3);
    Stop("jackpot");
    const int64_t won = Me().credit;
    // The division is one of integers and gives 16,666, so about 1,516,666 is expected after the
    // minute of growth.
    EXPECT_NEAR(static_cast<double>(won), 1'500'000 + 750'000 / 45, 1500) << shown;
    EXPECT_EQ(read(), FormatUtility::CommaNumberFormat(won));
    Back();
    // The won amount begins with 1,51, so this text appears only once the jackpot has started
    // over.
    WaitForText("1,50");
    Stop("anew");
    ExpectBalances();
}

TEST_F(DailySpinTour, AfterTheDailyBonusAVideoPaysForTheSmallestPack) {
    Amend("tour", R"({"answers": {"LoginResponse": {"dailyBonusNeedMorePopupEnabled": true,
        "videoAdsPlacementNames": {"dailyBonus": "wheel"}, "values": {"misc": {"VIDEO_ADS_ENABLED": true}}}}})");
    Skip(Local::DAY);
    Start();
    Phone phone;
    // Must be set before the bonus is collected, because the offer of a video follows it.
    phone.results["IsVideoAdsAvailable"] = true;
    Tap("Daily Bonus/Button Spin");
    Tap("Daily Bonus/Button Collect");
    WaitFor("Spin Pack/Button Free");
    Stop("video");
    Tap("Spin Pack/Button Free");
    NativeSide::Answer("Device", "OnVideoAdsEnd", "");
    Tap("Purchase Result/Button Collect");
    EXPECT_EQ(Get<int>("/dailyBonusSpinCount"), 5);
    EXPECT_EQ(Bucks(), 20'000);
}

}
