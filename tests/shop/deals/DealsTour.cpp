/*
 * Plays the client against the local server and buys deals that pay out later, through the inbox
 * or on a game's own screen. What the server holds is arranged before the client starts. An offer
 * is then met by visiting the shop, bought, mostly boosted, and accepted from its letter, and the
 * spin that follows is checked by its bet. Figures are read off a popup before the tap that closes
 * it, because later steps compare them with what was really played.
 */
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "shop/deals/OffersTour.h"

namespace Korvane {

namespace {

class DealsTour : public OffersTour {
protected:
    DealsTour() { Amend("inbox", R"({"banners": null, "ads": null})"); }

    // With the server's messages of that level, and no letters.
    void StartAt(int level) {
        // Letters, campaigns and level are all settled before Start, so the client meets them as
        // it logs in.
        Amend("inbox", R"({"mail": null})");
        Amend("campaigns", R"({"isOn": true})");
        Prepare([&](Local::Call& call) { Local::SetLevel(call, level); });
        Start();
    }
    // Each visit to the shop ends with another one.
    void SeeOffer(std::string_view title) {
        Skip(10 * Local::MINUTE);  // since the last one
        // The offer comes up on leaving the shop, not on entering it. Whoever calls this again has
        // to close the last offer first.
        Tap("Navigation Buy Button");
        Back();
        WaitForText(title);
    }
    void AcceptFromInbox(std::string_view picture) {
        Tap("Button Lobby Inbox");
        Stop(picture);
        // A brace on the screen would be a placeholder that was not filled in.
        EXPECT_FALSE(Shows("", "{"));
        Tap("Inbox Cell/Button Accept");
    }
    // Until the server has had a spin, which is free.
    void ExpectFreeSpinAt(int64_t bet) {
        WaitFor("Main Canvas/In Game");
        // The comma drops the result of TryTap, so a button that is not ready is just tried again
        // and the server's count alone ends the wait. Asking for more than 0 suits only a player
        // who has not spun before.
        WaitUntil("a spin", [&] { return TryTap("Button Spin"), Me().totalSpinCount > 0; });
        EXPECT_EQ(Me().totalBetCredit, 0);
        EXPECT_EQ(Get("./totalBetCredit"), bet);
    }
};

}

TEST_F(DealsTour, SellsASpinDealThatWaitsUntilItIsChosen) {
    StartAt(6);
    SeeOffer("SPIN DEAL");
    Stop("offer");
    Buy("IAM Buy Button");
    Tap("Button Collect");
    Stop("bought");
    Tap("Popup Common Reward/Button Collect");
    Buy("Button Boost");
    WaitFor("Booster Total Result");
    Stop("boosted");
    Tap("Button Green");

    Start();
    AcceptFromInbox("letter");
    WaitFor("Popup Spin Deal");
    Stop("choices");
    // Starting anew with the choices still open must not use up the deal: its letter has to be
    // there again. Closing the popup by its button, below, must not either.
    Start();
    AcceptFromInbox("letter again");
    Tap("Popup Spin Deal/Button Close");
    WaitUntilGone("Popup Spin Deal");
    Tap("Inbox Cell/Button Accept");
    WaitFor("Popup Spin Deal");
    Run(0.2);
    const std::string choice = "Choice Spin Deal Select Cell 1";
    EXPECT_GT(NumberAt(choice + "/Total Bet Text"), 200'000) << "it is boosted";
    Tap(choice + "/Button Play");
    ExpectFreeSpinAt(4000);
}

TEST_F(DealsTour, LeavesTheOlderSpinDealToChance) {
    Prepare([](Local::Call& call) {
        // Granted before the start, so its letter is waiting at the first look into the inbox.
        Local::Grant(call, Json::Parse(R"({"SPIN_DEAL_LEGACY": {"gameId": 1, "spinCount": 20, "baseBet": 200}})"));
    });
    StartAt(1);
    AcceptFromInbox("letter");
    WaitFor("Popup Spin Deal");
    Stop("choices");
    Tap("Control Spin Deal Select Cell 5/Button Play");
    Run(4);
    Stop("chance");
    // The argument is evaluated before the call, so the bet is read while the popup is still there
    // and not after the game has opened.
    ExpectFreeSpinAt(NumberAt("Control Spin Deal Select Cell 5/Item Text"));
}

TEST_F(DealsTour, SellsABonusForLaterWithItsBooster) {
    StartAt(8);
    SeeOffer("SPIN DEAL");
    // Turning down the first offer is what lets the next visit bring another one.
    Back();
    SeeOffer("A BONUS FOR LATER");
    Buy("IAM Buy Button");
    WaitFor("Ticket Purchase Result");
    Stop("ticket");
    Tap("Ticket Purchase Result/Button Collect");
    Buy("Button Boost");
    WaitFor("Booster Total Result");
    Stop("boosted");
    const int64_t bet = NumberAt("Total Result/Text Coin");
    EXPECT_GT(bet, 20'000);
    Tap("Button Green");
    WaitUntilGone("IAM Base");
    AcceptFromInbox("letter");
    // The wait counts from the moment it is called, so it has to follow the tap on the letter
    // directly.
    EXPECT_EQ(WaitForBoughtSpin(), bet);
}

TEST_F(DealsTour, SellsScratchCardsWithTheirBooster) {
    StartAt(9);
    // These two come first at this level and have to be turned down in this order.
    for (const char* const offer : {"SPIN DEAL", "A BONUS FOR LATER"}) {
        SeeOffer(offer);
        Back();
    }
    SeeOffer("A HANDFUL OF LUCK");
    Stop("cards");
    Buy("IAM Buy Button");
    Tap("Button Collect");
    Stop("cards bought");
    EXPECT_EQ(Text("Popup Common Reward/Badge Area/Badge"), "5");
    Tap("Popup Common Reward/Button Collect");
    Buy("Button Boost");
    WaitFor("Booster Total Result");
    Stop("cards boosted");
    Tap("Button Green");
    WaitUntilGone("IAM Base");
    Tap("Button Lobby Inbox");
    Stop("cards in the inbox");
    // More than the 5 that were bought, so the booster has added some. NumberAt runs all digits
    // together, so the message may hold just one number.
    EXPECT_GT(NumberAt("Inbox Cell/Text Message"), 5);
}

TEST_F(DealsTour, SellsChestsWhereTheyAreCollected) {
    Amend("collecting_game", R"({"events": [{"info": {"id": 304, "type": "COLLECTING_GAME",
                                             "constraints": {"collectingGameId": 1}}}]})");
    StartAt(3);
    Tap("Event Button/Lobby Button Scene");
    Tap("Button Yes");
    Tap("Collecting Game/Chest Buy");
    WaitForText("MORE CHESTS");
    Stop("chests");
    Buy("IAM Buy Button");
    Tap("Button Collect");
    Stop("chests bought");
    Tap("Popup Common Reward/Button Collect");
    // The badge has to count the 3 chests before one of them is opened.
    WaitUntil("the chests", [&] { return Text("Collecting Game/Chest 03/Badge Area") == "3"; });
    Tap("Collecting Game/Chest 03");
    Tap("Chest Result/Chests");
    Tap("Chest Result/Button Okay");
}

