/*
 * Runs server tasks by their names against a test server and checks what they send, what they
 * leave in the blackboards and how they end. Read makes a task from content, Step executes it once
 * and Do steps it frame by frame to its end; Take waits for a request, and At and Told read the
 * results back. Requests are counted from the start of a test, so the counts passed to Take go up.
 * Some errors leave a task running behind a popup, so those tests use Step and wait for the text
 * instead of the end.
 */
#include "BuildScene.h"
#include "HeldTimeZone.h"
#include "TestFolders.h"
#include "app/errors/ErrorPopupHandler.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/contents/ContentKeys.h"
#include "blackboard/contents/ContentsSerializer.h"
#include "blackboard/json/BlackboardJson.h"
#include "core/NotingAnalytics.h"
#include "core/events/MessageDispatcher.h"
#include "core/text/StringTableUtils.h"
#include "device/Phone.h"
#include "device/SocialManager.h"
#include "engine/files/Preferences.h"
#include "engine/text/Date.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/control/Toggle.h"
#include "graph/GraphOwner.h"
#include "graph/MessageRouter.h"
#include "graph/tasks/ActionTask.h"
#include "net/ServerFixture.h"
#include "state/ServerValues.h"
#include "state/games/FreeSpins.h"
#include "state/social/IgnoredUsers.h"
#include "ui/context/ContextElement.h"
#include "wire/messages/Account.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using ::Test::SetState;
using namespace Korvane::ClientModels;

namespace {

struct ServerTasksTest : TestFolders, Test::ServerTest {
    std::shared_ptr<ActionTask> Read(const std::string& type, const std::string& fields = R"("//": "")") {
        Content reader("graph.json");
        Owned<ActionTask> task;
        // A comma goes before the fields, so the default is an entry without use that keeps the
        // JSON valid.
        const Json json = Json::Parse(R"({"type": "Korvane.Tasks.Actions.ClientAPI.)" + type + "\", " + fields + "}");
        TypeOf<Owned<ActionTask>>().Read(&task, json, reader);
        return task;
    }
    Status Step(const std::shared_ptr<ActionTask>& task) { return task->Execute(&owner, &agent); }
    // Runs a task to its end.
    Status Do(const std::string& type, const std::string& fields = R"("//": "")") {
        const auto task = Read(type, fields);
        // A type that can't be read comes out as Error, so a wrong name fails the test instead of
        // stepping a null pointer.
        if (!task) return Status::Error;
        Status status = Step(task);
        // A task that ended at its first step is not executed again. Otherwise each check is one
        // more step, and if the frames run out, Running is returned.
        RunFramesUntil(world, [&] { return status != Status::Running || (status = Step(task)) != Status::Running; });
        return status;
    }
    // The last request, once there are so many.
    template <class Request>
    Request Take(size_t count) {
        std::vector<HttpServer::Request> requests;
        // The count has to match exactly: with more requests than that the wait fails. The list is
        // kept from the check, so the last request below belongs to the count that was seen.
        EXPECT_TRUE(RunFramesUntil(world, [&] { return (requests = server.GetRequests()).size() == count; }));
        return Request::Deserialize(requests.back().body);
    }
    // A path that leads nowhere reads as "none".
    std::string At(std::string_view path) { return BlackboardUtils::FindValue(&agent, path).Text(); }

    ServerTasksTest() {
        settings.clientVersion = "1.0.0";
        SceneObject::Create("Strings").Add<StringTable>(
            [](StringTable& table) { table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>(); });
        // The texts differ from each other and from their keys, so the text alone shows which key
        // was used. The {0} is filled with a number.
        StringTableUtils::UpdateString(StringTableType::Global,
                                       {{"BUTTON_OK", "OK"},
                                        {"BUTTON_CLOSE", "Close"},
                                        {"BUTTON_OKAY", "Okay"},
                                        {"ERROR_ROOM_FULL", "Full"},
                                        {"ERROR_UNEXPECTED", "Oh"},
                                        {"ERROR_COOLTIME_NOT_YET", "Wait"},
                                        {"ERROR_NOT_OPEN", "Closed"},
                                        {"ERROR_DEPRECATED_VERSION_ERROR_WITH_TITLE", "Old"},
                                        {"ERROR_DEPRECATED_VERSION_ERROR_WITH_REWARD", "Get {0}"}});
    }
    // What the player is told.
    std::string Told() { return BlackboardUtils::FindVariable<std::string>(&agent, "popupText").Or(""); }

