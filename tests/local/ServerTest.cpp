/*
 * Runs a whole server on a save file of its own and talks to it over HTTP as a client would, with
 * signed requests, a session cookie and numbered messages. Post signs and sends, Ask does so with
 * the server's own key, and LogIn, Sit and Spin build on it in that order, since a spin needs a
 * room and a room needs a session. Visit and Mine look past the wire at the player himself.
 * Restart stands for ending the program and starting it again, so what survives it must have come
 * from the save file.
 */
#include <gtest/gtest.h>
#include <httplib.h>
#include <sys/resource.h>

#include <csignal>
#include <fstream>
#include <future>

#include "TestFolders.h"
#include "local/Server.h"
#include "local/Store.h"
#include "local/TestHouse.h"
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/games/Slots.h"
#include "wire/Signature.h"
#include "wire/messages/Account.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

namespace {

// A client that says exactly what a test wants.
struct LocalServerTest : testing::Test {
    LocalServerTest() { Restart(); }

    Server::Options GetOptions() {
        return {.catalogue = InProject("content/server"),
                .saveFile = saveFile,
                .clock = [this] { return now.load(); },
                .reportError = [this](std::string text) { reported = std::move(text); },
                .tellPlayer = [this](std::string key, std::string detail) { told = {key, detail}; }};
    }
    // The old server goes first, because only one at a time may hold the save file. The test
    // numbers are in place before the port opens, and the address is read anew each time. Cookie,
    // sequence and messages stay as they were.
    void Restart() {
        server.reset();
        server.emplace(GetOptions());
        FurnishForTests(*server);
        url = server->OpenPort();
    }

    // The signature covers the path without "/api", so the prefix is added only when sending. The
    // date is fixed although the test clock stands at day 100, so the two need not agree.
    httplib::Response Post(const std::string& path, const std::string& body, const std::string& key) const {
        const std::string host = url.substr(0, url.rfind('/')), date = "20260601T120000Z";
        const std::string signature = SignedRequest{path, host, date, body}.Sign(key, "local", "prod");
        return *httplib::Client(host).Post(
            "/api" + path, {{"X-Pexil-Date", date}, {"X-Pexil-Authorization", signature}, {"Cookie", cookie}}, body,
            "application/protobuf");
    }
    std::string Ask(const std::string& path, const auto& request) const {
        return Post(path, request.Serialize(), server->GetKeys().apiSecretKey).body;
    }
    // Byte 0 is the tag of the field and byte 1 its value, so a body that begins 08 05 gives 5. A
    // body shorter than two bytes throws.
    static Error ErrorOf(const std::string& body) {
        return static_cast<Error>(body.at(1) & 0x7f);  // the first field, and below 128 here
    }

    void LogIn() {
        const std::string body = LoginRequest{.blockseq = ++sequence}.Serialize();
        cookie = Post("/v1/main/login", body, server->GetKeys().apiSecretKey).get_header_value("Set-Cookie");
    }
    // The assertion leaves only this method when it fails; the test that called it goes on.
    void Sit() {
        LogIn();
        const RoomEnterRandomRequestV4 request{.blockseq = ++sequence, .contents = R"({"game_id": 1})"};
        ASSERT_EQ(ErrorOf(Ask("/v4/room/enter/random", request)), Error::OK);
    }
    // The caller chooses the number, so that a test can send the same one twice. The raw body
    // comes back, for comparing whole answers.
    std::string Spin(uint32_t number, const std::string& contents = R"({"bet": 1000})", bool isFree = false) const {
        return Ask("/v3/slot/spin",
                   SlotSpinRequestV2{.blockseq = number, .contents = contents, .gameId = 1, .isGameSpin = isFree});
    }
    int64_t Mine(auto UserInfoMe::* field) {
        int64_t value = 0;
        server->Visit([&](Call& call) { value = call.player.me.*field; });
        return value;
    }

