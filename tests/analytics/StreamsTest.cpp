/*
 * Runs the event senders against a local HTTP server and checks what arrives: signature, body,
 * repeated attempts and the limits on connections and waiting events. The fixture puts the address
 * and keys among the server values and runs the initializing task, which opens the stream. Events
 * then go out as frames are run, by Await until enough requests have come or by Pass for a span of
 * game time. Reckon works the signature out anew from the received request, so that sender and
 * test share no signing code.
 */
#include <gtest/gtest.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

#include <mutex>
#include <nlohmann/json.hpp>

#include "HttpServer.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "analytics/AEUtils.h"
#include "analytics/V3Analytics.h"
#include "analytics/streams/BiEventSender.h"
#include "analytics/streams/YelnEventSender.h"
#include "device/NativeHelper.h"
#include "device/Phone.h"
#include "engine/text/Date.h"
#include "engine/web/WebTransfer.h"
#include "state/ServerValues.h"
#include "tasks/RunByName.h"

using namespace Korvane;

namespace {

using PeerJson = nlohmann::ordered_json;

// The peer's own reckoning of a signature, from nothing but the request and the secret.
std::string Reckon(const HttpServer::Request& request, const std::string& prefix, const std::string& scheme,
                   const std::vector<std::string>& signedHeaders, const std::string& credential) {
    const auto hex = [](const std::string& bytes) {
        std::string text;
        // Two digits for a byte, so 0x0a gives 0a; a dropped zero would shift the rest of the
        // digest.
        for (const unsigned char byte : bytes) text += fmt::format("{:02x}", byte);
        return text;
    };
    const auto bytesOf = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    const auto sha = [&](const std::string& text) {
        unsigned char digest[32];
        SHA256(bytesOf(text), text.size(), digest);
        return hex({digest, digest + 32});
    };
    // Gives the 32 raw bytes, not their hex form, because the result serves as the key of the next
    // step. It may hold zero bytes, hence the explicit size.
    const auto mac = [&](const std::string& key, const std::string& text) {
        unsigned char digest[32];
        HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), bytesOf(text), text.size(), digest, nullptr);
        return std::string(digest, digest + 32);
    };
    std::string headers, names;
    // The order of the list goes into the signature, so it has to be the order in which the sender
    // signs. A header that did not arrive makes at() throw.
    for (const std::string& name : signedHeaders) {
        headers += name + ":" + request.headers.at(name) + "\n";
        names += (names.empty() ? "" : ";") + name;
    }
    const std::string date = request.headers.at("x-" + scheme + "-date"), day = date.substr(0, 8);
    const std::string scope = day + "/app/live/" + scheme + "1_request";
    // The key is derived from the inside out: secret, day, app, environment, then the request
    // mark. Another order would give another key.
    const std::string key = mac(mac(mac(mac(prefix + "hush-hush", day), "app"), "live"), scheme + "1_request");
    // The headers already end with a newline, so the one added after them leaves an empty line
    // before the names.
    const std::string canonical =
        "POST\n" + request.target + "\n\n" + headers + "\n" + names + "\n" + sha(request.body);
    // The credential carries its own slash: with who/ the scope follows the access key, with an
    // empty one it follows the equals sign directly.
    return prefix + "-HMAC-SHA256 Credential=" + credential + scope + ", SignedHeaders=" + names +
           ", Signature=" + hex(mac(key, prefix + "-HMAC-SHA256\n" + date + "\n" + scope + "\n" + sha(canonical)));
}

struct StreamsWorld : testing::Test, TestFolders, Test::ServerValues {};

struct StreamsTest : RunByNameIn<StreamsWorld> {
    StreamsTest() {
        // Told as one number in the common columns: 3 * 10000 + 12 * 100 + 7 = 31207.
        settings.clientVersion = "3.12.7";
        // The tests look in the log both for messages and for the absence of secrets; the latter
        // would prove little if analytics wrote nothing.
        settings.logFilter = LogFilter::Analytics;
        Analytics::InitializeAnalytics(std::make_unique<V3Analytics>());
    }
    ~StreamsTest() override { Analytics::InitializeAnalytics(nullptr); }