    GraphOwner& owner = SceneObject::Create("Graph").Add<GraphOwner>();
    // The error popups write here as well, so Clear also forgets what the player was told.
    Blackboard& agent = SceneObject::Create("Agent").Add<BlackboardHolder>().GetBlackboard();
    // Built after the owner and the agent, as it is given both.
    ErrorPopupHandler& errors = SceneObject::Create("Errors").Add<ErrorPopupHandler>([&](ErrorPopupHandler& added) {
        added.handlerBB = &agent;
        added.handlerOwner = &owner;
    });
};

}

TEST_F(ServerTasksTest, FillRequestsFromParametersAndState) {
    EXPECT_EQ(Do("RequestSystemOptionsUpdate", R"("kudoJackpot": true, "globalChatNotification": {"$": "chat"})"),
              Status::Success);
    // The variable "chat" doesn't exist yet, and a parameter bound to it counts as false.
    EXPECT_FALSE(Take<SystemOptionsUpdateRequest>(1).globalChat);
    SetState(agent, "/chat", true);
    EXPECT_EQ(Do("RequestSystemOptionsUpdate", R"("kudoJackpot": true, "globalChatNotification": {"$": "chat"})"),
              Status::Success);
    const auto options = Take<SystemOptionsUpdateRequest>(2);
    // What the content doesn't give stays false in the request.
    EXPECT_TRUE(options.kudoJackpot && options.globalChat && !options.pushNotification);

    EXPECT_EQ(Do("GDPRConsent"), Status::Failure);  // there is no policy
    SetState(main, "/values/misc/POLICY_VERSION", 7);
    EXPECT_EQ(Do("GDPRConsent"), Status::Success);
    // This is the third request and not the fourth, since the task that failed for want of a
    // policy sent nothing.
    const auto consent = Take<ConsentRequest>(3);
    EXPECT_EQ(consent.version, 7);
    EXPECT_EQ(consent.consent, 1);
}

TEST_F(ServerTasksTest, EndAsTheirErrorsSay) {
    const auto refuse = [&](const char* path, Error error) {
        Answer(path, {200, ErrorResponse{.error = error}.Serialize()});
    };
    Preferences::Current().SetText("VALIDATE_EMAIL", "a@b.c");
    refuse("/api/v0/sso/logout", Error::INTERNAL_ERROR);
    refuse("/api/v0/main/logout", Error::INTERNAL_ERROR);
    // The same error ends the two tasks differently: Logout fails and keeps the stored address,
    // while MainLogout goes on as if it had worked.
    EXPECT_EQ(Do("Logout"), Status::Failure);
    EXPECT_EQ(Do("MainLogout"), Status::Success);
    EXPECT_TRUE(Preferences::Current().Has("VALIDATE_EMAIL"));
    // A set answer serves one request, so this second Logout gets the default one, succeeds and
    // removes the address.
    EXPECT_EQ(Do("Logout"), Status::Success);
    EXPECT_FALSE(Preferences::Current().Has("VALIDATE_EMAIL"));

    // A notification that holds something else than it says.
    Answer("/api/v1/system/poll", {200, {"\x08\x01\x22\x06\x08\x01\x1a\x00\x08\x05", 10}});
    // The length of 10 is given above because the bytes contain a zero, where a plain C string
    // would end. The task itself succeeds and reports the trouble through its output.
    EXPECT_EQ(Do("Polling", R"("isError": {"$": "failed"})"), Status::Success);
    EXPECT_EQ(At("failed"), "true");
}

TEST_F(ServerTasksTest, LoginFillsTheState) {
    // The values and the player below are needed: an answer with Error::OK and neither of them
    // counts as a failed login.
    LoginResponse login{.error = Error::OK, .values = Values{.assetBundleInfo = AssetBundleInfo()}};
    login.serverTime = 5;
    login.me = UserInfoMe{.userId = "ann", .credit = 700};
    login.muteUserIdList = {"bob"};
    login.clientString = R"({"GLOBAL": {"BUTTON_OK": "Fine"}, "SLOT": {"BUTTON_CLOSE": "No"}})";
    Answer("/api/v1/main/login", {200, login.Serialize()});
    Preferences::Current().SetText("AGE_GATE_DECLINE_TIME", "2026-05-01 10:00:00");
    Preferences::Current().SetInt("AGE_GATE_TRY", 3);
    const HeldTimeZone zone("UTC0");
    // This is 5 hours and 59 minutes after the stored time of 10:00, and the count of 3 tries has
    // to stand then.
    const HeldClock clock(Date{2026, 5, 1, 15, 59}.ToMoment());

    const auto task = Read("Login");
    EXPECT_EQ(Step(task), Status::Running);
    // Login raises the timeout for its own request and puts it back to 5 when it is over, also
    // after a failure.
    EXPECT_EQ(settings.webRequestTimeout, 20);
    EXPECT_TRUE(RunFramesUntil(world, [&] { return !task->IsRunning(); }));
    EXPECT_EQ(settings.webRequestTimeout, 5);
    EXPECT_EQ(At("/me/userId"), "ann");
    EXPECT_EQ(At("/me/credit"), "700");
    EXPECT_EQ(At("/sessionAlive"), "true");
    // The list is not left in the blackboard. Whoever wants to know about a user has to ask
    // BlackboardQueryUtils.
    EXPECT_EQ(BlackboardUtils::FindValue<List<std::string>>("/muteUserIdList").size(), 0u);
    EXPECT_TRUE(BlackboardQueryUtils::IsMuteUserId("bob"));
    EXPECT_EQ(StringTableUtils::GetString(StringTableType::Global, "BUTTON_OK"), "Fine");
    // The "No" came under SLOT, so the global text of the same key stays as it was.
    EXPECT_EQ(StringTableUtils::GetString(StringTableType::Global, "BUTTON_CLOSE"), "Close");
    EXPECT_EQ(Preferences::Current().GetInt("AGE_GATE_TRY"), 3);
}

