/*
 * Walks the lobby as a player does: tiles and banners of machines, locks and gems, the time bonus,
 * notices, feature buttons and the tier's badge. A test describes machines with AddMachine and
 * answers with Tell, puts the player's record in order with Prepare, and logs in by Start, which
 * brings all this to the client. From there it taps, waits and moves the clock. Results are read
 * from the shown text, from the record in Me() and from the client's values under paths such as
 * /me/credit.
 */
#include <fmt/core.h>

#include "app/objects/MetaObjectUtils.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/BlackboardUtils.h"
#include "core/text/FormatUtility.h"
#include "engine/app/Screen.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/canvas/Canvas.h"
#include "events/EventBehaviour.h"
#include "local/features/Events.h"
#include "state/PlayerRecord.h"
#include "state/rules/TierUtils.h"
#include "tours/Tour.h"
#include "wire/enums/Event.h"

namespace Korvane {

struct LobbyTour : Tour {
    // One that is only there to be seen.
    void AddMachine(int gameId, std::string_view slot = "{}", int minLevel = 1) {
        // The slot is JSON that goes in as it stands, so callers write single braces where this
        // format needs doubled ones. A minLevel above the player's own gives a locked tile.
        Amend(fmt::format("machines/{}", gameId),
              fmt::format(
                  R"({{"game": {{"gameId": {}, "gameTitle": "golden", "minLevel": {}}}, "slot": {}, "bets": [1]}})",
                  gameId, minLevel, slot));
    }
    // Message names the answer to amend. Tells add up: a list told again grows by the new items,
    // so whoever wants to replace one tells null first.
    void Tell(std::string_view message, std::string_view fields) {
        Amend("tour", fmt::format(R"({{"answers": {{"{}": {{{}}}}}}})", message, fields));
    }
    // Until that tile can be pressed.
    void PageTo(std::string_view path) {
        // Looks before it turns a page, so a tile that is already in view costs no tap. The half
        // second lets a page settle first.
        for (Run(0.5); !CanTap(path); Run(0.5)) Tap("Button Next Page");
    }
    void AddGemShop() { Tell("LobbyResponseV8", R"("shopList": [{"type": "GEM", "isDefault": true}])"); }
};

TEST_F(LobbyTour, EntersAMachineByItsTileOrItsBanner) {
    // The tag comes back further down as the fromType "featured", which tells that the player came
    // in by this tile.
    Amend("machines/golden", R"({"slot": {"tag": "FEATURED"}})");
    Start();
    Stop("lobby");
    Tap("Slot List/Slot Long/Anchor");
    WaitFor("Game Loading/Leaderboard Cell 5");
    Stop("loading");
    WaitFor("In Game");
    EXPECT_EQ(Get<int>("/enterGameInfo/gameId"), 1);
    EXPECT_EQ(Get<std::string>("/enterGameInfo/fromType"), "featured");
    WaitUntilGone("Game Loading");

    Leave();
    Drag("Banner Group/Pages", {-200, 0});
    Stop("second banner");
    // CanTap answers at once, whereas Tap waits until the button can be pressed.
    EXPECT_FALSE(CanTap("Banner Item/IAM Button Green"));
    Tap("Banner Item/IAM Button Green");  // the pages come round by themselves
    WaitFor("In Game");
    EXPECT_EQ(Get<std::string>("/enterGameInfo/slbId"), "golden");
}

TEST_F(LobbyTour, ShowsWhatTheServerTellsOfEachTile) {
    Amend("shop", R"({"shops": null})");  // so a lock offers no gems
    AddMachine(-9, R"({"isLong": true, "tag": "BUY_A_BONUS"})");
    AddMachine(-8, R"({"tag": "NEW"})");
    AddMachine(-7, "{}", 12);
    AddMachine(-6, R"({"status": "UNDER_CONSTRUCTION"})");
    AddMachine(-5, R"({"status": "NEED_UPDATE"})", 30);
    AddMachine(-4, R"({"status": "COMING_SOON"})");
    AddMachine(-3, R"({"tag": "POPULAR"})");
    // The sale runs for an hour, which is why skipping one hour later takes its tag away, without
    // a new login.
    Amend("tour", R"({"events": [{"hours": 1, "info": {"id": 900, "type": "BONUS_SALE",
                                                       "constraints": {"gameId": -9, "saleNumerator": 30}}}]})");
    Tell("LoginResponse",
         R"("appDownloadUrl": "https://example.org/new", "values": {"misc": {"ENABLE_GAME_SPIN": true}})");
    Tell("LobbyResponseV8", R"(
        "totalGameSpinCountList": [{"gameId": -8, "totalSpinCountOfGame": 7}],
        "inAppMessageList": [{"id": 1, "type": "BUY_A_BONUS_PURCHASE_POPUP", "data": {"gameId": -9}}],
        "jackpotInfoForLobbyList": [{"gameId": -9, "jackpotAssetType": "MEGA_4", "jackpots": [
            {"prev": 1000, "current": 1000}, {"prev": 20000, "current": 20000}, {"prev": 300000, "current": 300000},
            {"prev": 4000000, "current": 4600000}]}])");
    Start();
    WaitForText("30% OFF");
    Tap("Slot Lock Without Button");
    Stop("tiles");
    const std::string jackpots = Text("Slot Jackpot Board");
    // The board lists the highest jackpot first and leaves out the lowest. Just "4,0" is looked
    // for because that jackpot climbs from 4,000,000 towards 4,600,000 while it is watched.
    EXPECT_TRUE(jackpots.find("4,0") < jackpots.find("300,000") && jackpots.find("1,000") == std::string::npos)
        << jackpots;
    EXPECT_EQ(Text("Slot List/Badge"), "7");
    WaitFor("Slot Tag Buy A Bonus/Event Tag");
    Skip(Local::HOUR);
    WaitUntilGone("Slot Tag Buy A Bonus/Event Tag");

    PageTo("Slot Status Update To Play");
    Stop("more tiles");
    // This machine also has a minimum level of 30, but the missing update takes precedence over
    // the lock.
    Tap("Slot Status Update To Play");
    Stop("update");
    Tap("Button Yes");
    WaitUntil("the link", [&] { return device.opened == "https://example.org/new"; }, 1);
}

