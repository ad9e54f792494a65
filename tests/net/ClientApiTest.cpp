/*
 * Sends requests through KorvaneClientAPI to a test server and checks what arrives there and what
 * answers, errors and failures bring about in the client. Many tests send a request and pick it up
 * with Take, which runs frames until it has come; the settings and the blackboard main supply what
 * the client adds by itself. The tests of errors set up texts and popups first, then follow what
 * is shown, queued and sent again.
 */
#include "AddBundle.h"
#include "HeldTimeZone.h"
#include "TestFolders.h"
#include "app/errors/ErrorPopupHandler.h"
#include "app/errors/GlobalErrorHandler.h"
#include "app/errors/RetryHandler.h"
#include "blackboard/BlackboardTree.h"
#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "engine/device/Device.h"
#include "engine/text/Date.h"
#include "events/EventSender.h"
#include "events/Trigger.h"
#include "net/KorvaneClientAPI.h"
#include "net/MessageText.h"
#include "net/ServerFixture.h"
#include "ui/popup/PopupManager.h"
#include "wire/messages/Account.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Session.h"
#include "wire/messages/Shop.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

struct ClientApiTest : Test::ServerTest {
    // The only request that has come, of a path and a class.
    template <class Request>
    Request Take(const std::string& target) {
        // Requests are taken in the order they came, so each one sent has to be taken before the
        // next is looked at. last keeps the whole request for tests that need its headers.
        std::vector<HttpServer::Request> requests;
        EXPECT_TRUE(RunFramesUntil(world, [&] { return (requests = server.GetRequests()).size() > taken; }));
        last = requests[taken++];
        EXPECT_EQ(last.target, target);
        return Request::Deserialize(last.body);
    }

    static void AddTexts(const Dictionary<std::string, std::string>& texts) {
        // Each call makes an object of its own, so the two blackboards of the table stay apart.
        // The table has to exist before UpdateString fills it.
        const auto add = [] { return &SceneObject::Create("Texts").Add<BlackboardHolder>(); };
        SceneObject::Create("Strings").Add<StringTable>([&](StringTable& table) {
            table.globalBlackboard = add();
            table.badwordBlackboard = add();
        });
        StringTableUtils::UpdateString(StringTableType::Global, texts);
    }

    // How many of the server's requests Take has handed out, and so the index of the next.
    size_t taken = 0;
    HttpServer::Request last;
};

}