TEST_F(ServerTasksTest, FailedLoginTellsThePlayerAndGoesNoFurther) {
    const auto fail = [&](auto answer) {
        Answer("/api/v1/main/login", {200, answer.Serialize()});
        const auto task = Read("Login");
        Step(task);
        EXPECT_TRUE(RunFramesUntil(world, [&] { return !Told().empty(); }));
        EXPECT_EQ(settings.webRequestTimeout, 5);
        // The task doesn't end after a failed login, so the graph can't go on to what needs a
        // player.
        EXPECT_TRUE(task->IsRunning());
        errors.CloseErrorPopup();
        // Closing the popup leaves its text in the blackboard, so it can still be read here. The
        // caller has to clear it before the next round, or the wait would be over at once.
        return BlackboardUtils::FindVariable<std::string>(&agent, "popupText").Or("");
    };
    EXPECT_EQ(fail(ErrorResponse{.error = Error::INTERNAL_ERROR}), "Oh");
    agent.Clear();
    EXPECT_EQ(fail(LoginResponse{.error = Error::OK}), "Oh");  // it says nothing that a game could begin with
    agent.Clear();
    // The reward in the details selects the text with a place for it, and "Get {0}" becomes "Get
    // 300".
    EXPECT_EQ(fail(ErrorResponse{.error = Error::DEPRECATED_VERSION_ERROR,
                                 .errorDetailInfo = ErrorDetailInfoDeprecatedVersion{.rewardCredit = 300}}),
              "Get 300");
}

TEST_F(ServerTasksTest, LobbyFillsTheState) {
    LobbyResponseV8 lobby{.error = Error::OK};
    lobby.blockedUserIdList = {"eve"};
    lobby.serverTime = 5;
    lobby.userSyncInfo = UserSyncInfo{.credit = 900};
    Answer("/api/v8/main/lobby", {200, lobby.Serialize()});
    // The synced credit replaces this one instead of being added: the result is 900, not 901.
    SetState(main, "/me/credit", int64_t{1});
    EXPECT_EQ(Do("Lobby"), Status::Success);
    // Blocked users are handled like muted ones: known to the query, but absent from the list in
    // the blackboard.
    EXPECT_TRUE(BlackboardQueryUtils::IsBlockedUserId("eve"));
    EXPECT_EQ(BlackboardUtils::FindValue<List<std::string>>("/blockedUserIdList").size(), 0u);
    EXPECT_EQ(At("/me/credit"), "900");
}

