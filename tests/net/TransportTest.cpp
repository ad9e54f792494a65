/*
 * Drives the client's HTTP layer against a local server and checks both what goes over the wire
 * and what callers are told. A test queues answers by path, makes calls through KorvaneHTTP and
 * runs frames until the callbacks have written into one shared string. That string is compared as
 * a whole, so a callback too many fails like a missing one. An answer must be queued before the
 * call that should get it, and timeouts pass by handing long frames to the world.
 */
#include "engine/text/Date.h"
#include "engine/text/Digest.h"
#include "net/KorvaneClientAPI.h"
#include "net/MessageText.h"
#include "net/ServerFixture.h"
#include "wire/messages/Session.h"
#include "wire/messages/Shop.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

// A caller that writes down what it is told.
struct TransportTest : Test::ServerTest {
    // Takes the sequence number and the ack bits when the call is built, not when it is sent. The
    // number comes first because the bits count back from the newest one.
    ServerCall MakeCall(const std::string& path, bool reliability = true) {
        SimpleRequest request;
        request.blockseq = KorvaneHTTP::FetchBlockSeq();
        request.ackMask = KorvaneHTTP::GenerateAckBits();
        return {.apiEndpoint = path,
                .request = request,
                .response = &SimpleResponse::TABLE,
                .successCallback =
                    [this](const AnyMessage& answer) {
                        told += "ok " + std::to_string(answer.As<SimpleResponse>()->serverTime) + ";";
                    },
                .errorCallback =
                    [this](const KorvaneHTTPError& error) {
                        told += "error " + std::to_string(error.responseCode) + " " +
                                std::to_string(static_cast<int>(error.errorCode)) + ";";
                        lastError = error;
                    },
                .reliability = reliability};
    }
    // Hands over the text and empties it for the next call. If no callback comes in time the check
    // fails, but the test goes on with an empty text.
    std::string Tell() {
        EXPECT_TRUE(RunFramesUntil(world, [this] { return !told.empty(); }));
        return std::exchange(told, "");
    }
    int CountRequests(const std::string& path) {
        int count = 0;
        for (const auto& request : server.GetRequests()) count += request.target == path;
        return count;
    }

    std::string told;
    KorvaneHTTPError lastError;
};

}

// The bodies are protobuf: 08 is the key of field 1, the code, and 18 that of field 3, the server
// time, so 08 01 18 07 reads as code 1 and time 7. A status of 200 without a readable code gives
// -666, a failed transfer gives 2. The last two calls are unreliable, since reliable ones would be
// sent again.
TEST_F(TransportTest, TellsAnswersFromErrors) {
    struct Case {
        HttpServer::Answer answer;
        bool reliability;
        const char* told;
    };
    const Case cases[] = {
        {{200, "\x08\x01\x18\x07"}, true, "ok 7;"},
        {{200, "\x18\x07\x08\x2c"}, true, "error 200 44;"},    // the code may come late
        {{200, "\x18\x07"}, true, "error 200 -666;"},          // or not at all
        {{200, "\x08\x01\x12\x7f"}, true, "error 200 -666;"},  // an answer that ends in its middle
        {{503, "busy"}, false, "error 503 2;"},
        {{200, "\x08\x01", {}, 1}, false, "error 0 2;"},  // the connection breaks
    };
    for (const auto& [answer, reliability, told] : cases) {
        Answer("/api/v0/x", answer);
        KorvaneHTTP::MakeApiCall(MakeCall("/v0/x", reliability));
        // No callback may run inside MakeApiCall itself.
        EXPECT_TRUE(this->told.empty());
        EXPECT_EQ(Tell(), told);
        world.Frame(0.01);
        EXPECT_EQ(KorvaneHTTP::GetPendingMessages(), 0);
    }
    ErrorDetailInfoBannedUser banned;
    banned.banEndTimestamp = 5;
    ErrorResponse response;
    response.error = Error::BANNED_USER_ERROR;
    response.errorDetailInfo = banned;
    Answer("/api/v0/x", {200, response.Serialize()});
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/x"));
    EXPECT_EQ(Tell(), "error 200 10;");
    EXPECT_EQ(lastError.errorDetailInfo.As<ErrorDetailInfoBannedUser>()->banEndTimestamp, 5);
}

