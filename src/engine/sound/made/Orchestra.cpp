/*
 * Renders a score part by part through FluidSynth and mixes the results into one buffer of
 * interleaved stereo. Each part becomes a sorted list of key strokes, is played once from a reset
 * synth, and is then added at each of its starts with a gain worked out from its measured
 * loudness. Loops wrap what rings on back to their beginning, while other scores are cut at their
 * length and faded. A second synth plays nothing and only holds programs.
 */
#include "engine/sound/made/Orchestra.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "engine/sound/SoundOutput.h"

namespace Engine {

namespace {

constexpr const char* INSTRUMENTS = "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3";
constexpr int DRUM_CHANNEL = 9;
constexpr int64_t RINGS_ON = 3 * SoundOutput::RATE, RINGS_ON_ONCE = SoundOutput::RATE / 5;

fluid_synth_t* CreateSynth(fluid_settings_t* settings) {
    fluid_synth_t* const synth = new_fluid_synth(settings);
    if (Orchestra::HasInstruments()) fluid_synth_sfload(synth, INSTRUMENTS, 1);
    return synth;
}

struct KeyStroke {
    int64_t at;
    int key, velocity;  // 0 lets it go
};

// A note is let go 200 frames before its end, so that the same key can be struck again right after
// it. One of 150 frames would end before it began that way, so it is held for 100 instead.
std::vector<KeyStroke> StrokesOf(const Score& score, const Score::Part& part) {
    constexpr int64_t GAP = 200, SHORTEST = 100;  // frames
    std::vector<KeyStroke> strokes;
    for (const Score::Note& note : part.notes) {
        const int64_t begin = score.FrameAt(note.at), end = score.FrameAt(note.at + note.length);
        strokes.push_back({begin, note.key, note.velocity});
        strokes.push_back({std::max(end - GAP, begin + SHORTEST), note.key, 0});
    }
    // Strokes at the same frame keep the order in which they were added.
    std::ranges::stable_sort(strokes, {}, &KeyStroke::at);
    return strokes;
}

}

Orchestra::Orchestra(std::function<void()> onPause) : onPause(std::move(onPause)), settings(new_fluid_settings()) {
    for (const int level : {FLUID_PANIC, FLUID_ERR, FLUID_WARN, FLUID_INFO, FLUID_DBG})
        fluid_set_log_function(level, nullptr, nullptr);
    // Settings are read when a synth is created, so they must all be made before CreateSynth.
    fluid_settings_setnum(settings, "synth.sample-rate", SoundOutput::RATE);
    fluid_settings_setint(settings, "synth.chorus.active", 0);
    fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
    keeper = CreateSynth(settings);
    player = CreateSynth(settings);
}

// The synths use the settings, so those go last.
Orchestra::~Orchestra() {
    delete_fluid_synth(player);
    delete_fluid_synth(keeper);
    delete_fluid_settings(settings);
}

bool Orchestra::HasInstruments() {
    static const bool has = std::filesystem::exists(INSTRUMENTS);
    return has;
}

// One that doesn't loop ends with its last note, whatever rests follow: music waits for that.
int64_t Orchestra::LengthOf(const Score& score) {
    // A loop is exactly as long as its beats, since Add wraps its tail to the beginning.
    if (score.loops) return score.FrameAt(score.beats);
    double end = 0;
    for (const Score::Part& part : score.parts)
        for (const Score::Start& start : part.starts)
            for (const Score::Note& note : part.notes) end = std::max(end, start.at + note.at + note.length);
    return score.FrameAt(end) + RINGS_ON_ONCE;
}

// Goes round channels 0 to 8, leaving out the one for drums, so the tenth program kept replaces
// the first.
void Orchestra::Keep(int program) {
    fluid_synth_program_change(keeper, nextKept, program);
    nextKept = (nextKept + 1) % DRUM_CHANNEL;
}

// The part needs at least one note, as the length is counted from the last stroke.
SoundFrames Orchestra::Play(const Score& score, const Score::Part& part) {
    const int channel = part.isDrums ? DRUM_CHANNEL : 0;
    fluid_synth_system_reset(player);
    if (!part.isDrums) {
        Keep(part.program);
        fluid_synth_program_change(player, channel, part.program);
    }
    const std::vector<KeyStroke> strokes = StrokesOf(score, part);
    // In whole blocks, so that the next one begins with a block too, and sounds the same each time.
    const int64_t block = fluid_synth_get_internal_bufsize(player),
                  all = (strokes.back().at + (score.loops ? RINGS_ON : RINGS_ON_ONCE) + block - 1) / block * block;
    SoundFrames frames(2 * all);
    int64_t at = 0;
    // Renders the frames between two strokes, left and right in turn. Strokes at the same frame,
    // as in a chord, render nothing in between.
    const auto playUntil = [&](int64_t end) {
        float* const next = frames.data() + 2 * at;
        if (end > at) fluid_synth_write_float(player, static_cast<int>(end - at), next, 0, 2, next, 1, 2);
        at = std::max(at, end);
    };
    for (const KeyStroke& stroke : strokes) {
        playUntil(stroke.at);
        onPause();
        if (stroke.velocity) fluid_synth_noteon(player, channel, stroke.key, stroke.velocity);
        else fluid_synth_noteoff(player, channel, stroke.key);
    }
    playUntil(all);
    return frames;
}

// What goes beyond the end of a loop sounds at its beginning.
static void Add(const SoundFrames& played, float gain, size_t at, bool loops, SoundFrames& all) {
    // With 1000 samples in all, 700 played from 600 on put 400 at the end and 300 at the
    // beginning. A tail longer than the loop goes round several times.
    for (size_t done = 0; done < played.size() && (loops || at < all.size()); at = 0) {
        const size_t count = std::min(played.size() - done, all.size() - at);
        for (size_t i = 0; i < count; ++i) all[at + i] += played[done + i] * gain;
        done += count;
        if (!loops) break;
    }
}

SoundFrames Orchestra::Play(const Score& score) {
    SoundFrames all(2 * LengthOf(score));
    for (const Score::Part& part : score.parts) {
        const SoundFrames played = Play(score, part);
        // The gain brings each part to -20 dB plus its levels, however loud its instrument is: a
        // part at level -5 that measures -26 gets (-5 - 20 + 26) / 20 = 0.05, a factor of about
        // 1.12.
        const double loudness = MeasureLoudness(played);
        for (const Score::Start& start : part.starts)
            Add(played, static_cast<float>(std::pow(10, (part.level + start.level - 20 - loudness) / 20)),
                2 * static_cast<size_t>(score.FrameAt(start.at)), score.loops, all);
    }
    if (!score.loops) {
        // Counts single samples, two to a frame, so the fade covers the last tenth of a second and
        // ends at 0.
        const auto fading = static_cast<size_t>(RINGS_ON_ONCE);
        for (size_t i = 0; i < fading; ++i)
            all[all.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fading);
    }
    return all;
}

}
