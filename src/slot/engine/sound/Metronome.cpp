/*
 * Turns a list of notes into lengths measured in samples of the sound clock and triggers a
 * callback as each one falls due, starting over after the last. Start measures the notes and sets
 * the origin to the present; each update then compares the clock with the current beat.
 */
#include "slot/engine/sound/Metronome.h"

#include "engine/sound/SoundOutput.h"

namespace RedoDoror {

namespace BeatDecimalValues {

// A dotted note lasts one and a half times as long, so fewer of them fill a quarter: 1 / 1.5 is
// about 0.67.
constexpr float dottedBeatModifier = 1.5f;
// How many notes of each length make a quarter.
constexpr float values[] = {0,
                            4,
                            4 / dottedBeatModifier,
                            2,
                            2 / dottedBeatModifier,
                            1,
                            1 / dottedBeatModifier,
                            0.5f,
                            0.5f / dottedBeatModifier,
                            0.25f,
                            0.25f / dottedBeatModifier};

// The enum's number is the index, so the table must keep the order of BeatValue.
constexpr float Get(BeatValue value) { return values[static_cast<int>(value)]; }

}

Metronome::BeatSample Metronome::Measure(const BeatDefine& beat) const {
    const auto length = [&](BeatValue value) {
        // At 120 beats a minute and 44100 samples a second, a quarter takes 60 / 120 * 44100 =
        // 22050 samples, an eighth 11025.
        return 60 / (beatsPerMinute * BeatDecimalValues::Get(value)) * static_cast<float>(audioFrequncy) * beatScaler;
    };
    const float period = length(beat.beatValue);
    // None has the value 0 in the table, which length would divide by.
    if (beat.beatOffset == BeatValue::None) return {period, 0};
    const float offset = length(beat.beatOffset);
    // For a quarter with a negative sixteenth, that is 22050 - 5512.5 = 16537.5 samples after the
    // period begins.
    return {period, beat.negativeBeatOffset ? period - offset : offset};
}

// Lengths are measured only here, so a new tempo counts from the next reset on.
void Metronome::ResetMetronome() {
    samples.clear();
    for (const BeatDefine& beat : beats) samples.push_back(Measure(beat));
    nextBeatSample = 0;
    sequenceIndex = 0;
}

double Metronome::Now() const { return SoundOutput::Current().GetTime() * audioFrequncy; }

void Metronome::StartPlayableObject() {
    ResetMetronome();
    // Replaces the 0 of the reset; otherwise all the time on the clock so far would count as beats
    // to catch up on.
    nextBeatSample = Now();
}

void Metronome::UpdatePlayableObject() {
    if (samples.empty()) return;
    const int beat = sequenceIndex;
    if (nextBeatSample + samples[beat].offset > Now()) return;
    // Adds to the planned time and not to Now, so that late updates don't add up to a drift. The
    // state moves on before Trigger, so listeners find it at the next beat.
    nextBeatSample += samples[beat].period;
    sequenceIndex = (beat + 1) % static_cast<int>(samples.size());
    Trigger(beats[beat].beatType);
}

DESCRIBE_RECORD(BeatDefine, FIELDS(beatValue, beatOffset, negativeBeatOffset, beatType))
DESCRIBE(Metronome, IPlayableObject, FIELDS(beatsPerMinute, audioFrequncy, beatScaler, beats),
         OPERATIONS(Trigger, ResetMetronome))

}
