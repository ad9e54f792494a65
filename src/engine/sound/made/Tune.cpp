/*
 * Turns the names and the key of a tune into a score, and the score into a recipe for its sound.
 * Arrange looks the names up in the songbook and hands what it finds to an Arranger. Prepare notes
 * the tempo and wraps the score in a function that the SoundWorkshop runs later.
 */
#include "engine/sound/made/Tune.h"

#include "engine/sound/made/Orchestra.h"
#include "engine/sound/made/SoundWorkshop.h"

namespace Engine {

namespace {

template <class T>
const T* Choose(const Dictionary<std::string, T>& from, const std::string& name, std::string_view field,
                Content& content) {
    const T* const found = from.Find(name);
    const Place place(content, std::string(field));
    if (!found) content.Fault("the songbook has no \"" + name + '"');
    return found;
}

}

std::optional<Score> Tune::Arrange(Content& content) const {
    if (!book) return std::nullopt;
    const auto* const melody = Choose(book->tunes, tune, "tune", content);
    const auto* const rhythm = Choose(book->beats, beat, "beat", content);
    const auto* const leader = Choose(book->instruments, lead, "lead", content);
    const auto* const accompanist = Choose(book->instruments, harmony, "harmony", content);
    // Tested after all four lookups, so that each missing name gets its fault in one go.
    if (!melody || !rhythm || !leader || !accompanist) return std::nullopt;
    if (melody->beats != rhythm->beats) {
        content.Fault(tune + " and " + beat + " have bars of other lengths");
        return std::nullopt;
    }
    const MusicalKey key(tonic, scale);
    return Arranger({*book, *melody, *rhythm, *leader, *accompanist, key, StepsIn(pitch)}).Arrange(mood);
}

MadeClip::Recipe Tune::Prepare(Content& content) {
    const std::optional<Score> score = Arrange(content);
    if (!score) return {};
    tempo = static_cast<float>(score->tempo);
    // The function holds copies of the score and the loudness, so it doesn't need this Tune when
    // it runs.
    return {Orchestra::LengthOf(*score),
            [score = *score, loudness = loudness] {
                // Each thread keeps one orchestra from piece to piece. MakeAwaited starts no
                // music, so no second piece begins on it midway.
                thread_local Orchestra orchestra([] { SoundWorkshop::Current().MakeAwaited(); });
                SoundFrames frames = orchestra.Play(score);
                SetLoudness(frames, loudness, !score.loops);
                return frames;
            },
            1, true};
}

DESCRIBE(Tune, MadeClip, FIELDS(book, tune, beat, tonic, scale, lead, harmony, mood, pitch, loudness, isFanfare))

}
