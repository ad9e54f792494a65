#include "engine/motion/video/Video.h"

#include <gtest/gtest.h>

#include <thread>

#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/draw/ImageFile.h"
#include "engine/object/World.h"

using namespace Engine;

namespace {

struct VideoTest : testing::Test {
    VideoTest() {
        Files::Write(Files::GetFolders().cache / "intro/video.json", R"({"frameRate": 10})");
        for (int i = 0; i < 4; ++i) {
            Texture frame(8, 4);
            for (Pixel& pixel : frame.EditPixels()) pixel = ToPixel(Shade(i));
            Files::Write(Files::GetFolders().cache / "intro" / (std::to_string(i) + ".png"), EncodePng(frame));
        }
    }
    static Color Shade(int frame) { return {static_cast<float>(frame) / 5, 1, 0, 1}; }
    // Frames of that length until what is decoded beside them has arrived.
    bool Wait(const std::function<bool()>& done, double seconds = 0) {
        for (int i = 0; i < 2000 && !done(); ++i) {
            world.Frame(seconds);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }

    TestFolders folders;
    World world;
};

}

TEST_F(VideoTest, PlaysPicturesAtTheirRate) {
    int prepared = 0, ended = 0;
    Texture target(4, 4);
    Video& video = SceneObject::Create("Video").Add<Video>([&](Video& v) {
        v.url = Files::GetFolders().cache / "intro.mp4";
        v.playsOnEnable = false;
        v.target = &target;
        v.onPrepared.listeners.Add([&] { ++prepared; });
        v.onEnded.listeners.Add([&] { ++ended; });
    });
    video.Prepare();
    ASSERT_TRUE(Wait([&] { return prepared == 1; }));
    EXPECT_NEAR(video.GetDuration(), 0.4f, 1e-6);
    EXPECT_EQ(video.GetTexture(), &target);
    EXPECT_EQ(target.GetPixels()[5], ToPixel(Shade(0)));
    EXPECT_EQ(target.GetPixels()[0], ToPixel({0, 0, 0, 1})) << "a bar over the picture";

    video.Play();
    world.Frame(0.25);
    EXPECT_TRUE(Wait([&] { return target.GetPixels()[5] == ToPixel(Shade(2)); }));
    world.Frame(0.2);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(video.IsPlaying());
    EXPECT_TRUE(Wait([&] { return target.GetPixels()[5] == ToPixel(Shade(3)); })) << "the last one stays";
    video.loops = true;
    video.SetTime(0);
    video.Play();
    world.Frame(0.3), world.Frame(0.3);
    EXPECT_EQ(ended, 2);
    EXPECT_NEAR(video.GetTime(), 0.2f, 1e-3);
    video.Prepare();
    EXPECT_TRUE(Wait([&] { return prepared == 2; })) << "told again, for whoever waits for it";
}

TEST_F(VideoTest, ReportsWhatIsNoVideo) {
    CapturedLog log;
    Files::Write(Files::GetFolders().cache / "empty/video.json", "{}");
    Video& video =
        SceneObject::Create("Video").Add<Video>([](Video& v) { v.url = Files::GetFolders().cache / "empty"; });
    EXPECT_TRUE(Wait([&] { return !video.IsPlaying(); }));
    EXPECT_TRUE(log.Has("empty is no video"));
}
