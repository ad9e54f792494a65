/*
 * Checks that machines and bonus games differ in their music, and that made sounds play at a fair
 * level until they are muted. For the music, each place's palette is derived, its tune is arranged
 * to a score, and the score is boiled down to an Impression that is compared with those of the
 * places before it. For the playing, the "kit" bundle gives the sound system, a machine's bundle
 * gives the sounds, and a listener on the output keeps the peak. The fixture opens the project's
 * own content, so a change to a palette or the songbook can fail these tests.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "TestFolders.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/base/Log.h"
#include "engine/content/BundleOpening.h"
#include "engine/content/Derivation.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/made/Tune.h"
#include "engine/time/Background.h"
#include "slot/engine/sound/GSHandlerList.h"
#include "slot/engine/sound/GSManager.h"

using namespace RedoDoror;

namespace {

// The game's own content, with what plays its sounds.
struct MachineSoundsTest : testing::Test {
    MachineSoundsTest() {
        // Content is read from the project itself, while data and cache go to the test's own
        // folder.
        Files::SetFolders({InProject("content"), folders.root / "data", folders.root / "cache"});
        OpenBuiltIn();
        AssetBundleManager::SetLoadedAssetBundle("kit", OpenBundle("kit"));
    }
    // Both are static state that outlives the fixture. The listener of the mute test also refers
    // to a local of that test, which is gone by now, while the world is destroyed only after this
    // body.
    ~MachineSoundsTest() override {
        SoundOutput::Current().listener = nullptr;
        AssetSource::builtIn = nullptr;
    }

    // Makes an asset from JSON with the bundle's references, so that a "from" in it is looked up
    // there. Gives null if nothing was made.
    template <class T>
    static T* Make(Bundle& bundle, const Json& json) {
        Content content("test", &bundle.GetReferences());
        Asset* const made = bundle.GetReferences().Make(T::StaticClass(), json, content);
        return made ? made->Cast<T>() : nullptr;
    }

    TestFolders folders;
    CapturedLog log;
    World world;
};

// What a listener notices first of a loop: its notes from the tonic on, its rhythm and its instruments, until the tune
// has gone round once.
struct Impression {
    // The score is only read. Beats is the length of one round of the tune and must be above zero,
    // as each position is divided by it.
    explicit Impression(const Score& score, int tonic, double beats) {
        constexpr int CELLS = 256;
        for (const Score::Part& part : score.parts)
            for (const Score::Start& start : part.starts)
                for (const Score::Note& note : part.notes) {
                    // The round is cut into 256 equal cells, whatever its length, so tunes of
                    // different lengths can be compared. In a round of 32 beats, a note at beat 8
                    // falls in cell 8 / 32 * 256 = 64.
                    const int cell = static_cast<int>((start.at + note.at) / beats * CELLS);
                    // Whatever starts after the first round is left out, and would otherwise index
                    // past the end of the vectors.
                    if (cell >= CELLS) continue;
                    // Levels are in decibels and add up: -4 and -2 make about 0.5, times the
                    // velocity. Each cell has twelve slots, one for each pitch class. Counted from
                    // tonic 62, key 67 is slot (67 + 120 - 62) % 12 = 5, so the same tune in
                    // another key looks the same. The 120 keeps keys below the tonic from giving a
                    // negative slot. Drums have no tonic and are not shifted.
                    const double weight = std::pow(10, (part.level + start.level) / 20) * note.velocity;
                    (part.isDrums ? rhythm : notes)[12 * cell + (note.key + 120 - (part.isDrums ? 0 : tonic)) % 12] +=
                        weight;
                    colour[part.isDrums ? 128 : part.program] += weight;
                }
    }
    // Pearson's correlation, from -1 to 1. Loudness as a whole cancels out, so a tune that is only
    // louder still counts as the same. Each vector needs some variation: equal values throughout
    // give 0 / 0, and such a result never passes the test for being below 0.8.
    static double Correlate(const std::vector<double>& a, const std::vector<double>& b) {
        const auto size = static_cast<double>(a.size());
        const double meanA = std::accumulate(a.begin(), a.end(), 0.0) / size,
                     meanB = std::accumulate(b.begin(), b.end(), 0.0) / size;
        double both = 0, ownA = 0, ownB = 0;
        for (size_t i = 0; i < a.size(); ++i) {
            both += (a[i] - meanA) * (b[i] - meanB);
            ownA += (a[i] - meanA) * (a[i] - meanA);
            ownB += (b[i] - meanB) * (b[i] - meanB);
        }
        return both / std::sqrt(ownA * ownB);
    }
    // 1 is the same.
    double LikenessTo(const Impression& other) const {
        return (Correlate(notes, other.notes) + Correlate(rhythm, other.rhythm) + Correlate(colour, other.colour)) / 3;
    }

    // The last slot of colour, 128, is shared by all drum parts, after the 128 programs. Rhythm
    // copies notes, so it must be declared after it.
    std::vector<double> notes = std::vector<double>(12 * 256), rhythm = notes, colour = std::vector<double>(129);
};

}

TEST_F(MachineSoundsTest, EachMachineHasMusicOfItsOwn) {
    std::vector<std::filesystem::path> places;
    for (const auto& machine : std::filesystem::directory_iterator(InProject("content/machines")))
        if (machine.path().filename() != "common") places.push_back(machine.path());
    for (const auto& bundle : std::filesystem::directory_iterator(InProject("content")))
        if (bundle.path().filename().string().starts_with("mg") &&
            std::filesystem::exists(bundle.path() / "Palette.json"))
            places.push_back(bundle.path());

    const Songbook& book = *AssetBundleManager::LoadAsset<Songbook>("kit", "Songbook");
    // Holds both kinds of pairs, tune with beat and lead with harmony, each with the first place
    // that uses it, so that a failure can name that place.
    std::map<std::pair<std::string, std::string>, std::filesystem::path> taken;
    std::vector<std::pair<std::string, Impression>> heard;
    for (const std::filesystem::path& place : places) {
        SCOPED_TRACE(place);
        const std::unique_ptr<Bundle> bundle = OpenBundle(place);
        Content content(place, &bundle->GetReferences());
        const Json palette = DeriveAsset(Json::Object{{"tune", "$tune"},
                                                      {"beat", "$beat"},
                                                      {"tonic", "$tonic"},
                                                      {"scale", "$scale"},
                                                      {"lead", "$lead"},
                                                      {"harmony", "$harmony"}},
                                         content);
        const auto said = [&](const char* word) { return palette[word].Text(); };
        for (const auto& [one, other] : {std::pair("tune", "beat"), std::pair("lead", "harmony")}) {
            const auto [before, isNew] = taken.try_emplace({said(one), said(other)}, place);
            EXPECT_TRUE(isNew) << before->second << " has " << said(one) << " and " << said(other) << " too";
        }

        Tonic tonic{};
        MusicalScale scale{};
        TypeOf<Tonic>().Read(&tonic, palette["tonic"], content);
        TypeOf<MusicalScale>().Read(&scale, palette["scale"], content);
        const MusicalKey key(tonic, scale);
        const Songbook::Tune* const tune = book.tunes.Find(said("tune"));
        ASSERT_TRUE(tune);
        // A chord may stand only on a step whose fifth lies seven semitones above it within the
        // scale. In a major scale this rules out the seventh step, whose fifth is diminished.
        for (const auto& [name, phrase] : tune->phrases)
            for (const std::string_view root : SplitWords(phrase.chords))
                EXPECT_TRUE(key.HasPureFifth(*StepOf(root)))
                    << "chord " << root << " of " << said("tune") << " in " << said("scale");

        const std::optional<Score> score = Make<Tune>(*bundle, Json::Object{{"from", "Tune"}})->Arrange(content);
        ASSERT_TRUE(score);
        // Each chord lasts tune->beats beats, so a form of three phrases with four chords each, at
        // 4 beats, takes 3 * 4 * 4 = 48.
        double beats = 0;
        for (const std::string_view phrase : SplitWords(tune->form))
            beats += static_cast<double>(SplitWords(tune->phrases.Find(phrase)->chords).size()) * tune->beats;
        const Impression own(*score, key.Note(1), beats);
        // Only earlier places are compared, and the place itself is added afterwards, so each pair
        // is met once and none meets itself.
        for (const auto& [name, other] : heard) EXPECT_LT(own.LikenessTo(other), 0.8) << name;
        heard.emplace_back(place.filename(), own);
    }
    for (const LogLine& line : log.lines) ADD_FAILURE() << line.text;
}

TEST_F(MachineSoundsTest, AreHeardUntilTheyAreMuted) {
    float peak = 0;
    SoundOutput::Current().listener = [&](std::span<const float> frames) {
        for (const float value : frames) peak = std::max(peak, std::abs(value));
    };
    const std::unique_ptr<Bundle> machine = OpenBundle("machines/golden");
    Clone(*AssetBundleManager::LoadAsset<SceneObject>("kit", "Sound System"));
    // The clone's last component gets the golden machine's sounds as its source, looked up through
    // that machine's references and not the kit's.
    Clone(*AssetBundleManager::LoadAsset<SceneObject>("kit", "Sounds"), nullptr, [&](SceneObject& made) {
        Content content("test", &machine->GetReferences());
        ReadFields(*made.GetComponents().back(), Json::Object{{"source", Json::Object{{"from", "Machine Sounds"}}}},
                   content);
    });
    // Sounds are made by background jobs, so these must finish before the half second that is
    // measured. The peak is reset after them, and the handler is cleared at the end so that the
    // sound does not run on into the next one.
    const auto listenTo = [&](const char* id) {
        GSManager::Play(id);
        FinishBackgroundJobs();
        peak = 0;
        for (int i = 0; i < 10; ++i) world.Frame(0.05);
        GSManager::Instance()->GetHandler(id).Clear();
        return peak;
    };
    for (const char* const id : {"Reel_Stop_1", "Scatter_Land", "Win_2"}) {
        EXPECT_GT(listenTo(id), 0.05f) << id;
        // Peak still holds what the call above measured.
        EXPECT_LT(peak, 0.8f) << id;
    }
    GSManager::Instance()->GetAudioMixerSnapshot("Content_Mute")->Reach(0);
    world.Frame(0.2);
    EXPECT_EQ(listenTo("Music"), 0);
    for (const LogLine& line : log.lines) ADD_FAILURE() << line.text;
}

TEST_F(MachineSoundsTest, SoundsOfABundleStayLoadedForAWhile) {
    GSClip clip;
    clip.bundleName = "kit";
    clip.assetName = "Casino Ambience";
    SoundClip* const loaded = clip.Load();
    ASSERT_TRUE(loaded);
    EXPECT_EQ(clip.Load(), loaded);
    // The clip was loaded twice, so one UnLoad leaves it in use. Only after the second does the
    // time count, and 0.1 seconds are then more than the 0.05 asked for.
    clip.UnLoad();
    world.Frame(0.1);
    EXPECT_FALSE(clip.IsUnUsedPtr(0));
    clip.UnLoad();
    world.Frame(0.1);
    EXPECT_TRUE(clip.IsUnUsedPtr(0.05f));
    clip.Clear();
    EXPECT_EQ(AssetBundleManager::GetLoadedAsset("kit", "Casino Ambience", SoundClip::StaticClass()), nullptr);
    EXPECT_TRUE(clip.Load());
}
