/*
 * Plays the hidden object game through its own screens: the story and guide, the map, the search,
 * the result and the shops. Most tests open the map, begin the first stage and find what the
 * plates name, looking up each name in the server's catalogue to learn which thing to tap. The
 * server's state is set with Amend and Prepare, and has to be in place before the step whose
 * request should see it. A player begins with 12 finders and a search costs 2, which explains the
 * counts that are checked.
 */
#include "app/links/PendingActionManager.h"
#include "blackboard/MainBlackboard.h"
#include "engine/app/Screen.h"
#include "engine/text/Encoding.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/layout/Rectangle.h"
#include "local/features/Levels.h"
#include "meta/hidden_objects/HiddenPicture.h"
#include "tours/BadLine.h"
#include "tours/Tour.h"
#include "wire/messages/Game.h"
#include "wire/messages/Notice.h"

namespace Korvane {

class HiddenObjectsTour : public Tour {
protected:
    void SetUp() override {
        // Six finds end a search and three plates show names at a time, so the tests go through
        // slots 1 to 3 twice.
        Amend("hidden_objects", R"({"isOn": true, "wanted": 6})");
        // Level 5 lies between the two limits that matter here: the game opens at level 3 and the
        // second chapter at level 8.
        Prepare([](Local::Call& call) { call.player.me.level = 5; });
    }