TEST_F(TransportTest, SignsWhatItSends) {
    // A tenth of a second before midnight: the stamp must drop the 900 milliseconds, as rounding
    // up would turn it into 20261219T000000Z.
    const HeldClock clock(Date{2026, 12, 18, 23, 59, 59, 900}.ToMoment());
    Answer("/api/v0/x", {200, "\x08\x01", {{"set-cookie", "connect.sid=s%3A12; Path=/"}}});
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/x"));
    Tell();
    // The id has its percent code undone, %3A to a colon, while the cookie header goes back just
    // as it was received.
    EXPECT_EQ(KorvaneHTTP::GetSessionId(), "s:12");
    KorvaneHTTP::MakeApiChatCall(MakeCall("/v0/y"));
    Tell();

    const auto requests = server.GetRequests();
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(requests[0].headers.count("cookie"), 0u);
    EXPECT_EQ(requests[1].headers.at("cookie"), "connect.sid=s%3A12; Path=/");
    EXPECT_EQ(requests[1].target, "/chat/v0/y");
    // A game call signs the host without /api, but a chat call signs it with /chat; the signed
    // path is the endpoint alone in both.
    const std::string host = server.GetUrl("");
    for (const auto& [request, signedHost, path] :
         {std::tuple(requests[0], host, "/v0/x"), std::tuple(requests[1], host + "/chat", "/v0/y")}) {
        EXPECT_EQ(request.headers.at("x-pexil-date"), "20261218T235959Z");
        const std::string canonical =
            std::string("POST\n") + path + "\n\ncontent-type:application/protobuf\nhost:" + signedHost +
            "\nx-pexil-date:20261218T235959Z\n\ncontent-type;host;x-pexil-date\n" + Hex(Sha256(request.body));
        std::string key = "PEXIL1a secret";
        // Each digest is the key of the next step, so the order of the steps matters.
        for (const char* step : {"20261218", "korvane", "prod", "pexil1_request"}) key = HmacSha256(key, step);
        const std::string toSign =
            "PEXIL1-HMAC-SHA256\n20261218T235959Z\n20261218/korvane/prod/pexil1_request\n" + Hex(Sha256(canonical));
        EXPECT_EQ(request.headers.at("x-pexil-authorization"),
                  "PEXIL1-HMAC-SHA256 Credential=20261218/korvane/prod/pexil1_request, "
                  "SignedHeaders=content-type;host;x-pexil-date, Signature=" +
                      Hex(HmacSha256(key, toSign)));
    }
}

// The fixture allows two retries, so three answers of 500 use up the first try and both repeats.
// Only then does the handler get the call, which stays pending, with neither callback run, until
// RetryRequest sends it a fourth time.
TEST_F(TransportTest, SendsReliableCallsAgainAndThenAsksThePlayer) {
    KorvaneHTTP::Call givenUp;
    KorvaneHTTP::Instance()->retryEventHandler.Add(
        [&](const KorvaneHTTP::Call& call, const Hindrance&) { givenUp = call; });
    for (int i = 0; i < 3; ++i) Answer("/api/v0/x", {500, ""});
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/x"));
    ASSERT_TRUE(RunFramesUntil(world, [&] { return givenUp != nullptr; }));
    EXPECT_EQ(told, "");
    EXPECT_EQ(KorvaneHTTP::GetPendingMessages(), 1);
    KorvaneHTTP::RetryRequest(givenUp);
    EXPECT_EQ(Tell(), "ok 0;");
    const auto requests = server.GetRequests();
    ASSERT_EQ(requests.size(), 4u);
    for (const auto& request : requests) {
        // A repeat is neither numbered nor signed anew: sequence number, date and signature stay
        // those of the first try.
        EXPECT_EQ(request.body, requests[0].body);
        EXPECT_EQ(request.headers, requests[0].headers);
    }
}

