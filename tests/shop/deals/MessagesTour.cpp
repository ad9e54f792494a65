/*
 * Drives the messages that sell or reward something inside the app: starter pack, rankings,
 * bonuses for gems, coins or money, videos and previews. Sales and events are written into the
 * server's data before the client starts, then the clock is skipped so that a price changes while
 * a question is open or a button is held. After the purchase the tests compare the bet of the
 * bought spin and the balance with what was on the screen when the player agreed.
 */
#include "app/messages/IAMRouter.h"
#include "app/popup/MetaPopupUtils.h"
#include "device/Phone.h"
#include "engine/ui/layout/Rectangle.h"
#include "local/features/Levels.h"
#include "local/features/Wallet.h"
#include "net/KorvaneClientAPI.h"
#include "shop/deals/OffersTour.h"
#include "state/inbox/InAppMessages.h"
#include "ui/popup/PopupManager.h"

namespace Korvane {

namespace {

class MessagesTour : public OffersTour {
protected:
    void Campaign(int level) {
        Amend("campaigns", R"({"isOn": true})");
        Prepare([&](Local::Call& call) { Local::SetLevel(call, level); });
    }
    void HaveGems(int64_t gems) {
        Prepare([&](Local::Call& call) { call.player.me.gem = gems; });
    }
    // Events that follow each other by the hour.
    void RunHourly(std::string_view turns) {
        Amend("promotions", R"({"rotas": null})");
        // Doubled braces come out of the format as single ones. The turns have to be a JSON array,
        // in which null is an hour without an event.
        Amend("promotions", fmt::format(R"({{"isOn": true, "rotas": [{{"hours": 1, "turns": {}}}]}})", turns));
    }
    // To as many milliseconds before the next one.
    void SkipHour(int64_t left) {
        // The parameter is reused for the result. At 20 minutes past the hour with 3000 asked for,
        // it becomes 40 minutes less 3000, and Skip lands three seconds before the next hour. The
        // hour must have more than that left, or the result is negative. The time is the server's,
        // since the events go by it.
        Prepare([&](Local::Call& call) { left = Local::HOUR - call.now % Local::HOUR - left; });
        Skip(left);
    }
};

}

TEST_F(MessagesTour, SellsTheStarterPackOnce) {
    Campaign(4);
    Start();
    EXPECT_FALSE(Find("IAM Base"));
    // The offer waits for the way back from a game, so a visit to one is needed to bring it up.
    Enter("golden");
    Leave();
    WaitForText("1 OF 1 LEFT");
    EXPECT_FALSE(CanTap("IAM Buy Button")) << "that click was for the lobby";
    Stop("offer");
    const int64_t before = Me().credit;
    Buy("IAM Buy Button");
    Tap("Button Collect");
    WaitUntilGone("IAM Base");
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + 5'000'000, before + 5'000'000));

    // Opened by its number, the message still appears after its only pack is sold, just without
    // the button to buy.
    EXPECT_TRUE(IAMRouter::Instance()->TriggerIAMByID(IAMRouter::Trigger::UNKNOWN, 9201));
    WaitForText("STARTER PACK");
    EXPECT_FALSE(Find("IAM Buy Button")) << "it is sold out";
    Skip(Local::DAY);
    // By the usual way into the lobby nothing is left to show, even a day later.
    EXPECT_FALSE(IAMRouter::Instance()->CheckTriggerIAM(IAMRouter::Trigger::ENTER_LOBBY_FROM_GAME));
}

TEST_F(MessagesTour, RanksTheWinnersAndHelpsWhoIsOutOfCoins) {
    Campaign(1);
    Prepare([](Local::Call& call) {
        // An account of three days, whose daily bonus is stamped with the present time.
        call.player.me.registerTimestamp -= 3 * Local::DAY;
        call.player.me.dailybonusTimestamp = call.now;
    });
    Amend("lobby", R"({"notices": null})");
    Start();
    Tap("Daily Bingo/Button Collect");
    WaitForText("LAST WEEK'S BEST");
    Stop("ranks");
    Tap("IAM Button Primary");
    WaitForText("TOP 10 WINNERS");
    Stop("top ten");
    Tap("Popup IAM Ranking/Cell Click Area");
    // The message, the ranking and the profile lie on top of each other, which makes three. The
    // loop below closes them all before a game is entered.
    WaitUntil("a profile", [] { return PopupManager::Instance()->popupCount() == 3; });
    while (PopupManager::Instance()->Exist()) Back();

    // Leaves exactly 10 coins, too few for the spin that is tried next.
    Prepare([](Local::Call& call) { Local::Spend(call, call.player.me.credit - 10); });
    Enter("golden");
    Tap("Button Spin");
    WaitForText("OUT OF COINS?");
    Stop("out of coins");
    Buy("IAM Buy Button");
    Tap("Button Collect");
    WaitUntilGone("IAM Base");
    // A whole spin shows that the coins bought can be played at once.
    Spin();
}