TEST_F(LobbyTour, OpensALockedMachineForGems) {
    AddMachine(-1, "{}", 12);  // golden becomes its partner
    AddGemShop();
    // Opening costs 50 gems, as the 60 that become 10 at the end show, so 49 is one too few.
    Prepare([](Local::Call& call) { call.player.me.gem = 49; });
    Start();
    Tap("Slot Lock");
    WaitFor("Button Get More");
    Stop("too few gems");

    Prepare([](Local::Call& call) { call.player.me.gem = 60; });
    Start();
    Tap("Slot Lock");
    Stop("offer");
    // Changes the client's count alone while the offer is open: 60 less 20 is 40, under the price,
    // so the button has to change. Adding the 20 back makes the offer good again.
    BlackboardQueryUtils::SpentGems(20);
    WaitFor("Button Get More");
    BlackboardQueryUtils::AddGems(20);
    Prepare([](Local::Call& call) { call.player.me.gem = 10; });  // which the client doesn't know
    Tap("Button Unlock");
    // The client still counts 60 gems and asks, but the server has 10 and refuses, which leads to
    // the shop.
    WaitFor("Shop");
    Stop("refused");
    Back();
    Prepare([](Local::Call& call) { call.player.me.gem = 60; });
    Tap("Button Unlock");
    WaitUntilGone("Slot Double/Slot Lock");
    EXPECT_TRUE(CanTap("Slot Double/Slot Short 1/Anchor"));
    EXPECT_EQ(Me().gem, 10);
    EXPECT_EQ(Get("/me/gem"), 10);
}

TEST_F(LobbyTour, ADoubleClickInASlowFrameOpensOneScreen) {
    // Clears the list, so that the ranking's button is the one told here.
    Tell("LobbyResponseV8", R"("bottomIconList": null)");
    Tell("LobbyResponseV8", R"("bottomIconList": [{"type": "RANKING", "priority": 1}])");
    Start();
    WaitUntil("its button", [&] { return CanTap("Button Lobby Ranking"); });
    Run(1);
    // Taken once the button has had a second to settle, since the clicks below go to a place and
    // not to a name.
    const Vector2 button = Canvas::LocalToScreen(*Find("Button Lobby Ranking"), {});
    // All four events are queued before another frame runs, so both clicks arrive in the same one.
    for (int click = 0; click < 2; ++click)
        for (const auto kind : {InputEvent::Kind::PointerDown, InputEvent::Kind::PointerUp})
            Input::Push({.kind = kind, .place = button});
    WaitFor("Leaderboard");
    // Space would press the selected button again, behind the screen that it has opened.
    Press(Key::Space);  // the button is still selected
    Run(1);
    EXPECT_EQ(FindAll("Leaderboard").size(), 1u);
}

