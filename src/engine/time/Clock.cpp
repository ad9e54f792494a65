#include "engine/time/Clock.h"

#include <algorithm>

namespace Engine {

void Clock::Advance(double seconds) {
    realDelta = static_cast<float>(seconds);
    delta = std::min(realDelta, longestFrame) * scale;
    realTime += seconds;
    time += delta;
    ++frame;
    fixedSteps = 0;
}

bool Clock::StepFixed() {
    if (fixedTime + fixedDelta > time + 1e-9) return false;
    if (fixedSteps == mostFixedSteps) {
        // What can't be caught up with is dropped, but never the part of a step that is under way.
        while (fixedTime + fixedDelta <= time) fixedTime += fixedDelta;
        return false;
    }
    ++fixedSteps;
    fixedTime += fixedDelta;
    return true;
}

}
