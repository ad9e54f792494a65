/*
 * Walks the game's main road from login through lobby and machines and back, and the places where
 * it is interrupted: a new day, a reset, an ended session, refusals, no server, a game or bundle
 * that fails to load. The tests change the server's side with Prepare and Amend, act as the player
 * with taps, and then compare what the client holds, read with Get, with what the server holds,
 * read with Me. Whether a change comes before or after Start matters: made afterwards, the running
 * client doesn't know of it yet.
 */
#include "app/errors/GlobalErrorHandler.h"
#include "app/popup/MetaPopupUtils.h"
#include "core/events/MessageDispatcher.h"
#include "core/host/MetaSystem.h"
#include "engine/app/Screen.h"
#include "local/features/News.h"
#include "state/StateValue.h"
#include "tours/Tour.h"

namespace Korvane {

TEST_F(Tour, LogsInAndFindsHisCoinsTheNextDay) {
    Launch();
    WaitFor("Lobby");
    WaitUntilGone("Curtain");
    Stop("lobby");
    EXPECT_EQ(Get("/me/credit"), 1'000'000);

    // An odd sum that can't be mistaken for the million of the first day. It has to survive the
    // new start of the server below.
    Prepare([](Local::Call& call) { call.player.me.credit = 1234; });
    Skip(Local::DAY);
    StartServer();
    Start();
    // With a daily bonus of 5,000, for example, this would be 1,234 + 5,000 + 20,000 = 26,234.
    EXPECT_EQ(Get("/me/credit"), 1234 + Get("/dailyBonusResult/earnCredit") + 20'000) << "with the first bingo cell";
    EXPECT_EQ(Get<int>("/me/loginCount"), 2);
    Run(70);  // polls and a ping
}

TEST_F(Tour, WhoPlaysOnPastMidnightGetsWhatTheNewDayBrings) {
    Start();
    Enter("golden");
    // The day passes inside the machine, without a new Start, so the second login counted below
    // must come from the game that is already running.
    Skip(Local::DAY);
    Spin();
    Leave();
    WaitFor("Daily Bonus");
    Stop("new day");
    EXPECT_EQ(Me().dailybonusConsecutive, 1);
    EXPECT_EQ(Get<int>("/me/loginCount"), 2);
    Enter("golden");
    Leave();
    EXPECT_EQ(Get<int>("/me/loginCount"), 2) << "once a day";
}

TEST_F(Tour, GoesFromTheLobbyToANewLevelAndBack) {
    // So little experience is missing that the first spin brings level 2.
    Prepare([](Local::Call& call) { call.player.me.requiredExp = 1; });
    Start();
    Stop("lobby");
    Tap("Slot List/Slot Long/Anchor");
    WaitFor("Game Loading");
    WaitUntilGone("Game Loading");
    Stop("machine");

    Spin();
    WaitUntil("the new level", [&] { return Text("Popup Level Up/Level") == "2"; });
    Stop("level up");
    // A copy from before the next spin, against which the taking of the bet is noticed.
    const ClientModels::UserInfoMe me = Me();
    EXPECT_EQ(me.totalBetCredit, Get("./totalBetCredit"));
    EXPECT_EQ(me.metaEarnCredit, 2000);
    EXPECT_EQ(Get("/me/credit"), me.credit);

    // What the client foresees of the experience is what the server counts.
    Tap("In Game/Button Spin");
    WaitUntil("the bet", [&] { return Get("/me/credit") < me.credit; });
    // Read once the bet is taken but before the turn is finished, so that it is still the client's
    // own reckoning.
    const int64_t foreseen = Get("/me/requiredExp");
    FinishTurn();
    EXPECT_EQ(foreseen, Me().requiredExp);

    Leave();
    Stop("back");
    EXPECT_EQ(Get<int>("/me/level"), Me().level);
    EXPECT_FALSE(Find("In Game") || Get<bool>("/inGame"));
}

TEST_F(Tour, TurnsTheScreenForAMachineThatStands) {
    // Has to come before Start, as the client learns of its machines there.
    Amend("machines/golden", R"({"game": {"orientation": "PORTRAIT"}})");
    Start();
    Enter("golden");
    Stop("upright");
    EXPECT_TRUE(Screen::Current().IsPortrait());
    Leave();
    EXPECT_FALSE(Screen::Current().IsPortrait());
}

TEST_F(Tour, StartsAnewFromTheMiddleOfASpin) {
    Start();
    Enter("golden");
    Tap("In Game/Button Spin");
    // The server has already settled this spin while the client is still showing it. After the
    // reset the client must hold the settled credit, neither losing the win nor taking the bet
    // twice.
    WaitUntil("the server's answer", [&] { return Me().totalSpinCount == 1; });
    MessageDispatcher::Dispatch("OnSystemEvent", {"SystemReset"});
    WaitFor("Main Canvas/Lobby");
    WaitUntilGone("Curtain");
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    Enter("golden");
    Spin();
    EXPECT_EQ(Get("/me/credit"), Me().credit);
}

TEST_F(Tour, StartsAnewWhenTheSessionHasEnded) {
    Tolerate("refused with INTERNAL_ERROR");
    Start();
    // Changed behind the client's back, so 777 can show up only if it has really logged in again.
    Prepare([](Local::Call& call) { call.player.me.credit = 777; });
    GlobalErrorHandler::GlobalError({.errorCode = ClientModels::Error::SESSION_EXPIRED_ERROR});
    // A second error right after the first must not leave a popup of its own behind or start a
    // second lobby.
    GlobalErrorHandler::GlobalError({.errorCode = ClientModels::Error::INTERNAL_ERROR});
    WaitForText("Your session has ended");
    Stop("error");
    Tap("Button Yes");
    // Waiting for the curtain first matters: before the restart has begun there is none, and
    // waiting for it to be gone would end at once.
    WaitFor("Curtain");
    WaitUntilGone("Curtain");
    EXPECT_EQ(Get("/me/credit"), 777);
    EXPECT_EQ(FindAll("Main Canvas/Area/Lobby").size(), 1);
    EXPECT_FALSE(Find("Popup Common Ok"));
}

TEST_F(Tour, TellsWhatTheServerRefusesAndGoesOn) {
    Start();
    // Amended only after Start, so the client still believes the game is open and the refusal
    // comes from the server.
    Amend("doors", R"({"machines": [["panda"], ["golden"]]})");  // the lobby knows of none
    MetaSystem::SelectGame(1);
    MetaSystem::EnterGame();
    WaitForText("This isn't open to you now");
    Tap("Popup Common Ok/Button Yes");
    WaitFor("Main Canvas/Lobby");
    WaitUntilGone("Curtain");

    BlackboardQueryUtils::StateValue<int>{"/timeBonusEventID"}.Set(7);  // that has just ended
    Tap("Button Time Bonus/Ready");
    WaitForText("This isn't on offer any more");
    Tap("Popup Common Ok/Button Yes");
    // The same button again, without the test putting the number right: after the refusal the
    // client must be able to collect by itself.
    Tap("Button Time Bonus/Ready");
    WaitFor("Button Time Bonus/Waiting");
}

TEST_F(Tour, OffersARetryWithoutAServer) {
    // The new server is built before reset lets go of the old one, so it gets a save file of its
    // own. Nothing here starts it, and Launch is used in place of Start.
    server.reset(new Local::Server({.catalogue = InProject("content/server"),
                                    .saveFile = folders.root / "other.db",
                                    .clock = [] { return BEGINNING; }}));
    Launch();
    WaitForText("The server doesn't answer");
    Stop("no server");
    Tap("Button Yes");
    Tap("Button Yes");  // of the next
}

TEST_F(Tour, ReturnsToTheLobbyFromAGameThatCantBeLoaded) {
    Amend("machines/lost", R"({"game": {"gameId": 999, "gameTitle": "lost", "gameType": "SLOT_MACHINE"}, "bets": [1],
                               "slot": {"status": "COMING_SOON"}})");
    Tolerate("lost");
    Start();
    // Chosen by its number and not by a tap in the lobby.
    MetaSystem::SelectGame(999);
    MetaSystem::EnterGame();
    WaitForText("couldn't be loaded");
    Stop("not loaded");
    Tap("Button Yes");
    WaitFor("Main Canvas/Lobby");
    EXPECT_FALSE(Find("Game Loading"));
}

TEST_F(Tour, TellsOfCompensationsOneAfterTheOther) {
    // The two flags come with different answers, yet only one popup may be open at a time. The
    // first is closed by its button and the second by going back, and both ways must clear the
    // flag.
    Amend("pending", R"({"answers": {"LoginResponse": {"metaGameCompensation": {"hogDeal": true}},
                                     "LobbyResponseV8": {"vipDealV2FreebieCompensation": true}}})");
    Start();
    WaitForText("Your search was interrupted");
    Stop("compensation");
    EXPECT_EQ(FindAll("Popup Compensation").size(), 1);
    Tap("Popup Compensation/Button OK");
    WaitForText("Your free deal was interrupted");
    Back();
    WaitUntilGone("Popup Compensation");
    EXPECT_FALSE(Get<bool>("/metaGameCompensation/hogDeal") || Get<bool>("/vipDealV2FreebieCompensation"));
}