    void OpenStream(const std::string& address) {
        for (const auto& [name, value] : std::map<std::string, std::string>{{"AWS_ACCESS_KEY", "who"},
                                                                            {"AWS_SECRET_KEY", "hush-hush"},
                                                                            {"AWS_HOST", address},
                                                                            {"APP_NAME", "app"},
                                                                            {"ENV", "live"}})
            Set("/values/misc/CLIENT_ANALYTIC_EVENT_SENDER_" + name, value);
        // A failed assertion leaves this method but not the test that called it.
        ASSERT_EQ(Run("InitializeBiEventSender"), "");
    }
    std::vector<HttpServer::Request> Await(size_t count) {
        // Waits for at least count requests, so more may be returned. A timeout is noted as a
        // failure, and the list may then be shorter.
        EXPECT_TRUE(RunFramesUntil(world, [&] { return peer.GetRequests().size() >= count; }));
        return peer.GetRequests();
    }
    // Time passes only while nothing is under way.
    void Pass(int milliseconds) {
        // Frames of 50 ms: 2500 makes 50 of them, and a remainder below 50 is dropped. The call
        // after the loop completes what the last frame began.
        for (int i = 0; i < milliseconds / 50; ++i) {
            FinishTransfers();
            world.Frame(0.05);
        }
        FinishTransfers();
    }

    HttpServer::Answer answer;  // set before the first request
    std::mutex silence;         // the peer answers nothing while a test holds it
    // Declared after answer and silence, which its handler uses, so that it is destroyed before
    // them.
    HttpServer peer{[this](const HttpServer::Request&) {
        const std::lock_guard turn(silence);
        return answer;
    }};
    BiEventSender& sender = SceneObject::Create("Sender").Add<BiEventSender>();
};

TEST_F(StreamsTest, AnEventIsOneSignedLineBehindTheCommonColumns) {
    // With the winter offset of eight hours this would be 23:30 on the 14th, and the day column
    // would read 20270314.
    const HeldClock clock(Date{2027, 3, 15, 7, 30}.ToMoment());  // 00:30 on the west coast, in summer time since a day
    OpenStream(peer.GetUrl("/put.com/events"));
    // Sent while there is no user id, this event leaves no request: the first to arrive is
    // client_x.
    AEUtils::SendAE("before_the_login");
    Set("/me/userId", "u1");
    Set("/me/lifetimeSpend", 19.99);
    Set("/deviceAdjustData/trackerName", "ad");
    AEUtils::SendAE("client_x",
                    {{"text", "a\n\"b\""}, {"none", Value()}, {"user_id", "other"}, {"big", int64_t{1} << 60}});

    const HttpServer::Request request = Await(1).at(0);
    EXPECT_EQ(request.headers.at("authorization"),
              Reckon(request, "PEXIL1", "pexil", {"content-type", "host", "x-pexil-date"}, "who/"));
    // The body is an array, and the newline ending the record stands just before the closing
    // bracket. The line break inside text must therefore arrive escaped.
    EXPECT_EQ(request.body.find('\n'), request.body.size() - 2);
    const PeerJson line = PeerJson::parse(request.body).at(0);
    std::string names;
    // The ordered JSON type keeps the columns as they were sent. The event's own user_id replaces
    // the value but keeps the first place.
    for (const auto& column : line.items()) names += column.key() + " ";
    EXPECT_EQ(names,
              "user_id reg_ts login_ct coin gem level tier purchase_ct ltv id event_id ts day device_id os spt "
              "total_spt client_number_version user_club_id adid tracker_name text none big ");
    // Columns missing from this table are checked by name alone.
    const PeerJson expected = {{"user_id", "other"},     {"ltv", 1999},
                               {"event_id", "client_x"}, {"day", 20270315},
                               {"os", "ANDROID"},        {"client_number_version", 31207},
                               {"tracker_name", "ad"},   {"adid", ""},
                               {"text", "a\n\"b\""},     {"none", nullptr},
                               {"big", int64_t{1} << 60}};
    for (const auto& column : expected.items()) EXPECT_EQ(line.at(column.key()), column.value()) << column.key();

    // Two records handed over together travel in one request, as an array of two.
    sender.StartToPutRecordList({"{\"a\":1}\n", "{\"a\":2}\n"});
    Pass(1000);
    ASSERT_EQ(peer.GetRequests().size(), 2u);
    EXPECT_EQ(PeerJson::parse(peer.GetRequests()[1].body).at(1).at("a"), 2);
    EXPECT_FALSE(log.Has("hush-hush"));
}

TEST_F(StreamsTest, OnlyAnAddressOfTheAgreedFormOpensIt) {
    for (const auto& [address, opens] : std::map<std::string, bool>{{"https://events.company.com/v1", true},
                                                                    {"", false},
                                                                    {"http://events.company.com/v1", false},
                                                                    {"https://events.org/a.com/b", false},
                                                                    {"http://127.0.0.1:80@far.org/", false}}) {
        OpenStream(address);
        EXPECT_EQ(sender.IsInitialized(), opens) << address;
    }
}