TEST_F(ClientApiTest, FillsInWhatEveryRequestSays) {
    settings.clientVersion = "3.27.5";
    settings.bundleVersion = "77";
    // In this notation the sign is reversed, so the zone is 5:30 ahead of UTC; the offset sent is
    // in whole hours, 5.
    const HeldTimeZone zone("XXX-5:30");
    const HeldClock clock(1'800'000'000'000);
    BlackboardUtils::GetOrCreateBlackboard(&main, "pushInfo");  // a notification has opened the app
    KorvaneClientAPI::Login({});
    const auto login = Take<LoginRequest>("/api/v1/main/login");
    EXPECT_EQ(login.clientOs, "ANDROID");
    // 3.27.5 becomes 3 * 10000 + 27 * 100 + 5.
    EXPECT_EQ(login.clientNumberVersion, 32705);
    EXPECT_EQ(login.assetVersion, "77");
    EXPECT_EQ(login.loginTime, 1'800'000'000'000);
    EXPECT_EQ(login.timezoneOffset, 5);
    EXPECT_EQ(login.deviceId, Device::Current().GetId());
    EXPECT_EQ(login.devicePushSetting, "OFF");
    // The mere presence of the pushInfo blackboard, which holds nothing, brings this.
    EXPECT_EQ(login.clickPn, "click_pn");
    main.SetValue("linkQuery", std::string("from=mail"));
    KorvaneClientAPI::LoginFacebook({});
    EXPECT_EQ(Take<LoginFacebookRequest>("/api/v0/main/login/facebook").queryString, "from=mail");

    KorvaneClientAPI::Purchase_Failed({.purchaseProgressId = 9, .errorMessage = "no money"});
    const auto purchase = Take<PurchaseUpdateProgressRequest>("/api/v0/purchase/update_progress");
    // Each of the three requests so far took the next number: the login, the one through Facebook,
    // then this.
    EXPECT_EQ(purchase.blockseq, login.blockseq + 2);
    EXPECT_EQ(purchase.updatedState, PurchaseProgressState::PAYMENT_FAIL);
    EXPECT_EQ(purchase.purchaseProgressId, 9);
    // White space goes even from the middle of an address. That holds for the sign-in requests
    // here, while the one to delete an account is sent as it is.
    KorvaneClientAPI::SsoValidateEmail({.email = " a\t@b.c\n"});
    EXPECT_EQ(Take<SsoValidateEmailRequestV1>("/api/v1/sso/validate_email").email, "a@b.c");
    KorvaneClientAPI::SsoConnectApple({.email = "a@b.c "});
    EXPECT_EQ(Take<SsoConnectAppleRequest>("/api/v0/sso/connect/apple").email, "a@b.c");
    KorvaneClientAPI::RequestDeleteAccountSendVerificationCode({.email = " a@b.c"});
    EXPECT_EQ(Take<AccountRemovalSendVerificationCodeRequest>("/api/v0/account_removal/send_verification_code").email,
              " a@b.c")
        << "a field of that name, but another request";
    KorvaneClientAPI::MetaJackpotInfo(MetaJackpotType::DAILY_MEGA_WHEEL, nullptr, nullptr);
    EXPECT_EQ(Take<MetaJackpotRequest>("/api/v1/main/meta_jackpot").jackpotType, "DAILY_MEGA_WHEEL");
}

TEST_F(ClientApiTest, LogsNothingThatLetsSomebodyIn) {
    settings.logFilter = LogFilter::Network;
    KorvaneClientAPI::SsoConnectEmail({.email = "a@b.c", .validationCode = "4711"});
    // Shows that the request was logged at all; otherwise the missing code would prove nothing.
    EXPECT_TRUE(log.Has("a@b.c"));
    EXPECT_FALSE(log.Has("4711"));
    const std::string misc = GetText(Misc{.YELN_NOTIFICATION_SECRET_KEY = "4711"});
    EXPECT_EQ(misc.find("4711"), misc.npos);
}

TEST_F(ClientApiTest, TellsWhoHasAskedOnce) {
    UserKudoResponse response;
    response.error = Error::OK;
    response.serverTime = 12;
    Answer("/api/v0/user/kudo", {200, response.Serialize()});
    // Both callbacks write into the same string, so an error, or a second answer by then, would
    // spoil the 12.
    std::string told;
    KorvaneClientAPI::Kudo(
        {.targetUserId = "ann", .kudoId = 3},
        [&](const UserKudoResponse& answer) { told += std::to_string(answer.serverTime); },
        [&](const KorvaneHTTPError&) { told += "error"; });
    EXPECT_EQ(Take<UserKudoRequest>("/api/v0/user/kudo").targetUserId, "ann");
    ASSERT_TRUE(RunFramesUntil(world, [&] { return !told.empty(); }));
    EXPECT_EQ(told, "12");
}

TEST_F(ClientApiTest, ShowsTheChatServerItsToken) {
    KorvaneClientAPI::RequestSubscribeChat({.channelId = "c"});
    EXPECT_EQ(Take<ChatSubscribeRequest>("/chat/v0/chat/subscribe").channelId, "c");
    // There is no token yet. Once it is in the blackboard, the chat request carries it, but the
    // ping doesn't.
    EXPECT_EQ(last.headers.count("authorization"), 0u);
    BlackboardUtils::SetOrCreateValue(&main, "chatToken", "abc");
    KorvaneClientAPI::RequestChatMute({.mute = true});
    EXPECT_NE(Take<ChatMuteRequest>("/api/v0/chat/mute").blockseq, 0u);
    EXPECT_EQ(last.headers.at("authorization"), "Bearer abc");
    KorvaneClientAPI::Ping({});
    Take<SimpleRequest>("/api/v0/main/ping");
    EXPECT_EQ(last.headers.count("authorization"), 0u);
}

