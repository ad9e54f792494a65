#include <gtest/gtest.h>

#include <atomic>

#include "HttpServer.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "core/SettingsAssets.h"
#include "core/files/FileUtils.h"
#include "core/images/CameraManager.h"
#include "core/images/FileImageLoader.h"
#include "core/images/ScreenCapture.h"
#include "core/images/WebImageDownloader.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/draw/ImageFile.h"

using namespace RedoDoror;
using namespace Test;

namespace {

struct ImagesTest : testing::Test {
    ImagesTest() { assets.Add<ApplicationSettings>().asyncLoadWebImageLimit = 2; }

    TestFolders folders;
    SettingsAssets assets;
    CapturedLog log;
    World world;
    const std::string png = EncodePng(Texture(64, 32));
};

struct WebImagesTest : ImagesTest {
    // Asks for an image, and notes what comes of it: l for loaded, s for success, f and the code for failure.
    void Load(const std::string& target, CacheType cacheType, bool wantsPicture = true, bool priority = false) {
        WebImageDownloader::OnLoaded onLoaded;
        if (wantsPicture)
            onLoaded = [this](Picture* loaded) {
                notes += "l";
                picture = loaded;
            };
        downloader->LoadWebImage(
            server.GetUrl(target), cacheType, priority, [this](const std::string&) { notes += "s "; }, onLoaded, {},
            [this](const auto& error) { notes += "f" + std::to_string(error.responseCode) + " "; });
    }
    std::string Wait(const std::string& wanted) {
        RunFramesUntil(world, [&] { return notes.size() >= wanted.size(); });
        return std::exchange(notes, "");
    }
    void Restart() {
        Destroy(*downloader->sceneObject);
        world.Frame(0.01);
        downloader = &SceneObject::Create("Downloader").Add<WebImageDownloader>();
    }

    std::atomic<bool> answers = true;
    std::atomic<int> running = 0, most = 0;
    HttpServer server{[this](const HttpServer::Request& request) -> HttpServer::Answer {
        most = std::max<int>(most, ++running);
        while (!answers) std::this_thread::yield();
        --running;
        if (request.target == "/missing") return {404, "no"};
        if (request.target.starts_with("/endless")) return {.body = png, .stallAfter = 10};
        return {200, request.target == "/broken" ? "<html>" : png};
    }};
    Ref<WebImageDownloader> downloader = &SceneObject::Create("Downloader").Add<WebImageDownloader>();
    std::string notes;
    Ref<Picture> picture;
};

}

TEST_F(WebImagesTest, EachImageIsFetchedOnceAndKept) {
    Load("/a", CacheType::FileCache);
    Load("/a", CacheType::FileCache, false);
    EXPECT_TRUE(downloader->CheckRequestedImageByURL(server.GetUrl("/a")));
    EXPECT_EQ(Wait("ls s "), "ls s ");
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->GetSize(), Vector2(64, 32));
    EXPECT_EQ(picture->pivot, Vector2(0, 0));
    Load("/a", CacheType::FileCache);
    EXPECT_EQ(std::exchange(notes, ""), "ls ") << "at once";
    Load("/b", CacheType::MemCache, false);
    EXPECT_EQ(Wait("s "), "s ");
    EXPECT_EQ(server.GetRequests().size(), 2u);

    Restart();
    EXPECT_FALSE(picture);
    EXPECT_TRUE(downloader->CheckCachedImage(server.GetUrl("/a"), CacheType::FileCache));
    EXPECT_FALSE(downloader->CheckCachedImage(server.GetUrl("/b"), CacheType::MemCache)) << "kept for one run";
    Load("/a", CacheType::FileCache);
    EXPECT_EQ(std::exchange(notes, ""), "ls ");
    EXPECT_EQ(server.GetRequests().size(), 2u);
}

TEST_F(WebImagesTest, WhatIsNoImageIsRefused) {
    Load("/missing", CacheType::FileCache);
    EXPECT_EQ(Wait("f404 "), "f404 ");
    Load("/broken", CacheType::FileCache);
    EXPECT_EQ(Wait("f200 "), "f200 ");
    Load("/broken", CacheType::FileCache, false);
    EXPECT_EQ(Wait("f200 "), "f200 ");
    EXPECT_FALSE(downloader->CheckCachedImage(server.GetUrl("/missing"), CacheType::FileCache));
    EXPECT_FALSE(downloader->CheckCachedImage(server.GetUrl("/broken"), CacheType::FileCache));
    downloader->LoadWebImage("", CacheType::All, false, {}, {}, {}, [&](const auto&) { notes += "f"; });
    EXPECT_EQ(std::exchange(notes, ""), "f");

    // Damaged in the cache: it is fetched again.
    const auto file =
        WebImageDownloader::GetCachedPath(WebImageDownloader::GetHash(server.GetUrl("/a")), CacheType::FileCache);
    Files::Write(file, png.substr(0, 20));
    Load("/a", CacheType::FileCache);
    EXPECT_EQ(Wait("ls "), "ls ");
    EXPECT_EQ(Files::Read(file), png);
}