TEST_F(TransportTest, GivesUpWhatTakesTooLong) {
    const HttpServer::Answer silence{200, "\x08\x01", {}, {}, 0};
    const auto wait = [this](const std::string& path, int requests) {
        // The request must be at the server before time is moved on. The number counts all
        // requests on the path so far, so the second call waits for 2.
        ASSERT_TRUE(RunFramesUntil(world, [&] { return CountRequests(path) == requests; }));
    };
    Answer("/api/v0/x", silence);
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/x", false));
    wait("/api/v0/x", 1);
    // 4 seconds are within the timeout of 5; the frames after it go past.
    world.Frame(4);
    EXPECT_EQ(told, "");
    world.Frame(1);
    world.Frame(0.1);
    EXPECT_EQ(std::exchange(told, ""), "error 408 2;");
    EXPECT_EQ(lastError.error, "TIMEOUT_ERROR");

    Answer("/api/v0/x", silence);
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/x"));
    wait("/api/v0/x", 2);
    // Only one silence was queued, so the repeat gets the default success.
    world.Frame(5.1);
    world.Frame(0.1);
    EXPECT_EQ(Tell(), "ok 0;") << "a reliable one is sent again";

    // A new poll takes the place of the one before, which calls nobody.
    Answer("/api/v0/poll", silence);
    Answer("/api/v0/poll", silence);
    KorvaneHTTP::LongPoll(MakeCall("/v0/poll"));
    wait("/api/v0/poll", 1);
    KorvaneHTTP::LongPoll(MakeCall("/v0/poll"));
    wait("/api/v0/poll", 2);
    world.Frame(5.1);
    world.Frame(0.1);
    // One error for two polls, and with status 0 where a plain call reports 408.
    EXPECT_EQ(std::exchange(told, ""), "error 0 2;");
    // A chat poll is not repeated though MakeCall asks for reliability: a second try would find
    // nothing queued and say "ok 0;".
    Answer("/chat/v0/poll", {500, ""});
    KorvaneHTTP::ChatPoll(MakeCall("/v0/poll"));
    EXPECT_EQ(Tell(), "error 500 -666;");
}

// Two calls to this path go one after the other, while a call to another path may pass them. The
// three requests at the end are the first update twice and the second once.
TEST_F(TransportTest, ACallWaitsForTheOneOnWhichItBuilds) {
    const std::string path = "/v0/system/options/update";
    const auto count = [&] { return CountRequests("/api" + path); };
    Answer("/api" + path, {200, "\x08\x01", {}, {}, 0});
    for (const std::string& called : {path, path, std::string("/v0/x")}) KorvaneHTTP::MakeApiCall(MakeCall(called));
    EXPECT_TRUE(RunFramesUntil(world, [&] { return count() > 0; }));
    EXPECT_EQ(Tell(), "ok 0;");
    EXPECT_EQ(count(), 1);
    world.Frame(5.1);  // the first one is sent again
    EXPECT_TRUE(RunFramesUntil(world, [&] { return told == "ok 0;ok 0;"; }));
    EXPECT_EQ(count(), 3);
}

// In the second round /v0/x is asked after Reset but before the login. It has to wait for the
// login and leave with the new cookie, so it reaches the server last and bears session two.
TEST_F(TransportTest, WhatIsAskedBetweenTwoSessionsBelongsToTheNext) {
    const auto open = [](const char* id) {
        return HttpServer::Answer{200, "\x08\x01", {{"set-cookie", std::string("connect.sid=") + id + ";"}}};
    };
    const std::string login = "/v1/main/login";
    for (const char* const session : {"one", "two"}) {
        Answer("/api" + login, open(session));
        KorvaneHTTP::MakeApiCall(MakeCall("/v0/x"));
        KorvaneHTTP::MakeApiCall(MakeCall(login));
        EXPECT_TRUE(RunFramesUntil(world, [&] { return told == "ok 0;ok 0;"; }));
        told.clear();
        KorvaneHTTP::Reset();
    }
    EXPECT_EQ(server.GetRequests().back().target, "/api/v0/x");
    EXPECT_EQ(server.GetRequests().back().headers.at("cookie"), "connect.sid=two;");
}