TEST_F(ClientApiTest, ShowsErrorsOneAfterTheOther) {
    AddTexts({{"ERROR_SESSION_EXPIRED", "expired"},
              {"ERROR_BANNED_USER", "banned until {0}"},
              {"ERROR_UNEXPECTED", "oh"},
              {"BUTTON_OKAY", "OK"},
              {"BUTTON_CLOSE", "Close"},
              {"POPUP_SUPPORT_PAGE_URL", "https://example.org"},
              {"BUTTON_CUSTOMER_SUPPORT", "Help"}});
    auto& owner = SceneObject::Create("Popups").Add<GraphOwner>();
    auto& handler = owner.sceneObject->Add<ErrorPopupHandler>([&](ErrorPopupHandler& handler) {
        handler.handlerOwner = &owner;
        handler.handlerBB = &main;
    });
    // Made before the first error, to be there when its event is sent.
    const EventTrigger asked(&owner, "OnOpenYesNo"), reset(&owner, "OnOpenSystemReset");
    const auto shown = [&] { return BlackboardUtils::FindValue<std::string>(&main, "popupText"); };
    const auto isAlive = [&] { return BlackboardUtils::FindValue<bool>(&main, "sessionAlive"); };

    BlackboardUtils::SetOrCreateValue(&main, "sessionAlive", true);
    ErrorDetailInfoBannedUser banned;
    banned.banEndTimestamp = 5;
    GlobalErrorHandler::GlobalError({.errorCode = Error::BANNED_USER_ERROR, .errorDetailInfo = banned});
    EXPECT_EQ(shown(), "banned until 5");
    EXPECT_TRUE(asked.IsTrigger());
    EXPECT_TRUE(isAlive());
    // The session ends at once although its popup waits behind the first, and the reset isn't
    // asked for until the waiting errors have their turn.
    GlobalErrorHandler::GlobalError({.errorCode = Error::SESSION_EXPIRED_ERROR});
    EXPECT_FALSE(isAlive());
    // Has no text of its own here and so shows the unexpected one, "oh", as the third.
    GlobalErrorHandler::GlobalError({.errorCode = Error::TIMEOUT_ERROR});
    EXPECT_EQ(shown(), "banned until 5");
    EXPECT_FALSE(reset.IsTrigger());
    // Closing takes off the shown error, and ShowPopup brings up the next in order of arrival.
    for (const char* const next : {"expired", "oh"}) {
        handler.CloseErrorPopup();
        handler.ShowPopup();
        EXPECT_EQ(shown(), next);
    }
    EXPECT_TRUE(reset.IsTrigger());
    handler.ClearErrorList();
    GlobalErrorHandler::GlobalError({.errorCode = Error::BANNED_USER_ERROR});  // without saying for how long
    EXPECT_EQ(shown(), "oh");
}