    // Needs a picture on the screen, since the result of the search for it is dereferenced at
    // once.
    HiddenPicture& Shown() { return *World::Current().FindOne<HiddenPicture>(); }
    // As a player does: reads a name, and taps what is called so.
    void FindListed(int slot) {
        const std::string plate = fmt::format("Find Object Base 0{}", slot);
        // A plate can be blank for a while, so its name is awaited before it is read.
        WaitUntil("a name", [&] { return !Text(plate).empty(); });
        // Only the first line is the name. Without a line break find gives npos, and substr then
        // takes the whole text.
        const std::string name = Text(plate).substr(0, Text(plate).find('\n'));
        int index = 0;
        // Finds the place of the name in the first stage of the first chapter, counted from 1 as
        // GetThing does: the third name gives 3. The early return keeps the count, and 0 is left
        // when no name matches. For any other stage this lookup would have to change.
        Prepare([&](Local::Call& call) {
            const Json& chapter = call.catalogue["hidden_objects"]["chapters"].Items()[0];
            for (const Json& each : chapter["stages"].Items()[0].Items()) {
                ++index;
                if (each.Text() == name) return;
            }
            index = 0;
        });
        // A failed ASSERT leaves only this helper; the calling test goes on with its next step.
        ASSERT_NE(index, 0) << name;
        TapAt(Canvas::LocalToScreen(*Shown().GetThing(index), {}));
    }
    // Fits only a player who hasn't seen the story and the guide yet, since it waits for both. It
    // ends on the map with the first stage in sight.
    void OpenMap() {
        Start();
        Tap("Hidden Objects Event Button");
        WaitForText("You are here at last!");
        Stop("story");
        for (int line = 0; line < 3; ++line) Tap("Hidden Objects Story/Tap Anywhere");
        WaitForText("Each search costs a few finders");
        Stop("guide");
        Back();
        WaitFor("Hidden Objects Main/Stage 01");
    }
    void Begin() {
        Tap("Stage 01/Button Play");
        WaitForText("TAP TO START");
        Run(0.4);  // until the search covers the map
        Tap("Cover");
    }
};

TEST_F(HiddenObjectsTour, FindsWhatIsListedForStars) {
    OpenMap();
    Stop("map");
    Tap("Stage 01/Button Play");
    Run(0.2);
    EXPECT_FALSE(CanTap("Chapter 01")) << "until the search has come";
    WaitForText("TAP TO START");
    Stop("ready");
    // 12 finders less the 2 that this search costs.
    EXPECT_EQ(Get<int>("/hiddenUniverseInfo/finder"), 10);
    Tap("Cover");
    Stop("search");
    const int64_t before = Me().credit;
    for (int slot = 1; slot <= 3; ++slot) FindListed(slot);
    Run(0.3);
    Stop("found");
    // Gives the plates time to change. FindListed waits only for a name that isn't empty, so
    // without the pause it could read one that has been found already.
    Run(1.5);
    Tap("Hint Area");
    Run(1);
    Stop("hint");
    Shown().Enlarge({200, 600}, 0.9f);
    Stop("enlarged");
    // An enlarged picture can leave listed things outside the screen, where a tap wouldn't reach
    // them.
    Shown().ShowWhole();
    for (int slot = 1; slot <= 3; ++slot) FindListed(slot);
    WaitFor("Hidden Objects Stage Clear");
    Run(1);
    Stop("counting");
    Tap("Tap Anywhere");
    WaitFor("Button Back");
    Stop("result");
    EXPECT_GT(Me().credit, before);
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
    Tap("Hidden Objects Stage Clear/Button Play");
    WaitForText("TAP TO START");
    Tap("Cover");
    Tap("Top Bar/Pause");
    Stop("break");
    Tap("Button Quit");
    WaitUntilGone("Hidden Objects In Game");
    WaitFor("Hidden Objects Main/Stage 01");
    Stop("stars");
    // The second search takes the 10 down to 8, and quitting it untouched brings the 2 back.
    EXPECT_EQ(Get<int>("/hiddenUniverseInfo/finder"), 10) << "nothing was tapped in the second one";
}

TEST_F(HiddenObjectsTour, ASearchOpensTheNextChapter) {
    Prepare([](Local::Call& call) {
        // Replaces the level 5 of SetUp, with which the second chapter would stay closed whatever
        // the stars.
        call.player.me.level = 8;
        // The keys run from 1 to 5 as stage is raised before use. Stage 1 gets 199, one short of
        // the 200 beside it, so the single search below earns the missing star.
        for (int stage = 0; const int progress : {199, 200, 200, 100, 100})  // a star less than it takes
            call.player.Number(fmt::format("hiddenUniverse/progress/1/{}", ++stage)) = progress;
    });
    OpenMap();
    Begin();
    for (int round = 0; round < 2; ++round) {
        for (int slot = 1; slot <= 3; ++slot) FindListed(slot);
        Run(1.5);
    }
    WaitFor("Hidden Objects Stage Clear");
    Run(3);
    Tap("Tap Anywhere");
    Tap("Button Back");
    WaitUntilGone("Hidden Objects In Game");
    Tap("Hidden Objects Main/Chapter 02");
    Tap("Hidden Objects Story/Tap Anywhere");
    // Taps through a story of any length: it waits 0.5 before each try and ends at the first tap
    // that finds nothing to tap.
    for (Run(0.5); TryTap("Hidden Objects Story/Tap Anywhere");) Run(0.5);
    EXPECT_TRUE(CanTap("Stage 01/Button Play"));
}

TEST_F(HiddenObjectsTour, OnlyTapsOnAPictureCount) {
    OpenMap();
    Begin();
    // Wide and narrow screens, from 4:3 to 20:9, since the place of a thing on the screen depends
    // on how the picture is fitted in.
    for (const auto& [width, height] : {std::pair{1280, 720}, {1024, 768}, {1920, 1080}, {1600, 720}, {860, 620}}) {
        Screen::Current().width = width;
        Screen::Current().height = height;
        Run(0.1);
        // One of the sizes is checked enlarged, so that the zoom enters the conversion of points
        // too.
        if (width == 1920) Shown().Enlarge({1500, 300}, 0.7f);
        // The things are numbered from 1 without gaps, and the first null ends the loop.
        for (int index = 1; SceneObject* const thing = Shown().GetThing(index); ++index) {
            const Rect room = thing->Get<Rectangle>()->GetRect();
            // Counted in half widths, so the margin is 14 units whatever the width. For a thing 56
            // wide it is 1 + 28 / 56 = 1.5, and 1.5 times the half width of 28 is 42, which is 14
            // past the edge.
            const float reach = 1 + 28 / room.width;  // small things can be tapped beside their edges
            for (const Vector2 side : {Vector2{-1, -1}, {1, -1}, {-1, 1}, {1, 1}, {1, 0}, {0, -1}}) {
                // A part of 1 lies on the edge of the thing: 0.98 is just inside it, and anything
                // above 1 is outside.
                const auto at = [&](float part) {
                    return Canvas::LocalToScreen(*thing, room.Center() + side * room.Size() * (part / 2));
                };
                // With only this thing wanted, another one that lies over it can't take the tap.
                const int wanted[] = {index};
                EXPECT_EQ(Shown().FindAt(at(0.98f), wanted), index) << width << " " << thing->name;
                EXPECT_NE(Shown().FindAt(at(reach + 0.02f), wanted), index) << width << " " << thing->name;
            }
        }
    }
}

TEST_F(HiddenObjectsTour, HelpsAndPunishesAndEndsByTheClock) {
    // A shorter clock, which still leaves room for the boosters and the penalty before the search
    // runs out by itself.
    Amend("hidden_objects", R"({"answers": {"HiddenUniversePlayEnterResponse": {"timeLimit": 40000}}})");
    Prepare([](Local::Call& call) {
        // One of each, so that the second tap on the sniper finds none left and leads to the shop.
        call.player.Kept<ClientModels::HiddenUniverseBooster>("hiddenUniverse/boosters") = {
            .spyglass = 1, .sniper = 1, .brush = 1};
    });
    OpenMap();
    Begin();
    Tap("Item Spyglass");
    Run(0.5);
    Stop("spyglass");
    Run(2);
    Tap("Item Brush");
    Run(0.5);
    Stop("brush");
    Run(6);
    Tap("Item Sniper");
    Run(0.6);
    Stop("sniper");
    Run(3);
    Tap("Item Sniper");
    WaitForText("BOOSTERS");
    Stop("boosters");
    Back();
    WaitUntilGone("Booster Shop");
    Run(0.5);
    // Four quick taps at the left edge, where nothing is hidden, bring the penalty. The comma
    // makes the pause part of the loop.
    for (int tap = 0; tap < 4; ++tap) TapAt({3, 300}), Run(0.1);
    WaitForText("Look closely!");
    Stop("penalty");
    // Nothing listed is found in this test, so only the clock can bring the end.
    WaitFor("Hidden Objects Stage Clear");
    WaitForText("TIME IS UP");
    Tap("Tap Anywhere");
    Tap("Button Back");
    WaitUntilGone("Hidden Objects In Game");
}

TEST_F(HiddenObjectsTour, OnASlowLineLeavingASearchDoesntEndTheNext) {
    BadLine line(server->OpenPort());
    // The game has to be given the bad line's address before OpenMap starts it, or its requests
    // would go past the line.
    url = line.GetUrl();
    OpenMap();
    Begin();
    FindListed(1);
    Tap("Top Bar/Pause");
    // Holds back only the request to leave; the rest of the traffic goes on.
    line.Stall(true, "play/leave");
    // The steps below would otherwise wait for the very answer that is being held back.
    waitsForServer = false;
    Tap("Button Quit");
    WaitUntilGone("Hidden Objects In Game");
    Run(2);
    // As long as the server hasn't answered the leaving, no new search may begin. That order keeps
    // a late leave from ending the next search.
    EXPECT_FALSE(CanTap("Stage 01/Button Play"));
    line.Stall(false);
    waitsForServer = true;
    Begin();
    // The one find of the search that was left doesn't count here, so it takes all six again.
    for (int round = 0; round < 2; ++round) {
        for (int slot = 1; slot <= 3; ++slot) FindListed(slot);
        Run(1.5);
    }
    WaitFor("Hidden Objects Stage Clear");
}

TEST_F(HiddenObjectsTour, ARefusedEndLeadsBackToTheMap) {
    OpenMap();
    Begin();
    for (int round = 0; round < 2; ++round) {
        for (int slot = 1; slot <= 3; ++slot) {
            // Empties the server's record of the search just before the sixth and last find, so
            // that the request to end it meets no open search and is refused. Any earlier, and the
            // finds before it would run without the record too.
            if (round == 1 && slot == 3)
                Prepare([](Local::Call& call) {
                    call.player.Kept<ClientModels::HiddenUniversePlayEnterResponse>("hiddenUniverse/play") = {};
                });
            FindListed(slot);
        }
        Run(1.5);
    }
    WaitForText("You get your finders back");
    Stop("refused");
    Back();
    WaitUntilGone("Hidden Objects In Game");
    // The 2 finders of the refused search are back: 10 + 2.
    WaitUntil("the finders", [&] { return Get<int>("/hiddenUniverseInfo/finder") == 12; });
    Tap("Button Finder Shop");
    WaitForText("2.5 × a full gauge");
    Stop("shop");
}

TEST_F(HiddenObjectsTour, SpinsBringFindersAndAMasteredChapterPays) {
    // With one in 1 each spin brings a finder, so a single spin makes 13 out of 12.
    Amend("hidden_objects", R"({"oneIn": 1})");
    Prepare([](Local::Call& call) {
        for (int stage = 1; stage <= 5; ++stage)
            call.player.Number(fmt::format("hiddenUniverse/progress/1/{}", stage)) = 500;
    });
    Start();
    Enter("golden");
    WaitFor("Hidden Objects Event Button In Game");
    Spin();
    WaitUntil("a finder", [&] { return Get<int>("/hiddenUniverseInfo/finder") == 13; });
    Run(1);
    Stop("earned");
    Tap("Hidden Objects Event Button In Game");
    WaitForText("You are here at last!");
    for (int line = 0; line < 3; ++line) Tap("Hidden Objects Story/Tap Anywhere");
    WaitForText("Each search costs a few finders");
    Back();
    Stop("mastered");
    Tap("Hidden Objects Main/Button Collect");
    WaitForText("MASTERED!");
    Stop("reward");
    EXPECT_EQ(Get<int64_t>("/me/gem"), Me().gem);
    Tap("Hidden Objects Chapter Reward/Button Collect");
    WaitForText("You have all the stars");
    Tap("Chapter 02");
    // All the stars of the first chapter are there, but level 5 is still below 8: both are needed.
    WaitForText("It opens at level 8");
    Back();
    BackOut();
    WaitUntilGone("Hidden Objects Main");
    // The machine has to be playable again once the map over it has closed.
    Spin();
}

TEST_F(HiddenObjectsTour, SellsBoostersForGemsAndFindersForBucks) {
    OpenMap();
    // 45 minutes in milliseconds, in which the gauge grows from 12 to 14.
    Skip(45 * 60'000);
    WaitUntil("what time has brought", [&] { return Text("Finder Gauge") == "14 / 30"; }, 100);
    Tap("Item Area");
    WaitForText("BOOSTERS");
    Tap("Pack 2/Button Purchase");
    WaitFor("Hidden Objects Reward Received/Image SNIPER");
    Stop("boosters");
    Tap("Hidden Objects Reward Received/Button Collect");
    WaitUntil("the boosters", [&] { return Text("Text Sniper") == "3"; });
    EXPECT_EQ(Get<int64_t>("/me/gem"), Me().gem);
    Tap("Button Finder Shop");
    Tap("Pack 1/Button Purchase");
    Tap("Button Yes");
    WaitFor("Hidden Objects Reward Received/Image FINDER");
    Stop("finders");
    Tap("Hidden Objects Reward Received/Button Collect");
    // The pack adds 30 to the 14. What is bought may go beyond the full gauge of 30, unlike what
    // time brings.
    WaitUntil("the finders", [&] { return Text("Finder Gauge") == "44 / 30"; });
}

TEST_F(HiddenObjectsTour, OpensWithALevelAndLetsWhoHasntBegunGo) {
    Amend("levels", R"({"experience": {"first": 500, "power": 0}})");  // one spin each
    // One level too few, so the button only tells when the game opens, and a single spin is enough
    // to open it.
    Prepare([](Local::Call& call) { Local::SetLevel(call, 2); });
    Start();
    Tap("Hidden Objects Event Button");
    WaitForText("Opens at level 3!");
    Enter("golden");
    Spin();
    WaitForText("Hidden objects are open!");
    Stop("open");
    Run(6);
    while (Find("Popup Level Up")) Run(0.5);
    Tap("Hidden Objects Event Button In Game");
    WaitForText("You are here at last!");
    for (int line = 0; line < 3; ++line) Tap("Hidden Objects Story/Tap Anywhere");
    WaitForText("Each search costs a few finders");
    Back();
    Tap("Stage 01/Button Play");
    WaitForText("TAP TO START");
    Back();
    WaitForText("you get your finders back");
    // Has to be on the server before the quitting, after which the gift is shown.
    Prepare([](Local::Call& call) { call.player.Number("hiddenUniverse/promised") = 3; });
    Tap("Button Quit");
    WaitForText("FROM YOUR CLUB");
    // 12 less 2 for the search, 2 back for leaving it unbegun, and the 3 promised ones.
    EXPECT_EQ(Get<int>("/hiddenUniverseInfo/finder"), 15);
}

// Whom an advertisement of it has brought begins there.
TEST_F(HiddenObjectsTour, WhoHasComeForItFindsItAtOnce) {
    Prepare([](Local::Call& call) { call.player.Number("hiddenUniverse/gifted") = 3; });
    Start();
    const ClientModels::Action action{.type = ClientModels::ActionType::UA_HOG_FTUE};
    // The link comes while the game is already running, and carries the action serialized and then
    // in Base64.
    PendingActionManager::Instance()->OnOpenUrl("korvane://adjust?action=" + ToBase64(action.Serialize()));
    WaitForText("You are here at last!");
    for (int line = 0; line < 3; ++line) Tap("Hidden Objects Story/Tap Anywhere");
    WaitForText("FROM YOUR CLUB");
    Stop("gift");
    Tap("Hidden Objects Reward Received/Button Collect");
    WaitFor("Hidden Objects In Game Finder");
    Run(0.2);
    Stop("flight");
    BackOut();
    WaitUntilGone("Hidden Objects Main");
    Enter("golden");
    Leave();
    Run(2);
    EXPECT_FALSE(Find("Hidden Objects Main")) << "he has been led there once";
}

TEST_F(HiddenObjectsTour, WhatOpensLaterShowsItself) {
    // Enough for the map but not for the second chapter. This first visit uses up the story and
    // the guide, so that the second one shows only what is new.
    Prepare([](Local::Call& call) { call.player.me.level = 3; });
    OpenMap();
    BackOut();
    Prepare([](Local::Call& call) {
        call.player.me.level = 8;
        for (int stage = 1; stage <= 5; ++stage)
            call.player.Number(fmt::format("hiddenUniverse/progress/1/{}", stage)) = 500;
    });
    // Level and stars have changed on the server alone, and a new start lets the client learn of
    // them.
    Start();
    Tap("Hidden Objects Event Button");
    WaitFor("Hidden Objects Main/Chapter 02");
    Run(0.4);
    Stop("unlocking");
    // The loop below ends at the first tap that fails, so it would end at once if the story
    // weren't there yet.
    WaitFor("Hidden Objects Story");
    while (TryTap("Hidden Objects Story/Tap Anywhere")) Run(0.2);
    WaitForText("Boosters help");
    Back();
    Tap("Hidden Objects Boosters/Item Sniper");
    Stop("boosters");
    TapAt({60, 60});
    WaitUntilGone("Hidden Objects Boosters");
    Stop("new chapter");
}

}
