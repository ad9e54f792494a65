/*
 * Checks the album that keeps a player's greatest wins, from the win at a machine to the page that
 * shows it. The first test writes records on the server and walks through cover, page, reward,
 * detail and tabs. The second wins for real, sees the celebration and then finds the new record
 * covered in the album until it is opened.
 */
#include "tours/Tour.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Social.h"

namespace Korvane {

TEST_F(Tour, TheEpicAlbumKeepsGreatWinsAndPaysForStars) {
    Amend("machines/medusa", R"({"game": {"minLevel": 9}})");
    // Two games of the page get a record with one star each. The win registered below for game 1
    // makes the third, hence the 3 of 8 on the page.
    Prepare([](Local::Call& call) {
        for (const int game : {2, 4})
            call.player.Kept<ClientModels::WallOfEpicInfo>("epicAlbum/record/" + std::to_string(game)) = {
                .id = game,
                .winCredit = 800'000,
                .reportedTimestamp = call.now,
                .gameId = game,
                .epicWinCount = 1,
                .starCount = 1,
                .nextRequiredEpicWinCount = 4,
                .prevEpicWinCount = 1};
    });
    Start();
    Enter("golden");
    Spin();
    // The request itself is empty, so the win has to be written as the latest board before the
    // server is asked to register it.
    Prepare([](Local::Call& call) {
        call.player.Kept<ClientModels::WallOfEpicInfo>("boards/latest") = {
            .winCredit = 500'000, .gameId = 1, .betCredit = 2000};
        Local::Feature::Answer(*Local::Feature::Find("/v1/wall_of_epic/register"), call,
                               ClientModels::WallOfEpicRegisterRequestV1());
    });
    Leave();
    Tap("Button Lobby Epic Album");
    Stop("explained");
    for (int step = 0; step < 2; ++step) Tap("Epic Album Cover Tutorial/Touch Area");
    WaitUntilGone("Epic Album Cover Tutorial");
    Stop("cover");
    Tap("Epic Album Cover Page Slot Cell");
    for (int step = 0; step < 4; ++step) Tap("Epic Album Tutorial/Touch Area");
    WaitForText("Treasures (3/8)");
    Stop("page");
    EXPECT_TRUE(CanTap("Cell 7"));
    EXPECT_EQ(Text("Cell 8/Slot Lock"), "Level 9");
    EXPECT_FALSE(CanTap("Cell 8"));
    const int64_t gems = Me().gem;
    Tap("Button Collect");
    // The server pays five gems for the stars, and afterwards the button must be out of reach, so
    // they are paid once.
    WaitUntil("the gems", [&] { return Me().gem == gems + 5; });
    Stop("reward");
    Tap("Popup Common Reward/Button Collect");
    WaitUntilGone("Popup Common Reward");
    EXPECT_FALSE(CanTap("Page/Button Collect"));
    Tap("Cell 1");
    WaitForText("500,000");
    Stop("detail");
    Back();
    Tap("Arrow Right");
    WaitForText("Wild Lands (0/8)");
    Run(1);
    // Gives the third row a name of its own, by which Tap can find it.
    Find("Epic Album/Tabs")->Get<RecyclingList>()->GetRow(2)->name = "Last Tab";
    Tap("Last Tab");
    WaitForText("Showtime (0/8)");
    Stop("tab");
    Tap("Cell 1");
    WaitForText("will earn stars");
    Stop("without a record");
    Tap("Button OK");
    WaitFor("In Game");
}

TEST_F(Tour, AGreatWinIsCelebratedWithItsStars) {
    Amend("machines/golden", R"({"pays": null})");
    Amend(
        "machines/golden",
        R"({"pays": [[3000, 3000, 3000], [], [3000, 3000, 3000, 3000], [3000, 3000, 3000], [3000, 3000, 3000], [3000, 3000, 3000], [3000, 3000, 3000], [3000, 3000, 3000], [3000, 3000, 3000]]})");
    Start();
    Enter("golden");
    Spin();
    NextRound(R"({"wins": true})");
    Spin();
    WaitForText("NEW RECORD!");
    Run(1);
    Stop("record");
    EXPECT_EQ(Get<int>("/woeInfoList/0/starCount"), 1);
    WaitUntilGone("Epic Record");
    Tolerate("register");
    Amend("boards", R"({"leastBets": 1000000})");  // so the server refuses the next one
    NextRound(R"({"wins": true})");
    Spin();
    // The refused win must leave the player at the machine, ready to spin on. The least bet is
    // lowered again afterwards, so that a later win counts.
    Run(2);
    ASSERT_TRUE(Find("In Game"));
    Amend("boards", R"({"leastBets": 50})");
    Spin();
    NextRound(R"({"wins": true})");
    Spin();
    WaitFor("Epic Record");
    // The tap falls into the beginning of the celebration, and the way to the lobby must still be
    // open.
    TryTap("Button Home");  // which the player was about to press
    WaitFor("Main Canvas/Lobby");
    WaitUntilGone("Curtain");
    Tap("Button Lobby Epic Album");
    for (int step = 0; step < 2; ++step) Tap("Epic Album Cover Tutorial/Touch Area");
    Tap("Epic Album Cover Page Slot Cell");
    for (int step = 0; step < 4; ++step) Tap("Epic Album Tutorial/Touch Area");
    WaitUntilGone("Epic Album Tutorial");
    Stop("covered");
    // The mark of a new record has to outlast the way through the lobby, and goes once the record
    // has been opened.
    ASSERT_TRUE(Find("Cell 1/New Epic"));
    Tap("Cell 1");
    Stop("opened");
    Back();
    WaitUntilGone("Cell 1/New Epic");
    WaitFor("Cell 1/Epic Win");  // once its picture has come
    Stop("uncovered");
}

}