TEST_F(LobbyTour, PagesThroughManyMachinesWithFewTiles) {
    for (int id = 1001; id <= 1200; ++id) AddMachine(id, id % 7 == 0 ? R"({"isLong": true})" : "{}");
    // Machine 1 has the most spins and is still left out of the favorites. The other two follow by
    // their spins, 1150 with 2 before 1100 with 1.
    Prepare([](Local::Call& call) {
        for (const auto& [machine, spins] : {std::pair{"1", 9}, {"1150", 2}, {"1100", 1}})
            call.player.Number(fmt::format("lobby/spins/{}", machine)) = spins;
    });
    Start();
    WaitFor("Slot Favorites");
    EXPECT_EQ(*Get<List<int>>("/favoriteSlotIdList"), (std::vector{1150, 1100})) << "the first ones show anyway";
    Stop("favorites");
    EXPECT_FALSE(CanTap("Button First Page"));
    for (int page = 0; page < 6; ++page) Tap("Button Next Page"), Run(0.4);
    Stop("further on");
    // More than 200 machines are listed, yet the content holds at most 12 children, so tiles must
    // not pile up as pages go by.
    EXPECT_LE(Find("Slot List/Content")->GetChildren().size(), 12);
    Tap("Button First Page");
    WaitFor("Banner Group");
    WaitUntil("the way back to go", [&] { return !CanTap("Button First Page"); });

    // A squarish, a very wide and an upright window: the main controls must stay within reach in
    // each.
    for (const auto [width, height] : {std::pair{1024, 768}, {1680, 720}, {720, 1280}}) {
        Screen::Current().width = width, Screen::Current().height = height;
        Stop(fmt::format("{} by {}", width, height));
        for (const char* const control : {"Button Menu", "Button Daily Spin", "Button Time Bonus/Ready"})
            EXPECT_TRUE(CanTap(control)) << control << " at " << width;
    }
}