TEST_F(MessagesTour, SellsTheBonusForGemsWithItsBooster) {
    Amend(
        "sale",
        R"({"events": [{"info": {"id": 901, "type": "BONUS_SALE", "constraints": {"gameId": 1, "saleNumerator": 25}}}]})");
    HaveGems(21);
    Start();
    Enter("golden");
    Tap("Button Gem Bonus");
    WaitFor("IAM Bonus");
    Stop("range");
    // Three bets are visible at a time, and an arrow moves the window by one: 2,000 goes out on
    // the left and 20,000 comes in on the right.
    EXPECT_EQ(Text("IAM Bonus/Bet Text"), "2,000\n4,000\n10,000");
    Tap("Arrow Button Right");
    EXPECT_EQ(Text("IAM Bonus/Bet Text"), "4,000\n10,000\n20,000");
    Back();
    // Stepping back from the bonus brings an offer of gems on top of it, so a second step is
    // needed to get out.
    WaitUntil("the offer of gems", [] { return PopupManager::Instance()->popupCount() == 2; });
    Back();
    WaitUntilGone("IAM Base");

    Tap("Button Gem Bonus");
    Tap("Arrow Button Left");
    Tap("IAM Purchase Button");  // 3 gems at a bet of 200, less a quarter
    Tap("Button Yes");
    Run(0.2);
    EXPECT_FALSE(CanTap("IAM Base/Button Close")) << "until its booster has come";
    WaitFor("Gem Bonus Booster");
    Stop("booster");
    Tap("Button Boost");
    WaitFor("Booster Total Result");
    Stop("boosted");
    // Read now, since the green button closes the result. The spin has to be played at this
    // boosted bet.
    const int64_t bet = NumberAt("Total Result/Text Coin");
    Tap("Button Green");
    EXPECT_EQ(WaitForBoughtSpin(), bet);
    EXPECT_GT(bet, 200);
    // 3 gems less a quarter are 2.25, charged as 2, and the booster costs the same again: 21 - 2 -
    // 2 = 17.
    EXPECT_EQ(std::pair(Me().gem, Get("/me/gem")), (std::pair<int64_t, int64_t>(17, 17)));
}

TEST_F(MessagesTour, ABonusKeepsTheTermsOfItsButton) {
    Amend("bonus_sale", R"({"wheel": null})");
    // All twelve fields of the wheel are alike, so wherever it stops the bet is doubled, and the
    // test can ask for 2 * bet.
    Amend("bonus_sale", R"({"wheel": [200, 200, 200, 200, 200, 200, 200, 200, 200, 200, 200, 200]})");
    Amend("machines/golden", R"({"features": null})");
    // A single free spin without a multiplier keeps each turn short.
    Amend("machines/golden", R"({"features": [{"bonus_id": 1, "free_spins": {"count": 1, "multiplier": 1}}]})");
    RunHourly(R"([null, {"id": 331, "type": "BONUS_SALE", "constraints": {"gameId": 1, "saleNumerator": 50}},
                  null, {"id": 332, "type": "BONUS_MULTIPLY", "constraints": {"gameId": 1, "multiplierNumerator": 200}}])");
    HaveGems(1000);
    Start();
    Enter("golden");
    struct Shown {
        int64_t price, bet;
    };
    // One entry for each hour of the rota: the usual price, half of it, the usual price again,
    // then the usual price with twice the bet. A pass starts shortly before its hour ends and
    // finishes in the next one, where the following pass goes on.
    for (const auto& [price, bet] : {Shown{30, 2000}, {15, 2000}, {30, 2000}, {30, 4000}}) {
        const int64_t before = Me().gem;
        SkipHour(3000);
        WaitUntil("the price",
                  [&] { return Shows("Button Gem Bonus/Gem Base/Price Text", fmt::format("> {}", price)); });
        Tap("Button Gem Bonus");
        WaitForText(fmt::format("for <style=gem>{} gems</style>?", price));
        // The question was asked with three seconds left, so after four the next event has begun
        // while it is still open.
        Run(4);
        KorvaneClientAPI::Ping({});  // its answer tells of what has begun
        Run(1);
        Tap("Button Yes");
        WaitFor("Gem Bonus Booster");
        Run(1);
        // The booster keeps to the old terms as well, although the button in the game has new ones
        // by now.
        EXPECT_TRUE(Shows("Gem Bonus Booster/Button Boost", fmt::format("> {}", price)));
        EXPECT_EQ(NumberAt("Gem Bonus Booster/Text Purchased"), bet);
        Tap("Gem Bonus Booster/Button Boost");
        WaitFor("Booster Total Result");
        Tap("Button Green");
        EXPECT_EQ(WaitForBoughtSpin(), 2 * bet);
        // Bonus and booster cost the same, so each pass takes the price twice: 1000 gems become
        // 940, 910, 850 and 790.
        EXPECT_EQ(std::pair(Me().gem, Get("/me/gem")), std::pair(before - 2 * price, before - 2 * price));
        FinishTurn();
    }
}

