/*
 * Plays a short known film in a world whose clock the tests move by hand, and reads its pictures
 * back from a texture. Decoding runs beside the frames, so the tests call Wait, which steps the
 * world until a result has arrived. The sound and files that hold no film are tested apart from
 * that.
 */
#include "engine/motion/video/Video.h"

#include <gtest/gtest.h>

#include <thread>

#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"

using namespace Engine;

namespace {

struct VideoTest : testing::Test {
    // Four pictures of 32 by 16, ten a second, each redder than the one before; and a tone.
    VideoTest() { std::filesystem::copy(InProject("tests/engine/data/shades.mp4"), path); }
    // Red in fifths, rounded so that small losses of the encoding don't matter: 0.39 gives 1.95
    // and counts as shade 2.
    static int ShadeOf(Pixel pixel) { return static_cast<int>(std::lround(ToColor(pixel).r * 5)); }
    // Frames of that length until what is decoded beside them has arrived.
    bool Wait(const std::function<bool()>& done, double seconds = 0) {
        // With 0 seconds a frame the film stands still while the decoder catches up. After 2000
        // rounds, at least two seconds, it gives up.
        for (int i = 0; i < 2000 && !done(); ++i) {
            world.Frame(seconds);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }

    TestFolders folders;
    World world;
    const std::filesystem::path path = Files::GetFolders().cache / "intro.mp4";
};

}

TEST_F(VideoTest, PlaysPicturesAtTheirRate) {
    int prepared = 0, ended = 0;
    Texture target(4, 4);
    Video& video = SceneObject::Create("Video").Add<Video>([&](Video& v) {
        v.url = path;
        v.playsOnEnable = false;
        v.target = &target;
        v.onPrepared.listeners.Add([&] { ++prepared; });
        v.onEnded.listeners.Add([&] { ++ended; });
    });
    video.Prepare();
    ASSERT_TRUE(Wait([&] { return prepared == 1; }));
    EXPECT_NEAR(video.GetDuration(), 0.4f, 1e-6);
    EXPECT_EQ(video.GetTexture(), &target);
    // A picture twice as wide as high takes the middle two of the four rows here, so pixel 5 lies
    // in it and pixel 0 in a bar.
    EXPECT_EQ(ShadeOf(target.GetPixels()[5]), 0);
    EXPECT_EQ(target.GetPixels()[0], ToPixel({0, 0, 0, 1})) << "a bar over the picture";

    video.Play();
    // At ten pictures a second, 0.25 falls into the third, shade 2. The next step leads to 0.45,
    // past the end at 0.4.
    world.Frame(0.25);
    EXPECT_TRUE(Wait([&] { return ShadeOf(target.GetPixels()[5]) == 2; }));
    world.Frame(0.2);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(video.IsPlaying());
    EXPECT_TRUE(Wait([&] { return ShadeOf(target.GetPixels()[5]) == 3; })) << "the last one stays";
    video.loops = true;
    video.SetTime(0);
    video.Play();
    // 0.6 seconds pass the end once and go on at 0.6 - 0.4 = 0.2. A looping film tells of its end
    // too.
    world.Frame(0.3), world.Frame(0.3);
    EXPECT_EQ(ended, 2);
    EXPECT_NEAR(video.GetTime(), 0.2f, 1e-3);
    EXPECT_TRUE(Wait([&] { return ShadeOf(target.GetPixels()[5]) < 3; })) << "from its beginning again";
    video.Prepare();
    EXPECT_TRUE(Wait([&] { return prepared == 2; })) << "told again, for whoever waits for it";
}

TEST_F(VideoTest, ItsSoundIsASound) {
    SoundClip clip;
    clip.Decode(Files::Read(path));
    EXPECT_NEAR(clip.GetLength(), 0.4f, 0.06f);
    const Samples& samples = *clip.GetSamples();
    EXPECT_GT(*std::max_element(&samples.data[0], &samples.data[samples.length]), 8000);
}

TEST_F(VideoTest, ReportsWhatIsNoVideo) {
    const std::string whole = Files::Read(path);
    // An empty file, one cut in half, and an FFmpeg list that names the good film: the list has to
    // be refused although what it names could be played.
    for (const std::string& broken :
         {std::string(), whole.substr(0, whole.size() / 2), "ffconcat version 1.0\nfile " + path.string()}) {
        CapturedLog log;
        Files::Write(Files::GetFolders().cache / "broken.mp4", broken);
        Video& video =
            SceneObject::Create("Video").Add<Video>([](Video& v) { v.url = Files::GetFolders().cache / "broken.mp4"; });
        EXPECT_TRUE(Wait([&] { return !video.IsPlaying(); }));
        EXPECT_TRUE(log.Has("is no video"));
    }
}
