/*
 * Runs web transfers against a small local server and checks what they report. Respond picks an
 * answer by the request's target, including ones that break off or stall, and the fixture's Run
 * sends a request and lets frames pass until the transfer is done. Two tests go beyond that
 * server: one replaces the system's name lookup to make it slow, the other builds its own HTTPS
 * listener with a fresh certificate. Where a transfer fails before a whole answer is there, its
 * status is 0 and its error says why.
 */
#include <arpa/inet.h>
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <unistd.h>

#include "HttpServer.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/web/WebTransfer.h"

using namespace Engine;

// In place of the system's: a name server that takes its time for one name.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
    // The name may be null, which getaddrinfo allows when a service is given.
    if (name && std::string_view(name) == "slow.test") {
        std::this_thread::sleep_for(std::chrono::seconds(2));
        return EAI_AGAIN;
    }
    // A definition in the program itself is found before the one in the C library. RTLD_NEXT skips
    // this one; a plain call by name would come back here without end.
    static const auto lookUp = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return lookUp(name, service, hints, found);
}

namespace {

HttpServer::Answer Respond(const HttpServer::Request& request) {
    const std::string& target = request.target;
    // The extra header lets a test see that nothing of a redirecting answer remains in the final
    // one.
    if (target == "/moved") return {302, "", {{"Location", "/text?a=b"}, {"X-Old", "1"}}};
    if (target == "/to-file") return {302, "", {{"Location", "file:///etc/passwd"}}};
    if (target == "/missing") return {404, "gone"};
    // The fourth value ends the connection after 500 of the 1000 bytes announced.
    if (target == "/cut") return {200, std::string(1000, 'x'), {}, 500};
    // The fifth value leaves the connection open but sends nothing after so many bytes: here none,
    // below 500.
    if (target == "/silent") return {200, "", {}, {}, 0};
    if (target == "/stall") return {200, std::string(1000, 'x'), {}, {}, 500};
    if (target == "/packed")  // 100,000 zeros
        return {
            // The pieces are given with their lengths because zero bytes would otherwise end them.
            200,
            std::string(
                "\x1f\x8b\x08\x00\x00\x00\x00\x00\x02\x03\xed\xc1\x31\x01\x00\x00\x00\xc2\xa0\xf5\x4f\x6d\x0d\x0f\xa0",
                25) +
                std::string(96, 0) + std::string("\x80\x57\x03\x7d\x95\x11\xd4\xa0\x86\x01\x00", 11),
            {{"Content-Encoding", "gzip"}}};
    if (target == "/large") return {200, std::string(8 << 20, 'x')};
    // Echoes method and target, so a test can tell which request was answered. The two cookies
    // differ in the case of their header's name on purpose.
    return {200, request.method + " " + target, {{"Set-Cookie", "sid=1; Path=/"}, {"set-cookie", "b=2"}}};
}

struct WebTest : testing::Test {
    std::shared_ptr<WebTransfer> Run(WebRequest request) {
        // Refused requests throw here, before there is a transfer to wait for.
        const auto transfer = Send(std::move(request));
        EXPECT_TRUE(RunFramesUntil(world, [&] { return transfer->IsDone(); }));
        return transfer;
    }

    HttpServer server{Respond};
    World world;
    CapturedLog log;
};

}

TEST_F(WebTest, TellsAnswersFromFailures) {
    struct Case {
        std::string url;
        int64_t status;
        std::string body;
        float timeout = 0;
    };
    // An answer with an error status is still an answer and keeps its 404 and body. One that
    // breaks off has status 0 but keeps the 500 bytes that came. Files are refused both as an
    // address and as the target of a redirect.
    const Case cases[] = {
        {server.GetUrl("/text"), 200, "GET /text"},
        {server.GetUrl("/moved"), 200, "GET /text?a=b"},
        {server.GetUrl("/missing"), 404, "gone"},
        {server.GetUrl("/cut"), 0, std::string(500, 'x')},
        {server.GetUrl("/silent"), 0, "", 0.1f},
        {server.GetUrl("/to-file"), 0, ""},
        {"file:///etc/passwd", 0, ""},
        {"http://127.0.0.1:1/", 0, ""},
        {"no url at all", 0, ""},
    };
    for (const auto& [url, status, body, timeout] : cases) {
        const auto transfer = Run({.url = url, .timeout = timeout});
        EXPECT_EQ(transfer->GetStatus(), status) << url;
        EXPECT_EQ(transfer->IsSuccess(), status == 200) << url;
        EXPECT_EQ(transfer->GetBody(), body) << url;
        EXPECT_EQ(transfer->GetError().empty(), status == 200) << url;
        if (status == 404) EXPECT_EQ(transfer->GetError(), "HTTP status 404");
    }
    const auto moved = Run({.url = server.GetUrl("/moved")});
    // Names of headers are compared without regard to case, and repeated headers are joined by a
    // comma in the order they came.
    EXPECT_EQ(moved->GetHeader("SET-COOKIE"), "sid=1; Path=/, b=2");
    EXPECT_EQ(moved->GetHeader("X-Old"), "");
}