    // Members are made in the order written: saveFile needs the folder, and the server's callbacks
    // need the clock and the strings.
    TestFolders folders;
    const std::filesystem::path saveFile = folders.root / "player.db";
    // Atomic, because tests move the clock while the server may be reading it for a request.
    std::atomic<int64_t> now = 100 * DAY;
    std::string url, reported, cookie;
    std::pair<std::string, std::string> told;
    uint32_t sequence = 0;
    // Stands last so that it is destroyed first, while all that its callbacks touch still exists.
    std::optional<Server> server;
};

TEST_F(LocalServerTest, ServesOnlySignedRequestsOfTheLatestSession) {
    const auto ping = [&] { return ErrorOf(Ask("/v0/main/ping", SimpleRequest{.blockseq = ++sequence})); };
    EXPECT_EQ(Post("/v1/main/login", LoginRequest().Serialize(), "guessed").status, 403);
    EXPECT_EQ(ping(), Error::SESSION_EXPIRED_ERROR);
    LogIn();
    EXPECT_EQ(ping(), Error::OK);
    const std::string first = cookie;
    LogIn();
    cookie = first;
    EXPECT_EQ(ping(), Error::SESSION_EXPIRED_ERROR);

    // The cookie is still that of the ended session, yet the answer isn't SESSION_EXPIRED_ERROR:
    // an unknown path is noticed before the session is looked at.
    EXPECT_EQ(ErrorOf(Ask("/v9/nothing", SimpleRequest{.blockseq = 1})), Error::INTERNAL_ERROR);
    EXPECT_EQ(reported, "[Local server] /v9/nothing: this path isn't served");
    EXPECT_EQ(ErrorOf(Ask("/vd/debug_spin/list", SimpleRequest{.blockseq = 2})), Error::INTERNAL_ERROR)
        << "only for developers";
}

TEST_F(LocalServerTest, TakesNoBetTwice) {
    Sit();
    const std::string first = Spin(10);
    for (uint32_t number = 11; number < 20; ++number) Spin(number);
    // A repeated number gets the stored answer, byte for byte, and isn't played again. The bets of
    // numbers 10 to 19 therefore stay at 10 times 1000.
    EXPECT_EQ(Spin(10), first);
    EXPECT_EQ(Mine(&UserInfoMe::totalBetCredit), 10'000);

    // These push number 10 out of what the server remembers. It can't repeat that answer any more,
    // so it refuses instead of taking a second bet.
    for (uint32_t number = 20; number < 300; ++number) Ask("/v0/main/ping", SimpleRequest{.blockseq = number});
    EXPECT_EQ(ErrorOf(Spin(10)), Error::REQUEST_AFTER_ACK_ERROR);
    EXPECT_EQ(Mine(&UserInfoMe::totalBetCredit), 10'000);
}

TEST_F(LocalServerTest, AClaimedBonusMayBeTheBestWin) {
    server->Amend("machines/golden", Json::Parse(R"({"features": null})"));
    server->Amend("machines/golden", Json::Parse(R"({"features": [
        {"bonus_id": 7, "claim": true, "rounds": [{"weight": 1, "win": "90x", "result": {}}]}]})"));
    Sit();
    // Makes the next spin play the only round of the new feature. Its win of 90x at a bet of 1000
    // is the 90'000 expected below.
    server->Visit([](Call& call) { WishRound(call, Json::Parse(R"({"feature": 0, "round": 0})")); });
    Spin(++sequence);
    const SlotClaimBonusRequestV3 claim{.blockseq = ++sequence, .contents = R"({"uid": "1"})", .gameId = 1};
    EXPECT_EQ(ErrorOf(Ask("/v3/slot/claim/bonus", claim)), Error::OK);
    std::string me;
    server->Visit([&](Call& call) { me = call.player.me.userId; });
    const auto profile = UserInfoProfileResponse::Deserialize(
        Ask("/v0/user/info/profile", UserInfoSimpleRequest{.blockseq = ++sequence, .targetUserId = me}));
    ASSERT_FALSE(profile.recordList.empty());
    EXPECT_EQ(profile.recordList[0].maxWin, 90'000);
}

TEST_F(LocalServerTest, AWishWaitsForItsMachineAndIsDroppedWhereItCanNotBe) {
    Sit();
    const auto wish = [this](int gameId) {
        server->Visit([gameId](Call& call) { WishRound(call, Json::Parse(R"({"feature": 99})"), gameId); });
    };
    // This wish is for machine 2, so a spin on machine 1 neither plays it nor complains of it.
    wish(2);
    EXPECT_EQ(ErrorOf(Spin(++sequence)), Error::OK);
    EXPECT_EQ(reported, "");
    // No feature 99 exists, so the spin reports the wish, drops it and goes on as usual. Emptying
    // reported shows that the spin after it has nothing more to say.
    wish(1);
    EXPECT_EQ(ErrorOf(Spin(++sequence)), Error::OK);
    EXPECT_NE(std::exchange(reported, "").find("can't be played"), std::string::npos);
    EXPECT_EQ(ErrorOf(Spin(++sequence)), Error::OK);
    EXPECT_EQ(reported, "");
}

TEST_F(LocalServerTest, RefusesBetsAndKeepsNothingOfThem) {
    Sit();
    server->Visit([](Call& call) { call.player.me.credit = 999; });
    // The credit is one short of the bet of 1000. A bet of 1 could be paid, so it is refused for
    // itself. An extra bet of -1000 would bring the price down to 0, and the largest int64_t would
    // overflow when added to 1000; neither may pass as affordable.
    const std::pair<const char*, Error> cases[] = {
        {R"({"bet": 1000})", Error::NOT_ENOUGH_CREDIT_ERROR},
        {R"({"bet": 1})", Error::INVALID_PARAM_FORMAT_ERROR},
        {R"({"bet": 1000, "extra_bet": -1000})", Error::INVALID_PARAM_FORMAT_ERROR},
        {R"({"bet": 1000, "extra_bet": 9223372036854775807})", Error::NOT_ENOUGH_CREDIT_ERROR},
        {"{", Error::INVALID_PARAM_FORMAT_ERROR}};
    for (const auto& [contents, error] : cases) EXPECT_EQ(ErrorOf(Spin(++sequence, contents)), error) << contents;
    EXPECT_EQ(ErrorOf(Spin(++sequence, R"({"bet": 1000})", true)), Error::NOT_ENOUGH_GAME_SPIN_ERROR);
    EXPECT_EQ(Mine(&UserInfoMe::credit), 999);

    // One free spin at this bet is enough although the credit isn't, and it doesn't count towards
    // the bets.
    server->Visit([](Call& call) { ++FreeSpinsLeft(call, FreeSpin::Game, 1, 1000); });
    EXPECT_EQ(ErrorOf(Spin(++sequence, R"({"bet": 1000})", true)), Error::OK);
    EXPECT_EQ(Mine(&UserInfoMe::totalBetCredit), 0);
    Ask("/v8/main/lobby", LobbyRequest{.blockseq = ++sequence});
    EXPECT_EQ(ErrorOf(Spin(++sequence)), Error::NOT_IN_ROOM_ERROR);
}

TEST_F(LocalServerTest, HoldsAPollUntilThereIsNews) {
    LogIn();
    auto poll = std::async(std::launch::async, [&] { return Ask("/v1/system/poll", PollRequest{.blockseq = 2}); });
    // Still waiting after 50 ms means that the poll is held, not answered empty. The announcement
    // then releases it.
    EXPECT_EQ(poll.wait_for(std::chrono::milliseconds(50)), std::future_status::timeout);
    server->Visit([](Call& call) { Announce(call, PollType::LIKE, PollDataLike()); });
    EXPECT_EQ(PollResponseV1::Deserialize(poll.get()).data.size(), 1);
}

TEST_F(LocalServerTest, BeginsEventsAnewWithAnotherId) {
    server->Amend("test", Json::Parse(R"({"events": [{"hours": 24, "info": {"id": 999, "type": "POKER_MASTERS"}}]})"));
    const auto find = [&] {
        std::pair<int, int64_t> found;
        server->Visit([&](Call& call) {
            for (const EventInfo& event : GetRunningEvents(call))
                if (event.id % 1000 == 999) found = {event.id, event.endTimestamp};
        });
        return found;
    };
    // The id is the number of the period times 1000 plus the written id: on day 100 with periods
    // of 24 hours, 100'000 + 999. The next day gives 101'999.
    EXPECT_EQ(find(), std::pair(100'999, 101 * DAY));
    now += DAY;
    EXPECT_EQ(find(), std::pair(101'999, 102 * DAY));
}

TEST_F(LocalServerTest, MovesToAnotherAccountWithTheNextLoginAndLosesNeither) {
    const auto connect = [&](const char* email) {
        return SsoConnectResponse::Deserialize(
            Ask("/v1/sso/connect/email",
                SsoConnectEmailRequestV1{.blockseq = ++sequence, .email = email, .validationCode = "BYE42"}));
    };
    const auto change = [&](const char* code) {
        return ErrorOf(
            Ask("/v0/sso/switch_account/email",
                SsoSwitchAccountEmailRequest{.blockseq = ++sequence, .email = "A@b.c", .validationCode = code}));
    };
    Sit();
    EXPECT_TRUE(connect("a@b.c").successSignIn);
    const int64_t first = Mine(&UserInfoMe::credit);
    EXPECT_EQ(ErrorOf(Ask("/v0/sso/logout", SimpleRequest{.blockseq = ++sequence})), Error::OK);
    Spin(++sequence);  // still his
    EXPECT_EQ(Mine(&UserInfoMe::totalBetCredit), 1000);

    Restart();  // as if killed before the login
    Sit();
    // The logout was kept in the save file, and the login after the restart opens a new account
    // without bets.
    EXPECT_EQ(Mine(&UserInfoMe::totalBetCredit), 0);
    Spin(++sequence, R"({"bet": 2000})");
    const SsoConnectResponse taken = connect("A@b.c");
    EXPECT_FALSE(taken.successSignIn);
    ASSERT_TRUE(taken.associatedUser);
    // The first account spun once more after its credit was noted, so the margin leaves room for
    // that bet and its win.
    EXPECT_NEAR(taken.associatedUser->user->credit, first, 200'000);
    EXPECT_EQ(change("guess"), Error::INVALID_VALIDATION_CODE);
    EXPECT_EQ(change("BYE42"), Error::OK);
    // The switch is accepted but waits: until a login or restart, the second account stays open.
    EXPECT_EQ(Mine(&UserInfoMe::totalBetCredit), 2000);

    Restart();
    EXPECT_EQ(Mine(&UserInfoMe::totalBetCredit), 1000);
    LogIn();
    Ask("/v0/sso/logout", SimpleRequest{.blockseq = ++sequence});
    LogIn();
    // Logging out leads back to the second account with its bet of 2000, not to a third one.
    EXPECT_EQ(Mine(&UserInfoMe::totalBetCredit), 2000);
}

TEST_F(LocalServerTest, KeepsItsSaveFileToItself) {
    server->Visit([](Call& call) { call.player.me.credit = 5; });
    const std::string key = server->GetKeys().apiSecretKey;
    EXPECT_THROW(Server second(GetOptions()), std::runtime_error);
    Restart();
    EXPECT_EQ(Mine(&UserInfoMe::credit), 5);
    EXPECT_EQ(server->GetKeys().apiSecretKey, key);
    EXPECT_EQ(told.first, "");
    EXPECT_EQ(status(saveFile).permissions(), std::filesystem::perms(0600));
}

TEST_F(LocalServerTest, SetsADamagedSaveFileAside) {
    const auto read = [](const std::filesystem::path& file) {
        return (std::ostringstream() << std::ifstream(file).rdbuf()).str();
    };
    // The four cases are a foreign file, one cut in half, an empty one, and one with a single
    // letter changed. The empty one must not pass for a first start. If "Guest" isn't found, at()
    // throws, so the last case can't go by without doing damage.
    const std::function<void(std::string&)> damages[] = {
        [](std::string& bytes) { bytes = "no database at all, but long enough to be taken for one"; },
        [](std::string& bytes) { bytes.resize(bytes.size() / 2); }, [](std::string& bytes) { bytes.clear(); },
        [](std::string& bytes) { bytes.at(bytes.find("Guest")) = 'Q'; }};
    std::vector<std::pair<std::filesystem::path, std::string>> kept;
    for (const auto& damage : damages) {
        server->Visit([](Call& call) { call.player.me.credit = 5; });
        // The server must let go of the file before it is read and overwritten, or it could still
        // write to it.
        server.reset();
        std::string bytes = read(saveFile);
        damage(bytes);
        std::ofstream(saveFile) << bytes;
        Restart();
        EXPECT_EQ(Mine(&UserInfoMe::credit), 1'000'000);
        EXPECT_EQ(told.first, "ERROR_SAVE_FILE_DAMAGED");
        kept.emplace_back(std::exchange(told, {}).second, bytes);
    }
    // Checked after all rounds, so that a later damaged file can't have replaced an earlier one.
    for (const auto& [file, bytes] : kept) EXPECT_TRUE(read(file) == bytes) << file;
}

TEST_F(LocalServerTest, BeginsAnewWithoutARecordThatItCanNotRead) {
    LogIn();
    server.reset();
    // The store itself is sound and only the record is broken: 0x80 announces a further byte that
    // never comes. The store closes at the end of this statement, before the server opens the
    // file.
    Store(saveFile).Write({{"me", "\x80"}});
    Restart();
    EXPECT_EQ(ErrorOf(Ask("/v1/main/login", LoginRequest{.blockseq = ++sequence})), Error::SESSION_EXPIRED_ERROR);
    EXPECT_EQ(told, std::pair(std::string("ERROR_SAVE_FILE_DAMAGED"), saveFile.string() + ".damaged-1"));
    Sit();
    EXPECT_EQ(ErrorOf(Spin(++sequence)), Error::OK);
}

TEST_F(LocalServerTest, SaysWhyItCanNotSave) {
    Sit();
    // No file may grow any more, as on a full disk.
    const auto before = std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // The signal would end the process by default; ignored, it lets the write fail with an error.
    // Only the soft limit is lowered, so that it can be raised again.
    const rlimit full{.rlim_cur = 4096, .rlim_max = limit.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    const Error error = ErrorOf(Spin(++sequence));
    now = HOUR;  // a wrong date changes nothing of that
    EXPECT_NO_THROW(Restart());
    const Error atStart = ErrorOf(Ask("/v1/main/login", LoginRequest{.blockseq = ++sequence}));
    // The limit holds for the whole process, so it is lifted before the checks, whose own output
    // may go to a file.
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, before);
    EXPECT_EQ(error, Error::INTERNAL_ERROR);
    EXPECT_EQ(atStart, Error::INTERNAL_ERROR);
    EXPECT_EQ(told.first, "ERROR_SAVE_FILE_UNWRITABLE");
    EXPECT_TRUE(told.second.starts_with(saveFile.string())) << told.second;
    // The same server saves again once there is room, without a restart.
    Sit();
    EXPECT_EQ(ErrorOf(Spin(++sequence)), Error::OK);
}

}

}