TEST_F(MessagesTour, ABonusForCoinsCostsWhatItsButtonSaidAsThePressBegan) {
    Amend("machines/dragon", R"({"features": null})");
    // An empty result wins nothing, so what the player earned is the price alone, with a minus.
    Amend("machines/dragon", R"({"features": [{"bonus_id": 2, "rounds": [{"result": {}}]}]})");
    RunHourly(R"([{"id": 331, "type": "COIN_BONUS_SALE", "constraints": {"gameId": 2, "saleNumerator": 50}}, null])");
    Start();
    Enter("dragon");
    Tap("Button Coin Bonus");
    WaitFor("IAM Bonus");
    SkipHour(1000);
    // The press begins one second before the sale ends and is let go one second after it.
    Hold("IAM Purchase Button", 2);
    WaitForBoughtSpin();
    // The sale's half of 38,000, the price that is paid without one.
    EXPECT_EQ(Me().metaEarnCredit, -19'000);
}

TEST_F(MessagesTour, AQuestionHoldsForAMomentAfterItsSale) {
    int64_t now = 0;
    Prepare([&](Local::Call& call) { now = call.now; });
    const char* const sale = R"({"id": 331, "type": "BONUS_SALE", "constraints": {"gameId": 1, "saleNumerator": 50}})";
    // The two turns change daily, so the sale goes into the place that is today's: an even day
    // number takes the first, an odd one the second. The test thus starts within a sale on
    // whatever day it runs.
    const bool isFirst = now / Local::DAY % 2 == 0;
    Amend("bonus_sale", R"({"events": null})");  // its booster
    Amend("promotions", R"({"rotas": null})");
    Amend("promotions", fmt::format(R"({{"isOn": true, "rotas": [{{"hours": 24, "turns": [{}, {}]}}]}})",
                                    isFirst ? sale : "null", isFirst ? "null" : sale));
    HaveGems(1000);
    Start();
    Enter("golden");
    const auto ask = [this](int price) {
        Tap("Button Gem Bonus");
        WaitForText(fmt::format("for <style=gem>{} gems</style>?", price));
    };
    const auto getPrice = [this] { return Text("Button Gem Bonus/Gem Base/Price Text"); };

    // Time has passed since the start, so the clock is read again before the distance to midnight
    // is worked out.
    Prepare([&](Local::Call& call) { now = call.now; });
    Skip(Local::DAY - now % Local::DAY - 5000);
    ask(15);
    // The button already shows the full price while the open question still says 15. Agreeing at
    // this moment has to cost 15.
    WaitUntil("the button to hear of the end", [&] { return getPrice().find("30") != std::string::npos; });
    Tap("Button Yes");
    WaitForBoughtSpin();
    EXPECT_EQ(Me().gem, 985) << "what was asked";

    Start();
    Enter("golden");
    // It is just past midnight on a day without the sale, so one day further the next sale has
    // just begun.
    Skip(Local::DAY);
    WaitUntil("the next sale", [&] { return getPrice().find("15") != std::string::npos; });
    ask(15);
    // Now the sale has been over for about an hour, which is too long: the purchase is refused and
    // the gems stay at 985.
    Skip(Local::DAY + Local::HOUR);
    Tap("Button Yes");
    WaitForText("You have paid nothing");
    EXPECT_EQ(Me().gem, 985);
}

TEST_F(MessagesTour, SellsBonusesForCoinsAndWithTheGemsThatAreLacking) {
    Amend(
        "more",
        R"({"events": [{"info": {"id": 902, "type": "COIN_BONUS_MULTIPLY", "constraints": {"gameId": 2, "multiplierNumerator": 150}}}]})");
    // A bonus that wins nothing, since the credit decides the bets that are offered later.
    Amend("machines/dragon", R"({"features": null})");
    Amend("machines/dragon", R"({"features": [{"bonus_id": 2, "rounds": [{"result": {}}]}]})");
    HaveGems(0);
    Start();
    Enter("dragon");
    Tap("Button Coin Bonus");
    WaitFor("IAM Bonus");
    Stop("for coins");
    Tap("IAM Purchase Button");
    // The event raises the bet and not the price: 38,000 is twice what the half-price sale takes
    // for the same bonus.
    EXPECT_EQ(WaitForBoughtSpin(), 3000);
    EXPECT_EQ(Me().metaEarnCredit, -38'000);

    Start();
    Enter("gorilla");
    Tap("Button Super Bonus");
    // Without gems the bonus cannot be paid for, so the message sells gems first and asks about
    // the bonus afterwards.
    WaitForText("90 for $0.99");
    Stop("with gems");
    Buy("IAM PlayNow Button");
    Tap("Button Collect");
    Tap("Button Yes");
    EXPECT_EQ(WaitForBoughtSpin(), 2000);
    // The 90 gems bought, less the 50 that the bonus costs.
    EXPECT_EQ(Me().gem, 90 - 50);

    Start();
    Enter("fireball");
    Tap("Button Instant Bonus");
    Stop("for money");
    Buy("IAM Buy Button");
    Buy("Button Boost");
    WaitFor("Booster Total Result");
    Run(0.2);
    const int64_t bet = NumberAt("Total Result/Text Coin");
    Tap("Button Green");
    EXPECT_EQ(WaitForBoughtSpin(), bet);
}

TEST_F(MessagesTour, RewardsAVideoThatWasSeen) {
    Amend("video", R"({"answers": {"LoginResponse": {"videoAdsPlacementNames": {"challenge": "challenge"}},
        "LobbyResponseV8": {"inAppMessageList": [{"id": 1, "type": "VIDEO_ADS_POPUP",
        "data": {"reward": {"type": "CREDIT", "value": {"credit": 10000}}}, "componentList": [
        {"type": "PRIMARY_BUTTON", "posX": 450, "posY": 420, "data": {"text": "WATCH", "action": {"type": "CLAIM_VIDEO_ADS_ONLY_IAM"}}}]}]}}})");
    Start();
    Phone phone;
    // The phone has to report a video before the message is opened.
    phone.results["IsVideoAdsAvailable"] = true;
    const int64_t before = Me().credit;
    EXPECT_TRUE(IAMRouter::Instance()->TriggerIAMByID(IAMRouter::Trigger::UNKNOWN, 1));
    Tap("IAM Button Primary");
    Run(1);
    // Tapping the button earns nothing yet. The reward comes after the phone has told that the
    // video ended.
    EXPECT_EQ(Me().credit, before);
    NativeSide::Answer("Device", "OnVideoAdsEnd", "");
    Tap("Button Collect");
    WaitUntilGone("IAM Base");
    EXPECT_EQ(std::pair(Me().credit, Get("/me/credit")), std::pair(before + 10'000, before + 10'000));
}

