/*
 * Runs the start-up tasks one at a time against the fixture's blackboard and checks what they
 * leave in variables, settings and static strategies. A test plants its inputs, executes a task by
 * name through Do or Read, and reads the result. Some of what the tasks and tests set is static
 * and outlives a test, so it has to be put back before the test ends.
 */
#include <gtest/gtest.h>

#include "AddBundle.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/RunTask.h"
#include "blackboard/json/BlackboardJson.h"
#include "core/host/MetaSystem.h"
#include "core/settings/ProductSettings.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Temporarily.h"
#include "engine/device/NativeSide.h"

using namespace Korvane;

namespace {

struct StartUpTest : testing::Test, RunTask {
    StartUpTest() { space = "Korvane"; }
};

}

TEST_F(StartUpTest, PutsTheAppAroundTheMachines) {
    const Temporarily provider(StringTableUtils::customProvider, {});
    AddBundle("models", {{"ContentsModels.txt", R"([{"name": "StartUpSpin", "schema": {"type": "object"}}])"}});
    // Asking for the host before the task has run is an error, which shows that the task is what
    // sets it up.
    EXPECT_THROW(MetaSystem::GetHost(), std::logic_error);
    EXPECT_EQ(Do("InitializeRedoDoror"), Status::Success);
    EXPECT_EQ(MetaSystem::GetTierGroup(4), 1);
    // 1,234,567 is 1.234567 million, and two decimals are kept. The provider was emptied above, so
    // this text can come only from what the task has put there.
    EXPECT_EQ(StringTableUtils::customProvider(int64_t{1234567}, "SimpleNumber"), "1.23M");
    EXPECT_TRUE(BlackboardJson::Get("StartUpSpin"));
    EXPECT_EQ(BlackboardJson::GetCurrentNamingStrategy().ToJsonPropertyName("extraBet"), "extra_bet");
    // Both strategies are static: left in place, they would change how the tests that follow read
    // and write JSON.
    BlackboardJson::SetCurrentNamingStrategy(nullptr);
    BlackboardJson::SetCurrentJsonSerializerStrategy({});
}

TEST_F(StartUpTest, ASessionLeavesNothingBehind) {
    BlackboardUtils::SetOrCreateValue(&main, "inGame", true);
    BlackboardUtils::SetOrCreateValue(BlackboardUtils::GetOrCreateBlackboard(&main, "me"), "credit", 5);
    EXPECT_EQ(Do("InitMainBB"), Status::Success);
    // The three texts are joined: inGame has been reset from true to false, the credit of 5 is
    // kept, and the scene state starts at LOGIN.
    EXPECT_EQ(At("inGame") + At("me/credit") + At("currentSceneState"), "false5LOGIN");
    EXPECT_EQ(Do("ClearMainBB"), Status::Success);
    EXPECT_FALSE(BlackboardUtils::FindVariable(&main, "me"));
    // Clearing doesn't empty the board. A variable that comes to survive it, or no longer does,
    // changes this number.
    EXPECT_EQ(main.GetVariables().size(), 11u);
}

TEST_F(StartUpTest, TakesTheTimeoutFromTheServer) {
    Blackboard* const misc =
        BlackboardUtils::GetOrCreateBlackboard(BlackboardUtils::GetOrCreateBlackboard(&main, "values"), "misc");
    auto& settings = boards.settings;
    settings.asyncLoadBundleTimeoutEnabled = true;
    BlackboardUtils::SetOrCreateValue(misc, "CLIENT_ASSET_DOWNLOAD_RETRY_ENABLED", true);
    BlackboardUtils::SetOrCreateValue(misc, "CLIENT_ASSET_DOWNLOAD_RETRY_TIMEOUT_SEC", 15);
    EXPECT_EQ(Do("InitApplicationSettings"), Status::Success);
    EXPECT_EQ(settings.asyncLoadBundleTimeout, 15);
    // The second run starts with the timeout switched on, so the task has to switch it off and not
    // merely leave it alone.
    BlackboardUtils::SetOrCreateValue(misc, "CLIENT_ASSET_DOWNLOAD_RETRY_ENABLED", false);
    EXPECT_EQ(Do("InitApplicationSettings"), Status::Success);
    EXPECT_FALSE(settings.asyncLoadBundleTimeoutEnabled);
}

TEST_F(StartUpTest, MakesAnObjectOfABundleOnce) {
    AddBundle("system0", {{"Sounds.object.json", R"({"name": "Sounds"})"}});
    SceneObject::Create("Area", main.sceneObject);
    // The task asks for "system" while the bundle is "system0": combineApplicationType makes up
    // the difference.
    const auto task = Read<ActionTask>(
        "InitBundlePrefab",
        R"("bundleName": "system", "assetName": "Sounds", "parentName": "Area", "combineApplicationType": true)");
    // The same task runs twice and succeeds both times, but the second run must find the first
    // one's child and add no other.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(task->Execute(&owner, &main), Status::Success);
    EXPECT_EQ(main.sceneObject->Find("Area")->GetChildren().size(), 1u);
}

TEST_F(StartUpTest, TheDeviceMayKnowBetterServers) {
    struct Phone : NativeSide {
        Value Call(std::string_view, std::string_view method, std::span<const Value>) override {
            return method == "getServerBaseUrl" ? Value("https://new.example.com/api") : Value();
        }
    } phone;
    boards.assets.Add<ProductSettings>();
    boards.settings.apiUrl = "https://old.example.com/api";
    boards.settings.chattingApiUrl = "https://chat.example.com";
    NativeSide::Use(&phone);
    EXPECT_EQ(Do("InitBaseURL"), Status::Success);
    // The phone lives on this test's stack, so it is taken out of use before it goes.
    NativeSide::Use(nullptr);
    EXPECT_EQ(boards.settings.apiUrl, "https://new.example.com/api");
    // The device answers for the base address only, and an empty answer leaves a setting as it
    // was.
    EXPECT_EQ(boards.settings.chattingApiUrl, "https://chat.example.com");
}
