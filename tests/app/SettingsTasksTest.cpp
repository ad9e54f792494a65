/*
 * Runs single graph tasks against real boards, preferences and screen settings, and checks what
 * they leave there. Run reads a task from JSON, as a graph would hold it, and executes it on an
 * owner object. Since tasks report nothing but their status, the effects are read back from the
 * shared state, which tests must put back where it would outlive them.
 */
#include "BuildScene.h"
#include "app/screen/MetaScreenManager.h"
#include "blackboard/Boards.h"
#include "engine/app/Screen.h"
#include "engine/files/Preferences.h"
#include "engine/ui/pointer/InputRouter.h"
#include "graph/GraphOwner.h"
#include "graph/tasks/ActionTask.h"
#include "state/Screens.h"

using namespace Korvane;

namespace {

struct SettingsTasksTest : testing::Test {
    SettingsTasksTest() { preferences.Clear(); }

    // The task's name gets its namespace here. fields is pasted in behind it as raw JSON and
    // therefore has to begin with a comma.
    void Run(const std::string& task, const std::string& fields = "") {
        Content content("task.json");
        Owned<ActionTask> action;
        TypeOf<Owned<ActionTask>>().Read(
            &action, Json::Parse(R"({"type": "Korvane.Tasks.Actions.)" + task + "\"" + fields + "}"), content);
        ASSERT_EQ(content.GetFaults(), 0);
        EXPECT_EQ(action->Execute(&owner, owner.GetBlackboard()), Status::Success) << task;
    }

    Boards boards;
    // The owner carries a Button because SelectableSelect selects the control on the owner's own
    // object.
    GraphOwner& owner =
        *Build(R"({"name": "Owner", "components": [{"type": "Button"}, {"type": "GraphOwner"}]})").Get<GraphOwner>();
    Preferences& preferences = Preferences::Current();
};

}

TEST_F(SettingsTasksTest, TheFrameRateIsWhatThePlayerHasChosen) {
    // The screen is shared, so the test keeps a copy and restores it at the end.
    const Screen before = Screen::Current();
    // With nothing chosen yet, the task itself stores a value under "fps".
    Run("UpdateFPSSetting");
    EXPECT_TRUE(preferences.Has("fps"));
    // Choice 2 gives 30 frames a second, and -1, which is no place in a list, falls back to 60.
    for (const auto& [chosen, rate] : {std::pair{2, 30}, {-1, 60}}) {
        preferences.SetInt("fps", chosen);
        Run("UpdateFPSSetting");
        EXPECT_EQ(Screen::Current().targetFrameRate, rate);
    }
    Screen::Current() = before;
}

TEST_F(SettingsTasksTest, AnUpdateMigratesOnce) {
    // The key is removed before the task runs, so finding it afterwards means that this very run
    // has migrated.
    const auto migrates = [&](const char* version) {
        boards.settings.clientVersion = version;
        preferences.Remove("ShowFriendInviteLinkBadge");
        Run("ClientMigration");
        return preferences.Has("ShowFriendInviteLinkBadge");
    };
    EXPECT_FALSE(migrates("3.12.5")) << "a fresh install";
    EXPECT_TRUE(migrates("3.13.0"));
    EXPECT_FALSE(migrates("3.13.0"));
    // Going back to an older version migrates nothing but is remembered, which is why the step up
    // to 3.13.0 after it migrates again.
    EXPECT_FALSE(migrates("3.12.5"));
    EXPECT_TRUE(migrates("3.13.0"));
}

TEST_F(SettingsTasksTest, ThePreviousScreenIsKnown) {
    EXPECT_TRUE(MetaSceneUtils::CheckSceneState(SceneState::LOGIN));
    // Two changes are needed: after the second, the previous state must be LOBBY and no longer the
    // LOGIN it began with.
    Run("SetSceneState", R"(, "sceneState": "LOBBY")");
    Run("SetSceneState", R"(, "sceneState": "INGAME")");
    EXPECT_EQ(BlackboardQueryUtils::PrevSceneState(), SceneState::LOBBY);
    EXPECT_TRUE(MetaSceneUtils::CheckSceneState(SceneState::INGAME));
}

TEST_F(SettingsTasksTest, KeysGoToTheSelectedControl) {
    Run("SelectableSelect");
    EXPECT_EQ(InputRouter::GetSelected(), owner.sceneObject);
    // The selection would otherwise go on pointing at an object that goes away with this test.
    InputRouter::Select(nullptr);
}

TEST_F(SettingsTasksTest, TheScreenEndsWhereTheCameraEnds) {
    Build(R"({"name": "Main Camera", "components": [{"type": "Camera", "orthographicSize": 4}]})");
    const float half = MetaScreenManager::GetCameraWidthHalf();
    // The camera's size is half its height, so 4 gives 8. The width follows from the shape of the
    // screen.
    EXPECT_EQ(MetaScreenManager::GetCameraHeight(), 8);
    EXPECT_FLOAT_EQ(half / 4, Screen::Current().GetSize().x / Screen::Current().GetSize().y);
    EXPECT_TRUE(MetaScreenManager::IsWorldPointInScreen({half - 0.01f, -3.9f}));
    // The border itself is outside, on the right as at the bottom, where -3.9 is still in and -4
    // is not.
    EXPECT_FALSE(MetaScreenManager::IsWorldPointInScreen({half, 0}));
    EXPECT_FALSE(MetaScreenManager::IsWorldPointInScreen({0, -4}));
}
