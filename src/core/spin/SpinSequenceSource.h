#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"

namespace RedoDoror {

// How far a reel is on its way to a stop.
enum class SpinState { Spinning, Stopping, PrepareStopped, Stopped };
ENUM_NAMES(SpinState, Spinning, Stopping, PrepareStopped, Stopped)

// The timing of one spin, in seconds. The lists have an entry for each reel.
struct SpinSequenceData {
    RECORD(SpinSequenceData)

    float spinDelay = 0;  // before the first reel stops
    std::vector<float> reelStopDelays;
    std::vector<SpinState> reelStopConditions;  // that must be reached before the reel may stop
};

// Tells a slot machine when its reels stop. The index is the kind of spin: 0 for one by hand, 1 for an automatic one.
class SpinSequenceSource : public Asset {
    OBJECT(SpinSequenceSource)

    int type = 0;  // 1 while spins are sped up

    virtual void Update() = 0;
    virtual void Reset() = 0;
    virtual float GetSpinDelay(int index) = 0;
    virtual float GetReelStopDelay(int index, int reelIndex) = 0;
    virtual SpinState GetReelStopCondition(int index, int reelIndex) = 0;
};

}
