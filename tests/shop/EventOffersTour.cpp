/*
 * Plays the event offers, a set of pages that the player swipes through, buys from and leaves for
 * a game. The event is switched on as each test is constructed, and further amendments and changes
 * to the player come before Start. After purchases and gifts ExpectBalances is called to check the
 * result.
 */
#include "engine/text/Format.h"
#include "shop/ShopTour.h"

namespace Korvane {

struct EventOffersTour : ShopTour {
    EventOffersTour() { Amend("event_offers", R"({"isOn": true})"); }
};

TEST_F(EventOffersTour, WhoViewsAllPagesIsRewardedOnceADay) {
    // A swipe presses nothing, though all of the page leads into a game.
    Amend("event_offers",
          R"({"messages": [{"id": 9300, "type": "POPUP", "eventCategory": "HOT", "priority": 3, "componentList": [
        {"type": "CLICK_ACTION", "posX": 450, "posY": 290, "data": {"width": 880, "height": 700, "action": {"type": "ENTER_GAME", "data": {"gameId": 1}}}}]}]})");
    Start();
    WaitForText("1 / 7");
    EXPECT_FALSE(CanTap("Collect Button"));
    // Dragging upwards leads to the next page. The drag falls on the click area that covers the
    // page, and the game must not open.
    Drag("Contents Area", {0, -250});
    WaitForText("2 / 7");
    Stop("first");
    Drag("Contents Area", {0, -250});
    WaitForText("NO TIME TO SAVE?");
    WaitForText("3 / 7");
    Tap("Icon Events");
    Drag("Contents Area", {0, -250});
    WaitForText("YOUR TIER");
    Tap("Icon Zerad");
    Stop("game");
    Back();
    WaitFor("Event Offers Event Button/Badge");

    // The offers open again at the page where they were left, and the pages seen before still
    // count: only the seventh is missing for the gift.
    Tap("Event Offers Event Button");
    WaitForText("6 / 7");
    Tap("Icon Notice");
    WaitForText("Your gift is ready");
    Stop("notice");
    const ClientModels::UserInfoMe before = Me();
    Tap("Collect Button");
    WaitFor("Popup Common Reward");
    Stop("reward");
    Back();
    WaitForText("Next gift in");
    Stop("waiting");
    // The gift may be credit or gems, so a rise in either will do.
    EXPECT_TRUE(Me().credit > before.credit || Me().gem > before.gem);
    EXPECT_FALSE(CanTap("Collect Button"));
    ExpectBalances();

    Back();
    WaitUntilGone("Event Offers Event Button/Badge");
    Skip(Local::DAY);
    WaitFor("Event Offers Event Button/Badge");
}

TEST_F(EventOffersTour, AProductMayCostGemsOrNothing) {
    // Builds a message that sells 7,000 base credits for gems, with the same id for message and
    // product. A price of 0 makes the product free. The doubled braces are literal ones for fmt.
    const auto page = [](int id, int gems) {
        return fmt::format(
            R"({{"id": {0}, "type": "COIN_PURCHASE_POPUP", "data": {{}}, "eventCategory": "HOT", "priority": 9,
            "componentList": [{{"type": "BUY_BUTTON", "posX": 450, "posY": 300, "data": {{"product": {{"id": {0}, "gemPrice": {1},
                "itemList": [{{"itemType": "CREDIT", "itemDetailInfo": {{"baseCredit": 7000}}}}]}}}}}}]}})",
            id, gems);
    };
    Amend("event_offers", fmt::format(R"({{"messages": [{}, {}]}})", page(99001, 60), page(99002, 0)));
    Prepare([](Local::Call& call) { call.player.me.tier = 1, call.player.me.accRp = 150; });
    Start();
    Tap("IAM Buy Button");
    WaitForText("for your tier");
    Stop("for gems");
    Tap("Purchase Result/Button Collect");
    // 40 gems are left after the first purchase, too few for another at 60, so the player is led
    // to the gem shop.
    Tap("IAM Buy Button");
    WaitForText("need more gems");
    Tap("Button Yes");
    WaitFor("Shop List Gem");
    Back();

    Drag("Contents Area", {0, -250});
    Run(0.5);
    Tap("IAM Buy Button");
    Tap("Purchase Result/Button Collect");
    ExpectBalances();
    // The figures fit a start of 1,000,000 credits and 100 gems: each product brings 7,000 and a
    // quarter more for the tier, 8,750, and twice that is 17,500. Only the first one costs gems.
    EXPECT_EQ(std::pair(Me().credit, Me().gem), std::pair(int64_t{1'017'500}, int64_t{40}));
}

TEST_F(EventOffersTour, ItsPagesSellAndLeadIntoAGame) {
    Amend("levels", R"({"gifts": [{"kinds": ["coin"], "percent": [[1, 200]]}]})");
    Prepare([](Local::Call& call) { call.player.me.tier = 1; });
    Start();
    const int64_t before = Me().credit;
    WaitForText("$5.99");
    WaitForText("<style=coin>5,000,000</style>\nup to <style=coin>62,500,000");
    Buy("Contents Area/IAM Buy Button");
    WaitFor("Coin Wheel/Button Collect");
    Stop("wheel");
    // The wheel must name the very amount by which the balance rose.
    EXPECT_NE(Text("Coin Wheel").find(FormatValue(Me().credit - before, "N0")), std::string::npos);
    Tap("Coin Wheel/Button Collect");
    ExpectBalances();

    Drag("Contents Area", {0, -250});
    // The buy button has the same path on both pages, so the old price must be gone before it is
    // pressed again.
    WaitUntil("the next page", [&] { return Text().find("$5.99") == std::string::npos; });
    Buy("Contents Area/IAM Buy Button");
    WaitFor("Purchase Result");
    Stop("pot");
    Back();
    ExpectBalances();

    Tap("Icon Zerad");
    Run(0.5);
    Tap("Contents Area/IAM Button Green");
    WaitFor("In Game");
    // Entering a game has to close the offers, or they would lie over it.
    EXPECT_FALSE(Find("Contents Area"));
    Spin();
}

}