TEST_F(ServerTasksTest, EnterAGameOrTellThatItsRoomIsFull) {
    auto& keys = assets.Add<ContentKeys>();
    keys.first = keys.second = "0123456789abcdef0123456789abcdef";
    // Schemas are held outside the fixture, so one from an earlier test has to go first.
    BlackboardJson::UnloadVolatilitySchema();
    BlackboardJson::LoadSchema(
        R"([{"name": "Enter", "schema": {"type": "object", "properties": {"reelCount": {"type": "int"}}}}])", true);
    RoomEnterResponseV4 room{.error = Error::OK};
    room.contents = ContentsSerializer::XOR(R"({"reelCount": 5})");
    room.betList = {100, 200};
    Answer("/api/v4/room/enter/random", {200, room.Serialize()});
    // Starts as false, so that the true below can come from nothing but the task.
    SetState(agent, "/enterSuccess", false);
    EXPECT_EQ(Do("EnterGame", R"("gameID": 3, "enterSuccess": {"$": "enterSuccess"})"), Status::Success);
    EXPECT_EQ(At("enterSuccess"), "true");
    EXPECT_EQ(BlackboardUtils::FindValue<List<int64_t>>("./betList").size(), 2u);
    EXPECT_EQ(At("./game/reelCount"), "5");
    // The error still says OK, but contents that can't be read make the task fail.
    room.contents = "damaged";
    Answer("/api/v4/room/enter/random", {200, room.Serialize()});
    EXPECT_EQ(Do("EnterGame", R"("gameID": 3)"), Status::Failure);
    errors.CloseErrorPopup();  // the player was told

    // With a room of its own choice the task asks another path than the random one, so the answer
    // is set there.
    Answer("/api/v4/room/enter/target", {200, ErrorResponse{.error = Error::ROOM_FULL_ERROR}.Serialize()});
    const auto task = Read("EnterGame", R"("gameID": 3, "targetRoomID": "r", "enterSuccess": {"$": "enterSuccess"})");
    Step(task);
    EXPECT_TRUE(RunFramesUntil(world, [&] { return Told() == "Full"; }));
    EXPECT_TRUE(task->IsRunning());
    // The task waits for the popup's callback. Running it ends the task, which then reports false.
    errors.ExecuteCallback(0);
    EXPECT_FALSE(task->IsRunning());
    EXPECT_EQ(At("enterSuccess"), "false");
    errors.CloseErrorPopup();

    SetState(agent, "/enterSuccess", true);
    // Unlike a full room, this refusal doesn't hold the task: the player is told and it ends with
    // success, with false in its output.
    Answer("/api/v4/room/enter/random", {200, ErrorResponse{.error = Error::FEATURE_NOT_UNLOCKED_ERROR}.Serialize()});
    EXPECT_EQ(Do("EnterGame", R"("gameID": 3, "enterSuccess": {"$": "enterSuccess"})"), Status::Success);
    EXPECT_EQ(Told() + At("enterSuccess"), "Closedfalse");
}

