/*
 * Exercises sound at two levels. The mixing tests own a SoundOutput, start voices on it and pull
 * frames out by hand, so time passes just as far as they ask and samples can be compared one by
 * one. The fixture's tests use sources and mixers in a world whose frames drive the shared current
 * output, while a listener keeps the last value heard as a measure of loudness. The final test
 * puts a device behind a pipe and checks that playing goes on when nobody reads from it.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cmath>
#include <csignal>
#include <fstream>
#include <sstream>

#include "RunFrames.h"
#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/SoundSource.h"

using namespace Engine;

namespace {

constexpr int RATE = SoundOutput::RATE;

// The start counts frames since the output began, not from now. The other number is a frame within
// the clip, which the voice takes in seconds.
std::shared_ptr<Voice> Start(SoundOutput& output, const SoundClip& clip, int64_t start = 0, int from = 0) {
    auto voice = std::make_shared<Voice>(clip.GetSamples(), nullptr, start, static_cast<double>(from) / RATE);
    EXPECT_TRUE(output.Play(voice));
    return voice;
}

// Left and right of the next frames, in the numbers that clips have.
std::vector<int> Listen(SoundOutput& output, int frames) {
    std::vector<float> mixed(2 * frames);
    output.Mix(mixed);
    std::vector<int> values;
    // Scaling by 32768 returns to the 16-bit scale: a sample of 100 is mixed as about 0.00305 and
    // rounds to 100 again.
    for (const float value : mixed) values.push_back(static_cast<int>(std::lround(value * 32768)));
    return values;
}

// A world whose sounds nobody hears but the test.
struct SoundTest : testing::Test {
    SoundTest() {
        SoundOutput::Current().listener = [this](std::span<const float> frames) {
            // The last value of a block is the right channel of its newest frame. The tone's
            // samples are 1000, so full volume gives 1 and half volume 0.5.
            loudness = frames.back() * 32768 / 1000;
        };
    }
    // The shared output outlives the fixture, and its listener holds a pointer to the fixture, so
    // it has to be taken away here.
    ~SoundTest() override { SoundOutput::Current().listener = nullptr; }
    // A source of a steady tone, as loud as 1 in the last value that was heard.
    SoundSource& Create(float seconds) {
        // The source gets a bare pointer, so the fixture keeps the clip. A second call in the same
        // test would free the clip of the first source.
        clip = std::make_unique<SoundClip>(RATE, 1, std::vector<int16_t>(static_cast<size_t>(seconds * RATE), 1000));
        return SceneObject::Create("Sound").Add<SoundSource>([&](SoundSource& source) { source.clip = clip.get(); });
    }

    CapturedLog log;
    std::unique_ptr<SoundClip> clip;
    // Declared after the clip and therefore destroyed before it, so the clip is still there while
    // the world is taken down.
    World world;
    float loudness = 0;
};

}

TEST(Mixing, PlaysEverySampleOnceUpToTheLast) {
    const int16_t values[] = {100, -200, 300, -400};
    // The same four values make four frames in mono but two in stereo.
    const SoundClip mono(RATE, 1, values), stereo(RATE, 2, values);
    SoundOutput output;
    const auto voice = Start(output, mono);
    EXPECT_EQ(Listen(output, 3), (std::vector{100, 100, -200, -200, 300, 300}));
    EXPECT_FALSE(voice->HasEnded());
    // One sample is left for two frames. The rest is silence, and the place stays at the clip's
    // end, four frames in.
    EXPECT_EQ(Listen(output, 2), (std::vector{-400, -400, 0, 0}));
    EXPECT_TRUE(voice->HasEnded());
    EXPECT_EQ(voice->GetPlace(), 4.0 / RATE);

    // Frame 0 is already past, since five frames have been mixed, and yet the voice begins at once
    // with its first sample.
    Start(output, stereo);
    // Five frames are over, so this one is due 1000 frames from now. The next 3 + 996 frames and
    // one more are silent, then comes its 100.
    Start(output, mono, 5 + 1000);
    EXPECT_EQ(Listen(output, 3), (std::vector{100, -200, 300, -400, 0, 0}));
    Listen(output, 996);
    EXPECT_EQ(Listen(output, 2), (std::vector{0, 0, 100, 100})) << "starts on its very frame";

    SoundOutput other;
    // Begins at the third sample, 300, and goes from the last, -400, straight back to the first
    // without a gap.
    Start(other, mono, 0, 2)->loops = true;
    EXPECT_EQ(Listen(other, 5), (std::vector{300, 300, -400, -400, 100, 100, -200, -200, 300, 300}));
    SoundOutput slow;
    // At half speed every second frame falls between two samples and gets their mean: -50 between
    // 100 and -200, then 50 between -200 and 300.
    Start(slow, mono)->pitch = 0.5f;
    EXPECT_EQ(Listen(slow, 4), (std::vector{100, 100, -50, -50, -200, -200, 50, 50}));
}

TEST(Mixing, ChangesWithoutClicksAndKeepsWithinBounds) {
    const SoundClip loud(RATE, 1, std::vector<int16_t>(RATE, 30000));
    SoundOutput output;
    const auto first = Start(output, loud);
    Start(output, loud);
    const int both = Listen(output, 1)[0];
    // Two voices of 30000 add up to 60000, which has to be held below full scale without becoming
    // much quieter.
    EXPECT_GT(both, 32000);
    EXPECT_LE(both, 32768);
    first->volume = 0;
    Listen(output, 1000);
    first->isStopped = true;
    Listen(output, 1000);
    EXPECT_TRUE(first->HasEnded());
    int before = Listen(output, 1)[0];
    output.volume = 0.5f;
    for (const int value : Listen(output, 400)) {
        // Steps of at most 200 spread a fall of 15000 over 75 frames or more, and 400 frames must
        // be enough to reach exactly half of 30000.
        EXPECT_LE(before - value, 200);
        before = value;
    }
    EXPECT_EQ(before, 15000);
}

TEST(Mixing, WhatIsReadyTooLateIsNeverHeard) {
    const auto play = [](double readyAfter, bool loops) {
        // The data is filled in right away, but the voice stays silent until the count of ready
        // samples is raised below.
        const auto made = std::make_shared<Samples>(RATE, 1, RATE);
        std::fill_n(made->data.get(), RATE, int16_t{1000});
        SoundOutput output;
        const SoundClip clip{std::shared_ptr<const Samples>(made)};
        Start(output, clip)->loops = loops;
        EXPECT_EQ(Listen(output, static_cast<int>(readyAfter * RATE)).back(), 0);
        made->ready = made->length;
        return Listen(output, 1000).back();
    };
    // The limit for a sound that plays once lies somewhere between 0.1 and 0.2 seconds. A loop may
    // begin later than that.
    EXPECT_EQ(play(0.1, false), 1000);
    EXPECT_EQ(play(0.2, false), 0);
    EXPECT_EQ(play(0.2, true), 1000) << "music";
}

TEST(Mixing, MusicGivesWayToAFanfareAndComesBackGently) {
    // The fanfare consists of zeros, so whatever is heard during it is the music alone.
    const SoundClip tone(RATE, 1, std::vector<int16_t>(10 * RATE, 1000)), fanfare(RATE, 1, std::vector<int16_t>(RATE));
    const auto music = std::make_shared<Gain>();
    music->besideFanfares = 0.1f;
    SoundOutput output;
    EXPECT_TRUE(output.Play(std::make_shared<Voice>(tone.GetSamples(), music, 0, 0)));
    EXPECT_EQ(Listen(output, 1000).back(), 1000);
    const auto play = [&](float volume) {
        const auto voice = std::make_shared<Voice>(fanfare.GetSamples(), nullptr, 0, 0);
        voice->isFanfare = true;
        voice->volume = volume;
        EXPECT_TRUE(output.Play(voice));
    };
    // A fanfare at volume 0 must not push the music down, neither while it lasts nor afterwards.
    play(0);
    EXPECT_EQ(Listen(output, RATE + 1000).back(), 1000) << "it is muted";
    play(1);
    // Three quarters into the fanfare of one second, the music is at a tenth: 1000 * 0.1.
    EXPECT_EQ(Listen(output, RATE * 3 / 4).back(), 100);
    // This ends 0.25 seconds after the fanfare. A steady rise of 1000 in 0.3 seconds has then
    // added 5/6 of 1000 to the 100, about 933.
    EXPECT_NEAR(Listen(output, RATE / 2).back(), 100 + 1000 * 5 / 6, 20);
    EXPECT_EQ(Listen(output, RATE).back(), 1000);
}

TEST_F(SoundTest, SourcesPlayInTheTimeOfTheFrames) {
    SoundSource& source = Create(1);
    source.PlayAfter(0.5f);
    // A source that is still waiting for its delay already counts as playing.
    EXPECT_TRUE(source.IsPlaying());
    world.Frame(0.4);
    EXPECT_EQ(loudness, 0);
    // One second has passed in all, half of it as the delay, so the clip is at 0.5.
    world.Frame(0.6);
    EXPECT_NEAR(source.GetTime(), 0.5, 1e-4);
    EXPECT_NEAR(loudness, 1, 1e-4);
    source.Pause();
    world.Frame(5);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_NEAR(source.GetTime(), 0.5, 0.01);
    source.Resume();
    source.SetTime(0.2f);
    world.Frame(0.1);
    EXPECT_NEAR(source.GetTime(), 0.3, 1e-4);
    source.PlayOnce(*clip, 0.5f);
    source.SetVolume(0.5f);
    world.Frame(0.1);
    // The source's volume applies to the single sound as well: 0.5 for its own clip plus 0.5 * 0.5
    // for the other.
    EXPECT_NEAR(loudness, 0.75, 1e-4);
    world.Frame(0.7);
    // The own clip was at 0.4 and has run out. The other, begun at that frame, is at 0.8 of its
    // second and still adds 0.25.
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(source.GetTime(), 1);
    EXPECT_NEAR(loudness, 0.25, 1e-4) << "the other one lasts longer";
    source.SetLooping(true);
    source.Play();
    world.Frame(7.5);
    EXPECT_TRUE(source.IsPlaying());
    // After 7.5 seconds a looping clip of one second is in its eighth round, halfway through.
    EXPECT_NEAR(source.GetTime(), 0.5, 1e-4);
    source.sceneObject->SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    world.Frame(0.1);
    EXPECT_EQ(loudness, 0);
    EXPECT_NEAR(SoundOutput::Current().GetTime(), world.clock.realTime, 1e-4);
}

TEST_F(SoundTest, SnapshotsMoveTheGroupsOfAMixer) {
    SoundMixer mixer;
    Content content("Mixer");
    mixer.Load(R"({"groups": [{"name": "All"}, {"name": "Music", "above": "All", "level": -6, "parameter": "music"},
                              {"name": "Lost", "above": "None"}],
                   "snapshots": [{"name": "Quiet", "levels": {"Music": -26, "All": -20}}, {"name": "Usual"},
                                 {"name": "Mute", "levels": {"All": -80}}]})",
               content);
    EXPECT_TRUE(log.Has("there is no group None before Lost"));
    const auto snapshot = [&](const char* name) { return mixer.FindPart(name)->Cast<SoundSnapshot>(); };
    SoundSource& source = Create(100);
    source.group = mixer.FindPart("Music")->Cast<SoundGroup>();
    source.Play();
    const auto decibels = [&] {
        world.Frame(0.01);
        // The tone has loudness 1 at full volume, which is 0 decibels. The frame before it is
        // needed for changed levels to be heard.
        return 20 * std::log10(loudness);
    };
    EXPECT_NEAR(decibels(), -6, 0.01);
    snapshot("Quiet")->Reach(2);
    world.Frame(1);
    // Levels along a chain of groups add up. After one of two seconds Music has gone from -6 to
    // -16 and All from 0 to -10.
    EXPECT_NEAR(decibels(), -6 - 10 - 10, 0.01) << "halfway";
    world.Frame(3);
    EXPECT_NEAR(decibels(), -26 - 20, 0.01);
    const SoundSnapshot* const both[] = {snapshot("Quiet"), snapshot("Usual")};
    mixer.Reach(both, std::array{1.0f, 3.0f}, 0);
    // Weights count by their share of the sum. Quiet gives -46 in all, and Usual, which names no
    // levels, keeps the groups' own -6: (46 + 3 * 6) / 4 = 16.
    EXPECT_NEAR(decibels(), -(26 + 20 + 3 * 6) / 4.0, 0.01);
    EXPECT_TRUE(mixer.SetParameter("music", -4));
    // The parameter is added to the level and doesn't replace it: Music goes from -11 to -15, and
    // All stays at -5.
    EXPECT_NEAR(decibels(), -16 - 4, 0.01);
    EXPECT_EQ(mixer.GetParameter("music"), -4);
    EXPECT_FALSE(mixer.SetParameter("sounds", 0));
    EXPECT_FALSE(mixer.GetParameter("sounds"));
    snapshot("Mute")->Reach(0);
    world.Frame(0.01);
    // A level of -80 is complete silence, not a factor of 0.0001.
    EXPECT_EQ(loudness, 0);
}

TEST_F(SoundTest, ReadsWavAndOgg) {
    // Two frames of two channels in eight bits.
    const std::string wav(
        "RIFF\x28\0\0\0WAVEfmt \x10\0\0\0\x01\0\x02\0\x40\x1f\0\0\x80\x3e\0\0\x02\0\x08\0data\x04\0\0\0"
        "\x80\xc0\x40\x80",
        48);
    SoundClip small;
    small.Decode(wav);
    const Samples& samples = *small.GetSamples();
    EXPECT_EQ(samples.rate, 8000);
    ASSERT_EQ(samples.length, 2);
    EXPECT_EQ(samples.data[0], 0);
    // Bytes in a WAV file are unsigned around 0x80, so 0xc0 lies 0x40 above the middle and becomes
    // 0x4000 in sixteen bits.
    EXPECT_NEAR(samples.data[1], 0x4000, 1);
    EXPECT_NEAR(samples.data[2], -0x4000, 1);

    std::ostringstream ogg;
    ogg << std::ifstream(InProject("tests/engine/data/tone.ogg"), std::ios::binary).rdbuf();
    SoundClip tone;  // two seconds of 200 Hz at half the volume
    tone.Decode(ogg.str());
    EXPECT_EQ(tone.GetLength(), 2);
    // The length is known right after decoding, but the samples arrive while frames go on: two
    // seconds at 8000 make 16000.
    EXPECT_TRUE(RunFramesUntil(world, [&] { return tone.GetSamples()->ready == 16000; }));
    double error = 0;
    for (int i = 0; i < 16000; ++i)
        error += std::abs(tone.GetSamples()->data[i] / 32768.0 - 0.5 * std::sin(i * 2 * 3.14159265358979 * 200 / 8000));
    EXPECT_LT(error / 16000, 0.02);

    for (const std::string& broken :
         {std::string("OggS"), ogg.str().substr(0, 200), std::string("RIFF"), wav.substr(0, 20)})
        EXPECT_THROW(SoundClip().Decode(broken), std::runtime_error) << broken.size();
    SoundClip cut;
    // A file that breaks off after its headers is accepted and just becomes shorter, unlike the
    // stumps above.
    cut.Decode(ogg.str().substr(0, 3000));
    EXPECT_LT(cut.GetLength(), 2);
}

// Like a sound server, a pipe takes what is played only as long as somebody listens at its other end.
TEST_F(SoundTest, ADeviceMayHangAndComeBackAtAnyTime) {
    const TestFolders folders;
    const std::string server = folders.root / "server";
    ASSERT_EQ(mkfifo(server.c_str(), 0600), 0);
    // SDL's disk driver writes the sound to a file instead of a card. It reads these variables
    // when sound is started, so they must be set before the device is opened.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", server.c_str(), 1);
    SoundOutput& output = SoundOutput::Current();
    SoundSource& source = Create(0.05f);
    // Plays the short clip once and waits for its end, which shows that time passes for sources
    // whatever the device is doing.
    const auto goesOn = [&] {
        source.SetLooping(false);
        source.Play();
        return RunFramesUntil(world, [&] { return !source.IsPlaying(); });
    };
    output.OpenDevice();
    EXPECT_TRUE(goesOn()) << "it isn't there yet";

    // Without O_NONBLOCK, opening would wait for a writer, and reading an empty pipe would stop
    // the very frames that fill it.
    const int listener = open(server.c_str(), O_RDONLY | O_NONBLOCK);
    source.SetLooping(true);
    source.Play();
    const auto hears = [&] {
        float frame = 0;
        // Empties the pipe value by value until the tone turns up. Otherwise the next frame tries
        // again.
        while (read(listener, &frame, sizeof frame) == sizeof frame)
            if (std::abs(frame - 1000 / 32768.0f) < 1e-3f) return true;
        return false;
    };
    EXPECT_TRUE(RunFramesUntil(world, hears));
    EXPECT_TRUE(goesOn()) << "nobody listens any more, and the pipe is full";
    source.SetLooping(true);
    source.Play();
    EXPECT_TRUE(RunFramesUntil(world, hears));
    source.SetLooping(false);

    // Whoever leaves doesn't wait for it.
    EXPECT_TRUE(
        RunFramesUntil(world, [&, begin = world.clock.realTime] { return world.clock.realTime > begin + 0.3; }));
    const auto begin = std::chrono::steady_clock::now();
    output.CloseDevice();
    // The pipe is full again at this point, so closing must not wait for a write to finish.
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));
    EXPECT_TRUE(goesOn());
    // Writing to a pipe without a reader raises SIGPIPE, which would end the whole test program,
    // so it is ignored before the reader closes.
    std::signal(SIGPIPE, SIG_IGN);
    close(listener);
    unsetenv("SDL_AUDIODRIVER");
    unsetenv("SDL_DISKAUDIOFILE");
}
