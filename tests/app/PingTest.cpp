/*
 * Checks that a Ping component calls the server at its interval while the main board says the
 * session is alive, and that of two such components one rests. The steps build on each other, as
 * the server keeps its list of requests throughout.
 */
#include "BuildScene.h"
#include "net/ServerFixture.h"

using namespace Korvane;
using namespace Test;

TEST_F(ServerTest, PingsWhileTheSessionIsAlive) {
    const char* const ping = R"({"name": "Ping", "components": [{"type": "Korvane.Ping", "duration": 1}]})";
    size_t sent = 0;
    const auto expectPings = [&](size_t expected, const char* when) {
        // Ten frames make 2.5 seconds, room for two or three pings a second apart, depending on
        // how far the interval had run before.
        for (int i = 0; i < 10; ++i) world.Frame(0.25);
        RunFramesUntil(world, [&] { return server.GetRequests().size() >= sent + expected; });
        const auto requests = server.GetRequests();
        // std::exchange moves sent on to the new total, so the next call counts its own pings
        // alone.
        EXPECT_EQ(requests.size() - std::exchange(sent, requests.size()), expected) << when;
        for (const auto& request : requests) EXPECT_EQ(request.target, "/api/v0/main/ping");
    };
    SceneObject& first = Build(ping);
    expectPings(0, "nobody has logged in");
    BlackboardUtils::SetOrCreateValue(&main, "sessionAlive", true);
    Answer("/api/v0/main/ping", {500, ""});
    expectPings(3, "and one failed");

    // The newer component switches the older one off, and the older wakes again once the newer is
    // destroyed. If both pinged, there would be more than two requests.
    SceneObject& second = Build(ping);
    EXPECT_FALSE(first.IsActive());
    expectPings(2, "one of two rests");
    Destroy(second);
    world.Frame(0.01);
    EXPECT_TRUE(first.IsActive());
    expectPings(2, "the first goes on");
    BlackboardUtils::SetOrCreateValue(&main, "sessionAlive", false);
    expectPings(0, "the session has ended");
}