TEST_F(ServerTasksTest, MaintenanceIsToldOnceInEachBand) {
    // The listener writes here by reference, so it has to be unregistered before the test returns.
    std::string told;
    const MessageDispatcher::EventDelegate listener = [&](const EventData& event) {
        told = (*event.value.As<Ref<Blackboard>>())->GetVariable("message")->GetValue().Text();
    };
    MessageDispatcher::Register("OnLocalFeedEvent", listener);
    constexpr int64_t MAINTENANCE = 1'800'000'000'000;
    HeldClock clock(MAINTENANCE);
    SetState(main, "/common/MOG", MAINTENANCE);
    const auto task = Read("MOG");
    // Times are milliseconds before the maintenance. At 400,000 it is too early, 300,000 gives 5
    // minutes, and 250,000 is silent because that band has been told. The same goes for 180,000
    // and then 50,000, and for 30,000 and then 20,000.
    const std::pair<int64_t, const char*> CASES[] = {
        {400'000, ""}, {300'000, "5 minutes"}, {250'000, ""}, {180'000, "3 minutes"},
        {50'000, ""},  {30'000, "30 seconds"}, {20'000, ""},  {900, ""}};
    const auto expect = [&](const auto& asked, int64_t before, const char* text) {
        // Emptied before each step, or a message from the step before would count again.
        told.clear();
        clock.Set(MAINTENANCE - before);
        EXPECT_EQ(Step(asked), Status::Success);
        // An empty text is found in any string, so the second half is what checks for silence:
        // nothing may be told exactly when nothing is expected.
        EXPECT_EQ(told.find(text) != told.npos && told.empty() == !*text, true) << before << ": " << told;
    };
    for (const auto& [before, text] : CASES) expect(task, before, text);
    // What has been told is remembered by the task, not by the state. A new one that starts at
    // 20,000 speaks up with the seconds that are left, though the first one was silent there.
    const auto late = Read("MOG");
    expect(late, 20'000, "20 seconds");
    expect(late, 900, "");
    // Needs the very delegate that was registered, which is why it has a name.
    MessageDispatcher::UnRegister("OnLocalFeedEvent", listener);
}

TEST_F(ServerTasksTest, NudgeOnlyWhomThePlayerKnowsAndByDay) {
    const HeldClock clock(Date{2026, 5, 1, 12}.ToMoment());
    struct Case {
        int64_t myClub, club;
        bool isFriend;
        int timezoneOffset;
        size_t requests;
    };
    size_t sent = 0;
    // Sharing a club is enough, but two players with club 0 share none, and players of different
    // clubs have to be friends. The offsets shift the noon held above: 9 gives 21:00, which is
    // still day, while 10 gives 22:00 and -4 gives 08:00, which are not.
    for (const Case& each : {Case{7, 7, false, 0, 1}, Case{0, 0, false, 0, 0}, Case{7, 8, false, 0, 0},
                             Case{7, 8, true, 9, 1}, Case{7, 8, true, 10, 0}, Case{7, 8, true, -4, 0}}) {
        SetState(main, "/me/clubId", each.myClub);
        SetState(agent, "/user/clubId", each.club);
        SetState(agent, "/user/timezoneOffset", each.timezoneOffset);
        EXPECT_EQ(Do("Nudge",
                     each.isFriend ? R"("userInfo": {"$": "user"}, "isFriend": true)" : R"("userInfo": {"$": "user"})"),
                  Status::Success);
        // The server's count runs on through the cases, so the expected total grows inside the
        // comparison. A nudge that isn't sent still ends with success.
        EXPECT_EQ(server.GetRequests().size(), sent += each.requests) << each.club << each.timezoneOffset;
    }
}

TEST_F(ServerTasksTest, BonusesAreCollectedOrComeTooEarly) {
    SetState(main, "/me/credit", int64_t{100});
    SetState(main, "/me/timebonusConsecutive", 0);
    // Left over from an earlier answer. It has to vanish, as the new response replaces the whole
    // variable and isn't merged into it.
    SetState(agent, "/response/old", 1);
    DailyBonusWheelSpinResponse spin{.error = Error::OK};
    spin.earnCredit = 50;
    spin.multiplier = 2;
    Answer("/api/v0/main/daily_bonus_wheel/spin", {200, spin.Serialize()});
    EXPECT_EQ(Do("DailySpin", R"("isAutoSpin": true)"), Status::Success);
    EXPECT_TRUE(Take<DailyBonusWheelSpinRequest>(1).isAutoSpin);
    // The credit grows by the 50 earned; the multiplier is passed on but not applied again.
    EXPECT_EQ(At("/me/credit"), "150");
    EXPECT_EQ(At("response/multiplier"), "2");
    EXPECT_EQ(At("response/old"), "none");

    TimeBonusCollectResponse time{.error = Error::OK};
    time.earnCredit = 7;
    time.timebonusConsecutive = 3;
    Answer("/api/v0/main/time_bonus/collect", {200, time.Serialize()});
    EXPECT_EQ(Do("TimeBonusCollect"), Status::Success);
    // Three values in a row: a credit of 157, from 150 and 7, then the bonus of 7 and the 3 in
    // succession.
    EXPECT_EQ(At("/me/credit") + At("timeBonusCredit") + At("/me/timebonusConsecutive"), "15773");

    SetState(main, "/lastShopBonusVideoAdsClaimTimestamp", int64_t{1});
    const HeldClock clock(5000);
    const auto refuse = [&](const char* path, Error error) {
        Answer(path, {200, ErrorResponse{.error = error}.Serialize()});
    };
    refuse("/api/v0/main/time_bonus/collect", Error::COOLTIME_NOT_YET_ERROR);
    refuse("/api/v0/main/vip_daily_bonus/video_acls_free", Error::VIDEO_ADS_COOLTIME_NOT_YET_ERROR);
    EXPECT_EQ(Do("TimeBonusCollect"), Status::Failure);
    EXPECT_EQ(Told(), "Wait");
    // Coming too early for the video bonus counts as success, and the time of the last claim moves
    // to the clock's 5000. The time bonus fails in the same case and tells the player.
    EXPECT_EQ(Do("VideoAdsVipBonusCollect"), Status::Success);
    EXPECT_EQ(At("/lastShopBonusVideoAdsClaimTimestamp"), "5000");
}

// What a player has got counts, though the view that asked for it has closed.
TEST_F(ServerTasksTest, AnswersReachTheStateWithoutTheirTask) {
    SetState(main, "/me/credit", int64_t{100});
    DailyMegaWheelSpinResponse spin{.error = Error::OK};
    spin.earnCredit = 50;
    Answer("/api/v0/main/mega_wheel/spin", {200, spin.Serialize()});
    // Nothing here holds the task after this statement, so the answer comes when the test has let
    // go of it.
    Step(Read("DailyMegaSpin"));
    EXPECT_TRUE(RunFramesUntil(world, [&] { return At("/me/credit") == "150"; }));
    RateResponse rate{.error = Error::OK};
    rate.earnCredit = 5;
    Answer("/api/v0/main/rate", {200, rate.Serialize()});
    Step(Read("RateUs"));
    EXPECT_TRUE(RunFramesUntil(world, [&] { return At("/me/credit") == "155"; }));
    TimeBonusCollectResponse time{.error = Error::OK};
    time.earnCredit = 45;
    Answer("/api/v0/main/time_bonus/collect", {200, time.Serialize()});
    SceneObject& lobby = SceneObject::Create("Lobby");
    const auto collect = Read("TimeBonusCollect");
    collect->Execute(&owner, &lobby.Add<BlackboardHolder>().GetBlackboard());
    // The blackboard that the task ran on is gone before the answer, which may touch the main
    // state alone: 155 and 45 make 200.
    Destroy(lobby);
    EXPECT_TRUE(RunFramesUntil(world, [&] { return At("/me/credit") == "200"; }));
    std::string reports;
    Analytics::InitializeAnalytics(std::make_unique<::Test::NotingAnalytics>(reports));
    GemUnlockGameResponse unlock{.error = Error::OK};
    unlock.serverTime = 5;
    // This answer brings the credit as a whole, so 900 replaces the 200.
    unlock.userSyncInfo = UserSyncInfo{.credit = 900};
    Answer("/api/v0/gem/unlock/game", {200, unlock.Serialize()});
    Step(Read("RequestGameUnlock"));
    EXPECT_TRUE(RunFramesUntil(world, [&] { return At("/me/credit") == "900"; }));
    // The reports are local to the test, so the analytics that write into them go first.
    Analytics::InitializeAnalytics(nullptr);
}

TEST_F(ServerTasksTest, RoomIsAskedForByItsIdAndNotTakenAfterItsGame) {
    SetState(content, "/room/roomId", std::string());
    // Without an id there is no room to ask for.
    EXPECT_EQ(Do("RoomMetaInfo"), Status::Failure);

    SetState(content, "/room/roomId", std::string("old"));
    RoomMetaInfoResponse late{.error = Error::OK};
    late.room = Room{.roomId = "old"};
    Answer("/api/v0/room/meta_info", {200, late.Serialize()});
    SceneObject& game = SceneObject::Create("Game");
    const auto task = Read("RoomMetaInfo");
    task->Execute(&owner, &game.Add<BlackboardHolder>().GetBlackboard());
    Destroy(game);
    // The player has moved on to another room before a frame could bring the answer. The late one
    // names "old" and must not overwrite this.
    SetState(content, "/room/roomId", std::string("new"));
    EXPECT_TRUE(RunFramesUntil(world, [&] { return !task->IsRunning(); }));
    EXPECT_EQ(At("./room/roomId"), "new");
}

TEST_F(ServerTasksTest, TheDeviceHearsOfLoginsAndRefusedLinks) {
    Phone phone;
    SceneObject::Create("Device").Add<SocialManager>();
    // The calls pile up during the test, so each method waited for here has to be one that wasn't
    // called before.
    const auto hears = [&](const char* method) {
        return RunFramesUntil(world, [&] { return phone.calls.find(method) != phone.calls.npos; });
    };
    Answer("/api/v1/main/login", {200, ErrorResponse{.error = Error::INVALID_ACCESS_TOKEN_ERROR}.Serialize()});
    Step(Read("Login"));
    EXPECT_TRUE(hears("LoginFB"));
    // A refused token is first taken to the device for a new login. The player is told once that
    // fails as well.
    EXPECT_EQ(Told(), "");
    Phone::Tell("OnLoginFBCallback", "Error");
    EXPECT_TRUE(RunFramesUntil(world, [&] { return !Told().empty(); }));

    LoginResponse login{.error = Error::OK, .values = Values{.assetBundleInfo = AssetBundleInfo()}};
    login.me = UserInfoMe{.userId = "ann"};
    Answer("/api/v1/main/login", {200, login.Serialize()});
    Step(Read("Login"));
    EXPECT_TRUE(hears("setExternalUserId"));

    // A link that the server refuses also ends the session on the device, so that the two agree.
    Answer("/api/v2/sso/connect/facebook", {200, ErrorResponse{.error = Error::FACEBOOK_ERROR}.Serialize()});
    const auto link = Read("ConnectFacebook");
    Step(link);
    EXPECT_TRUE(hears("LogoutFB"));
}

TEST_F(ServerTasksTest, LuckySpinsStopWhereTheServerSays) {
    SetState(main, "/lastCollectTimestamp", int64_t{1});
    // Four old stops against three new ones: the list has to be replaced, not just overwritten
    // from the front. The new order is game, spin count and bet scale.
    SetState(content, "/spin/outputList", List<int>{9, 9, 9, 9});
    GameSpinCollectFreeResponse spin{.error = Error::OK};
    spin.lastCollectTimestamp = 77;
    spin.gameSpinResult =
        GameSpinResult{.gameIdReelIndex = 4, .spinCountReelIndex = 5, .gameId = 3, .betScaleReelIndex = 6};
    spin.gameSpinResult->addedSpinCount = 10;
    Answer("/api/v0/main/game_spin/collect_free", {200, spin.Serialize()});
    EXPECT_EQ(Do("RequestLuckySpin"), Status::Success);
    const auto stops = BlackboardUtils::FindValue<List<int>>("./spin/outputList");
    EXPECT_EQ(std::vector(stops.begin(), stops.end()), (std::vector{4, 5, 6}));
    EXPECT_EQ(At("/lastCollectTimestamp"), "77");
    EXPECT_EQ(At("gameSpinResult/gameId"), "3");
    EXPECT_EQ(Do("ApplyLuckySpinCollectGameSpin"), Status::Success);
    // The first task left the result in the blackboard, and the second one counts its 10 spins for
    // game 3.
    EXPECT_EQ(BlackboardQueryUtils::GetGameSpinTotalCount(3), 10);

    SetState(main, "/me/credit", int64_t{100});
    SetState(agent, "/earnCredit", int64_t{30});
    EXPECT_EQ(Do("RequestLuckySpinCollectCoin", R"("earnCredit": {"$": "earnCredit"})"), Status::Success);
    EXPECT_EQ(At("/me/credit"), "130");
    EXPECT_EQ(Do("RequestLuckyFiveResult"), Status::Failure);  // it isn't on
    // Two requests in all, for the spin and for the coins: neither applying the spins nor the task
    // that failed sent one.
    EXPECT_EQ(server.GetRequests().size(), 2u);
}

TEST_F(ServerTasksTest, LuckySpinSceneTellsItsGraphOfClicks) {
    const auto button = [](const char* name, const std::string& below) {
        // Doubled braces stand for single ones in the result, as fmt takes a single brace for a
        // place to fill.
        return fmt::format(R"({{"name": "{}", "components": [{{"type": "Rectangle"}}, {{"type": "Button"}},
            {{"type": "RedoDoror.ContextButton", "button": "."}}], "children": [{}]}})",
                           name, below);
    };
    const std::string element = R"("components": [{"type": "RedoDoror.ContextCompositor"}])";
    SceneObject& scene = Build(fmt::format(
        R"({{"name": "Lucky", {0}, "children": [{{"name": "Animator", {0}, "children": [{{"name": "Result", {0},
            "children": [{1}, {2}]}}]}}]}})",
        element, button("Button Play", ""), button("Button Coin", R"({"name": "Base Gray", )" + element + "}")));
    scene.Get<ContextElement>()->UpdateContext(true);
    GraphOwner& graph = scene.Add<GraphOwner>();
    std::string heard;
    MessageRouter::On(scene).Register(GraphOwner::ON_CUSTOM_EVENT,
                                      [&](const EventData& event) { heard += event.name + ";"; });

    const auto task = Read("InitLuckySpinsScene", R"("buttonCoin": {"$": "coin"}, "buttonCoinCover": {"$": "cover"})");
    EXPECT_EQ(task->Execute(&graph, &agent), Status::Success);
    SceneObject& result = *scene.Find("Animator/Result");
    // The output is a reference, so it is compared through the text of a reference to the same
    // element.
    EXPECT_EQ(At("coin"), Value(Ref(result.Find("Button Coin")->Get<ContextElement>())).Text());
    EXPECT_NE(At("cover"), "none");
    result.Find("Button Play")->Get<Button>()->Click();
    result.Find("Button Coin")->Get<Button>()->Click();
    // One event for each click, in the order of the clicks. The task has hooked up both buttons by
    // their names below "Animator/Result".
    EXPECT_EQ(heard, "OnEnterGameSpin;onCollectCoin;");
}

