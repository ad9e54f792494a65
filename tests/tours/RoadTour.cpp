#include "tours/Tour.h"

namespace Korvane {

TEST_F(Tour, LogsInAndFindsHisCoinsTheNextDay) {
    Launch();
    WaitFor("Curtain");
    Stop("start");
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

}
