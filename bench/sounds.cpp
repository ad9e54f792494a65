// How the music and the effects that are made of text come out, for nobody hears them while they are written.
//
//     bench/run sounds                        all of them
//     bench/run sounds FOLDER pharaoh reef    those of some machines, and as WAV files to hear
#include <cmath>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <map>

#include "Figures.h"
#include "TestFolders.h"
#include "engine/content/BundleOpening.h"
#include "engine/object/World.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/made/Orchestra.h"
#include "engine/sound/made/Tune.h"

using namespace Engine;

namespace {

// Expects values from -1 to 1, the two channels in turn; 0.5 is written as 16384. Anything larger
// wouldn't fit into 16 bits.
void WriteWav(const std::filesystem::path& path, const SoundFrames& frames) {
    std::vector<int16_t> values;
    for (const float value : frames) values.push_back(static_cast<int16_t>(std::lround(value * 32767)));
    constexpr uint32_t RATE = SoundOutput::RATE;
    const auto size = static_cast<uint32_t>(2 * values.size());
    // Underscores stand for zero bytes, which would end the literal if written as such; the dots
    // and the word rate hold places for the numbers put in below. The rest says uncompressed, two
    // channels, four bytes a frame and 16 bits a value.
    std::string header = "RIFF....WAVEfmt \x10___\x01_\x02_rate.all\x04_\x10_data....";
    std::ranges::replace(header, '_', '\0');
    const auto put = [&](size_t at, uint32_t number) { std::memcpy(header.data() + at, &number, 4); };
    // The first size counts all that follows its own field: 36 bytes of the 44 in the header, and
    // the values. The numbers are copied as they lie in memory, so this needs a little-endian
    // processor, as WAV does.
    put(4, size + 36), put(24, RATE), put(28, 4 * RATE), put(40, size);
    std::ofstream(path, std::ios::binary)
        .write(header.data(), std::ssize(header))
        .write(reinterpret_cast<const char*>(values.data()), size);
}

// How large the step from the last frame to the first is, beside the steepest steps within.
double MeasureSeam(const SoundFrames& frames) {
    std::vector<float> steps;
    // Two back is the same channel, since left and right take turns.
    for (size_t i = 2; i < frames.size(); ++i) steps.push_back(std::abs(frames[i] - frames[i - 2]));
    // Leaves out the steepest thousandth: of 100,000 steps, 100 are steeper than this one. A few
    // clicks within the loop thus can't excuse a bad seam.
    const auto steep = steps.end() - std::ssize(steps) / 1000 - 1;
    std::ranges::nth_element(steps, steep);
    // Compares the left channel only: the first value with the last but one. The floor keeps
    // silence from dividing by zero.
    return std::abs(frames[0] - frames[frames.size() - 2]) / std::max(*steep, 1e-6f);
}

// What is left below some 12 kHz, where ears are good: two poles, passed three times.
SoundFrames LeaveAudible(SoundFrames frames) {
    // The tangent corrects the cut for the sampling, so that it lies at 12 kHz exactly. With this
    // damping each pass takes off 3 dB there, and the three together 9.
    const double cut = std::tan(M_PI * 12000 / SoundOutput::RATE), damping = std::sqrt(2.0);
    // Six rounds are three passes for each of two channels: an even side filters the left, an odd
    // one the right. Each begins with an empty filter, and a later pass works on what the earlier
    // one has left in the same frames.
    for (size_t side = 0; side < 6; ++side) {
        double band = 0, low = 0;
        for (size_t i = side % 2; i < frames.size(); i += 2) {
            const double through = (band + cut * (frames[i] - low)) / (1 + cut * (cut + damping)),
                         left = low + cut * through;
            band = 2 * through - band;
            low = 2 * left - low;
            frames[i] = static_cast<float>(left);
        }
    }
    return frames;
}

// All sounds that a file lists, each with its variants.
void FindSounds(const Json& json, std::vector<std::pair<std::string, Json>>& found) {
    // A clip that isn't an object describes nothing to be made, so it is passed over. The search
    // goes on below it all the same, as sounds may be nested at any depth.
    if (const Json& id = json["handlerId"]; !id.IsNull() && json["clip"].Is<Json::Object>()) {
        found.emplace_back(id.Text(), json["clip"]);
        for (const Json& variant : json["variants"].Items()) found.emplace_back(id.Text() + " too", variant);
    }
    for (const auto& [name, member] : json.Members()) FindSounds(member, found);
    for (const Json& item : json.Items()) FindSounds(item, found);
}

// Remembers only the worst case of each kind, with its name, while bundle after bundle is
// measured. Print comes last and turns these into figures.
class Measuring {
public:
    explicit Measuring(std::filesystem::path folder) : folder(std::move(folder)) {}

