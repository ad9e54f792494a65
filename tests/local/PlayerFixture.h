#pragma once

#include <gtest/gtest.h>

#include <atomic>

#include "TestFolders.h"
#include "local/Feature.h"
#include "local/Server.h"
#include "local/TestHouse.h"
#include "wire/messages/Common.h"

namespace Korvane::Local {

// A new player as the server serves him, without a client. The time passes only when a test says so.
struct PlayerFixture : testing::Test {
    explicit PlayerFixture(int64_t now = 20'000 * DAY, bool isAsShipped = false) : now(now) {
        if (!isAsShipped) FurnishForTests(server);
    }

    void Visit(const std::function<void(Call&)>& visit) { server.Visit(visit); }
    UserInfoMe Me() {
        UserInfoMe me;
        Visit([&](Call& call) { me = call.player.me; });
        return me;
    }

    // What is refused is thrown. The second form asks many times in one visit.
    template <class Response, class Request = SimpleRequest>
    Response Ask(const std::string& path, const Request& request = {}) {
        Response response;
        Visit([&](Call& call) { response = Ask<Response>(call, path, request); });
        return response;
    }
    template <class Response, class Request>
    static Response Ask(Call& call, const std::string& path, const Request& request) {
        return *Feature::Answer(*Feature::Find(path), call, request).template As<Response>();
    }
    static Error ErrorOf(const std::function<void()>& ask) try {
        return ask(), Error::OK;
    } catch (const Refusal& refusal) {
        return refusal.error;
    }
    // Keeps what is answered.
    Error Try(const std::string& path, const AnyMessage& request = SimpleRequest()) {
        return ErrorOf(
            [&] { Visit([&](Call& call) { answer = Feature::Answer(*Feature::Find(path), call, request); }); });
    }

    TestFolders folders;
    std::atomic<int64_t> now;
    Server server{{.catalogue = InProject("content/server"),
                   .saveFile = folders.root / "player.db",
                   .clock = [this] { return now.load(); },
                   .reportError = [](const std::string& text) { ADD_FAILURE() << text; }}};
    AnyMessage answer;
};

}