TEST_F(TransportTest, TellsTheServerWhatHasArrived) {
    std::vector<SimpleRequest> sent;
    for (int i = 0; i < 3; ++i) {
        KorvaneHTTP::MakeApiCall(MakeCall("/v0/x"));
        if (i == 0) continue;  // the first two are on their way together
        // Each "ok 0;" has 5 letters, so a length of 10 means that both first calls are answered
        // before the third is built.
        ASSERT_TRUE(RunFramesUntil(world, [&] { return told.size() == (i + 1) * 5u; }));
    }
    for (const auto& request : server.GetRequests()) sent.push_back(SimpleRequest::Deserialize(request.body));
    std::sort(sent.begin(), sent.end(), [](const auto& a, const auto& b) { return a.blockseq < b.blockseq; });
    ASSERT_EQ(sent.size(), 3u);
    EXPECT_GE(sent[0].blockseq, 1u);
    EXPECT_LE(sent[0].blockseq, 10000u);
    EXPECT_EQ(sent[2].blockseq, sent[0].blockseq + 2);
    EXPECT_EQ(sent[1].ackMask, 0);
    EXPECT_EQ(sent[2].ackMask, 3);

    KorvaneHTTP::Reset();
    EXPECT_EQ(KorvaneHTTP::GenerateAckBits(), 0);
}

// Bit n - 1 stands for the number n before the newest: 1, 2 and 31 back set bits 0, 1 and 30,
// which makes 0x40000003. 32 back is refused as too old and the second 1 as a duplicate, each with
// a line in the log.
TEST(KorvaneReliabilitySystem, MarksTheLast32) {
    CapturedLog log;
    KorvaneReliabilitySystem system;
    const uint32_t first = system.FetchBlockSeq();
    for (int i = 0; i < 99; ++i) system.FetchBlockSeq();
    const uint32_t now = system.GetSequence();
    EXPECT_EQ(now, first + 99);
    for (const uint32_t back : {1, 2, 31, 32, 1}) system.ProcessAck(now - back);
    EXPECT_EQ(static_cast<uint32_t>(system.GenerateAckBits()), 0x40000003u);
    ASSERT_EQ(log.lines.size(), 2u);
    EXPECT_TRUE(log.Has("Too old message is received. - message seq(" + std::to_string(now - 32)));
    EXPECT_TRUE(log.Has("Already received message. - blockseq(" + std::to_string(now - 1)));
    // A new number moves the marks up by one bit, so the one from 31 back now stands in bit 31.
    system.FetchBlockSeq();
    EXPECT_EQ(static_cast<uint32_t>(system.GenerateAckBits()), 0x80000006u);
}

// A 307 asks for the same POST to be sent elsewhere. Following it would hand the signed request to
// another server and take a cookie from it.
TEST_F(TransportTest, FollowsNoRedirect) {
    HttpServer stranger(
        [](const auto&) { return HttpServer::Answer{200, "\x08\x01", {{"Set-Cookie", "connect.sid=x;"}}}; });
    Answer("/api/v0/x", {307, "", {{"Location", stranger.GetUrl("/")}}});
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/x", false));
    EXPECT_EQ(Tell(), "error 307 2;");
    EXPECT_TRUE(stranger.GetRequests().empty());
    EXPECT_EQ(KorvaneHTTP::GetSessionId(), "");
}

