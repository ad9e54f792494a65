/*
 * Runs scenes, playables, screen settings and stored values from content that the tests write
 * themselves. The fixture sets application type 7 and fills the bundle "lobby7", which components
 * reach by the name "lobby" combined with that type. Loads go on over frames, so tests run the
 * world until a result shows. The popup callback, the current screen and the notes of Beat are
 * shared by the whole process, so a test has to put back or empty what it uses.
 */
#include <gtest/gtest.h>

#include "AddBundle.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "core/SettingsAssets.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/playable/PlayableObjectRunner.h"
#include "core/scenes/SceneUtils.h"
#include "core/screen/CustomScreenInfo.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/content/SceneFile.h"
#include "engine/draw/Camera.h"
#include "engine/files/Preferences.h"
#include "engine/ui/canvas/Canvas.h"
#include "spare/core/FileSystem.h"

using namespace RedoDoror;
using namespace Test;

namespace Test {

class Beat : public IPlayableObject {
    OBJECT(Beat)

    void StartPlayableObject() override { notes += "start "; }
    void StopPlayableObject() override { notes += "stop "; }
    void UpdatePlayableObject() override { notes += "beat "; }
    // Reading empties the notes, so each check sees only what came after the one before.
    static std::string Notes() { return std::exchange(notes, ""); }

private:
    inline static std::string notes;
};
DESCRIBE(Beat, IPlayableObject)

struct ScreensTest : testing::Test {
    ScreensTest() {
        // The settings must be there before a component combines a bundle name with the type.
        assets.Add<ApplicationSettings>().applicationType = 7;
        AddBundle("lobby7", {{"Shop.object.json", R"({"name": "Shop"})"},
                             {"Beat.json", R"({"type": "Test.Beat"})"},
                             {"ShopScene.json", R"({"type": "RedoDoror.SceneInfoObject", "serializableSceneInfos": [
                       {"bundleName": "lobby7", "assetName": "Shop", "uniqueName": "Shop", "activate": true}]})"}});
    }

    TestFolders folders;
    SettingsAssets assets;
    CapturedLog log;
    World world;
};

}

TEST_F(ScreensTest, AreLoadedAsPopupsOneAfterTheOther) {
    SceneObject& area = SceneObject::Create("Area");
    auto& utils = SceneObject::Create("Button").Add<SceneUtils>([](SceneUtils& made) {
        made.bundleName = "lobby";
        made.combineApplicationType = made.isPopup = made.isSingleThread = true;
        made.parentName = "Area";
    });
    int opened = 0;
    SceneUtils::openPopup = [&](SceneObject& popup) {
        // Captures locals by reference, so the callback must be cleared before this test ends.
        EXPECT_EQ(popup.GetParent(), &area);
        ++opened;
    };
    utils.SendSceneEvent("NoSuchScene");
    // Gives the unknown scene time to fail; the requests after it must still be served.
    for (int i = 0; i < 3; ++i) world.Frame(0.01);
    utils.SendSceneEvent("ShopScene");
    utils.SendSceneEvent("ShopScene");
    EXPECT_TRUE(RunFramesUntil(world, [&] { return opened == 1; }));
    utils.SendSceneEvent("ShopScene");
    // The second popup opens after this, so a requested load does not depend on the component that
    // asked for it.
    Destroy(*utils.sceneObject);
    EXPECT_TRUE(RunFramesUntil(world, [&] { return opened == 2; }));
    // Three requests were sent for the shop, two of them before the first popup opened, yet only
    // two popups are here.
    EXPECT_EQ(area.GetChildren().size(), 2u);
    SceneUtils::openPopup = {};
}

TEST_F(ScreensTest, APlayableIsPlayedFromItsBundle) {
    // The fields are set in the callback because autoStart already acts while the component is
    // being added.
    auto& runner = SceneObject::Create("Runner").Add<PlayableObjectRunner>([](PlayableObjectRunner& made) {
        made.bundleName = "lobby";
        made.assetName = "Beat";
        made.combineApplicationType = made.autoStart = made.autoStop = true;
    });
    // A start first stops the playable, then starts it and gives it one update without waiting for
    // a frame.
    EXPECT_EQ(Beat::Notes(), "stop start beat ");
    world.Frame(0.01);
    EXPECT_EQ(Beat::Notes(), "beat ");
    runner.StartPlayableObject();
    EXPECT_EQ(Beat::Notes(), "stop start beat ");
    runner.sceneObject->SetActive(false);
    world.Frame(0.01);
    // Switching the object off stops the playable through autoStop, and the frame after it adds no
    // beat.
    EXPECT_EQ(Beat::Notes(), "stop ");
    EXPECT_FALSE(runner.IsRunning());
}