TEST_F(LobbyTour, GivesAPlayerWithoutCoinsNewOnes) {
    Prepare([](Local::Call& call) {
        call.player.me.credit = 0, call.player.me.level = 12, call.player.me.tier = 1, call.player.me.accRp = 150;
    });
    Start();
    WaitForText("104,500");
    Tap("Button Time Bonus/Ready");
    WaitFor("Coin Shower");
    WaitFor("Button Time Bonus/Waiting");
    Stop("collected");
    EXPECT_EQ(Me().credit, 104'500);
    EXPECT_EQ(Get("/me/credit"), 104'500);

    // The wait is a quarter of an hour: after 14 minutes the bonus isn't ready even at a new
    // login, and one minute more makes it so.
    Skip(14 * Local::MINUTE);
    Start();
    Stop("soon again");
    EXPECT_FALSE(Find("Button Time Bonus/Ready"));
    Skip(Local::MINUTE);
    Tap("Button Time Bonus/Ready");
    WaitFor("Button Time Bonus/Waiting");
    // Each collection pays 104,500, so the balance goes to 209,000 here and to 313,500 after the
    // refill.
    EXPECT_EQ(Me().credit, 209'000);
    // Once a day the wait can be over at once.
    Tap("Button Time Bonus/Button Refill");
    Tap("Button Time Bonus/Ready");
    // The refill is used up for the day, so this time the button shows an hourglass and offers no
    // other.
    WaitFor("Button Time Bonus/Hourglass");
    EXPECT_FALSE(Find("Button Time Bonus/Button Refill"));
    EXPECT_EQ(Me().credit, 313'500);
}

TEST_F(LobbyTour, GreetsWhoComesBackWithABonusAndNotices) {
    Prepare([](Local::Call& call) { call.player.me.credit = 0; });
    Skip(2 * Local::DAY);
    // The first notice ended long ago and must not show. The second opens a link when tapped and
    // counts down from 90 minutes.
    Tell("LobbyResponseV8", R"("noticeList": [
        {"id": 8, "type": "TEXT_POPUP", "title": "OVER", "endTimestamp": 1},
        {"id": 9, "type": "POPUP", "action": {"type": "OPEN_LINK", "data": {"url": "https://example.org/news"}},
         "constraints": {"showEndTimer": true, "useUserTimer": true, "userTimer": 90, "timerPosX": 360, "timerPosY": 410,
                         "cooltimeSec": 60}, "endTimestamp": 1780500000000, "commonComponentList": [
            {"type": "TEXT", "posX": 350, "posY": 60, "data": {"text": "THIS WEEK", "showOutline": true}},
            {"type": "SLOT_THUMBNAIL", "posX": 350, "posY": 240, "data": {"width": 240, "height": 240, "gameId": 1}},
            {"type": "RED_RIBBON_TAG", "posX": 240, "posY": 140, "rotation": 20, "data": {"text": "HOT", "tagSize": "SMALL"}}]}])");
    Start();
    // Compares the bar with a sum that the test expects. The record has the whole bonus from the
    // start, while the bar may show a part only when it has been told.
    const auto expectShown = [&](int64_t coins) {
        EXPECT_EQ(Text("Navigation Bar/Coins/Text"), FormatUtility::CommaNumberFormat(coins));
    };
    WaitFor("Daily Bonus");
    EXPECT_FALSE(CanTap("Slot List")) << "nobody gets past it, however quick";
    Tap("Daily Bonus/Button Spin");
    WaitFor("Daily Bonus/Result");
    Stop("daily bonus");
    // Nothing is collected yet, so the bar stands at 0 although the balance already holds the
    // wheel's prize and the 20,000 of the bingo cell.
    expectShown(0);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    EXPECT_EQ(Text("Result/Text Total"), "<sprite name=Coin> " + FormatUtility::CommaNumberFormat(Me().credit - 20'000))
        << "all but the first bingo cell";
    Tap("Button Collect");
    WaitFor("Daily Bingo");
    // Gives the coins time to count up. The bar then has the wheel's prize but still lacks the
    // 20,000, which come with the tap on the bingo card.
    Run(1.5);
    expectShown(Me().credit - 20'000);
    Tap("Daily Bingo/Button Collect");

    WaitForText("THIS WEEK");
    // 90 minutes are 01:30:00, so within the first ten seconds it reads 01:29:5 and one more
    // digit.
    WaitForText("01:29:5");
    Run(1.5);
    expectShown(Me().credit);
    Stop("designed notice");
    Tap("Notice Item");
    EXPECT_EQ(device.opened, "https://example.org/news");
    WaitForText("DID YOU KNOW?");
    Stop("text notice");
    Back();
    WaitUntilGone("Notice List");

    // The second login on this day must pay nothing more.
    const int64_t coins = Me().credit;
    Start();
    Tap("Button Menu");
    Stop("menu");
    Tap("Button Customer Support");
    WaitForText("play money");
    EXPECT_EQ(Me().credit, coins);
}

TEST_F(LobbyTour, HasAButtonForEachFeatureWhileItIsOn) {
    Amend("tour", R"({"events": [
        {"info": {"id": 901, "type": "GEM_JACKPOT"}}, {"info": {"id": 902, "type": "LUCKY_FIVE"}},
        {"hours": 24, "info": {"id": 903, "type": "COIN_SHOP_EVENT_MULTIPLY", "constraints": {"multiplierNumerator": 200}}},
        {"hours": 24, "info": {"id": 904, "type": "DAILY_WHEEL_MULTIPLY", "constraints": {"multiplierNumerator": 300}}}]})");
    Tell("LoginResponse", R"("recentClientNumberVersion": 999999, "appDownloadUrl": "https://example.org/new",
                             "values": {"misc": {"ENABLE_NEED_UPDATE_META_ICON": true, "VERSION_UPDATE_REWARD_CREDIT": 5000}})");
    Tell("LobbyResponseV8", R"("hiddenUniverseInfo": {"active": true})");
    // Clears the icons first; then each Tell below adds to the list.
    Tell("LobbyResponseV8", R"("bottomIconList": null)");
    Tell("LobbyResponseV8",
         R"("bottomIconList": [{"type": "COIN_SHOP", "priority": 1}, {"type": "TIME_BONUS", "priority": 40}])");
    // Counts up in twelves, from 12 for BOSS_RAIDERS to 144 for BINGO_RUSH. TIME_BONUS with its 40
    // thus ranks between FRIENDS at 36 and CHALLENGE at 48.
    int priority = 0;
    for (const char* const type : {"BOSS_RAIDERS", "INBOX", "FRIENDS", "CHALLENGE", "RANKING", "CHAT", "HOG",
                                   "GOLD_TOWER", "DEAL_SHOP", "EPIC_ALBUM", "WALL_OF_EPICS", "BINGO_RUSH"})
        Tell("LobbyResponseV8",
             fmt::format(R"("bottomIconList": [{{"type": "{}", "priority": {}}}])", type, priority += 12));
    // The season is started by the server's own function and ends an hour from then, which the
    // last step of this test waits for.
    Prepare([](Local::Call& call) {
        Local::StartEvent(call,
                          {.type = ClientModels::EventInfoType::SEASON_SYMBOL, .endTimestamp = call.now + Local::HOUR});
    });
    Start();
    WaitForText("and 5,000 coins with it");
    Tap("Button Close");
    Stop("features");
    EXPECT_TRUE(Find("Horizontal Group 1/Button Lobby Gem Shop"));
    EXPECT_TRUE(Find("Lobby Bottom")->FindChild("Badge")->IsActive()) << "a free spin waits in the second row";
    for (const char* const button : {"Need Update Button", "Event Button", "Gem Jackpot Event Button",
                                     "Hidden Objects Event Button", "Payment Challenge Season Lobby Button"})
        EXPECT_TRUE(Find("Event Button Area")->FindChild(button)) << button;
    WaitUntil("the reward", [&] { return Text("Information Base").ends_with("5,000"); }, 5);
    Tap("Need Update Button/Anchor");
    // The exchange empties the record of the opened link, so the same address further down proves
    // that the second button opened it too.
    EXPECT_EQ(std::exchange(device.opened, ""), "https://example.org/new");
    // The offer may be open already, and then the toggle must be left alone.
    if (!Find("Update Nudge/Offer")) Tap("Update Nudge/Toggle Button");
    Tap("Update Nudge/Button Blue");
    WaitUntilGone("Update Nudge/Offer");
    EXPECT_EQ(device.opened, "https://example.org/new");
    // The season's button is out of reach at first. Two steps down the column of icons bring it
    // into view, which is checked once the second row of features is closed.
    EXPECT_FALSE(CanTap("Payment Challenge Season Lobby Button"));
    for (int click = 0; click < 2; ++click) Tap("Lobby Meta Icons/Button Down");
    Tap("Button More");
    Stop("more features");
    EXPECT_TRUE(CanTap("Horizontal Group 2/Button Lobby Chat"));
    Tap("Button Area/Button Close");
    EXPECT_TRUE(CanTap("Payment Challenge Season Lobby Button"));

    Skip(Local::HOUR);
    // There is no new login here, so the client has to notice the end by itself and gets a
    // generous limit for it.
    WaitUntil("the season to end", [&] { return !Find("Payment Challenge Season Lobby Button"); }, 90);
}

TEST_F(LobbyTour, KeepsASystemForEachRoundOfItsEvent) {
    Amend("tour", R"({"events": [{"hours": 1, "info": {"id": 905, "type": "DAILY_WHEEL_WEDGE"}}]})");
    Start();
    SceneObject& systems = WaitFor("Meta Systems");
    // The arguments for a method called by its name: the type of event, and the prefab to make for
    // each of its rounds.
    const Value row[] = {ClientModels::EventInfoType::DAILY_WHEEL_WEDGE, "Button Lobby Empty"};
    Call(*systems.Get<EventBehaviour>(), "AddMetaSystemInfoToDict", row);
    Send(systems, "UpdatePassiveMetaSystems");
    // A reference that turns false once its object is destroyed, which tells the same system from
    // one made anew under the same name.
    const Ref first = Find("Meta Systems/Button Lobby Empty");
    ASSERT_TRUE(first);
    // A second update in the same round must keep the system. The second that follows gives a
    // wrongly destroyed one time to go.
    Send(systems, "UpdatePassiveMetaSystems");
    Run(1);
    EXPECT_TRUE(first);

    Skip(Local::HOUR);
    WaitUntil("the next round", [&] { return !first && Find("Meta Systems/Button Lobby Empty"); }, 90);
    // The new round's system replaces the old one instead of joining it.
    EXPECT_EQ(systems.GetChildren().size(), 1);
}

TEST_F(LobbyTour, TakesTheLoungesBadgesWhenTheirTimeIsOver) {
    // Timestamps are in milliseconds, so the benefit ends 20 seconds after the beginning, and
    // running for 21 passes it without a new login.
    Tell("LobbyResponseV8",
         fmt::format(R"("vipLoungeInfo": {{"badgeCount": 2, "benefitEndTimestamp": {}}})", BEGINNING + 20'000));
    Start();
    EXPECT_EQ(Get<int>("/vipLoungeInfo/badgeCount"), 2);
    Run(21);
    EXPECT_EQ(Get<int>("/vipLoungeInfo/badgeCount"), 0);
}

TEST_F(LobbyTour, GoesOnToTheNextNoticeAfterTheActionOfOne) {
    // Puts the machine of the second notice out of a new player's reach, so its action can't lead
    // away from the lobby.
    Amend("machines/gorilla", R"({"game": {"minLevel": 50}})");
    Tell("LobbyResponseV8", R"("noticeList": [
        {"id": 8, "type": "POPUP", "action": {"type": "OPEN_POPUP", "data": {"popupType": "SETTINGS"}}, "constraints": {},
         "commonComponentList": [{"type": "TEXT", "posX": 350, "posY": 60, "data": {"text": "TO THE SETTINGS"}}]},
        {"id": 9, "type": "POPUP", "action": {"type": "ENTER_GAME", "data": {"gameId": 3}}, "constraints": {},
         "commonComponentList": [{"type": "TEXT", "posX": 350, "posY": 60, "data": {"text": "FOR LEVEL 50"}}]},
        {"id": 10, "type": "TEXT_POPUP", "title": "ONE MORE", "constraints": {}}])");
    Start();
    WaitForText("TO THE SETTINGS");
    Tap("Notice Item");
    WaitFor("Settings/Button Close");
    // The settings have to be closed before the next notice may show.
    Back();
    WaitForText("FOR LEVEL 50");
    Tap("Notice Item");
    // The refused entry must not end the row of notices: the third still has its turn.
    WaitForText("ONE MORE");
}

TEST_F(LobbyTour, KeepsTheBadgeOfTheTierWhenItShowsAgain) {
    Start();
    TierUtils::SetTier(7);
    Run(0.1);
    SceneObject* const badge = Find("Navigation VIP Reward");
    // Switching the badge off and on must not cost its animator the value of Tier, so 7 is
    // expected again afterwards.
    for (const bool isActive : {false, true}) {
        badge->SetActive(isActive);
        Run(0.1);
    }
    EXPECT_EQ(Find("Navigation VIP Reward/Image Tier")->Get<Animator>()->GetInt("Tier"), 7);

    TierUtils::SetTier(1);
    Run(0.1);
    EXPECT_NE(Text("Button Time Bonus").find("62,500"), std::string::npos) << "a new tier shows at once";
}

TEST_F(LobbyTour, ShowsANoticeAsABanner) {
    Tell("LobbyResponseV8", R"("noticeList": [
        {"id": 3, "type": "INBOX", "action": {"type": "OPEN_LINK", "data": {"url": "https://example.org"}}, "constraints": {},
         "commonComponentList": [{"type": "TEXT", "posX": 320, "posY": 60, "data": {"text": "Read all about it"}}]}])");
    Start();
    // The banner is made by hand under the lobby, and learns what to show from the noticeInfo on
    // its own blackboard. The tap must then carry out the notice's action.
    const SceneObject* const banner = MetaObjectUtils::MakePrefab("Notice Banner", Find("Main Canvas/Lobby"));
    Blackboard::Of(*banner)->SetValue("noticeInfo", Get<BlackboardList>("/noticeList")[0]);
    WaitForText("Read all about it");
    Tap("Notice Banner");
    EXPECT_EQ(device.opened, "https://example.org");
}

}
