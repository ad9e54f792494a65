#pragma once

#include "core/spin/SpinSequenceSource.h"

namespace RedoDoror {

// The authored timings of one machine, and the speed-up of the turbo spin. It doesn't apply to bonus games.
class SpinSequenceObject : public SpinSequenceSource {
    OBJECT(SpinSequenceObject)

    // Factors of the delays, and how short they may become.
    struct SpinSequenceScaler {
        RECORD(SpinSequenceScaler)

        float spinDelayScale = 1;
        float reelStopDelayScale = 1;
        float spinDelayThreshold = 0;
        std::vector<float> reelStopDelayThresholds;
    };

    // One for each kind of spin.
    std::vector<SpinSequenceScaler> scalers;
    std::vector<SpinSequenceData> normalSequences;

    void Update() override {}
    void Reset() override;
    float GetSpinDelay(int index) override;
    float GetReelStopDelay(int index, int reelIndex) override;
    SpinState GetReelStopCondition(int index, int reelIndex) override;

    bool IsValidScaler(int index) const;
    void UpdateScaler(float spinDelayScale, float reelStopDelayScale, float autoSpinDelayScale,
                      float autoReelStopDelayScale);
};

}
