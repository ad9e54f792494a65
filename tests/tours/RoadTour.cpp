#include "app/errors/GlobalErrorHandler.h"
#include "core/host/MetaSystem.h"
#include "tours/Tour.h"

namespace Korvane {

TEST_F(Tour, LogsInAndFindsHisCoinsTheNextDay) {
    Launch();
    WaitFor("Lobby");
    WaitUntilGone("Curtain");
    Stop("lobby");
    EXPECT_EQ(Get("/me/credit"), 1'000'000);

    Prepare([](Local::Call& call) { call.player.me.credit = 1234; });
    Skip(Local::DAY);
    StartServer();
    Start();
    EXPECT_EQ(Get("/me/credit"), 1234);
    EXPECT_EQ(Get<int>("/me/loginCount"), 2);
    Run(70);  // polls and a ping
}

TEST_F(Tour, StartsAnewWhenTheSessionHasEnded) {
    Start();
    Prepare([](Local::Call& call) { call.player.me.credit = 777; });
    GlobalErrorHandler::GlobalError({.errorCode = ClientModels::Error::SESSION_EXPIRED_ERROR});
    GlobalErrorHandler::GlobalError({.errorCode = ClientModels::Error::INTERNAL_ERROR});
    WaitForText("Your session has ended");
    Stop("error");
    Tap("Button Yes");
    WaitFor("Curtain");
    WaitUntilGone("Curtain");
    EXPECT_EQ(Get("/me/credit"), 777);
    EXPECT_EQ(FindAll("Main Canvas/Area/Lobby").size(), 1);
    EXPECT_FALSE(Find("Popup Common Ok"));
}

TEST_F(Tour, OffersARetryWithoutAServer) {
    server.reset(new Local::Server({.catalogue = InProject("content/server"), .saveFile = folders.root / "other.db"}));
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
    MetaSystem::SelectGame(999);
    MetaSystem::EnterGame();
    WaitForText("couldn't be loaded");
    Stop("not loaded");
    Tap("Button Yes");
    WaitFor("Main Canvas/Lobby");
    EXPECT_FALSE(Find("Game Loading"));
}

}
