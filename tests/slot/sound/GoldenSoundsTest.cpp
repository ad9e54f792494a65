/*
 * Plays each sound of one machine's bundle through the sound system and measures the loudest
 * sample that reaches the output. The fixture copies the sounds into the test's content folder,
 * opens them there as the loaded bundle "golden" and clones its "Sound System" object, after which
 * GSManager can play by id. The second test follows how long a GSClip keeps its asset once it is
 * let go.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "RunFrames.h"
#include "TestFolders.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/base/Log.h"
#include "engine/content/BundleOpening.h"
#include "engine/sound/SoundOutput.h"
#include "slot/engine/sound/GSHandlerList.h"
#include "slot/engine/sound/GSManager.h"

using namespace RedoDoror;

namespace {

// The golden machine's own sounds, with what plays them.
struct GoldenSoundsTest : testing::Test {
    GoldenSoundsTest() {
        SoundOutput::Current().listener = [this](std::span<const float> frames) {
            for (const float value : frames) peak = std::max(peak, std::abs(value));
        };
        std::filesystem::copy(InProject("content/machines/golden/sounds"), Files::GetFolders().content / "golden");
        AssetBundleManager::SetLoadedAssetBundle("golden", OpenBundle(Files::GetFolders().content / "golden"));
        Clone(*AssetBundleManager::LoadAsset<SceneObject>("golden", "Sound System"));
    }
    // The listener writes to peak through this fixture, so it must be gone before the fixture is.
    ~GoldenSoundsTest() override { SoundOutput::Current().listener = nullptr; }

    TestFolders folders;
    CapturedLog log;
    World world;
    float peak = 0;
};

}

TEST_F(GoldenSoundsTest, AllCanBeHeard) {
    const auto& sounds = AssetBundleManager::LoadAsset<GSHandlerList>("golden", "Golden Sounds")->handlers;
    EXPECT_EQ(sounds.size(), 17u);
    for (const auto& sound : sounds) {
        ASSERT_TRUE(sound->clip.clip) << sound->handlerId;
        const Samples& samples = *sound->clip.clip->GetSamples();
        // Waits until the whole clip is ready, or the peak could be that of a part of it.
        ASSERT_TRUE(RunFramesUntil(world, [&] { return samples.ready == samples.length; }));
        peak = 0;
        GSManager::Play(sound->handlerId);
        for (int i = 0; i < 10; ++i) world.Frame(0.05);
        EXPECT_GT(peak, 0.05f) << sound->handlerId;
        EXPECT_LT(peak, 1) << sound->handlerId;
        sound->Clear();
    }
    // Reached in no time, so the music below must be silent from its first frame.
    GSManager::Instance()->GetAudioMixerSnapshot("Content_Mute")->Reach(0);
    peak = 0;
    GSManager::Play("Music");
    world.Frame(0.1);
    world.Frame(0.1);
    EXPECT_EQ(peak, 0);
    for (const LogLine& line : log.lines) ADD_FAILURE() << line.text;
}

TEST_F(GoldenSoundsTest, SoundsOfABundleStayLoadedForAWhile) {
    GSClip clip;
    clip.bundleName = "golden";
    clip.assetName = "Win Small";
    SoundClip* const loaded = clip.Load();
    ASSERT_TRUE(loaded);
    EXPECT_EQ(clip.Load(), loaded);
    clip.UnLoad();
    world.Frame(0.1);
    // Two loads need two calls of UnLoad: after the first the clip still counts as used, however
    // short the time asked for.
    EXPECT_FALSE(clip.IsUnUsedPtr(0));
    clip.UnLoad();
    world.Frame(0.1);
    EXPECT_TRUE(clip.IsUnUsedPtr(0.05f));
    clip.Clear();
    EXPECT_EQ(AssetBundleManager::GetLoadedAsset("golden", "Win Small", SoundClip::StaticClass()), nullptr);
    EXPECT_TRUE(clip.Load());
}