TEST_F(WebTest, SendsBodiesAndForms) {
    // The length is given so that the zero byte is sent as part of the body and doesn't end it.
    Run({.url = server.GetUrl("/raw"), .method = "POST", .headers = {{"X-One", "1"}}, .body = std::string("a\0b", 3)});
    Run({.url = server.GetUrl("/typed"),
         .method = "POST",
         .headers = {{"content-type", "application/json"}},
         .body = "{}"});
    Run({.url = server.GetUrl("/empty"), .method = "POST"});
    Run({.url = server.GetUrl("/form"),
         .method = "POST",
         .form = {{"file", "bytes", "shot.png", "image/png"}, {"a", "b"}}});
    // Run waits for the end of each transfer, so the requests are listed in the order above.
    const auto requests = server.GetRequests();
    ASSERT_EQ(requests.size(), 4u);
    EXPECT_EQ(requests[0].body, std::string("a\0b", 3));
    EXPECT_EQ(requests[0].headers.at("x-one"), "1");
    // A body without a type is sent as plain bytes. The next line shows that a type from the
    // caller wins, even if its name is in lower case.
    EXPECT_EQ(requests[0].headers.at("content-type"), "application/octet-stream");
    EXPECT_EQ(requests[1].headers.at("content-type"), "application/json");
    // Joined to check two things at once: the method arrives and the body is empty.
    EXPECT_EQ(requests[2].method + requests[2].body, "POST");
    EXPECT_TRUE(requests[3].headers.at("content-type").starts_with("multipart/form-data; boundary="));
    EXPECT_NE(requests[3].body.find("Content-Disposition: form-data; name=\"file\"; filename=\"shot.png\"\r\n"
                                    "Content-Type: image/png\r\n\r\nbytes\r\n"),
              std::string::npos)
        << requests[3].body;
    // A line break within a value would begin another header, so sending refuses it.
    EXPECT_THROW((void)(void)Send({.url = server.GetUrl(), .headers = {{"A", "b\r\nC: d"}}}), std::invalid_argument);
}

TEST_F(WebTest, ShowsProgressAndCanBeAbandonedAtAnyTime) {
    auto stalled = Send({.url = server.GetUrl("/stall")});
    // The server stops after 500 of 1000 bytes, so progress stays at exactly one half and the
    // comparison can't miss it.
    EXPECT_TRUE(RunFramesUntil(world, [&] { return stalled->GetProgress() == 0.5f; }));
    EXPECT_FALSE(stalled->IsDone());
    stalled->Abandon();
    // Abandoning takes effect at once, without another frame, and leaves the progress where it
    // was.
    EXPECT_TRUE(stalled->IsDone());
    EXPECT_EQ(stalled->GetStatus(), 0);
    EXPECT_EQ(stalled->GetProgress(), 0.5f);

    // A routine that waits for a transfer doesn't keep it alive.
    auto dropped = Send({.url = server.GetUrl("/stall")});
    const Routine waiting = dropped->WhenDone().Start();
    world.Frame(0.01);
    EXPECT_TRUE(waiting.IsRunning());
    dropped.reset();
    world.Frame(0.01);
    // With the transfer gone nothing could ever finish the wait, so the routine has to end by
    // itself at the next frame.
    EXPECT_FALSE(waiting.IsRunning());
}

TEST_F(WebTest, NobodyWaitsForANameServer) {
    const auto begin = std::chrono::steady_clock::now();
    Run({.url = "http://slow.test/", .timeout = 0.1f});
    auto dropped = Send({.url = "http://slow.test/"});
    world.Frame(0.01);
    dropped.reset();
    // The lookup sleeps for 2 seconds. Staying below 1 shows that neither the time limit nor
    // letting go of a transfer waits for it.
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(1));
}