TEST_F(ScreensTest, AdaptToTheDevice) {
    // A copy, put back at the end, since the current screen is shared with other tests.
    const Screen before = Screen::Current();
    Screen::Current().width = 3840;
    Screen::Current().height = 2160;
    Content content("test");
    const SceneObject& plain = BuildSceneObject(
        Json::Parse(R"({"name": "Plain", "components": [{"type": "Camera"}, {"type": "RedoDoror.CustomCameraRect"}]})"),
        nullptr, content);
    world.Frame(0.01);
    // Only the camera is left: the component that adapts it has removed itself.
    EXPECT_EQ(plain.GetComponents().size(), 1) << "without a custom screen there is nothing to adapt to";
    // Added before the second tree is built, as its components look for this asset.
    auto& info = assets.Add<CustomScreenInfo>();
    info.test = true;
    info.iPhoneXCameraRect = {0.1f, 0, 0.8f, 1};
    info.iPhoneXReferenceResolution = {1560, 720};
    SceneObject& root = BuildSceneObject(Json::Parse(R"({"name": "Root", "components": [
        {"type": "Camera"}, {"type": "RedoDoror.CustomCameraRect"}, {"type": "RedoDoror.CustomCanvasScaler"},
        {"type": "Canvas"}, {"type": "RedoDoror.ScreenScaler", "referenceResolution": [1280, 720]},
        {"type": "RedoDoror.PlatformScaler", "platform": "Android", "scale": [2, 2, 1]}],
      "children": [
        {"name": "Phones", "components": [{"type": "RedoDoror.PlatformToggle", "platform": 3, "activate": true}]},
        {"name": "Others", "components": [{"type": "RedoDoror.PlatformToggle", "platform": "IOS", "activate": true}]}]})"),
                                         nullptr, content);
    // Each type and field named in the content was understood.
    EXPECT_EQ(content.GetFaults(), 0);
    world.Frame(0.01);
    // The screen of 3840 by 2160 is halved, which still leaves it larger than the reference of
    // 1280 by 720.
    EXPECT_EQ(Screen::Current().GetSize(), Vector2(1920, 1080));
    EXPECT_EQ(root.Get<Camera>()->rect, info.iPhoneXCameraRect);
    EXPECT_EQ(root.Get<Canvas>()->referenceSize, info.iPhoneXReferenceResolution);
    // Both toggles ask to activate their object, but only the platform value 3 covers the one the
    // test runs on.
    EXPECT_TRUE(root.Find("Phones")->IsActive());
    EXPECT_FALSE(root.Find("Others")->IsActive());
    Screen::Current() = before;
}

TEST_F(ScreensTest, NumbersAndValuesLastInFiles) {
    PlayerPrefsUtils::SetInt64("small", INT64_MIN);
    EXPECT_EQ(PlayerPrefsUtils::GetInt64("small", 0), INT64_MIN);
    EXPECT_EQ(PlayerPrefsUtils::GetInt64("new", 4), 4);
    // The default 4 given to the read above was not stored, so the value is created as 5, and the
    // 7 below comes too late.
    EXPECT_EQ(PlayerPrefsUtils::GetOrCreateInt64("new", 5), 5);
    EXPECT_EQ(PlayerPrefsUtils::GetOrCreateInt64("new", 7), 5);
    Preferences::Current().SetText("new", "five");
    // Text that is no number throws instead of giving the default.
    EXPECT_THROW(PlayerPrefsUtils::GetInt64("new", 0), std::runtime_error);

    const auto path = Files::GetFolders().data / "wins.json";
    // 5'000'000'000 does not fit into 32 bits, so a narrower number on the way would change it.
    FileSystem::SaveJsonAsset(path, List<int64_t>{5'000'000'000, 7});
    EXPECT_EQ(*FileSystem::LoadJsonAsset<List<int64_t>>(path), (std::vector<int64_t>{5'000'000'000, 7}));
    Files::Write(path, "");
    // An empty file gives the default value of the type.
    EXPECT_EQ(FileSystem::LoadJsonAsset<int>(path), 0);
}
