/*
 * Checks how shared instances are found, made and lost, and what the application settings derive
 * from their fields. Kept is made on first use and stays away once destroyed, while Weak is only
 * found, never made. Destroyed objects need a frame before the instance changes. The tests of the
 * settings use no fixture, because the first one relies on there being no settings yet.
 */
#include <gtest/gtest.h>

#include "TestFolders.h"
#include "core/SettingsAssets.h"
#include "core/settings/ApplicationSettings.h"
#include "core/singleton/ComponentSingleton.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "engine/base/Log.h"
#include "engine/content/BundleOpening.h"

using namespace RedoDoror;

namespace Test {

class Kept : public ComponentSingleton<Kept> {
    OBJECT(Kept)
};
class Weak : public WeakComponentSingleton<Weak> {
    OBJECT(Weak)
};
DESCRIBE(Kept, Component)
DESCRIBE(Weak, Component)

struct SingletonTest : testing::Test {
    // The singletons write their messages under the System filter, and the tests look for these in
    // the log.
    SingletonTest() { assets.Add<ApplicationSettings>().logFilter = LogFilter::System; }

    World world;
    SettingsAssets assets;
    CapturedLog log;
};

}

using namespace Test;

TEST_F(SingletonTest, AComponentIsMadeOnFirstUseAndStaysUntilItIsDestroyed) {
    const Ref<Kept> kept = Kept::Instance();
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->sceneObject->name, "(Singleton) Test.Kept");
    EXPECT_TRUE(
        log.Has("[Singleton] An instance of Test.Kept is needed in the scene, so '(Singleton) Test.Kept' was "
                "created with KeepOnSceneLoad."));
    // Closing the scene does not take the instance along.
    world.CloseScene(world.GetScene());
    world.Frame(0.01);
    EXPECT_EQ(Kept::Instance(), kept);

    Destroy(*kept->sceneObject);
    world.Frame(0.01);
    // Even a new component does not bring the instance back: once it was destroyed, the answer
    // stays null.
    SceneObject::Create("Another").Add<Kept>();
    EXPECT_FALSE(Kept::Instance());
    EXPECT_TRUE(
        log.Has("[Singleton] Instance 'Test.Kept' already destroyed on application quit. "
                "Won't create again - returning null."));
}

TEST_F(SingletonTest, AWeakComponentComesAndGoesWithItsScene) {
    EXPECT_FALSE(Weak::Instance());
    // Asking for a weak instance that is not there is no fault, so nothing is logged.
    EXPECT_TRUE(log.lines.empty());
    SceneObject& first = SceneObject::Create("A");
    SceneObject& second = SceneObject::Create("B");
    first.Add<Weak>();
    second.Add<Weak>();
    // With two candidates none is given, until one of them is destroyed.
    EXPECT_FALSE(Weak::Instance());
    EXPECT_TRUE(log.Has("[Weak Singleton] Singlton 'Test.Weak' should never be more than 1!"));
    Destroy(first);
    world.Frame(0.01);
    EXPECT_EQ(Weak::Instance(), second.Get<Weak>());
    EXPECT_TRUE(log.Has("[Weak Singleton] Singleton 'Test.Weak' already created in this scene!"));
    Destroy(second);
    world.Frame(0.01);
    EXPECT_FALSE(Weak::Instance());
}

TEST(ApplicationSettings, MakeNamesAndNumbersOfWhatTheBuildSets) {
    EXPECT_FALSE(ApplicationSettings::Instance());
    EXPECT_FALSE(ApplicationSettings::LogTest());
    EXPECT_THROW(ApplicationSettings::GetFullUrl("/v0"), MissingObject);

    SettingsAssets assets;
    auto& settings = assets.Add<ApplicationSettings>();
    Content content("ApplicationSettings");
    settings.Load(R"({"applicationType": 3, "clientVersion": "10.0.15", "logFilter": 513,
                      "streamingAssets": ["Lobby", "models"], "staticStreamingAssets": ["Fonts"]})",
                  content);
    EXPECT_EQ(content.GetFaults(), 0);
    // The type is appended and the case is kept, while the streaming names below are put in lower
    // case as well. Static names stay as written, without a type.
    EXPECT_EQ(ApplicationSettings::MakeApplicationBundleName("Lobby"), "Lobby3");
    EXPECT_EQ(ApplicationSettings::GetStreaimingAssets(), (std::vector<std::string>{"lobby3", "models3", "Fonts"}));
    // From "10.0.15": 10 * 10000 + 15, the middle part being 0.
    EXPECT_EQ(ApplicationSettings::GetClientVersionNumber(), 100015);
    EXPECT_EQ(ApplicationSettings::GetClientMajorVersionNumber(), 10);
    // The filter 513 is 512 + 1, so two bits are set: System and Test answer yes, Sound and Bundle
    // no.
    EXPECT_TRUE(ApplicationSettings::LogSystem() && ApplicationSettings::LogTest());
    EXPECT_FALSE(ApplicationSettings::LogSound() || ApplicationSettings::LogBundle());
    // Exactly three numbers are accepted: nothing, too few, too many, a letter and an empty part
    // all throw.
    for (const char* broken : {"", "1.2", "1.2.x", "1.2.3.4", "1..3"}) {
        settings.clientVersion = broken;
        EXPECT_THROW(ApplicationSettings::GetClientVersionNumber(), std::runtime_error) << broken;
    }
}

TEST(ApplicationSettings, ShipWithTheApp) {
    CapturedLog log;
    const TestFolders folders;
    // Reads the real content of the project, but keeps data and cache in the test's own folders.
    Files::SetFolders({InProject("content"), folders.root / "data", folders.root / "cache"});
    OpenBuiltIn();
    ASSERT_TRUE(ApplicationSettings::Instance());
    EXPECT_GT(ApplicationSettings::GetClientMajorVersionNumber(), 0);
    EXPECT_GT(ApplicationSettings::Instance()->asyncLoadWebImageLimit, 0);
    // The text is read only when the check fails, so an empty list is not indexed.
    EXPECT_TRUE(log.lines.empty()) << log.lines[0].text;
    // Opens a folder without settings, so that the shipped ones do not stay behind for later
    // tests.
    Files::SetFolders({folders.root / "content", folders.root / "data", folders.root / "cache"});
    OpenBuiltIn();
    EXPECT_FALSE(ApplicationSettings::Instance());
}
