/*
 * Tests music and effects that are computed from descriptions in JSON. The fixture writes a
 * songbook into a content folder, and Make builds a tune or an effect against the bundle opened
 * from it. One test reads the arranged score, one looks for the logged faults, one measures the
 * rendered noise, and the last follows a clip from a silent source to an output with a listener,
 * where its samples are made in the background.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>

#include "RunFrames.h"
#include "TestFolders.h"
#include "engine/base/Log.h"
#include "engine/content/BundleOpening.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/SoundSource.h"
#include "engine/sound/made/SoundEffect.h"
#include "engine/sound/made/Tune.h"
#include "engine/time/Background.h"

using namespace Engine;

namespace {

// A bundle with a songbook of one tune.
struct MadeSoundTest : testing::Test {
    MadeSoundTest() {
        // A bar has four beats, shared evenly by its marks: "1 - 5, ." gives one beat to each,
        // with the first note held through the second, while "4 2" gives two beats to each. The
        // form A B therefore lasts eight beats.
        Write("Songbook.json", R"({"type": "Engine.Songbook",
            "tunes": {"Song": {"form": "A B", "phrases": {"A": {"chords": "1", "melody": "1 - 5, ."}, "B": {"chords": "2", "melody": "4 2"}}}},
            "beats": {"Beat": {"tempo": 120, "bassist": "Bass", "bass": "1 5", "harmony": "c", "drums": {"Drum": "X . o ."}}},
            "instruments": {"Flute": {"program": 73, "octave": 1}, "Bass": {"program": 32, "octave": -2}}, "drums": {"Drum": 36}})");
    }
    void Write(const std::string& file, std::string_view text) const {
        std::filesystem::create_directories(folders.root / "content" / "sounds");
        std::ofstream(folders.root / "content" / "sounds" / file) << text;
    }
    template <class T>
    T& Make(const char* json) {
        // The first call opens the bundle and later ones reuse it. Files must be written before
        // that, or bundle be reset so that it is opened anew.
        if (!bundle) bundle = OpenBundle("sounds");
        Content content("test", &bundle->GetReferences());
        return *bundle->GetReferences().Make(T::StaticClass(), Json::Parse(json), content)->template Cast<T>();
    }

    TestFolders folders;
    CapturedLog log;
    World world;
    // Declared last and so destroyed first, while the world, the log and the folders are still
    // there.
    std::unique_ptr<Bundle> bundle;
};

constexpr const char* SONG =
    R"({"book": "Songbook", "tune": "Song", "beat": "Beat", "tonic": "D", "scale": "Minor", "lead": "Flute", "harmony": "Bass"})";
constexpr const char* TICK = R"({"layers": [{"tone": "Wood", "pitch": 900, "length": 0.1}]})";

std::string Keys(const Score::Part& part) {
    std::string text;
    for (const Score::Note& note : part.notes) text += fmt::format("{}@{} ", note.key, note.at);
    return text;
}

// Who plays in which round of the tune, in its eight beats.
std::string Starts(const Score::Part& part) {
    std::string text;
    // Looks at the first four rounds only: a start at beat 16 is written as 2, one at beat 32 is
    // left out.
    for (const Score::Start& start : part.starts)
        if (start.at < 32) text += fmt::format("{} ", start.at / 8);
    return text;
}

}

TEST_F(MadeSoundTest, TunesAreWrittenOutInTheirKey) {
    const Tune& song = Make<Tune>(SONG);
    Content content("test");
    const Score score = *song.Arrange(content);
    ASSERT_EQ(score.parts.size(), 5);
    // The tonic is 62 and the flute's octave adds 12, which makes 74. The comma takes the fifth an
    // octave down, from 81 to 69.
    EXPECT_EQ(Keys(score.parts[0]), "74@0 69@2 79@4 76@6 ") << "D, the A below it, G and E, an octave higher";
    // The bass is two octaves down, so the first chord starts at 62 - 24 = 38. The second would be
    // 40 43 46, but 46 is only six semitones above 40, so 52 = 40 + 12 stands in its place.
    EXPECT_EQ(Keys(score.parts[1]), "38@0 41@0 45@0 40@4 43@4 52@4 ")
        << "the second chord has an octave in place of a fifth that would not be pure";
    EXPECT_EQ(Keys(score.parts[3]), "36@0 36@2 ") << "of each bar";
    // At 120 beats a minute the eight beats take 4 seconds, so this is the time of 15 rounds.
    EXPECT_EQ(song.GetLength(), 60) << "without a repeat";
    EXPECT_EQ(Starts(score.parts[0]), "0 2 ") << "the leader's tune";
    EXPECT_EQ(Starts(score.parts[4]), "1 2 3 ") << "the accompanist's";
    EXPECT_EQ(Starts(score.parts[1]), "0 1 2 3 ") << "the chords";
    for (const LogLine& line : log.lines) ADD_FAILURE() << line.text;
}

TEST_F(MadeSoundTest, WhatIsWrongIsAFaultWithItsPlace) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"from": "Song", "type": "Engine.Tune", "tune": "Sing"})", "tune: the songbook has no \"Sing\""},
        {R"({"from": "Song", "type": "Engine.Tune", "tonic": "H"})", "tonic: expected one of"},
        {R"({"type": "Engine.SoundEffect", "layers": [{"pitch": [300, "high"]}]})",
         "layers[0]: pitch: expected a number above 0"},
        {R"({"type": "Engine.SoundEffect", "layers": []})", "a sound must have layers"},
        {R"({"type": "Engine.SoundEffect", "layers": [{"times": 1000}]})", "no longer than half a minute"}};
    // The first two cases take this tune through "from" and spoil one field each, so it has to
    // exist before the first Make.
    Write("Song.json", SONG);
    for (const auto& [json, fault] : cases) {
        const SoundClip& clip = Make<SoundClip>(json);
        EXPECT_TRUE(log.Has(fault)) << fault;
        // A faulty clip still hands out samples rather than null, so whoever plays it needs no
        // check of its own.
        EXPECT_TRUE(clip.GetSamples()) << "it stays silent";
    }
    Write(
        "Wrong.json",
        R"({"type": "Engine.Songbook", "tunes": {"Song": {"form": "A C", "phrases": {"A": {"chords": "1", "melody": "1 x | 2"}}}},
        "beats": {"Beat": {"bassist": "Bass", "harmony": "d", "drums": {"Drum": "X"}}}})");
    // The open bundle dates from before Wrong.json, so the next Make has to open another.
    bundle = nullptr;
    Make<Tune>(R"({"book": "Wrong", "tune": "Song", "beat": "Beat"})");
    // One Make must report all six: a fault in the tune doesn't end the check, and the beat is
    // gone through as well.
    for (const char* const fault :
         {"tunes[Song]: phrases[A]: each bar of the melody needs a chord", "there is no step x", "Song has no phrase C",
          "beats[Beat]: \"d\" is none of", "Beat: there is no instrument Bass", "Beat: there is no drum Drum"})
        EXPECT_TRUE(log.Has(fault)) << fault;
}

TEST_F(MadeSoundTest, NoiseStaysWhereEarsAreHoweverWideAndHighItIs) {
    for (const char* const json : {R"({"layers": [{"tone": "Noise", "pitch": 7000, "width": 1.9, "length": 0.3}]})",
                                   R"({"layers": [{"tone": "Noise", "pitch": 5000, "width": 1.8}], "bright": 3})"}) {
        const SoundFrames frames = Make<SoundEffect>(json).GetRecipe().make();
        double steps = 0, all = 0;
        for (size_t i = 2; i < frames.size(); ++i) {
            // Sets the change between values two places apart against the energy. Values that
            // don't depend on each other give about 2, a slow wave nearly 0, and a steady flip
            // between 1 and -1 gives 2 squared over 1, which is 4.
            steps += std::pow(frames[i] - frames[i - 2], 2);
            all += std::pow(frames[i], 2);
        }
        // Rules out silence, which would make the quotient below meaningless.
        EXPECT_GT(all, 1);
        EXPECT_LT(steps / all, 2) << "that of noise of all pitches; 4 is the highest there is";
    }
}

TEST_F(MadeSoundTest, IsMadeOnceAndOnlyWhereSomebodyHearsIt) {
    SceneObject& object = SceneObject::Create("Source");
    SoundSource& source = object.Add<SoundSource>([&](SoundSource& made) { made.clip = &Make<SoundEffect>(TICK); });
    source.Play();
    EXPECT_FALSE(source.clip->GetSamples()->data) << "without a device";
    world.Frame(0.05);
    EXPECT_TRUE(source.IsPlaying());
    // The tick lasts 0.1 seconds: it is still playing after 0.05 and over after 0.11, though no
    // samples were made for it.
    world.Frame(0.06);
    EXPECT_FALSE(source.IsPlaying()) << "it takes its time all the same";

    float peak = 0;
    SoundOutput::Current().listener = [&](std::span<const float> frames) {
        for (const float value : frames) peak = std::max(peak, std::abs(value));
    };
    source.Play();
    // With a listener in place the samples are needed, and a background job makes them. Without
    // waiting for it the next frame might have nothing to deliver and peak could stay 0.
    FinishBackgroundJobs();
    world.Frame(0.05);
    EXPECT_GT(peak, 0.1f);
    EXPECT_LT(peak, 0.8f);
    // Moving the bundle out makes the next Make open a second one, while the first stays alive for
    // the clip in source. Equal samples then mean that they are shared between clips of the same
    // description.
    const std::unique_ptr<Bundle> before = std::move(bundle);
    EXPECT_EQ(Make<SoundEffect>(TICK).GetSamples(), source.clip->GetSamples()) << "another machine with the same";
    // The listener refers to the local peak, so it must be gone before this function returns.
    SoundOutput::Current().listener = nullptr;
}
