#pragma once

#include "engine/object/Callback.h"
#include "ui/context/ContextElement.h"

namespace Korvane::MetaContextElementUtils {

// A gauge that runs from one fill to another, and on the way fills and empties so many times.
struct ProgressEffect {
    float fromDelta = 0, toDelta = 0;
    int overflow = 0;
    float increaseEffectTime = 1;
    float resetDelay = 0;                    // how long it stays full, if anyone hears of that
    Callback<void(int laps)> resetCallback;  // each time that it is full
};

// Both start when they are awaited or started. The first fills an element.
Routine IncreaseProgressEffect(Ref<ContextElement> element, ProgressEffect effect);
// This one tells `fromDelta`, and from then on how far it has come in all.
Routine IncreaseProgressEffect(ProgressEffect effect, Callback<void(float)> updateCallback);

}