TEST_F(WebImagesTest, ThoseThatNeverEndGiveWayToOthers) {
    ApplicationSettings::Instance()->webRequestTimeout = 0.2f;
    for (const char* target : {"/endless1", "/endless2", "/a"}) Load(target, CacheType::FileCache);
    std::string heard = Wait("f0 f0 ls ");
    std::ranges::sort(heard);
    EXPECT_EQ(heard, "   00ffls") << "the image, and two failures";
}

TEST_F(WebImagesTest, AFewAreOnTheirWayAtATime) {
    answers = false;
    for (const char* target : {"/1", "/2", "/3", "/4"}) Load(target, CacheType::FileCache, false);
    Load("/first", CacheType::FileCache, true, true);
    downloader->CancelRequestedImageByURL(server.GetUrl("/4"));
    EXPECT_TRUE(RunFramesUntil(world, [&] { return running == 2; }));
    answers = true;
    EXPECT_EQ(Wait("s s s ls ").size(), 9u);
    const auto isCached = [&] { return downloader->CheckCachedImage(server.GetUrl("/4"), CacheType::FileCache); };
    EXPECT_TRUE(RunFramesUntil(world, isCached)) << "cancelled, but kept";
    EXPECT_EQ(most, 2);
    const auto requests = server.GetRequests();
    EXPECT_TRUE(requests[0].target == "/first" || requests[1].target == "/first");
    EXPECT_EQ(notes, "");
}

TEST_F(ImagesTest, FilesBecomePictures) {
    Files::Write(FileUtils::GetCachedPath("a.png"), png);
    Files::Write(FileUtils::GetCachedPath("empty"), "");
    const Ref<Picture> picture = FileImageLoader::Instance()->LoadTextureToSprite(FileUtils::GetCachedPath("a.png"));
    ASSERT_TRUE(picture);
    for (const char* name : {"empty", "missing"})
        EXPECT_EQ(FileImageLoader::Instance()->LoadTextureToSprite(FileUtils::GetCachedPath(name)), nullptr) << name;
    EXPECT_EQ(picture->GetSize(), Vector2(64, 32)) << "somebody refers to it";
}

TEST_F(ImagesTest, TheScreenIsCaptured) {
    const Screen before = Screen::Current();
    Screen::Current().width = 100;
    Screen::Current().height = 200;
    auto& camera = SceneObject::Create("Camera").Add<Camera>([](Camera& c) { c.backgroundColor = {1, 0, 0, 1}; });
    auto& capture = SceneObject::Create("Capture").Add<ScreenCapture>();
    std::shared_ptr<Texture> texture;
    const auto path = FileUtils::GetCachedPath("screen.png");
    capture.Capture({path, 0, ScaleType::RelativeScale, 0.5f}, [&](std::shared_ptr<Texture> made) { texture = made; });
    world.Frame(0.01);
    world.Frame(0.01);
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->GetSize(), Vector2(50, 100));
    EXPECT_EQ(ToColor(texture->GetPixels()[0]), Color(1, 0, 0, 1));
    EXPECT_TRUE(Files::Read(path).starts_with("\x89PNG"));
    SceneObject::Create("Cameras").Add<CameraManager>([&](CameraManager& manager) { manager.popupCamera = &camera; });
    EXPECT_EQ(CameraManager::Get(CameraType::PopupCamera), &camera);
    EXPECT_EQ(CameraManager::Get(CameraType(2)), nullptr);
    Screen::Current() = before;
}

TEST(ScreenUtils, ScalesToWholeNumbers) {
    using ScreenUtils::GetScaleSize;
    EXPECT_EQ(GetScaleSize({200, 100}, ScaleType::FixedWidth, 50), Vector2(50, 25));
    EXPECT_EQ(GetScaleSize({200, 100}, ScaleType::FixedHeight, 33), Vector2(66, 33));
    EXPECT_EQ(GetScaleSize({10, 10}, ScaleType::RelativeScale, 1.55f), Vector2(15, 15));
    EXPECT_EQ(GetScaleSize({400, 200}, {100, 100}), Vector2(200, 100));
    EXPECT_EQ(GetScaleSize({200, 400}, {300, 100}), Vector2(300, 600));
}