TEST_F(ServerTasksTest, AnnouncementsAreSwitchedInTheirCells) {
    SetState(main, "/userOptions/kudoJackpot", true);
    const std::string element = R"("components": [{"type": "RedoDoror.ContextCompositor"}])";
    const std::string button = R"("components": [{"type": "Rectangle"}, {"type": "Button"},
        {"type": "RedoDoror.ContextButton", "button": "."}])";
    const std::string toggle = R"("components": [{"type": "Rectangle"}, {"type": "Toggle"},
        {"type": "RedoDoror.ContextToggle", "toggle": "."}])";
    // The cell starts out inactive, and it is the init task that has to switch it on.
    SceneObject& popup = Build(fmt::format(
        R"({{"name": "Settings", {0}, "children": [{{"name": "Jackpot Winner Cell", "active": false, {0}, "children": [
            {{"name": "Base", {1}, "children": [{{"name": "On Off", {0}, "children": [
                {{"name": "Tab Settings On Off", {2}}}]}}]}}]}}]}})",
        element, button, toggle));
    GraphOwner& graph = popup.Add<GraphOwner>();
    std::string heard;
    MessageRouter::On(popup).Register(GraphOwner::ON_CUSTOM_EVENT,
                                      [&](const EventData& event) { heard += event.name + ";"; });
    const auto run = [&](const char* type) {
        EXPECT_EQ(Read(type, R"("typeInfo": "KUDO_JACKPOT")")->Execute(&graph, &agent), Status::Success);
    };
    const auto init = Read("InitAnnouncementSetting", R"("typeInfo": "KUDO_JACKPOT")");
    // Run twice, as a popup may be opened again. The one click below must still give one event, so
    // the second run may not add another listener.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(init->Execute(&graph, &agent), Status::Success);
    SceneObject& cell = *popup.Find("Jackpot Winner Cell");
    // A reference to the toggle, so the checks further down see what the tasks change.
    const auto& isOn = *cell.Find("Base/On Off/Tab Settings On Off")->Get<Toggle>();
    EXPECT_TRUE(cell.IsActive() && isOn.IsOn());
    cell.Find("Base")->Get<Button>()->Click();
    EXPECT_EQ(heard, "OnSettingJackpot;");

    run("ToggleAnnouncementSetting");
    EXPECT_FALSE(isOn.IsOn());
    EXPECT_FALSE(Take<SystemOptionsUpdateRequest>(1).kudoJackpot);
    run("ToggleAnnouncementSetting");
    EXPECT_TRUE(isOn.IsOn());
    EXPECT_TRUE(Take<SystemOptionsUpdateRequest>(2).kudoJackpot);
}