TEST_F(WebTest, PutsOnlyWholeAnswersIntoFiles) {
    const TestFolders folders;
    // The folder in between doesn't exist yet and has to be made by the transfer.
    const auto file = Files::GetFolders().cache / "new/large";
    EXPECT_TRUE(Run({.url = server.GetUrl("/large"), .file = file})->IsSuccess());
    EXPECT_EQ(Files::Read(file).size(), 8u << 20);
    for (const char* target : {"/cut", "/missing"}) {
        EXPECT_FALSE(Run({.url = server.GetUrl(target), .file = file.parent_path() / "bad"})->IsSuccess());
        // Just the large file from before may be there. Neither half an answer nor the text of a
        // 404 leaves a file, not even a temporary one.
        EXPECT_EQ(Files::List(folders.root / "cache").size(), 1u) << target;
    }
    // The path lies beside the cache folder, not in it, and is refused before anything is sent.
    EXPECT_THROW((void)Send({.url = server.GetUrl(), .file = folders.root / "outside"}), std::runtime_error);
}

TEST_F(WebTest, RefusesUnknownCertificatesAndTheWayBackToPlainHttp) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    // Valid from a minute ago, so a small difference between clocks doesn't matter, and for one
    // hour.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -60);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_NAME* const name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    // Issuer and subject are the same and the key signs itself, which makes the certificate
    // self-signed: nobody knows it unless it is listed as an authority.
    X509_set_issuer_name(certificate.get(), name);
    X509_set_pubkey(certificate.get(), key.get());
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    SSL_CTX_use_certificate(context.get(), certificate.get());
    SSL_CTX_use_PrivateKey(context.get(), key.get());

    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    // The port is still 0, so the system picks a free one, and getsockname reads back which.
    ASSERT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(listener, 1), 0);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    std::thread serving([&] {
        const std::string answer = "HTTP/1.1 302 -\r\nContent-Length: 0\r\nLocation: " + server.GetUrl() + "\r\n\r\n";
        // One round for each of the two transfers below. The numbers must match, or joining the
        // thread would wait for a connection that never comes.
        for (int i = 0; i < 2; ++i) {
            const int connection = accept(listener, nullptr, nullptr);
            const std::unique_ptr<SSL, decltype(&SSL_free)> session(SSL_new(context.get()), SSL_free);
            SSL_set_fd(session.get(), connection);
            // The first client breaks off the handshake, so this is false and nothing is sent. The
            // second gets the redirect to the plain server.
            if (char request[4096];
                SSL_accept(session.get()) == 1 && SSL_read(session.get(), request, sizeof request) > 0)
                SSL_write(session.get(), answer.data(), static_cast<int>(answer.size()));
            close(connection);
        }
    });
    const TestFolders folders;
    const auto authorities = folders.root / "authorities.pem";
    {
        // The file is released at the end of the block, which writes out what is buffered before a
        // transfer reads it.
        const std::unique_ptr<BIO, decltype(&BIO_free)> file(BIO_new_file(authorities.c_str(), "w"), BIO_free);
        PEM_write_bio_X509(file.get(), certificate.get());
    }
    const std::string url = "https://localhost:" + std::to_string(ntohs(address.sin_port));
    const auto transfer = Run({.url = url});
    EXPECT_EQ(Run({.url = url, .authorities = authorities})->GetError(), "redirected from HTTPS to HTTP");
    // The redirect was refused before the plain server heard of it.
    EXPECT_TRUE(server.GetRequests().empty());
    // The thread uses the listener, so it has to finish before that is closed.
    serving.join();
    close(listener);
    EXPECT_EQ(transfer->GetStatus(), 0);
    EXPECT_TRUE(transfer->IsUntrusted());
    EXPECT_NE(transfer->GetError().find("self-signed certificate"), std::string::npos) << transfer->GetError();
}

TEST_F(WebTest, CountsTheSizeOfAnAnswerAfterUnpacking) {
    const TestFolders folders;
    EXPECT_EQ(Run({.url = server.GetUrl("/packed")})->GetBody().size(), 100'000u);
    // An empty path keeps the answer in memory. Both ways have to obey the limit.
    for (const std::filesystem::path& file : {std::filesystem::path(), Files::GetFolders().cache / "packed"}) {
        // The packed answer is far below 50,000 bytes and grows to 100,000, so a limit on what
        // comes over the wire would let it pass.
        const auto transfer = Run({.url = server.GetUrl("/packed"), .file = file, .sizeLimit = 50'000});
        EXPECT_EQ(transfer->GetError(), "the answer is too large");
        EXPECT_FALSE(transfer->IsSuccess() || std::filesystem::exists(file));
    }
}
