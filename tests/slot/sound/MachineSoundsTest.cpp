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

// The sounds that all machines have, with what plays them.
struct MachineSoundsTest : testing::Test {
    MachineSoundsTest() {
        SoundOutput::Current().listener = [this](std::span<const float> frames) {
            for (const float value : frames) peak = std::max(peak, std::abs(value));
        };
        std::filesystem::copy(InProject("content/machines/common/sounds"), Files::GetFolders().content / "sounds");
        std::filesystem::copy(InProject("content/kit/sounds"), Files::GetFolders().content / "sounds");
        AssetBundleManager::SetLoadedAssetBundle("sounds", OpenBundle(Files::GetFolders().content / "sounds"));
        Clone(*AssetBundleManager::LoadAsset<SceneObject>("sounds", "Sound System"));
        Clone(*AssetBundleManager::LoadAsset<SceneObject>("sounds", "Sounds"), nullptr, [](SceneObject& made) {
            Content content("test", &AssetBundleManager::GetLoadedAssetBundle("sounds")->GetReferences());
            ReadFields(*made.GetComponents().back(), Json::Object{{"source", "Machine Sounds"}}, content);
        });
    }
    ~MachineSoundsTest() override { SoundOutput::Current().listener = nullptr; }

    TestFolders folders;
    CapturedLog log;
    World world;
    float peak = 0;
};

}

TEST_F(MachineSoundsTest, AllCanBeHeard) {
    const auto& sounds = AssetBundleManager::LoadAsset<GSHandlerList>("sounds", "Machine Sounds")->handlers;
    EXPECT_FALSE(sounds.empty());
    for (const auto& sound : sounds) {
        ASSERT_TRUE(sound->clip.clip) << sound->handlerId;
        const Samples& samples = *sound->clip.clip->GetSamples();
        ASSERT_TRUE(RunFramesUntil(world, [&] { return samples.ready == samples.length; }));
        peak = 0;
        GSManager::Play(sound->handlerId);
        for (int i = 0; i < 10; ++i) world.Frame(0.05);
        EXPECT_GT(peak, 0.05f) << sound->handlerId;
        EXPECT_LT(peak, 1) << sound->handlerId;
        sound->Clear();
    }
    GSManager::Instance()->GetAudioMixerSnapshot("Content_Mute")->Reach(0);
    world.Frame(0.2);
    peak = 0;
    GSManager::Play("Music");
    world.Frame(0.1);
    world.Frame(0.1);
    EXPECT_EQ(peak, 0);
    for (const LogLine& line : log.lines) ADD_FAILURE() << line.text;
}

TEST_F(MachineSoundsTest, SoundsOfABundleStayLoadedForAWhile) {
    GSClip clip;
    clip.bundleName = "sounds";
    clip.assetName = "Win Small";
    SoundClip* const loaded = clip.Load();
    ASSERT_TRUE(loaded);
    EXPECT_EQ(clip.Load(), loaded);
    clip.UnLoad();
    world.Frame(0.1);
    EXPECT_FALSE(clip.IsUnUsedPtr(0));
    clip.UnLoad();
    world.Frame(0.1);
    EXPECT_TRUE(clip.IsUnUsedPtr(0.05f));
    clip.Clear();
    EXPECT_EQ(AssetBundleManager::GetLoadedAsset("sounds", "Win Small", SoundClip::StaticClass()), nullptr);
    EXPECT_TRUE(clip.Load());
}
