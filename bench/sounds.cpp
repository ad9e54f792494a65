// How the music and the effects that are made of text come out, for nobody hears them while they are written.
//
//     bench/run sounds                        all of them
//     bench/run sounds FOLDER pharaoh reef    those of some machines, and as WAV files to hear
#include <cmath>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>

#include "Figures.h"
#include "TestFolders.h"
#include "engine/content/BundleOpening.h"
#include "engine/object/World.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/made/Orchestra.h"
#include "engine/sound/made/Tune.h"

using namespace Engine;

namespace {

void WriteWav(const std::filesystem::path& path, const SoundFrames& frames) {
    std::vector<int16_t> values;
    for (const float value : frames) values.push_back(static_cast<int16_t>(std::lround(value * 32767)));
    constexpr uint32_t RATE = SoundOutput::RATE;
    const auto size = static_cast<uint32_t>(2 * values.size());
    std::string header = "RIFF....WAVEfmt \x10___\x01_\x02_rate.all\x04_\x10_data....";
    std::ranges::replace(header, '_', '\0');
    const auto put = [&](size_t at, uint32_t number) { std::memcpy(header.data() + at, &number, 4); };
    put(4, size + 36), put(24, RATE), put(28, 4 * RATE), put(40, size);
    std::ofstream(path, std::ios::binary)
        .write(header.data(), std::ssize(header))
        .write(reinterpret_cast<const char*>(values.data()), size);
}

// How large the step from the last frame to the first is, beside the steepest steps within.
double MeasureSeam(const SoundFrames& frames) {
    std::vector<float> steps;
    for (size_t i = 2; i < frames.size(); ++i) steps.push_back(std::abs(frames[i] - frames[i - 2]));
    const auto steep = steps.end() - std::ssize(steps) / 1000 - 1;
    std::ranges::nth_element(steps, steep);
    return std::abs(frames[0] - frames[frames.size() - 2]) / std::max(*steep, 1e-6f);
}

class Measuring {
public:
    explicit Measuring(std::filesystem::path folder) : folder(std::move(folder)) {}

    void MeasureMusic(const std::filesystem::path& place) {
        const auto bundle = OpenBundle(place);
        const std::string name = place.filename();
        for (const char* const mood : {"Base", "FreeSpins", "Bonus"}) {
            MadeClip& clip = Make(*bundle, Json::Object{{"from", "Tune"}, {"mood", mood}});
            const SoundFrames frames = Time(name + ' ' + mood, clip, slowestLoop);
            Save(name + ' ' + mood, frames);
            Note(name + ' ' + mood, std::abs(MeasureLoudness(frames) + 24), wrongLoudness);
            Note(name + ' ' + mood, MeasureSeam(frames), widestSeam);
            NotePeak(name, frames);
            Content content(name, &bundle->GetReferences());
            const Score score = *clip.Cast<Tune>()->Arrange(content);
            for (const Score::Part& part : score.parts)
                if (MeasureLoudness(orchestra.Play(score, part)) < -60) {
                    std::printf("%s %s: instrument %d can't be heard\n", name.c_str(), mood, part.program);
                    ++silentParts;
                }
        }
        for (int grade = 1; grade <= 5; ++grade) {
            const std::string fanfare = "Win " + std::to_string(grade);
            const SoundFrames frames =
                Time(name + ' ' + fanfare, Make(*bundle, Json::Object{{"from", fanfare}}), slowestFanfare);
            Save(name + ' ' + fanfare, frames);
            Note(name + ' ' + fanfare, std::abs(MeasureLoudness(frames, true) + 19 - grade), wrongLoudness);
            NotePeak(name, frames);
        }
    }

    void MeasureEffects(const std::filesystem::path& place) {
        const auto bundle = OpenBundle(place);
        for (const auto& file : std::filesystem::directory_iterator(InProject("content/kit/sounds/effects"))) {
            const std::string name = file.path().stem();
            const SoundFrames frames = Time(name, Make(*bundle, Json::Object{{"from", name}}), slowestEffect);
            Save(name, frames);
            Note(name, std::abs(MeasureLoudness(frames, true) + 20), wrongLoudness);
            NotePeak(name, frames);
        }
    }

    int Print() const {
        Figures figures;
        const auto print = [&](const char* what, const Worst& worst, double bound) {
            figures.AtMost(what, worst.value, bound);
            std::printf("    %s\n", worst.name.c_str());
        };
        print("decibels that a clip is off its loudness", wrongLoudness, 1.5);
        print("the highest peak", highestPeak, 0.751);
        print("the widest seam of a loop, beside its steepest steps", widestSeam, 2);
        figures.AtMost("parts that can't be heard", silentParts, 0);
        print("seconds to make a loop", slowestLoop, 2);
        print("seconds to make a fanfare", slowestFanfare, 1);
        print("seconds to make an effect", slowestEffect, 0.3);
        return figures.GetExitCode();
    }

private:
    struct Worst {
        double value = 0;
        std::string name;
    };

    static MadeClip& Make(Bundle& bundle, const Json& json) {
        Content content("bench", &bundle.GetReferences());
        return *bundle.GetReferences().Make(SoundClip::StaticClass(), json, content)->Cast<MadeClip>();
    }
    static SoundFrames Time(const std::string& name, const MadeClip& clip, Worst& slowest) {
        SoundFrames frames;
        const std::clock_t begin = std::clock();  // of this program alone, whatever else the machine does
        frames = clip.GetRecipe().make();
        Note(name, static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC, slowest);
        return frames;
    }
    static void Note(const std::string& name, double value, Worst& worst) {
        if (value > worst.value) worst = {value, name};
    }
    void NotePeak(const std::string& name, const SoundFrames& frames) {
        for (const float value : frames) Note(name, std::abs(value), highestPeak);
    }
    void Save(const std::string& name, const SoundFrames& frames) const {
        if (!folder.empty()) WriteWav(folder / (name + ".wav"), frames);
    }

    const std::filesystem::path folder;  // none to keep nothing
    Orchestra orchestra;
    Worst wrongLoudness, highestPeak, widestSeam, slowestLoop, slowestFanfare, slowestEffect;
    int silentParts = 0;
};

}

int main(int count, char** words) {
    const TestFolders folders;
    Files::SetFolders({InProject("content"), folders.root / "data", folders.root / "cache"});
    World world;
    OpenBuiltIn();
    Measuring measuring(count > 1 ? words[1] : "");
    for (int i = 2; i < count; ++i) measuring.MeasureMusic(InProject("content/machines") / words[i]);
    if (count <= 2)
        for (const auto& machine : std::filesystem::directory_iterator(InProject("content/machines")))
            measuring.MeasureMusic(machine.path());
    measuring.MeasureEffects(InProject("content/machines") / (count > 2 ? words[2] : "golden"));
    AssetSource::builtIn = nullptr;
    return measuring.Print();
}
