/*
 * Measures the frame rate from frame numbers and real time. Begin sets the start, each Sample
 * closes one interval where the last one ended and counts its rate, and End takes what is left and
 * derives the low rates from the counts.
 */
#include "core/performance/FPSCounter.h"

#include <cmath>
#include <limits>

#include "engine/object/World.h"

namespace RedoDoror {

namespace {

constexpr int STEP = 5;

}

FPSCounter::Instant FPSCounter::Instant::Now() {
    const Clock& clock = World::Current().clock;
    return {clock.frame, clock.realTime};
}

int FPSCounter::Rate(const Instant& from, const Instant& to) {
    const double rate = static_cast<double>(to.frame - from.frame) / (to.time - from.time);
    // No time between the two instants gives infinity or NaN, which can't be cast to int.
    return std::isfinite(rate) ? static_cast<int>(std::nearbyint(rate)) : std::numeric_limits<int>::min();
}

void FPSCounter::Begin() {
    samples = {};
    sampleCount = 0;
    first = sampleEnd = Instant::Now();
}

void FPSCounter::Sample() {
    sampleBegin = sampleEnd;
    sampleEnd = Instant::Now();
    // A rate of 37 goes to place 7, and 90 would be 18 but is held at 11.
    ++samples[std::clamp(currentFPS() / STEP, 0, static_cast<int>(samples.size()) - 1)];
    ++sampleCount;
}

void FPSCounter::End() {
    last = Instant::Now();
    if (last.frame > sampleEnd.frame) Sample();
    lower1FPS = lower10FPS = -1;
    int sum = 0;
    for (int i = 0; i < static_cast<int>(samples.size()); ++i) {
        if (samples[i] == 0) continue;
        sum += samples[i];
        const int rate = STEP * (i + 1);
        // Goes up from the slowest place. With 250 samples the limit is 2 for 1 % and 25 for 10 %;
        // if place 7 reaches it, the result is its upper edge, 40.
        if (lower1FPS < 0 && sum >= sampleCount / 100) lower1FPS = rate;
        if (lower10FPS < 0 && sum >= sampleCount / 10) lower10FPS = rate;
    }
}

DESCRIBE_RECORD(FPSCounter, FIELDS(frequency))

}