    void MeasureMusic(const std::filesystem::path& place) {
        const auto bundle = OpenBundle(place);
        const std::string name = place.filename();
        for (const char* const mood : {"Base", "FreeSpins", "Bonus"}) {
            // Used without asking for null: each of the three moods must be something that can be
            // made, never a recording.
            MadeClip& clip = *Make(*bundle, Json::Object{{"from", "Tune"}, {"mood", mood}});
            const SoundFrames frames = Time(name + ' ' + mood, clip, slowestLoop);
            Save(name + ' ' + mood, frames);
            // The aim is -24, and both sides count: -22.5 and -25.5 are each 1.5 off, just at the
            // bound.
            Note(name + ' ' + mood, std::abs(MeasureLoudness(frames) + 24), wrongLoudness);
            Note(name + ' ' + mood, MeasureSeam(frames), widestSeam);
            NotePeak(name, frames);
            Content content(name, &bundle->GetReferences());
            // The notes themselves are needed here, for one that is too soft can't be told from
            // the finished sound.
            const Score score = *clip.Cast<Tune>()->Arrange(content);
            for (const Score::Part& part : score.parts) FindSilentNotes(name + ' ' + mood, part);
            // Music of 64 seconds gives -4, which Note ignores, as the worst starts at 0. Music of
            // 50 gives 10 and breaks the bound.
            Note(name + ' ' + mood, 60 - clip.GetLength(), earliestRepeat);
        }
        for (int grade = 1; grade <= 7; ++grade) {
            const std::string fanfare = "Win " + std::to_string(grade);
            const SoundFrames frames =
                Time(name + ' ' + fanfare, *Make(*bundle, Json::Object{{"from", fanfare}}), slowestFanfare);
            Save(name + ' ' + fanfare, frames);
            // Grades count from 1 and the table from 0. Greater wins are meant to be louder, so
            // each grade has its own aim.
            Note(name + ' ' + fanfare, std::abs(MeasureLoudness(frames, true) - LOUDNESS_OF_FANFARES[grade - 1]),
                 wrongLoudness);
            NotePeak(name, frames);
        }
    }

    // Those that a bundle lists, or another one in its place.
    void MeasureEffects(const std::filesystem::path& place, const std::filesystem::path& listed) {
        const auto bundle = OpenBundle(place);
        std::vector<std::pair<std::string, Json>> sounds;
        for (const auto& file : std::filesystem::recursive_directory_iterator(listed))
            if (file.path().extension() == ".json") FindSounds(Json::Parse(Files::Read(file.path())), sounds);
        for (const auto& [id, json] : sounds) {
            MadeClip* const clip = Make(*bundle, json);
            // Recordings have nothing to make, and tunes are judged in MeasureMusic, by another
            // loudness.
            if (!clip || clip->Cast<Tune>()) continue;
            const std::string name = listed.filename().string() + ' ' + id;
            const SoundFrames frames = Time(name, *clip, slowestEffect);
            Save(name, frames);
            Note(name, std::abs(MeasureLoudness(frames, true) + 20), wrongLoudness);
            NotePeak(name, frames);
            // An effect can reach -20 with tones so high that few hear them. Measured again
            // without those, it may lose up to 9 decibels before it counts as silent.
            const double audible = MeasureLoudness(LeaveAudible(frames), true);
            if (audible > -29) continue;
            std::printf("%s can't be heard\n", name.c_str());
            ++silentEffects;
        }
    }

    int Print() const {
        Figures figures;
        // The name under each figure tells which sound to look at. It stays empty if nothing was
        // above 0.
        const auto print = [&](const char* what, const Worst& worst, double bound) {
            figures.AtMost(what, worst.value, bound);
            std::printf("    %s\n", worst.name.c_str());
        };
        print("decibels that a clip is off its loudness", wrongLoudness, 1.5);
        print("the highest peak", highestPeak, 0.751);
        print("the widest seam of a loop, beside its steepest steps", widestSeam, 2);
        figures.AtMost("effects that can't be heard", silentEffects, 0);
        figures.AtMost("notes that are lost beside those around them", silentNotes, 0);
        print("seconds that music falls short of a minute without a repeat", earliestRepeat, 0);
        print("seconds to make a loop", slowestLoop, 2);
        print("seconds to make a fanfare", slowestFanfare, 1);
        print("seconds to make an effect", slowestEffect, 0.3);
        return figures.GetExitCode();
    }

private:
    static constexpr double LOUDNESS_OF_FANFARES[] = {-18, -17, -16, -15.5, -15, -14.5, -14};