TEST_F(ClientApiTest, AsksThePlayerToTryAgain) {
    const TestFolders folders;
    AddBundle("system0",
              {{"Ok.object.json", R"({"name": "Ok", "components": [{"type": "Canvas"}, {"type": "CanvasGroup"},
                                                                   {"type": "BlackboardHolder"}]})"},
               {"Popup Common Ok Scene.json", R"({"type": "RedoDoror.SceneInfoObject", "serializableSceneInfos": [
                   {"bundleName": "system0", "assetName": "Ok", "uniqueName": "Ok"}]})"}});
    AddTexts(
        {{"ERROR_RETRY", "No connection"}, {"ERROR_REFUSED", "Refused with {0}"}, {"ERROR_REDIRECTED", "Elsewhere"}});
    SceneObject& area = SceneObject::Create("Area");
    auto& popups =
        SceneObject::Create("Popup Manager").Add<PopupManager>([&](auto& manager) { manager.contents = &area; });
    SceneObject& handler = *SceneObject::Create("Retry").Add<RetryHandler>().sceneObject;
    // Without silent repeats a single failed answer already leads to the retry popup.
    settings.webRequestRetry = 0;
    world.Frame(0.01);

    // Each of these answers serves one request; the same call succeeds when it is sent again.
    Answer("/api/v0/friend/reject/all", {500, ""});
    Answer("/api/v0/main/logout", {500, ""});
    int failed = 0;
    // Counts the failures so that the test can wait for both before it looks for the one popup.
    KorvaneHTTP::Instance()->retryEventHandler.Add([&](const KorvaneHTTP::Call&, const Hindrance&) { ++failed; });
    std::string told;
    KorvaneClientAPI::FriendRejectAll({}, [&](const SimpleResponse&) { told += "reject "; });
    KorvaneClientAPI::Logout({}, [&](const SimpleResponse&) { told += "logout "; });
    ASSERT_TRUE(RunFramesUntil(world, [&] { return popups.Exist() && failed == 2; }));
    ASSERT_EQ(area.GetChildren().size(), 1u) << "one popup for both";
    EXPECT_EQ(Blackboard::Of(*popups.Peek()->sceneObject)->GetValue<std::string>("title"), "No connection");
    EventSender::SendEvent(&handler, {"OnRetry"});
    // "reject " and "logout " have 7 characters each, so 14 means that both have come, in
    // whichever order.
    ASSERT_TRUE(RunFramesUntil(world, [&] { return told.size() == 14; })) << told;

    // Nobody has to press once the server is back.
    Answer("/api/v0/main/logout", {500, ""});
    KorvaneClientAPI::Logout({}, [&](const SimpleResponse&) { told = "by itself"; });
    // Waits for the failure first, so that the 16 seconds of frames below all pass after it. No
    // OnRetry is sent, so the repeat comes from the client.
    ASSERT_TRUE(RunFramesUntil(world, [&] { return failed == 3; }));
    for (int i = 0; i < 160; ++i) world.Frame(0.1);
    EXPECT_TRUE(RunFramesUntil(world, [&] { return told == "by itself"; }));

    // A server that answers, but won't serve the game, is no silence.
    for (const auto& [status, text] : {std::pair(403, "Refused with 403"), std::pair(302, "Elsewhere")}) {
        // The status fills the {0} of the refusal, while a redirect has its own text.
        Answer("/api/v0/main/logout", {status});
        KorvaneClientAPI::Logout({});
        EXPECT_TRUE(RunFramesUntil(world, [&] {
            return popups.Exist() &&
                   Blackboard::Of(*popups.Peek()->sceneObject)->GetValue<std::string>("title") == text;
        })) << text;
        EventSender::SendEvent(&handler, {"OnRetry"});
    }
}

TEST_F(ClientApiTest, SomeRequestsKnowTheirContext) {
    const auto accept = [&] {
        KorvaneClientAPI::InboxAccept({.inboxId = 1});
        return Take<InboxAcceptRequestV1>("/api/v1/inbox/accept").contextId;
    };
    const std::string visit = accept();
    // The length of a UUID in text: 32 digits and 4 hyphens. It stays the same for the next
    // request, and one given by the caller is kept.
    EXPECT_EQ(visit.size(), 36u);
    EXPECT_EQ(accept(), visit);
    KorvaneClientAPI::SsoConnectFacebook({.contextId = "own"});
    EXPECT_EQ(Take<SsoConnectFacebookRequestV2>("/api/v2/sso/connect/facebook").contextId, "own");
}