TEST_F(Tour, RaisesEachNotificationOnce) {
    Start();
    std::vector<std::string> liked;
    const Callback<void(const EventData&)> hear = [&](const EventData& event) {
        liked.push_back(event.value.To<Ref<Blackboard>>()->GetValue<std::string>("userId"));
    };
    MessageDispatcher::Register("OnLongPollEvent", hear);
    for (const char* const who : {"ann", "bob"}) {
        Prepare([&](Local::Call& call) {
            Local::Announce(call, ClientModels::PollType::LIKE, ClientModels::PollDataLike{.userId = who});
        });
        Run(4);
    }
    // The callback writes to a local vector, so it must be taken off before the test ends.
    MessageDispatcher::UnRegister("OnLongPollEvent", hear);
    // Compared as a whole, order included: a notification raised twice would make three entries.
    EXPECT_EQ(liked, (std::vector<std::string>{"ann", "bob"}));
}

TEST_F(Tour, LoadsTheBundlesOfAFeatureAndHandsOverItsScene) {
    Start();
    const auto load = [&](const char* bundle) {
        MetaPopupUtils::OpenPopup("Popup Bundle Loading Scene", nullptr,
                                  {{"bundle", bundle},
                                   {"nextScene", "Popup Common Ok Scene"},
                                   {"fromType", "inbox"},
                                   {"openNextSceneInstantly", true}});
    };
    load("system0");
    Blackboard& next = *Blackboard::Of(WaitFor("Popup Common Ok"));
    // What was given to the loading popup as "fromType" reaches the next scene as "enterType".
    EXPECT_EQ(next.GetValue<std::string>("enterType"), "inbox");
    WaitUntilGone("Popup Bundle Loading");
    Back();
    WaitUntilGone("Popup Common Ok");

    Tolerate("nowhere");
    load("nowhere");
    Stop("retry");
    // Each yes tries the missing bundle again. After the second retry the player gives up, and the
    // loading popup must go as well.
    Tap("Button Yes");
    Tap("Button Yes");  // it has failed again
    Tap("Popup Common Ok/Button Close");
    WaitUntilGone("Popup Bundle Loading");
}

}
