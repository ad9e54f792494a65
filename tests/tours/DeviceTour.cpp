/*
 * Plays through what reaches the game from the phone around it: tapped links, rewarded videos,
 * downloaded media and turns of the screen. Links go in as answers of the device, and the tests
 * then look at popups, the blackboard and the player's credit or tier to see what came of them.
 * Media comes from a web server inside the test, so that broken downloads can be tried beside good
 * ones. Each test launches the game itself, after amending the server's data where it needs to.
 */
#include <fstream>
#include <sstream>

#include "HttpServer.h"
#include "app/ads/VideoAdsController.h"
#include "app/downloads/VideoPlayerManager.h"
#include "app/screen/Orientation.h"
#include "app/sound/MetaStreamingSoundController.h"
#include "core/HeardEvents.h"
#include "device/Phone.h"
#include "engine/text/Encoding.h"
#include "engine/ui/canvas/Canvas.h"
#include "events/EventSender.h"
#include "events/Trigger.h"
#include "state/ServerValues.h"
#include "tours/Tour.h"
#include "wire/enums/Play.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Shop.h"

namespace Korvane {

namespace {

// Goes in by the names of the object and its method, as an answer from the device does, so the
// whole way from there to the action is tried.
void TapLink(const std::string& link) { NativeSide::Answer("Device", "OnOpenUrl", link); }

// The action is serialized, then put into Base64, then escaped. Escaping has to come last, as
// Base64 may hold '+', '/' and '=', which mean something else in a query.
std::string LinkTo(ClientModels::ActionType type, ClientModels::AnyMessage data) {
    return "korvane://adjust?action=" +
           EscapeUrl(ToBase64(ClientModels::Action{.type = type, .data = data}.Serialize()));
}

// Has one video, which is music too, and everything else broken.
HttpServer::Answer ServeMedia(const HttpServer::Request& request) {
    std::ostringstream video;
    video << std::ifstream(InProject("tests/engine/data/shades.mp4")).rdbuf();
    // Goes by the beginning of the target, so /good.MP4 with its query and /good.m4a both get the
    // same film.
    if (request.target.starts_with("/good")) return {.body = video.str()};
    if (request.target.starts_with("/cut")) return {.body = video.str(), .cutAfter = 100};
    // A page with status 200 looks like a success until somebody tries to play it, so the status
    // alone can't tell good from bad.
    return {.status = request.target.starts_with("/missing") ? 404 : 200, .body = "<html>"};
}

std::vector<Files::Entry> ListCachedFiles() { return Files::List(Files::GetFolders().cache / "CachedFiles"); }

}

TEST_F(Tour, FollowsLinks) {
    using namespace ClientModels;
    Launch();
    // Tapped straight after the launch, so the link has to be kept until the lobby is there.
    TapLink(LinkTo(ActionType::OPEN_LINK, ActionDataOpenLink{.url = "https://example.org/news"}));
    WaitUntil("the link is opened", [&] { return device.opened == "https://example.org/news"; });
    EXPECT_TRUE(Find("Lobby")) << "it has waited for the lobby";

    ::Test::HeardEvents heard("OnMetaUIEvent");
    // Six links and two messages go in, and the list of heard events may hold a single name at the
    // end.
    for (const char* const link :
         {"korvane://adjust?action=%%%", "korvane://adjust?action=/////w==", "no link", "korvane://adjust",
          "other://email_validation?code=A", "korvane://email_validation?x&code=&code= AB12 "})
        TapLink(link);
    NativeSide::Answer("Device", "OnPendingMessage", "damaged");
    NativeSide::Answer("Device", "OnLocalPushMessage", "a:b");
    Frame();
    EXPECT_EQ(heard.Take(), "OnFillEmailVerificationCode;");

    const int64_t before = Me().credit;
    TapLink(LinkTo(ActionType::COUPON_REDEEM, ActionDataCouponRedeem{.code = "WELCOME"}));
    WaitForText("500,000");
    Tap("Button Collect");
    EXPECT_EQ(Get("/me/credit"), before + 500'000);

    TapLink(LinkTo(ActionType::REDEEM_ACTION_REWARD, ActionDataRedeemActionReward{.actionRewardId = "OLD"}));
    WaitForText("This gift is gone.");
    Back();

    TapLink(LinkTo(ActionType::OPEN_POPUP, ActionDataOpenPopup{.popupType = ActionOpenPopupType::STATUS_MATCH}));
    Tap("Status Match/Button Close");
    TapLink(LinkTo(ActionType::PIN_TO_TASKBAR, {}));
    // Gives the action time to be taken up. If it were kept for want of a handler, it would still
    // be listed as pending.
    Run(3);
    EXPECT_TRUE(Get<BlackboardList>("/pendingAction").empty()) << "what means nothing here is passed over";

    ::Test::SetState(*MainBlackboard::Get(), "/values/misc/SUPPORT_PAGE_URL", "https://example.org");
    ::Test::SetState(*MainBlackboard::Get(), "/appName", "Two Words");
    EventSender::SendGlobalMetaEvent({"OnEnterCustomerSupport"});
    // Takes what follows the first '='. Without one, find gives npos, and npos + 1 is 0, so the
    // whole address would be taken.
    const std::string payload = device.opened.substr(device.opened.find('=') + 1);
    EXPECT_EQ(payload.find_first_of("+/="), payload.npos);
    EXPECT_EQ(Json::Parse(FromBase64(UnescapeUrl(payload)))["Application"].Text(), "Two_Words");
}

TEST_F(Tour, LinksBringGiftsOnceAndNeverBuy) {
    using namespace ClientModels;
    Start();
    const auto follow = [](ActionType type, AnyMessage data) { TapLink(LinkTo(type, std::move(data))); };
    const int64_t before = Me().credit;
    const ActionDataRedeemActionReward summer{.actionRewardId = "SUMMER"};
    follow(ActionType::REDEEM_ACTION_REWARD, summer);
    WaitForText("250,000");
    Tap("Button Collect");
    // The same gift a second time must bring a notice and no coins.
    follow(ActionType::REDEEM_ACTION_REWARD, summer);
    WaitForText("You have had this gift already.");
    Tap("Button Yes");
    follow(ActionType::SURVEY, ActionDataSurvey{.hash = "feedback"});
    WaitForText("Thank you!");
    Tap("Button Yes");
    // 250,000 come from the gift and the other 100,000 from the survey. A gift paid twice would
    // make it 600,000.
    EXPECT_EQ(Me().credit, before + 350'000);
    EXPECT_EQ(Get("/me/credit"), Me().credit);

    follow(ActionType::USE_FCFS_TICKET, ActionDataUseFcfsTicket{.fcfsTicketId = 7});
    WaitForText("Your gift is waiting in the inbox.");
    Tap("Button Yes");
    follow(ActionType::TIER_MATCH, ActionDataTierMatch{.matchCode = "SILVERCARD"});
    WaitForText("Welcome! You are");
    Stop("a tier");
    Tap("Button Yes");
    EXPECT_EQ(Me().tier, 1);
    EXPECT_EQ(Get<int>("/me/tier"), 1);
    // The first card has raised him to tier 1 by now, and the second is turned down.
    follow(ActionType::TIER_MATCH, ActionDataTierMatch{.matchCode = "GOLDCARD"});
    WaitForText("This gift is meant for other players.");
    Tap("Button Yes");
    follow(ActionType::REGISTER_USER_GROUP, ActionDataRegisterUserGroup{.id = 3});
    WaitForText("You are in!");
    Tap("Button Yes");

    follow(ActionType::PURCHASE_PRODUCT, ActionDataPurhcaseProduct{.product = Product{.id = 1}});
    WaitFor("Shop");
    Stop("a link to a product");
}

TEST_F(Tour, FollowsLinksIntoAGame) {
    using namespace ClientModels;
    Start();
    TapLink(LinkTo(ActionType::ENTER_GAME, ActionDataEnterGame{.gameId = 4711}));
    // There is nothing to wait for when a link leads nowhere, so a fixed time passes before the
    // look.
    Run(3);
    EXPECT_FALSE(Find("Main Canvas/In Game"));
    const std::string link = LinkTo(ActionType::ENTER_GAME, ActionDataEnterGame{.gameId = 1});
    TapLink(link);
    WaitFor("Main Canvas/In Game");
    Spin();
    // This tap comes while he plays, and must be used up there. If it were kept until the lobby,
    // he would be led in again within the three seconds after Leave.
    TapLink(link);
    Run(1);
    Leave();
    Run(3);
    EXPECT_FALSE(Find("Main Canvas/In Game")) << "he was there already";
}

TEST_F(Tour, AnAdvertisedGameOpensBelowItsLevel) {
    using namespace ClientModels;
    // Amended before the launch, so the game starts with the machine at level 50. The spin at the
    // end shows that he can play there and not merely look.
    Amend("machines/golden", R"({"game": {"minLevel": 50}})");
    Launch();
    TapLink(LinkTo(ActionType::UA_FEATURED_SLOT, ActionUaFeaturedSlot{.gameId = 1}));
    WaitFor("Main Canvas/In Game");
    Spin();
}

TEST_F(Tour, RewardsOnlyAVideoThatWasSeen) {
    Start();
    int rewards = 0;
    // Without a phone that has videos the answer is no. Both callbacks raise the same counter, so
    // this refused one would show if it were kept and called later.
    EXPECT_FALSE(VideoAdsController::ShowRewardedVideo("bonus", [&] { ++rewards; }));
    Phone phone;
    phone.results["IsVideoAdsAvailable"] = true;
    EXPECT_TRUE(VideoAdsController::ShowRewardedVideo("bonus", [&] { ++rewards; }));
    Run(1);
    EXPECT_EQ(rewards, 0);
    // The end is told twice, and the reward must come once.
    for (int i = 0; i < 2; ++i) NativeSide::Answer("Device", "OnVideoAdsEnd", "");
    Run(1);
    EXPECT_EQ(rewards, 1);
}

TEST_F(Tour, DownloadsVideosAndMusic) {
    HttpServer web(ServeMedia);
    Start();
    SceneObject& screen = SceneObject::Create("Video", Find("Popup Manager/Area"));
    auto& player = screen.Add<VideoPlayerManager>();
    player.imageArea = &SceneObject::Create("Image", &screen);
    player.loadingObj = &SceneObject::Create("Loading", &screen);
    // Loading ends with a failure as well as with a success, so the answer is whether the film
    // plays after that.
    const auto play = [&](const char* target) {
        player.Play(web.GetUrl(target), {64, 32}, VideoFit::Inside);
        WaitUntil("the loading ends", [&] { return !player.loadingObj->IsActive(); }, 600);
        return screen.Get<Video>()->IsPlaying();
    };
    for (const char* const broken : {"/cut.mp4", "/missing.mp4", "/page.mp4"}) EXPECT_FALSE(play(broken)) << broken;
    // A cut, missing or unplayable download must leave no file, or a later visit could take it for
    // the film.
    EXPECT_TRUE(ListCachedFiles().empty());
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(play("/good.MP4?key=a.b/../c"));
    // Three broken targets and one good one make four, so the second play of the good one came
    // from the cache.
    EXPECT_EQ(web.GetRequests().size(), 4u);
    ASSERT_EQ(ListCachedFiles().size(), 1u);
    // The ending comes from the path, in small letters. The dots and slashes in the query, as in
    // a.b/../c, must not decide it.
    EXPECT_EQ(ListCachedFiles()[0].path.extension(), ".mp4");

    ::Test::SetState(*MainBlackboard::Get(), "/lobbyBgm/isActive", true);
    ::Test::SetState(*MainBlackboard::Get(), "/lobbyBgm/audioUrl", web.GetUrl("/good.m4a"));
    WaitUntil(
        "the server's music plays",
        [&] {
            // Asked again at each look, as the music can't start before its file has arrived.
            BlackboardQueryUtils::SetBGMPlay(true);
            return Find("Music")->Get<SoundSource>()->IsPlaying();
        },
        600);
}

TEST_F(Tour, TurnsTheScreenAndFitsANarrowOne) {
    Start();
    const auto canvas = [&] { return Find("Main Canvas")->Get<Rectangle>()->GetSize(); };
    for (const auto& [target, width] :
         {std::pair{ClientModels::Orientation::PORTRAIT, 720}, {ClientModels::Orientation::LANDSCAPE, 1280}}) {
        SceneObject& caller = SceneObject::Create("Caller");
        // Listens before the turn is asked for, so that the event can't be missed.
        EventTrigger turned(&caller, "OnFinishedChangeOrientation");
        ASSERT_TRUE(MetaGameUtils::SetOrientation(target, {.caller = &caller}));
        // A second request is refused while the first turn is still under way.
        EXPECT_FALSE(MetaGameUtils::SetOrientation(target));
        Frame();
        WaitUntilGone("Fade In Out");
        EXPECT_TRUE(turned.IsTrigger());
        EXPECT_EQ(Screen::Current().width, width);
        EXPECT_NEAR(canvas().x, width, 1);
    }
    // The canvas stays 1280 wide on a screen of 960, so everything is drawn at 960 / 1280 = 0.75
    // of its size.
    Screen::Current().width = 960;
    Stop("narrow");
    EXPECT_NEAR(canvas().x, 1280, 1);
    Screen::Current().width = 1280;
}

}