TEST_F(TransportTest, WhatIsSentOnceArrivesOnceWhenAKeptConnectionBreaks) {
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/first"));
    Tell();
    // The connection kept from the first call breaks without an answer. HTTP clients often resend
    // by themselves in that case, which here would bring the request to the server twice.
    Answer("/api/v0/buy", {.cutAfter = 0});
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/buy", false));
    EXPECT_EQ(Tell(), "error 0 2;");
    EXPECT_EQ(CountRequests("/api/v0/buy"), 1);
}

// Two calls are left when the session ends: one parked after its three tries, one just made. After
// Reset the first must not go out even when asked for, and the second must neither speak nor set a
// session.
TEST_F(TransportTest, NothingOfASessionOutlivesIt) {
    KorvaneHTTP::Call parked;
    KorvaneHTTP::Instance()->retryEventHandler.Add(
        [&](const KorvaneHTTP::Call& call, const Hindrance&) { parked = call; });
    for (int i = 0; i < 3; ++i) Answer("/api/v0/pay", {503});
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/pay"));
    ASSERT_TRUE(RunFramesUntil(world, [&] { return parked != nullptr; }));
    Answer("/api/v0/late", {200, "\x08\x01\x18\x07", {{"Set-Cookie", "connect.sid=old;"}}});
    KorvaneHTTP::MakeApiCall(MakeCall("/v0/late"));

    KorvaneHTTP::Reset();
    KorvaneHTTP::RetryRequest(parked);
    // Three round trips give the late answer time to come in; its server time would show as "ok
    // 7;".
    for (int i = 0; i < 3; ++i) {
        KorvaneHTTP::MakeApiCall(MakeCall("/v0/next"));
        EXPECT_EQ(Tell(), "ok 0;");
    }
    EXPECT_EQ(KorvaneHTTP::GetSessionId(), "");
    EXPECT_EQ(CountRequests("/api/v0/pay"), 3);
}

TEST_F(TransportTest, ACallMayEndItsOwnSession) {
    int commons = 0;
    KorvaneHTTP::Instance()->commonHandler.Add([&](const CommonResponse&, int64_t) { ++commons; });
    // The length is given because the body ends in a zero byte, which a plain literal would lose.
    Answer("/api/v0/logout", {200, std::string("\x08\x01\x12\x00", 4)});
    ServerCall logout = MakeCall("/v0/logout");
    // Reset runs while this very answer is being delivered; the common handler must then stay
    // quiet about it.
    logout.successCallback = [this](const AnyMessage&) { KorvaneHTTP::Reset(), told = "out"; };
    KorvaneHTTP::MakeApiCall(logout);
    EXPECT_EQ(Tell(), "out");
    EXPECT_EQ(commons, 0);
}

// Without the fixture nobody calls Initialize, so the first call has to set up the transport
// itself.
TEST(KorvaneHTTP, WorksBeforeItIsInitialized) {
    HttpServer server([](const auto&) { return HttpServer::Answer{200, "\x08\x01"}; });
    struct App : Boards {
        explicit App(const std::string& url) {
            settings.apiUrl = url;
            settings.webRequestTimeout = 5;
            assets.Add<ProductSettings>();
        }
    } app(server.GetUrl("/api"));
    bool answered = false;
    KorvaneClientAPI::Logout({}, [&](const SimpleResponse&) { answered = true; });
    EXPECT_TRUE(RunFramesUntil(app.world, [&] { return answered; }));
}

TEST_F(TransportTest, TellsTheNumberOfARequest) {
    const uint32_t number = KorvaneClientAPI::Logout({}, [this](const SimpleResponse&) { told = "ok"; });
    Tell();
    EXPECT_EQ(number, SimpleRequest::Deserialize(server.GetRequests().at(0).body).blockseq);
}

TEST(MessageText, HidesTheProofOfAPurchase) {
    const std::string text =
        GetText(PurchaseCompleteRequestV2{.receipt = "proof", .signature = "proof", .currencyCode = "EUR"});
    EXPECT_TRUE(text.find("proof") == text.npos && text.find("EUR") != text.npos) << text;
}
