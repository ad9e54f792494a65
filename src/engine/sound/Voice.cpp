/*
 * Resamples one sound to the rate of the output and adds it to stereo blocks. For each block, Mix
 * takes a pending jump, works out the loudness, decides whether the voice still waits, rests or
 * has ended, and then reads between neighbouring samples while the gain glides to its target.
 * Atomic fields bring the requests in and carry the place and the end out. A gain below zero marks
 * a voice that has yet to start.
 */
#include "engine/sound/Voice.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundOutput.h"

namespace Engine {

Voice::Voice(std::shared_ptr<const Samples> played, std::shared_ptr<const Gain> group, int64_t start, double place)
    : samples(std::move(played)), group(std::move(group)), start(start), at(place * samples->rate), place(place) {}

float Voice::TargetGain(float masterGain) const {
    if (isPaused || isStopped) return 0;
    float product = masterGain * volume * yielding;
    for (const Gain* each = group.get(); each; each = each->above.get()) product *= each->value;
    return product;
}

// It steps back quickly, and comes back gently.
void Voice::GiveWay(bool isBesideFanfare, int64_t frames) {
    constexpr float STEPPING_BACK = 0.1f * SoundOutput::RATE, COMING_BACK = 0.3f * SoundOutput::RATE;
    const float wanted = isBesideFanfare && group ? group->besideFanfares : 1;
    const auto passed = static_cast<float>(frames);
    // Moves towards the wanted factor by at most 128/4410, about 0.03, in a block of 128 frames. A
    // voice that hasn't started takes the factor at once.
    yielding =
        gain < 0 ? wanted : std::clamp(wanted, yielding - passed / STEPPING_BACK, yielding + passed / COMING_BACK);
}

void Voice::Mix(std::span<float> block, int64_t clock, float masterGain, bool isBesideFanfare) {
    constexpr int64_t LATEST = SoundOutput::RATE * 3 / 20;
    const auto frames = static_cast<int64_t>(block.size() / 2);
    // Taking the request puts back -1, which means none, so a jump happens once.
    if (const double wanted = jump.exchange(-1); wanted >= 0) at = wanted * samples->rate;
    GiveWay(isBesideFanfare, frames);
    // A change of loudness spreads over the block, so that it doesn't click. A beginning keeps its edge.
    const float target = TargetGain(masterGain);
    if (gain < 0) {
        gain = target;
        start = std::max(start, clock);
    }
    // A voice that can be heard gets one more block, in which it fades to 0.
    if (isStopped && (gain == 0 || clock < start)) {
        ended = true;
        return;
    }
    if (clock + frames <= start) {
        // Makes the next block count as the first again, so that changes while it waits don't
        // glide.
        gain = -1;
        return;
    }
    // The block in which the pause came has faded out; from here the place stands still until
    // Resume.
    if (isPaused && gain == 0) return;
    const float change = (target - gain) / static_cast<float>(frames);

    const auto length = samples->length, ready = samples->ready.load(std::memory_order_acquire);
    // The second case lets an empty sound, or a place beyond the end, go on to its end below.
    hasBegun |= at < static_cast<double>(ready) || ready == length;
    if (!hasBegun) {
        // LATEST is 6615 frames, or 0.15 seconds.
        ended = isStopped || (!loops && clock > start + LATEST);
        return;
    }
    const int channels = samples->channels;
    // With one channel this is 0, and both sides get the same value.
    const int right = channels - 1;
    const int16_t* const data = samples->data.get();
    // A sound of 22050 frames a second advances by 0.5 at pitch 1. A pitch below zero stands
    // still.
    const double step = std::max(0.0, double{pitch}) * samples->rate / SoundOutput::RATE;
    const bool repeats = loops && length > 0;
    // A start within the block leaves its first frames alone: clock 1000 and start 1040 begin at
    // frame 40.
    for (int64_t i = std::max<int64_t>(0, start - clock); i < frames; ++i, at += step) {
        if (at >= static_cast<double>(length)) {
            if (!repeats) break;
            // Keeps the fraction, so the loop stays in time: 100.25 in a sound of 100 becomes
            // 0.25.
            at = std::fmod(at, static_cast<double>(length));
        }
        const auto frame = static_cast<int64_t>(at);
        if (frame >= ready) break;  // still being made
        // Silence still moves its place and so ends on time.
        if (!data) continue;
        const int64_t following = frame + 1 < length ? frame + 1 : repeats ? 0 : frame;
        const int16_t* const a = data + frame * channels;
        // The neighbour may not be decoded yet; the last frame that is ready stands in for it.
        const int16_t* const b = data + std::min(following, ready - 1) * channels;
        const auto between = static_cast<float>(at - static_cast<double>(frame));
        // Adding 1 lets the last frame reach the target exactly, where the next block goes on.
        const float loudness = (gain + change * static_cast<float>(i + 1)) / 32768;
        const auto value = [&](int channel) {
            const float from = a[channel];
            return (from + (static_cast<float>(b[channel]) - from) * between) * loudness;
        };
        block[2 * i] += value(0);
        block[2 * i + 1] += value(right);
    }
    gain = target;
    start = 0;  // the next clock may be another one
    place = std::min(at, static_cast<double>(length)) / samples->rate;
    if (isStopped || (!repeats && at >= static_cast<double>(length))) ended = true;
}

}
