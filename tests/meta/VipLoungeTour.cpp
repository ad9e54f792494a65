/*
 * Visits the lounge as a player of level 5, who earns or buys badges, turns the jackpot's wheel
 * and meets its end or a refusal. Play adds rounds on the server that the client takes no part in.
 * BuyDays logs in and leaves the lounge open with both badges, so a test calls it instead of
 * Start. Several tours then move the clock or the server's state under the running client and
 * check what it tells the player.
 */
#include "local/features/Levels.h"
#include "local/features/Turns.h"
#include "tours/Tour.h"

namespace Korvane {

class VipLoungeTour : public Tour {
protected:
    void SetUp() override {
        Amend("vip_lounge",
              R"({"isOn": true, "gauge": 100, "answers": {"LoginResponse": {"values": {"misc": {"VIP_LOUNGE_MISC": {
            "CUMULATIVE_SPIN_MAX": 1, "CHALLENGE_VALUES": {"QUALIFIED_SPINS": 100}}}}}}})");
        Prepare([](Local::Call& call) {
            Local::SetLevel(call, 5);
            call.player.Number("badBeat/thanked") = 1;  // for a first purchase
        });
    }
    // On the server, while the client is elsewhere.
    void Play(int spins) {
        Prepare([&](Local::Call& call) {
            for (int i = 0; i < spins; ++i) {
                // CountPlay works on the turn held by the call, so each round sets it first.
                call.turn = {.gameId = 1, .bet = 2000};
                Local::CountPlay(call);
            }
        });
    }
    void BuyDays() {
        Start();
        Tap("VIP Lounge Event Button");
        WaitForText("HOW IT WORKS");
        // The guide opens by itself on the first visit and covers the lounge.
        Back();
        Tap("VIP Lounge/Button Spin Reward");
        WaitForText("5 days");
        Stop("days");
        Tap("Days 1/Button Buy");
        WaitForText("with your bucks?");
        Tap("Button Yes");
        WaitForText("WELCOME IN!");
        Stop("bought");
        Tap("VIP Lounge Days Bought/Button Collect");
        WaitForText("Both badges are yours!");
    }
};

TEST_F(VipLoungeTour, TwoBadgesOpenTheJackpotsWheel) {
    Start();
    Tap("VIP Lounge Event Button");
    WaitForText("HOW IT WORKS");
    Stop("guide");
    Back();
    WaitForText("0 / 100");
    Stop("no badge yet");
    Tap("VIP Lounge/Button Earning Point");
    WaitForText("Reach a level");
    Stop("points");
    Back();
    Back();
    WaitForText("Do you want to leave?");
    Stop("leaving");
    Tap("Button No");
    BackOut();
    WaitUntilGone("VIP Lounge/Benefits");

    // One spin at a bet of 2000 or more is enough here to open the lounge.
    Enter("golden");
    while (Get<int64_t>("./totalBetCredit") < 2000) Tap("Bet/Button Plus");
    Spin();
    WaitForText("It stays open for 1 day");
    Tap("In Game/Button Home");  // right through it, so it comes once more
    WaitFor("Lobby Bottom");
    WaitForText("It stays open for 1 day");
    Stop("welcome");
    Play(5);
    Skip(Local::HOUR);
    Tap("Button Check");
    WaitFor("VIP Lounge Jackpot/Wheel");
    Run(2);
    Stop("wheel");
    // Taken before the spin, as the prize is in the account by the time its popup shows; the
    // client's own balance is compared after Collect.
    const int64_t before = Me().credit;
    Tap("VIP Lounge Jackpot/Button Spin");
    Run(5);
    Stop("turning");
    WaitFor("VIP Lounge Jackpot Reward");
    EXPECT_GT(Me().credit, before);
    Run(2.5);
    Stop("won");
    Tap("Button Collect");
    WaitForText("The wheel has turned");
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
    Stop("lounge");
    BackOut();
    WaitUntilGone("VIP Lounge/Benefits");
    Enter("golden");
    Spin();
}

TEST_F(VipLoungeTour, TellsWhoIsThereWhenTheBadgesEnd) {
    BuyDays();
    Run(1);
    // Six days outlast the five that were bought. The wheel that is already open still pays, and
    // the end is told after the prize.
    Skip(6 * Local::DAY);
    Tap("VIP Lounge Jackpot/Button Spin");
    WaitFor("VIP Lounge Jackpot Reward");
    Tap("Button Collect");
    WaitForText("Your badges' time is over");
}