    struct Worst {
        double value = 0;
        std::string name;
    };

    // None for a recording.
    static MadeClip* Make(Bundle& bundle, const Json& json) {
        Content content("bench", &bundle.GetReferences());
        return bundle.GetReferences().Make(SoundClip::StaticClass(), json, content)->Cast<MadeClip>();
    }
    static SoundFrames Time(const std::string& name, const MadeClip& clip, Worst& slowest) {
        SoundFrames frames;
        const std::clock_t begin = std::clock();  // of this program alone, whatever else the machine does
        // Only the making is timed; building the clip from its JSON came before.
        frames = clip.GetRecipe().make();
        Note(name, static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC, slowest);
        return frames;
    }
    static void Note(const std::string& name, double value, Worst& worst) {
        // Strictly greater, so of equals the first keeps its name, and values of 0 or below are
        // never noted.
        if (value > worst.value) worst = {value, name};
    }
    void NotePeak(const std::string& name, const SoundFrames& frames) {
        for (const float value : frames) Note(name, std::abs(value), highestPeak);
    }
    // Some instruments are soft on some keys.
    void FindSilentNotes(const std::string& name, const Score::Part& part) {
        // On drums the key chooses another instrument, so their loudness can't be compared from
        // key to key.
        if (part.isDrums) return;
        std::map<int, double> keys;
        for (const Score::Note& note : part.notes) {
            // Each key of an instrument is played only once for all music, by itself and always in
            // the same way, so the results can be kept and compared.
            const auto [known, isNew] = loudnessOfKeys.try_emplace({part.program, note.key});
            if (isNew)
                known->second = MeasureLoudness(
                    orchestra.Play({}, {.program = part.program, .notes = {{0, 1, note.key, 100}}}), true);
            keys[note.key] = known->second;
        }
        std::vector<double> sorted;
        for (const auto& [key, loudness] : keys) sorted.push_back(loudness);
        std::ranges::sort(sorted);
        // Lost means more than 9 decibels below the middle one of the part's keys. Of -20, -21 and
        // -31 the middle is -21 and the limit -30, so the last is lost. A part without notes never
        // gets here, which keeps the index valid.
        for (const auto& [key, loudness] : keys)
            if (loudness < sorted[sorted.size() / 2] - 9) {
                std::printf("%s: key %d of instrument %d is lost\n", name.c_str(), key, part.program);
                ++silentNotes;
            }
    }
    void Save(const std::string& name, const SoundFrames& frames) const {
        if (!folder.empty()) WriteWav(folder / (name + ".wav"), frames);
    }

    const std::filesystem::path folder;  // none to keep nothing
    Orchestra orchestra;
    Worst wrongLoudness, highestPeak, widestSeam, slowestLoop, slowestFanfare, slowestEffect, earliestRepeat;
    std::map<std::pair<int, int>, double> loudnessOfKeys;  // by instrument
    int silentEffects = 0, silentNotes = 0;
};

}

int main(int count, char** words) {
    const TestFolders folders;
    // Content is read from the project, while data and cache go to the test folders, so that a run
    // leaves the user's own files alone.
    Files::SetFolders({InProject("content"), folders.root / "data", folders.root / "cache"});
    World world;
    OpenBuiltIn();
    Measuring measuring(count > 1 ? words[1] : "");
    const std::filesystem::path content = InProject("content"), machines = content / "machines";
    // Names start at the third word. Without any words count is 1, and min makes both ends equal,
    // so the list is empty rather than reversed.
    std::vector<std::filesystem::path> measured(words + std::min(count, 2), words + count);
    for (auto& machine : measured) machine = machines / machine;
    // No names means all machines. The common folder isn't one of them and has its turn below.
    if (measured.empty())
        for (const auto& machine : std::filesystem::directory_iterator(machines))
            if (machine.path().filename() != "common") measured.push_back(machine.path());
    for (const auto& machine : measured) {
        measuring.MeasureMusic(machine);
        measuring.MeasureEffects(machine, machine);
    }
    // The first machine lends its bundle to the common sounds, so at least one machine must have
    // been found.
    measuring.MeasureEffects(measured[0], machines / "common");
    // Other bundles are measured only if no machine was named; a folder for WAV files alone still
    // means everything.
    if (count <= 2)
        for (const auto& bundle : std::filesystem::directory_iterator(content))
            if (bundle.is_directory() && bundle.path() != machines && bundle.path() != content / "server")
                measuring.MeasureEffects(bundle.path(), bundle.path());
    // It is static, so it would otherwise stay set after the objects of main, the world among
    // them, are destroyed.
    AssetSource::builtIn = nullptr;
    return measuring.Print();
}