TEST_F(MessagesTour, PreviewsALayoutAndPassesOverWhatItDoesNotKnow) {
    Amend("preview",
          R"({"answers": {"LobbyResponseV8": {"inAppMessageList": [{"id": 1, "type": "SURVEY_POPUP", "componentList": [
        {"type": "EPIC_PASS_BUY_BUTTON"},
        {"type": "SCROLL_TEXT_BOX", "posX": 450, "posY": 200, "data": {"width": 500, "height": 200, "text": "Small print"}},
        {"type": "CLICK_ACTION", "posX": 450, "posY": 420, "data": {"width": 200, "height": 60, "action": {"type": "ENTER_GAME", "data": {"gameId": 1}}}}]}]}}})");
    // The unknown component is reported by name, and here that report is expected. The components
    // after it must still be laid out.
    Tolerate("EPIC_PASS_BUY_BUTTON is undefined");
    Start();
    SceneObject* const preview = MetaPopupUtils::OpenPopup("IAM Preview Base", nullptr);
    IAMRouter::Reload(preview, BlackboardQueryUtils::GetIAMBlackboard(1), IamContentsType::NONE);
    // The message would enter a game on this tap. In a preview it has to stay open, which the text
    // below confirms.
    Tap("IAM Pressable Button");
    Stop("preview");
    EXPECT_TRUE(Shows("IAM Base", "Small print"));
    EXPECT_EQ(Find("IAM Scroll View Text")->Get<Rectangle>()->GetSize(), Vector2(700, 240))
        << "its own, not the server's";
    // The same popup is filled a second time, so nothing of the first message may remain in it.
    IAMRouter::Reload(preview, BlackboardQueryUtils::GetIAMBlackboard(9005), IamContentsType::NONE);
    Tap("IAM Buy Button");
    Run(1);
    EXPECT_FALSE(Shows("IAM Base", "Small print"));
    // The button to buy can be tapped in a preview, but no purchase reaches the server.
    EXPECT_EQ(Me().purchaseCount, 0);
}

}