TEST_F(ServerTasksTest, AccountsAreLinkedAfterTheTaskHasEnded) {
    const auto connect = [&](const char* type, const char* path, const SsoConnectResponse& answer) {
        Answer(path, {200, answer.Serialize()});
        // An old result that the step has to empty, or the wait below would take it for the new
        // one.
        SetState(agent, "/result", std::string("old"));
        // The blanks are cut off before the code is sent, so the request holds "12".
        SetState(agent, "/code", std::string(" 12 "));
        const auto task = Read(type, R"("validationCode": {"$": "code"}, "result": {"$": "result"})");
        EXPECT_EQ(Step(task), Status::Success);
        EXPECT_EQ(At("result"), "");
        // The task ended at its first step, so it is the answer that fills the result later.
        RunFramesUntil(world, [&] { return At("result") != ""; });
        return At("result");
    };
    SetState(main, "/me/credit", int64_t{100});
    SsoConnectResponse answer{.error = Error::OK};
    answer.successSignIn = true;
    answer.earnCredit = 50;
    answer.ssoAccountInfo = SsoAccountInfo();
    answer.ssoAccountInfo->email = "a@b.c";
    const char* const PATH = "/api/v1/sso/connect/email";
    EXPECT_EQ(connect("ConnectEmail", PATH, answer), "OnNewJoin");
    EXPECT_EQ(At("/ssoAccountInfo/email") + At("/me/credit"), "a@b.c150");
    EXPECT_EQ(Take<SsoConnectEmailRequestV1>(1).validationCode, "12");
    // The same answer means something else now, since the state holds the account from the first
    // round.
    EXPECT_EQ(connect("ConnectEmail", PATH, answer), "OnSecondsValidate");
    answer.associatedUser = SsoAssociatedUser();
    // An associated user decides the result, even with an account already in the state.
    EXPECT_EQ(connect("ConnectEmail", PATH, answer), "OnExistJoin");
    EXPECT_EQ(connect("ConnectEmail", PATH, {.error = Error::INVALID_VALIDATION_CODE}), "OnRetry");
}

