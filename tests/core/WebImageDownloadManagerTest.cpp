/*
 * Checks which failed image downloads are tried again, with a local HTTP server that counts the
 * requests. The manager is asked for two addresses, and frames run until the downloader has the
 * good image in its file cache. An answer of 503 leads to another try, while 404 is final.
 */
#include "core/images/WebImageDownloadManager.h"

#include <gtest/gtest.h>

#include <atomic>

#include "HttpServer.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "core/SettingsAssets.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/draw/ImageFile.h"

using namespace Korvane;

TEST(WebImageDownloadManager, TriesAgainWhatMayStillCome) {
    const TestFolders folders;
    ::Test::SettingsAssets assets;
    assets.Add<ApplicationSettings>().asyncLoadWebImageLimit = 2;
    World world;
    // Atomic, because the server's handler may count on another thread while the test reads.
    std::atomic<int> busy = 0, missing = 0;
    HttpServer server{[&](const HttpServer::Request& request) -> HttpServer::Answer {
        if (request.target == "/missing") return ++missing, HttpServer::Answer{404, "no"};
        // Requests 1 and 2 get a 503, and the third gets a real PNG.
        return ++busy < 3 ? HttpServer::Answer{503, "later"} : HttpServer::Answer{200, EncodePng(Texture(4, 4))};
    }};
    auto& downloader = SceneObject::Create("Downloader").Add<WebImageDownloader>();
    auto& manager = SceneObject::Create("Manager").Add<WebImageDownloadManager>();
    world.clock.scale = 100;
    manager.LoadWebImage(server.GetUrl("/missing"), CacheType::FileCache, false);
    manager.LoadWebImage(server.GetUrl("/busy"), CacheType::FileCache, false);
    EXPECT_TRUE(RunFramesUntil(
        world, [&] { return downloader.CheckCachedImage(server.GetUrl("/busy"), CacheType::FileCache); }));
    EXPECT_EQ(busy, 3);
    // Checked after the other address has had its three tries, so a second request for this one
    // would have had time to show.
    EXPECT_EQ(missing, 1);
}
