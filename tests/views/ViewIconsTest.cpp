/*
 * Checks which icon is made for a mission or club tier, how pictures are fetched from the web, and
 * when a tag for events shows. Icons come from a bundle of empty objects, so their names are all
 * there is to compare. Pictures come from a local server that refuses at first, and the tests run
 * frames until the result shows. The tag is driven by moving the clock of the events and the world
 * together.
 */
#include "AddBundle.h"
#include "BuildScene.h"
#include "HttpServer.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "blackboard/Boards.h"
#include "engine/draw/ImageFile.h"
#include "state/TimedEvents.h"
#include "views/MetaContextElementUtils.h"
#include "views/icons/MetaIconUtils.h"
#include "views/icons/ProfilePicture.h"
#include "views/icons/WebImageController.h"

using namespace Korvane;

namespace Test {

struct ViewIconsTest : testing::Test, Boards {
    TestFolders folders;
};

}

using namespace Test;

TEST_F(ViewIconsTest, AMissionHasItsIconUnlessItIsOfOneGame) {
    using enum ClientModels::ChallengeMissionType;
    AddBundle("lobby0", {{"Challenge Icon Spin.object.json", "{}"},
                         {"Challenge Icon Scratcher World Tour.object.json", "{}"},
                         {"Club Tier Icon 01.object.json", "{}"},
                         {"Club Tier Icon 10.object.json", "{}"}});
    const auto nameOf = [](const SceneObject* icon) { return icon ? icon->name : "none"; };
    main.SetValue("collectingGameId", 2);
    // The first entry spells out the tuple and the others take its type from it. For the last one
    // the icon is chosen by the collectingGameId set above.
    for (const auto& [type, gameId, icon] :
         {std::tuple(SPIN_ANY, -1, "Challenge Icon Spin"),
          {SPIN_ANY, 1001, "none"},
          {SPIN_WITH_BET_LIMIT, 1001, "Challenge Icon Spin"},
          {SPIN_TARGETED, -1, "none"},
          {COLLECTING_GAME_COLLECT_CHESTS, -1, "Challenge Icon Scratcher World Tour"}}) {
        main.SetValue("missionType", type);
        EXPECT_EQ(nameOf(MetaIconUtils::MakeChallengeMissionIconObject(&main, gameId, nullptr)), icon);
    }
    // Tiers count from 0 and names from 1, so 9 gives 10. Tier 4 would be 05, which the bundle
    // lacks, and the first icon takes its place.
    EXPECT_EQ(nameOf(MetaIconUtils::MakeClubTierIconObject(9, nullptr)), "Club Tier Icon 10");
    EXPECT_EQ(nameOf(MetaIconUtils::MakeClubTierIconObject(4, nullptr)), "Club Tier Icon 01");
}

TEST_F(ViewIconsTest, AWebImageIsTriedAgainAndOnlyTheLatestShows) {
    // Atomic because the server answers outside the thread of the test.
    std::atomic<int> tries = 0;
    // The sizes differ so that the sprite reveals which picture it came from.
    const std::string early = EncodePng(Texture(2, 2)), latest = EncodePng(Texture(8, 8));
    HttpServer server([&](const HttpServer::Request& request) -> HttpServer::Answer {
        if (request.target == "/early") return {200, early};
        // Counts requests for the latest picture alone: two are refused and the third succeeds,
        // which makes the 3 checked at the end.
        return ++tries < 3 ? HttpServer::Answer{503} : HttpServer::Answer{200, latest};
    });
    settings.asyncLoadWebImageLimit = 2;
    SceneObject::Create("Downloader").Add<WebImageDownloader>();
    SceneObject& icon = ::Build(R"({"name": "Icon", "WebImageController": {"loadingObject": "Spinner",
        "imageContextElement": "Image"}, "children": [{"name": "Spinner"},
        {"name": "Image", "Image": {}, "ContextImage": {"image": "."}}]})");
    icon.Get<WebImageController>()->SetWebImage(server.GetUrl("/early"), false);
    // The second call comes before any frame has run. The first picture is never refused and may
    // well arrive earlier, but it must not show.
    icon.Get<WebImageController>()->SetWebImage(server.GetUrl("/latest"), false);
    ASSERT_TRUE(RunFramesUntil(world, [&] { return icon.Find("Image")->IsActive(); }));
    EXPECT_EQ(MetaContextElementUtils::GetSprite(Element::Of(icon.Find("Image")))->GetSize(), Vector2(8, 8));
    EXPECT_FALSE(icon.Find("Spinner")->IsActive());
    EXPECT_EQ(tries, 3);
}

TEST_F(ViewIconsTest, APlayersPictureIsAskedForAgain) {
    std::atomic<int> tries = 0;
    const std::string picture = EncodePng(Texture(8, 8));
    HttpServer server([&](const HttpServer::Request&) -> HttpServer::Answer {
        return ++tries < 2 ? HttpServer::Answer{503} : HttpServer::Answer{200, picture};
    });
    settings.asyncLoadWebImageLimit = 1;
    SceneObject::Create("Downloader").Add<WebImageDownloader>();
    SceneObject& image = ::Build(R"({"name": "Image", "Image": {}, "ContextImage": {"image": "."}})");
    ShowPlayerPicture(Element::Of(&image), server.GetUrl("/photo"));
    const auto runFor = [&](double seconds) {
        // Moves the time of the world in quarter seconds, faster than the real time in which the
        // server answers.
        for (double passed = 0; passed < seconds; passed += 0.25) world.Frame(0.25);
    };
    // The server counts before it answers, so whether or not the refusal has arrived, there is no
    // picture to show yet.
    ASSERT_TRUE(RunFramesUntil(world, [&] { return tries == 1; }));
    EXPECT_FALSE(image.IsActive());
    // The wait before asking again is measured in the time of the world, so a whole second is run
    // at each check.
    EXPECT_TRUE(RunFramesUntil(world, [&] { return runFor(1), image.IsActive(); }));
    // Once the picture is there, no further request follows.
    EXPECT_EQ(tries, 2);
}

TEST_F(ViewIconsTest, ATagShowsWhileAnyOfItsEventsIsOn) {
    using enum ClientModels::EventInfoType;
    TimedEvents events;
    const SceneObject& tag = *::Build(R"({"name": "Switch", "children": [{"name": "Tag"}], "PassiveEventsBehaviour": {
        "passiveEventTypeList": ["LUCKY_FIVE", "COLLECTING_GAME"],
        "onEnablePassive": [{"target": "Tag", "call": "SetActive", "with": true}],
        "onDisablePassive": [{"target": "Tag", "call": "SetActive", "with": false}]}})")
                                  .Find("Tag");
    const auto showsAfter = [&](int seconds) {
        events.clock.Set(Now() + seconds * 1000);
        // Runs three frames more than the seconds need, so that an update at intervals still falls
        // after the new time: 0 seconds give 3 frames, 3 seconds give 15.
        for (int i = 0; i <= seconds * 4 + 2; ++i) world.Frame(0.25);
        return tag.IsActive();
    };
    // The JSON doesn't make the tag inactive, so the switch itself has to hide it when no event is
    // on at the start.
    EXPECT_FALSE(showsAfter(0));
    events.StartEvent(LUCKY_FIVE, events.now + 2000);
    events.StartEvent(COLLECTING_GAME, events.now + 9000);
    // After 3 seconds the first event is over and the second still runs. After 10 in all both have
    // ended.
    EXPECT_TRUE(showsAfter(3));
    EXPECT_FALSE(showsAfter(7));
}
