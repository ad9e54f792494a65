#pragma once

#include <array>
#include <cstdint>

#include "core/Namespaces.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

// How many frames a second the game shows: on average, and in its slowest moments.
class FPSCounter {
public:
    using Self = FPSCounter;
    static const Fields& GetFields();

    float frequency = 0.5f;  // seconds between two samples

    // Forgets all before, and begins now.
    void Begin();
    // Takes a sample of the time since the last one.
    void Sample();
    void End();

    int currentFPS() const { return Rate(sampleBegin, sampleEnd); }  // of the last sample
    int averageFPS() const { return Rate(first, last); }
    float totalTimeSpan() const { return static_cast<float>(last.time - first.time); }

    // The rates that 1 % and 10 % of the samples don't reach, in steps of 5; -1 without samples.
    int lower1FPS = -1;
    int lower10FPS = -1;

private:
    struct Instant {
        int64_t frame = 0;
        double time = 0;
        static Instant Now();
    };
    static int Rate(const Instant& from, const Instant& to);

    Instant first, last, sampleBegin, sampleEnd;
    int sampleCount = 0;
    std::array<int, 12> samples{};  // by their rate, 5 to a place; the last one takes all above
};

}
