/*
 * Exercises the loading of asset bundles from the device's content folder and from a local HTTP
 * server, and the release of what was loaded. Operations finish only while frames run, so the
 * tests start one, drive the world through Finish and then look at its error. Bundles and the
 * assets taken from them are tracked apart: a bundle can go while its assets stay, and the other
 * way round. A last test covers the use count of a single resource by itself.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <fstream>

#include "HttpServer.h"
#include "PackBundles.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "core/SettingsAssets.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/bundles/BundleResource.h"
#include "core/performance/PerformanceAnalyzer.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/content/RawFile.h"

using namespace RedoDoror;
using namespace Test;
namespace fs = std::filesystem;

namespace {

struct AssetBundleManagerTest : testing::Test {
    AssetBundleManagerTest() {
        // Lists common as what lobby0 needs; the download test relies on this.
        Ship("lobby0/needs.txt", "common");
        Ship("lobby0/Shop.object.json", R"({"name": "Shop"})");
        Ship("common/Text.txt", "text");
        settings.asyncLoadBundleTimeoutEnabled = true;
        // Short, so that the stalled download below gives up quickly.
        settings.asyncLoadBundleTimeout = 0.2f;
    }
    static void Ship(const fs::path& file, std::string_view text) {
        const fs::path path = Files::GetFolders().content / file;
        fs::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    // Whether it ends with success.
    bool Finish(const AssetBundleManager::BundleOperation& operation) {
        // An operation that never ends fails the test here instead of hanging it.
        EXPECT_TRUE(RunFramesUntil(world, [&] { return operation->IsDone(); }));
        return operation->GetError().empty();
    }

    TestFolders folders;
    SettingsAssets assets;
    ApplicationSettings& settings = assets.Add<ApplicationSettings>();
    CapturedLog log;
    World world;
};

}

TEST_F(AssetBundleManagerTest, OpensBundlesOfTheDeviceOnce) {
    // Has to exist before the first load, as its first time sample is expected to be that of
    // common.
    auto& analyzer = SceneObject::Create("Analyzer").Add<PerformanceAnalyzer>();
    // The public way in needs the manifest first, while LoadAssetBundleInternal opens a bundle of
    // the device without it.
    EXPECT_EQ(AssetBundleManager::LoadAssetBundle("common"), nullptr);
    EXPECT_TRUE(log.Has("Please initialize AssetBundleManifest"));
    const auto first = AssetBundleManager::LoadAssetBundleInternal("common");
    // A second request joins the operation already under way.
    EXPECT_EQ(AssetBundleManager::LoadAssetBundleInternal("common"), first);
    EXPECT_EQ(AssetBundleManager::LoadAsset<RawFile>("common", "Text"), nullptr) << "not there yet";
    EXPECT_TRUE(Finish(first));
    EXPECT_TRUE(AssetBundleManager::LoadAssetBundleInternal("common")->IsDone());
    EXPECT_EQ(analyzer.timeSamples.at(0).key, "common");

    const auto loading = AssetBundleManager::LoadAssetAsync<RawFile>("common", "Text");
    EXPECT_TRUE(Finish(loading));
    ASSERT_TRUE(loading->GetAsset<RawFile>());
    EXPECT_EQ(loading->GetAsset<RawFile>(), AssetBundleManager::LoadAsset<RawFile>("common", "Text"));
    EXPECT_TRUE(AssetBundleManager::LoadAssetAsync<RawFile>("common", "Text")->IsDone());
    // A loaded asset is found at once, but one in a bundle that nobody loaded makes the operation
    // fail; the bundle isn't loaded on the side.
    EXPECT_FALSE(Finish(AssetBundleManager::LoadAssetAsync<RawFile>("lobby0", "Text")));
    EXPECT_TRUE(log.Has("lobby0"));

    EXPECT_FALSE(Finish(AssetBundleManager::LoadAssetBundleInternal("missing")));
    EXPECT_EQ(AssetBundleManager::GetLoadedAssetBundle("missing"), nullptr);
    // A failure isn't remembered: once the folder exists, the same name loads.
    Ship("missing/Text.txt", "there now");
    EXPECT_TRUE(Finish(AssetBundleManager::LoadAssetBundleInternal("missing")));
}

TEST_F(AssetBundleManagerTest, DownloadsWithWhatABundleNeeds) {
    const fs::path packed = PackBundles("lobby0 common");
    std::atomic<bool> stalls = true;
    HttpServer server([&](const HttpServer::Request& request) {
        std::ifstream file(packed / request.target.substr(1), std::ios::binary);
        HttpServer::Answer answer{file ? 200 : 404, {std::istreambuf_iterator<char>(file), {}}};
        // Only the first request for lobby0 stalls, after 10 bytes. The exchange clears the flag
        // in the same step that reads it, so the retry gets the whole file.
        if (request.target == "/lobby0" && stalls.exchange(false)) answer.stallAfter = 10;
        return answer;
    });
    AssetBundleManager::Instance()->baseUrl = server.GetUrl("/nowhere");
    EXPECT_FALSE(Finish(AssetBundleManager::Initialize()));
    EXPECT_TRUE(log.Has("Failed downloading bundle AssetBundleManifest from " + server.GetUrl("/nowhere/Android")));
    // The failed start doesn't stick; Initialize can be called again with another address.
    AssetBundleManager::Instance()->baseUrl = server.GetUrl();
    EXPECT_TRUE(Finish(AssetBundleManager::Initialize()));

    EXPECT_TRUE(AssetBundleManager::AddDLC("lobby0"));
    EXPECT_FALSE(AssetBundleManager::AddDLC("lobby0"));
    const auto stalled = AssetBundleManager::LoadAssetBundle("lobby0");
    EXPECT_FALSE(Finish(stalled));
    EXPECT_EQ(stalled->GetError(), "Timeout");
    EXPECT_TRUE(log.Has("Failed downloading bundle from " + server.GetUrl("/lobby0") + ": Timeout"));
    EXPECT_TRUE(Finish(AssetBundleManager::LoadAssetBundle("lobby0"))) << "the next attempt";

    const auto needed = AssetBundleManager::LoadDependencies("lobby0");
    ASSERT_EQ(needed.size(), 1u);
    // lobby0 itself has arrived, but it is handed out only once common, the one bundle it needs,
    // is loaded too.
    EXPECT_EQ(AssetBundleManager::GetLoadedAssetBundle("lobby0"), nullptr) << "without what it needs";
    EXPECT_TRUE(Finish(needed[0]));
    const Ref<SceneObject> shop = AssetBundleManager::LoadAsset<SceneObject>("lobby0", "Shop");
    EXPECT_TRUE(shop);
    AssetBundleManager::AddDLC("unknown");
    EXPECT_FALSE(Finish(AssetBundleManager::LoadAssetBundle("unknown")));

    // Taking common away makes lobby0 unavailable again, although lobby0 wasn't unloaded. Its shop
    // still comes from the assets already taken, until unloading with true destroys that as well.
    AssetBundleManager::UnloadAssetBundle("common", false);
    EXPECT_EQ(AssetBundleManager::GetLoadedAssetBundle("lobby0"), nullptr);
    EXPECT_EQ(AssetBundleManager::LoadAsset<SceneObject>("lobby0", "Shop"), shop) << "what was taken stays";
    AssetBundleManager::UnloadAssetBundle("lobby0", true);
    EXPECT_FALSE(shop);
    EXPECT_EQ(AssetBundleManager::LoadAsset<SceneObject>("lobby0", "Shop"), nullptr);
}

TEST_F(AssetBundleManagerTest, FreesWhatIsForgotten) {
    Finish(AssetBundleManager::LoadAssetBundleInternal("common"));
    AssetBundleManager::LoadAsset<RawFile>("common", "Text");
    // Only looks among the assets already taken and never loads one, so it can tell whether an
    // asset was let go.
    const auto isThere = [] {
        return AssetBundleManager::GetLoadedAsset("common", "Text", RawFile::StaticClass()) != nullptr;
    };
    // The manager itself keeps what it loaded, so this frees nothing until the asset is unloaded
    // by name.
    ReleaseUnusedAssets();
    EXPECT_TRUE(isThere());
    AssetBundleManager::UnloadAsset("common", "Text");
    EXPECT_FALSE(isThere());
    AssetBundleManager::LoadAsset<RawFile>("common", "Text");
    AssetBundleManager::RemoveLoadedAssets("common");
    EXPECT_FALSE(isThere());
    // The bundle stays open, but its assets can't be loaded from it any more.
    AssetBundleManager::UnloadLoadedAssets("common", true);
    EXPECT_TRUE(AssetBundleManager::GetLoadedAssetBundle("common"));
    EXPECT_EQ(AssetBundleManager::LoadAsset<RawFile>("common", "Text"), nullptr);
}

TEST(BundleResource, IsUnusedAWhileAfterItsLastUser) {
    World world;
    BundleResource resource;
    EXPECT_FALSE(resource.IsUnUsedPtr(1)) << "never used";
    resource.IncreaseUseCount();
    world.Frame(0.1);
    resource.DecreaseUseCount();
    // Nine frames make 0.9 seconds since the last use, two more make 1.1. Both keep clear of the
    // limit of 1, where sums of 0.1 could round either way.
    for (int i = 0; i < 9; ++i) world.Frame(0.1);
    EXPECT_FALSE(resource.IsUnUsedPtr(1));
    for (int i = 0; i < 2; ++i) world.Frame(0.1);
    EXPECT_TRUE(resource.IsUnUsedPtr(1));
}