TEST_F(DealsTour, KeepsAVoucherUntilItIsPaidFor) {
    Prepare([](Local::Call& call) { Local::SetLevel(call, 5); });
    // StartAt would take away all the letters, the voucher's too, so the level is set by hand and
    // just these letters are dropped.
    Amend(
        "inbox",
        R"({"mail": {"welcome": null, "rules": null, "spins": null, "friend": null, "gems": null, "scratcher": null, "wheel": null, "cards": null}})");
    Amend("tour", R"({"events": [
        {"info": {"id": 900, "type": "VOUCHER_SHOP_EVENT_MULTIPLY", "constraints": {"multiplierNumerator": 150}}}]})");
    Start();
    const int64_t before = Me().credit;
    AcceptFromInbox("letter");
    EXPECT_TRUE(Shows("Inbox Cell", "9,000,000")) << "the row promises what is paid";
    // Closing it unpaid has to leave the row in place, so that it can be accepted again.
    Tap("Popup Voucher/Button Close");
    Tap("Inbox Cell/Button Accept");
    WaitFor("Popup Voucher");
    Stop("voucher");
    Buy("Button Redeem");
    Tap("Button Collect");
    WaitFor("Button Boost");
    Stop("booster");
    Back();
    WaitUntilGone("Inbox Cell");
    // The client's credit is compared along with the server's, so neither may run ahead of the
    // other.
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + 9'000'000, before + 9'000'000));
    WaitUntil("a purchase to allow collecting all", [&] { return Get<bool>("/collectAllEnabled"); });
}

}