TEST_F(StreamsTest, WhatIsRefusedIsTriedTenTimesWithGrowingPauses) {
    // The refusal is read from the body; the status of the answer is left as it is by default.
    answer.body = R"({"data": {"FailedRecordCount": 1}})";
    OpenStream(peer.GetUrl());
    BiEventSender::SendBiEvent("{}\n");
    Pass(2500);  // attempts at 0, 0.2, 0.6 and 1.4 seconds; the next at 3
    EXPECT_EQ(peer.GetRequests().size(), 4u);
    // Doubling from 0.2 seconds without end would put the tenth attempt at 102.2 seconds. All ten
    // are made within 62.5, so the pauses stop growing at some point.
    Pass(60'000);
    EXPECT_EQ(peer.GetRequests().size(), 10u);
    EXPECT_TRUE(log.Has("Retry Over: failed record"));

    // An answer that cannot be read counts as no failed record. The field data may be an object
    // or, as below, JSON in a text.
    for (const char* const nonsense : {"", "<html>", "[1]", R"({"data": 5})", R"({"data": "{"})"})
        EXPECT_EQ(BiEventSender::GetRecordResponseFailedCount(nonsense), 0) << nonsense;
    EXPECT_EQ(BiEventSender::GetRecordResponseFailedCount(R"({"data": "{\"FailedRecordCount\": 2}"})"), 2);
}

TEST_F(StreamsTest, ASilentStreamGetsOnlyAFewConnections) {
    answer.stallAfter = 0;
    OpenStream(peer.GetUrl());
    for (int i = 0; i < 100; ++i) BiEventSender::SendBiEvent("{}\n");
    Await(EventStream::MOST_IN_FLIGHT);
    // Five seconds in which further connections could open. Pass will not do here, since it
    // finishes the transfers before a frame and these are stalled.
    for (int i = 0; i < 50; ++i) world.Frame(0.1);
    EXPECT_EQ(std::ssize(peer.GetRequests()), EventStream::MOST_IN_FLIGHT);
}

TEST_F(StreamsTest, WhatWaitsIsBounded) {
    OpenStream(peer.GetUrl());
    {
        const std::lock_guard held(silence);  // an early answer would make room for one more
        // Twice as many as may wait; the surplus is dropped, not sent later. The lock ends with
        // this block, before Pass needs the answers.
        for (int i = 0; i < 2 * EventStream::MOST_WAITING; ++i) BiEventSender::SendBiEvent("{}\n");
    }
    Pass(20'000);
    EXPECT_EQ(std::ssize(peer.GetRequests()), EventStream::MOST_WAITING);
}

TEST_F(StreamsTest, ThePushTokenIsRegisteredAndNeverLogged) {
    answer.status = 500;
    Phone phone;
    SceneObject& device = SceneObject::Create("Device");
    device.Add<NativeHelper>();
    device.Add<YelnEventSender>();
    Set("/me/userId", "u1");
    for (const auto& [name, value] : std::map<std::string, std::string>{
             {"SECRET_KEY", "hush-hush"}, {"HOST", peer.GetUrl("/tokens")}, {"APP_ID", "app"}, {"ENV", "live"}})
        Set("/values/misc/YELN_NOTIFICATION_" + name, value);
    ASSERT_EQ(Run("InitializeYelnEventSender"), "");
    Phone::Tell("OnResponseNotificationToken", "the-token");
    Pass(60'000);

    ASSERT_EQ(peer.GetRequests().size(), 10u);
    // The last of ten attempts is taken, so a repeated request has to carry a valid signature too.
    const HttpServer::Request request = peer.GetRequests().back();
    EXPECT_EQ(request.headers.at("x-yeln-authorization"),
              Reckon(request, "YELN1", "yeln", {"content-type", "host", "x-yeln-client", "x-yeln-date"}, ""));
    const PeerJson record = PeerJson::parse(request.body);
    EXPECT_EQ(record.at("pushToken"), "the-token");
    EXPECT_EQ(record.at("userId"), "u1");
    // The colon at index 3 leaves room for a sign and two digits, as in +09:00.
    EXPECT_EQ(record.at("utcOffset").get<std::string>().find(':'), 3u);
    EXPECT_TRUE(log.Has("Retry Over"));
    EXPECT_FALSE(log.Has("the-token") || log.Has("hush-hush"));
}

}
