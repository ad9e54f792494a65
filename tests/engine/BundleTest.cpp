/*
 * Checks asset bundles through their whole life: opening from a folder or a packed archive,
 * loading at once or beside the frames, closing, and downloading with a cache. The fixture writes
 * a small lobby bundle that needs a common one, with references that run in circles and one that
 * can't be met. Tests pack these files when they need an archive, and a local server hands out the
 * packed ones. CapturedLog collects the faults, so a test can ask for the exact complaint.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "HttpServer.h"
#include "PackBundles.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/content/BundleManifest.h"
#include "engine/content/BundleOpening.h"
#include "engine/content/RawFile.h"
#include "engine/text/Digest.h"

using namespace Engine;
namespace fs = std::filesystem;

namespace Test {

class Prize : public Asset {
    OBJECT(Prize)
    int coins = 0;
    // Small and Large point at each other through this field, so loading must cope with a circle.
    Ref<Prize> next;
    Ref<SceneObject> shown;
};
DESCRIBE(Prize, Asset, FIELDS(coins, next, shown))

class Vault : public Component {
    OBJECT(Vault)
    Ref<Vault> other;
    Ref<Prize> prize;
};
DESCRIBE(Vault, Component, FIELDS(other, prize))

}

using namespace Test;

namespace {

struct BundleTest : testing::Test {
    BundleTest() {
        // Names in this file are the bundles in which lobby's references may also be looked up;
        // that is how Shop finds Small.
        Ship("lobby/needs.txt", "common\n");
        Ship("lobby/Popups/Shop.object.json",
             R"({"name": "Shop", "components": [{"type": "Test.Vault", "other": "asset:Coin", "prize": "Small"}]})");
        Ship("lobby/Coin.object.json",
             R"({"name": "Coin", "components": [{"type": "Test.Vault", "other": "asset:Shop"}]})");
        Ship("lobby/Main.scene.json", R"([{"name": "Lobby"}, {"name": "Top"}])");
        // Two files share the last part of their name, so a test can tell whether the folder in
        // the requested name is respected.
        Ship("lobby/Old/Texts.txt", "old");
        Ship("lobby/New/Texts.txt", "new");
        // The prize in "next" is in the same bundle, but Coin is in the lobby, which common does
        // not list as a need. That reference stays empty and gives a fault.
        Ship("common/Small.json", R"({"type": "Test.Prize", "coins": 5, "next": "Large", "shown": "asset:Coin"})");
        Ship("common/Large.json", R"({"type": "Test.Prize", "coins": 50, "next": "Small"})");
        // Its "type" names no asset class, so the file can be had as raw text but not as a Prize.
        Ship("common/Plain.json", R"({"type": "slot", "coins": 1})");
    }
    static void Ship(const fs::path& file, std::string_view text) {
        const fs::path path = Files::GetFolders().content / file;
        fs::create_directories(path.parent_path());
        std::ofstream(path, std::ios::binary) << text;
    }
    // Packs the bundles as a server has them.
    fs::path Pack() {
        const fs::path packed = PackBundles("lobby testsuite common");
        EXPECT_FALSE(fs::exists(packed / "testsuite")) << "it is for developers";
        return packed;
    }

    TestFolders folders;
    CapturedLog log;
    World world;
};

}

TEST_F(BundleTest, LoadsTheSameFromAFolderAndFromAnArchive) {
    const fs::path packed = Pack();
    // An empty path leads to the source folders and the other to the archives; both have to pass
    // the same checks.
    for (const fs::path& folder : {fs::path(""), packed}) {
        const auto common = OpenBundle(folder / "common");
        const auto lobby = OpenBundle(folder / "lobby");
        SceneObject* const shop = lobby->Load<SceneObject>("Shop");
        ASSERT_TRUE(shop);
        EXPECT_EQ(lobby->Load<Vault>("Popups/Shop"), shop->Get<Vault>());
        EXPECT_EQ(world.Find("Shop"), nullptr) << "a template is in no scene";
        // The clone's reference still leads to the shared Coin template, because Coin lies outside
        // the object that was copied.
        EXPECT_EQ(Clone(*shop).Get<Vault>()->other, lobby->Load<Vault>("Coin"));
        // Removes the clone, so the search for "Shop" in the next round again shows whether the
        // template itself is in the scene.
        Destroy(world.Find("Shop"));
        const Prize* const small = shop->Get<Vault>()->prize;
        ASSERT_TRUE(small);
        EXPECT_EQ(small->coins, 5);
        EXPECT_EQ(small->next->next, small);
        EXPECT_EQ(small->shown, nullptr) << "common doesn't need the lobby";
        EXPECT_EQ(lobby->Load<RawFile>("New/Texts")->data, "new");
        EXPECT_EQ(common->Load<RawFile>("Small")->data.front(), '{');
        EXPECT_TRUE(lobby->BuildScene("Main"));
        EXPECT_TRUE(world.Find("Top"));
        Destroy(world.Find("Top"));
        // Lets the destroyed object go before the next round looks for a new "Top".
        world.Frame(0.01);
        EXPECT_EQ(lobby->Load<SceneObject>("Small"), nullptr);
        EXPECT_EQ(common->Load<Prize>("Plain"), nullptr);
        // A name has to match whole parts of the path; the tail of "Texts" is not enough.
        EXPECT_EQ(lobby->Load<RawFile>("exts"), nullptr);
        EXPECT_FALSE(lobby->BuildScene("Shop"));
        // The failed loads above report nothing. The single fault is Small's reference to Coin,
        // and the log is emptied so that each round counts its own.
        ASSERT_EQ(log.lines.size(), 1u);
        EXPECT_TRUE(log.Has("common/Small.json: shown: there is no scene object \"asset:Coin\""));
        log.lines.clear();
    }
    EXPECT_EQ(OpenBundle("lobby.assetbundle")->name, "lobby");
}

TEST_F(BundleTest, LoadsBesideTheFrames) {
    auto opening = StartOpening("common.assetbundle");
    ASSERT_TRUE(RunFramesUntil(world, [&] { return opening->IsDone(); }));
    // The bundle is taken out of the finished opening and from here on belongs to the test.
    const std::unique_ptr<Bundle> common = std::move(opening->bundle);
    ASSERT_TRUE(common) << opening->GetError();
    const auto one = common->StartLoad(Prize::StaticClass(), "Large"),
               none = common->StartLoad(Prize::StaticClass(), "X");
    auto all = common->StartLoadAll(Prize::StaticClass());
    auto dropped = common->StartLoadAll(Asset::StaticClass());
    EXPECT_TRUE(none->IsDone());
    EXPECT_EQ(none->GetOne(), nullptr);
    // Dropping a load that is still under way must not disturb the other two, which share its
    // bundle and some of its assets.
    dropped.reset();
    ASSERT_TRUE(RunFramesUntil(world, [&] { return one->IsDone() && all->IsDone(); }));
    // Loading beside the frames and loading at once give the same object, not two copies.
    EXPECT_EQ(one->GetOne(), common->Load<Prize>("Large"));
    // Small and Large; Plain is in the bundle but is no Prize.
    EXPECT_EQ(all->GetAll().size(), 2u);
    EXPECT_TRUE(common->StartLoad(Prize::StaticClass(), "Small")->IsDone()) << "it is there already";
    EXPECT_FALSE(StartOpening("none")->bundle);
}

TEST_F(BundleTest, AssetsGoWithTheBundleOrWhenNobodyUsesThem) {
    auto common = OpenBundle("common");
    const Ref<Prize> small = common->Load<Prize>("Small"), raw = nullptr;
    common->Load<RawFile>("Plain");
    common->Close(false);
    ReleaseUnusedAssets();
    // Closing with false leaves loaded assets alive. The release then keeps what is still referred
    // to: small is held here, and Large is held by small.
    EXPECT_EQ(small->next->coins, 50);
    EXPECT_EQ(common->Load<Prize>("Small"), nullptr);
    common = OpenBundle("common");
    const Ref<RawFile> plain = common->Load<RawFile>("Plain");
    EXPECT_TRUE(plain);
    common->Close(true);
    // Closing with true destroys the assets of this opening even though a Ref still points at one,
    // and the Ref then reads as empty. The Prize from the earlier opening is untouched.
    EXPECT_FALSE(plain);
    EXPECT_TRUE(small);
}

TEST_F(BundleTest, FindsBuiltInAssetsLast) {
    Ship("resources/Small.json", R"({"type": "Test.Prize", "coins": 1})");
    Ship("resources/Huge.json", R"({"type": "Test.Prize", "coins": 1000, "next": "Small"})");
    Ship("common/Best.json", R"({"type": "Test.Prize", "next": "Huge"})");
    OpenBuiltIn();
    const auto common = OpenBundle("common");
    // Asking a bundle by name does not reach the built-in assets; references inside its files do.
    EXPECT_EQ(common->Load<Prize>("Huge"), nullptr);
    const Prize* const best = common->Load<Prize>("Best");
    EXPECT_EQ(best->next->coins, 1000);
    // Huge is built in, so its "Small" is the built-in one with 1 coin, not the one in common with
    // 5.
    EXPECT_EQ(best->next->next->coins, 1);
    fs::remove_all(Files::GetFolders().content / "resources");
    // The built-in source is static and would outlast this test. Opening it again without its
    // folder sets it back to null.
    OpenBuiltIn();
    EXPECT_EQ(AssetSource::builtIn, nullptr);
}

TEST_F(BundleTest, RefusesCutAndAlteredArchives) {
    const std::string whole = Files::Read(Pack() / "lobby");
    // With the last 30 bytes gone the archive is refused as a whole, already on opening.
    Ship("cut", whole.substr(0, whole.size() - 30));
    EXPECT_THROW(OpenBundle("cut"), std::runtime_error);
    std::string altered = whole;
    // The name is nine bytes long, so this flips one bit in the second byte after it. The archive
    // still opens; the damage shows when that one entry is read, and the others stay usable.
    altered[altered.find("Texts.txt") + 10] ^= 1;
    Ship("altered", altered);
    const auto bundle = OpenBundle("altered");
    EXPECT_EQ(bundle->Load<RawFile>("New/Texts"), nullptr);
    EXPECT_TRUE(log.Has("altered/New/Texts.txt: can't read New/Texts.txt: it is damaged"));
    EXPECT_TRUE(bundle->Load<RawFile>("Old/Texts"));
}

TEST_F(BundleTest, NoBundleReachesOutOfTheContent) {
    std::ofstream(folders.root / "Secret.txt") << "secret";
    fs::create_symlink(folders.root / "Secret.txt", Files::GetFolders().content / "lobby/Link.txt");
    const auto lobby = OpenBundle("lobby");
    // A link that leads outside, paths that climb and an absolute path are all refused. So is the
    // last name, although it would end inside the bundle.
    for (const char* name : {"Link", "../../Secret", "../Secret", "/etc/passwd", "New/../Old/Texts"})
        EXPECT_EQ(lobby->Load<RawFile>(name), nullptr) << name;
    EXPECT_THROW(OpenBundle("../../"), std::runtime_error);
}

TEST_F(BundleTest, DownloadsOnceAndChecksBeforeUse) {
    // The manifest is read before the second packing, so it carries the digest of the first
    // version.
    const std::string first = Files::Read(Pack() / "common"), manifest = Files::Read("packed/Android");
    Ship("common/More.txt", "more");
    const std::string second = Files::Read(Pack() / "common");
    // Atomic, because the server's handler may read it on another thread while the test changes
    // it.
    std::atomic<bool> broken = false;
    HttpServer server([&](const HttpServer::Request& request) -> HttpServer::Answer {
        if (request.target == "/Android") return {200, manifest};
        if (request.target == "/1/common")
            return broken ? HttpServer::Answer{200, second} : HttpServer::Answer{200, first};
        if (request.target == "/2/common") return {200, second};
        if (request.target == "/cut/common") return {200, first, {}, 100};
        return {200, first, {}, {}, 100};
    });
    const auto download = [&](const std::string& target, const std::string& hash) {
        auto opening = StartDownload(server.GetUrl(target), hash);
        EXPECT_TRUE(RunFramesUntil(world, [&] { return opening->IsDone(); }));
        // A finished download has either a bundle or an error, not both and not neither.
        EXPECT_EQ(opening->bundle == nullptr, !opening->GetError().empty());
        return opening;
    };
    const fs::path cache = Files::GetFolders().cache / "bundles";

    // The listing is fetched with an empty digest, since it is the file that tells the digests of
    // the others.
    const auto listing = download("/Android", "");
    const auto* const bundles = listing->bundle->Load<BundleManifest>("AssetBundleManifest");
    ASSERT_TRUE(bundles);
    EXPECT_EQ(bundles->GetAllNeeds("lobby"), std::vector<std::string>{"common"});
    const std::string hash = bundles->GetHash("common");
    EXPECT_EQ(hash, Hex(Sha256(first)));

    EXPECT_TRUE(download("/1/common", hash)->bundle->Load<Prize>("Small"));
    EXPECT_EQ(download("/1/common", hash)->bundle->name, "common");
    // One request was for the listing and one for common.
    EXPECT_EQ(server.GetRequests().size(), 2u) << "the second time it comes from the cache";

    // Damaged in the cache, and then on the server too.
    std::ofstream(cache / ("common," + hash), std::ios::app) << "x";
    // The spoiled copy no longer matches its digest, so it is fetched again instead of being
    // opened.
    EXPECT_TRUE(download("/1/common", hash)->bundle);
    std::ofstream(cache / ("common," + hash), std::ios::app) << "x";
    broken = true;
    // The server now sends a sound archive of another version, which is refused because its digest
    // is not the one asked for.
    EXPECT_EQ(download("/1/common", hash)->GetError(), "the file doesn't have the digest " + hash);
    EXPECT_NE(download("/cut/common", hash)->GetError(), "");
    // Neither the spoiled copy nor the failed downloads leave a file behind.
    EXPECT_EQ(Files::List(cache).size(), 1u) << "only the manifest";

    EXPECT_TRUE(download("/2/common", Hex(Sha256(second)))->bundle);
    broken = false;
    EXPECT_TRUE(download("/1/common", hash)->bundle);
    // Fetching one version removes the other, in both directions, so the listing and a single
    // common remain.
    EXPECT_EQ(Files::List(cache).size(), 2u) << "one version of it";

    // The digest has the 64 hex digits of a SHA-256, so the download does begin.
    auto stalled = StartDownload(server.GetUrl("/stalled"), std::string(64, '0'));
    EXPECT_TRUE(RunFramesUntil(world, [&] { return stalled->GetProgress() > 0; }));
    EXPECT_LT(stalled->GetProgress(), 1);
    stalled.reset();
    // Giving up halfway leaves no partial file in the cache.
    EXPECT_EQ(Files::List(cache).size(), 2u);
    // The digest becomes part of the file name in the cache. One that is not in the form of a
    // digest is turned down at once, before a frame has run.
    EXPECT_TRUE(StartDownload(server.GetUrl("/x"), "../../data/preferences.json")->IsDone());
}