TEST_F(ServerTasksTest, ProfilesAreShownAndChanged) {
    EXPECT_EQ(Do("EditUserProfile", R"("userName": "  ", "isSuccess": {"$": "done"}, "error": {"$": "error"})"),
              Status::Success);
    EXPECT_EQ(At("done") + At("error"), "falseUNKNOWN");
    // A name of blanks is turned down before it reaches the server. The task still succeeds and
    // reports through its outputs.
    EXPECT_TRUE(server.GetRequests().empty());
    EXPECT_EQ(Do("EditUserProfile", R"("userName": "Ann", "isSuccess": {"$": "done"})"), Status::Success);
    EXPECT_EQ(At("done"), "true");

    UserInfoProfileResponse profile{.error = Error::OK};
    profile.user = UserInfo();
    profile.user->userId = "bob";
    profile.facebookFriendCount = 4;
    Answer("/api/v0/user/info/profile", {200, profile.Serialize()});
    EXPECT_EQ(Do("GetUserProfile", R"("userId": "bob")"), Status::Success);
    EXPECT_EQ(At("_userInfo/userId") + At("facebookFriendCount"), "bob4");

    SetState(agent, "/text", std::string("a<b>c</b>d < e"));
    EXPECT_EQ(Do("RemoveRichText", R"("text": {"$": "text"})"), Status::Success);
    // Tags go and the text between them stays. The last "<" opens no tag, so it is kept.
    EXPECT_EQ(At("text"), "acd < e");
}
