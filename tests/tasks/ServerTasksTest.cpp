#include "TestFolders.h"
#include "blackboard/BlackboardTree.h"
#include "core/text/StringTableUtils.h"
#include "engine/files/Preferences.h"
#include "graph/runtime/GraphOwner.h"
#include "graph/runtime/tasks/ActionTask.h"
#include "net/ErrorPopupHandler.h"
#include "net/ServerFixture.h"
#include "wire/messages/Account.h"
#include "wire/messages/Session.h"

using namespace Korvane;
using namespace Korvane::ClientModels;

namespace {

struct ServerTasksTest : Test::ServerTest {
    std::shared_ptr<ActionTask> Read(const std::string& type, const std::string& fields = R"("//": "")") {
        Content reader("graph.json");
        Owned<ActionTask> task;
        const Json json = Json::Parse(R"({"type": "Korvane.Tasks.Actions.ClientAPI.)" + type + "\", " + fields + "}");
        TypeOf<Owned<ActionTask>>().Read(&task, json, reader);
        return task;
    }
    Status Step(const std::shared_ptr<ActionTask>& task) { return task->Execute(&owner, &agent); }
    // Runs a task to its end.
    Status Do(const std::string& type, const std::string& fields = R"("//": "")") {
        const auto task = Read(type, fields);
        if (!task) return Status::Error;
        Status status = Step(task);
        RunFramesUntil(world, [&] { return status != Status::Running || (status = Step(task)) != Status::Running; });
        return status;
    }
    // The last request, once there are so many.
    template <class Request>
    Request Take(size_t count) {
        std::vector<HttpServer::Request> requests;
        EXPECT_TRUE(RunFramesUntil(world, [&] { return (requests = server.GetRequests()).size() == count; }));
        return Request::Deserialize(requests.back().body);
    }
    // Puts a value where the path leads, with the blackboards on the way there.
    template <class T>
    void Put(std::string_view path, const T& value) {
        Blackboard* bb = path.starts_with('/') ? &main : path.starts_with("./") ? &content : &agent;
        path.remove_prefix(path.starts_with("./") ? 2 : path.starts_with('/'));
        for (size_t slash; (slash = path.find('/')) != path.npos; path.remove_prefix(slash + 1))
            bb = BlackboardUtils::GetOrCreateBlackboard(bb, path.substr(0, slash));
        BlackboardUtils::SetOrCreateValue(bb, path, value);
    }
    std::string At(std::string_view path) { return BlackboardUtils::FindValue(&agent, path).Text(); }

    TestFolders folders;
    GraphOwner& owner = SceneObject::Create("Graph").Add<GraphOwner>();
    Blackboard& agent = SceneObject::Create("Agent").Add<BlackboardHolder>().GetBlackboard();
    ErrorPopupHandler& errors = SceneObject::Create("Errors").Add<ErrorPopupHandler>([&](ErrorPopupHandler& added) {
        added.handlerBB = &agent;
        added.handlerOwner = &owner;
    });
};

}

TEST_F(ServerTasksTest, FillRequestsFromParametersAndState) {
    EXPECT_EQ(Do("RequestSystemOptionsUpdate", R"("kudoJackpot": true, "globalChatNotification": {"$": "chat"})"),
              Status::Success);
    Put("chat", true);
    EXPECT_EQ(Do("RequestSystemOptionsUpdate", R"("kudoJackpot": true, "globalChatNotification": {"$": "chat"})"),
              Status::Success);
    const auto options = Take<SystemOptionsUpdateRequest>(2);
    EXPECT_TRUE(options.kudoJackpot && options.globalChat && !options.pushNotification);

    EXPECT_EQ(Do("GDPRConsent"), Status::Failure);  // there is no policy
    Put("/values/misc/POLICY_VERSION", 7);
    EXPECT_EQ(Do("GDPRConsent"), Status::Success);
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
    EXPECT_EQ(Do("Logout"), Status::Failure);
    EXPECT_EQ(Do("MainLogout"), Status::Success);
    EXPECT_TRUE(Preferences::Current().Has("VALIDATE_EMAIL"));
    EXPECT_EQ(Do("Logout"), Status::Success);
    EXPECT_FALSE(Preferences::Current().Has("VALIDATE_EMAIL"));
}
