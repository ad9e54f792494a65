#pragma once

#include <cstdint>

namespace Engine {

// The time of the current frame. It holds one value through the whole frame.
struct Clock {
    double time = 0;      // scaled game time, in seconds since the start
    double realTime = 0;  // the same without the scale
    float delta = 0;      // scaled length of the last frame
    float realDelta = 0;
    float scale = 1;
    int64_t frame = 0;

    float fixedDelta = 0.02f;  // length of a fixed step
    double fixedTime = 0;      // game time that fixed steps have reached
    int mostFixedSteps = 2;    // in one frame: a slow frame slows the game down instead of stalling it

    float longestFrame = 1.0f / 3;  // a longer pause counts as this much game time

    // Starts the next frame, that many real seconds after the last.
    void Advance(double seconds);
    // Whether another fixed step is due in this frame; if so, time moves by it.
    bool StepFixed();

private:
    int fixedSteps = 0;
};

}