// It is open for six days, and its badges last one more.
TEST_F(VipLoungeTour, BadgesOutlastTheLoungesEvent) {
    // 168 hours are seven days: six for the lounge and the last for the badges alone.
    Amend("vip_lounge",
          R"({"events": [{"hours": 168, "info": {"id": 330, "type": "VIP_LOUNGE", "constraints": {}}}]})");
    BuyDays();
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
    BackOut();
    WaitUntilGone("VIP Lounge/Benefits");
    // Fewer hours than the five days bought, so the badges are still good when the lounge ends.
    Skip(38 * Local::HOUR);
    WaitUntil("the end on the icon",
              [&] { return Text("VIP Lounge Event Button").find("ENDED") != std::string::npos; });
    Stop("icon");
    Play(3);
    Tap("VIP Lounge Event Button");
    WaitForText("You keep its benefits");
    Stop("end");
    Back();
    Tap("VIP Lounge Jackpot/Button Spin");
    WaitFor("VIP Lounge Jackpot Reward");
    Tap("Button Collect");
    Tap("Button Collect");
    WaitForText("The lounge has ended, and with it the jackpot");
    Stop("lounge");
    EXPECT_FALSE(CanTap("VIP Lounge/Button Earning Point"));
}

TEST_F(VipLoungeTour, WhoIsRefusedIsTold) {
    BuyDays();
    Run(1);
    // Only the server moves the wheel an hour on. The client keeps to the time it knows, asks when
    // that has come and is refused.
    Prepare([](Local::Call& call) { call.player.Number("vipLounge/jackpotAt") += Local::HOUR; });
    Skip(Local::HOUR);
    WaitForText("The wheel isn't open yet.");
    Stop("too early");
    Tap("Button Yes");
    WaitForText("The wheel opens in");
    // The open lounge learns of this only through a later answer, so the points still show before
    // the refusal.
    Amend("vip_lounge", R"({"isOn": false})");
    Tap("VIP Lounge/Button Earning Point");
    WaitForText("Reach a level");
    Back();
    WaitForText("The lounge is closed.");
    Stop("closed");
    Tap("Button Yes");
    WaitUntilGone("VIP Lounge/Benefits");
}

TEST_F(VipLoungeTour, DaysOfTheLoungeAreForSale) {
    Amend("vip", R"({"answers": {"LoginResponse": {"ssoAccountInfo": {"email": "a@b.c"}}}})");
    BuyDays();
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
    Stop("badges");
    BackOut();
    Tap("Button Time Bonus/Ready");
    WaitForText("+ 50%");
    Stop("more free coins");
    WaitUntilGone("VIP Lounge Reward");
    Tap("Navigation Buy Button");
    WaitForText("60,000");
    Tap("VIP Collect Button");
    WaitForText("+ 50%");
    Stop("VIP bonus");
    WaitUntilGone("VIP Lounge Reward");
    WaitUntil("the raised bonus", [&] { return Text("VIP Collect Button").find("60,000") != std::string::npos; });
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
    Back();
    Enter("golden");
    // One step per round, on whichever bet panel is up: the second tap is tried only if the first
    // fails.
    for (int i = 0; i < 6; ++i) TryTap("Bet High Roller/Button Plus") || TryTap("Bet/Button Plus");
    Run(1);
    EXPECT_EQ(Get<int64_t>("./totalBetCredit"), 20'000) << "without a badge, level 5 allows 4000";
    Stop("high roller");

    // The badge ends on the server alone. The client learns of it by way of the purchase, and its
    // bet falls from 20,000 to the 4000 of level 5.
    Prepare([](Local::Call& call) { call.player.Number("vipLounge/benefitEnd") = call.now; });
    Tap("Navigation Buy Button");
    Tap("Shop Item 1/Buy");
    Tap("Button Yes");
    Tap("Purchase Result/Button Collect");
    WaitUntilGone("Checkout");
    Back();
    EXPECT_EQ(Get<int64_t>("./totalBetCredit"), 4000);
    Spin();
}

}
