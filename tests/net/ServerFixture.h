#pragma once

#include <gtest/gtest.h>

#include <mutex>

#include "HttpServer.h"
#include "RunFrames.h"
#include "blackboard/Boards.h"
#include "core/settings/ProductSettings.h"
#include "net/KorvaneHTTP.h"

namespace Test {

// A game server and a chat server on one loopback address, which give the answers that a test has put there.
struct ServerTest : testing::Test, Boards {
    ServerTest() {
        settings.apiUrl = server.GetUrl("/api");
        settings.chattingApiUrl = server.GetUrl("/chat");
        settings.webRequestTimeout = 5;
        settings.longPollTimeout = 5;
        settings.webRequestRetry = 2;
        auto& product = assets.Add<Korvane::ProductSettings>();
        product.appCodeName = "korvane";
        product.apiSecretKey = "a secret";
        Korvane::KorvaneHTTP::Initialize();
    }

    // What the server says to the next requests of a path; a success without content when there is nothing.
    void Answer(const std::string& path, HttpServer::Answer answer) {
        const std::lock_guard lock(mutex);
        answers.emplace(path, std::move(answer));
    }

    std::mutex mutex;
    std::multimap<std::string, HttpServer::Answer> answers;
    HttpServer server{[this](const HttpServer::Request& request) -> HttpServer::Answer {
        const std::lock_guard lock(mutex);
        const auto found = answers.find(request.target);
        if (found == answers.end()) return {200, "\x08\x01"};
        return answers.extract(found).mapped();
    }};
};

}
