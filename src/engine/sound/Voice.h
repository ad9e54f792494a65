#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <span>

namespace Engine {

struct Samples;

// How loud a group of sounds is, within the groups above it.
struct Gain {
    std::atomic<float> value = 1;
    std::shared_ptr<const Gain> above;
    float besideFanfares = 1;  // it is lowered by that while one sounds
};

// One sound that is being played. The frames set and read it at any time; the mixing does so between blocks.
class Voice {
public:
    Voice(std::shared_ptr<const Samples> samples, std::shared_ptr<const Gain> group, int64_t start, double place);

    bool isFanfare = false;  // said before it plays

    std::atomic<float> volume = 1;
    std::atomic<float> pitch = 1;
    std::atomic<bool> loops = false;
    std::atomic<bool> isPaused = false;
    std::atomic<bool> isStopped = false;  // it fades within a block and ends
    std::atomic<double> jump = -1;        // to a place in the sound

    bool HasEnded() const { return ended; }
    bool IsHeard() const { return hasBegun && gain > 0 && !ended; }
    // In seconds from the beginning of the sound.
    double GetPlace() const { return place; }

    // Adds its next frames, left and right in turn, for a block that begins at that frame of the sample clock. What
    // isn't ready in time is never heard, unless it loops: by then it would belong to nothing that is seen.
    void Mix(std::span<float> block, int64_t clock, float masterGain, bool isBesideFanfare);

private:
    float TargetGain(float masterGain) const;
    void GiveWay(bool isBesideFanfare, int64_t frames);

    const std::shared_ptr<const Samples> samples;
    const std::shared_ptr<const Gain> group;
    int64_t start;  // on the sample clock
    double at;      // the next frame of the sound
    bool hasBegun = false;
    float gain = -1;  // that the last block ended with; below zero before the first
    float yielding = 1;
    std::atomic<double> place;
    std::atomic<bool> ended = false;
};

}
