/*
 * Answers how long a spin and each reel stop are delayed, from authored sequences that a scaler of
 * the same index may shorten. A delay is looked up first, then multiplied, and at last raised to
 * its threshold. IsValidScaler decides whether that happens at all, so both delay getters follow
 * the same rule. UpdateScaler brings in the scales only.
 */
#include "slot/engine/reels/movement/SpinSequenceObject.h"

#include "blackboard/BlackboardUtils.h"

namespace RedoDoror {

void SpinSequenceObject::Reset() {
    scalers.clear();
    normalSequences.clear();
    type = 0;
}

float SpinSequenceObject::GetSpinDelay(int index) {
    const float delay = normalSequences.at(index).spinDelay;
    if (!IsValidScaler(index)) return delay;
    // A delay of 1 scaled by 0.5 gives 0.5, but a threshold of 0.6 makes it 0.6.
    return std::max(delay * scalers[index].spinDelayScale, scalers[index].spinDelayThreshold);
}

float SpinSequenceObject::GetReelStopDelay(int index, int reelIndex) {
    const float delay = normalSequences.at(index).reelStopDelays.at(reelIndex);
    if (!IsValidScaler(index)) return delay;
    const auto& thresholds = scalers[index].reelStopDelayThresholds;
    // A reel beyond the end of the thresholds has no lower limit but 0.
    const float threshold = reelIndex < static_cast<int>(thresholds.size()) ? thresholds[reelIndex] : 0;
    return std::max(delay * scalers[index].reelStopDelayScale, threshold);
}

SpinState SpinSequenceObject::GetReelStopCondition(int index, int reelIndex) {
    const auto& conditions = normalSequences.at(index).reelStopConditions;
    // The conditions may be fewer than the reels; the rest get the zero value of SpinState.
    return reelIndex < std::ssize(conditions) ? conditions[reelIndex] : SpinState{};
}

bool SpinSequenceObject::IsValidScaler(int index) const {
    // Needs a type other than 0, a scaler at this index and no bonus on the blackboard.
    return type != 0 && index < static_cast<int>(scalers.size()) &&
           !BlackboardUtils::FindVariable<Ref<Blackboard>>("./bonus");
}

void SpinSequenceObject::UpdateScaler(float spinDelayScale, float reelStopDelayScale, float autoSpinDelayScale,
                                      float autoReelStopDelayScale) {
    // Resizing keeps the thresholds of the first two scalers, as only their scales are overwritten
    // below. Scalers after the second are dropped.
    scalers.resize(2);
    const auto set = [](SpinSequenceScaler& scaler, float spin, float reelStop) {
        scaler.spinDelayScale = spin;
        scaler.reelStopDelayScale = reelStop;
    };
    set(scalers[0], spinDelayScale, reelStopDelayScale);
    set(scalers[1], autoSpinDelayScale, autoReelStopDelayScale);
}

using SpinSequenceScaler = SpinSequenceObject::SpinSequenceScaler;
DESCRIBE_RECORD(SpinSequenceScaler,
                FIELDS(spinDelayScale, reelStopDelayScale, spinDelayThreshold, reelStopDelayThresholds))
DESCRIBE(SpinSequenceObject, SpinSequenceSource, FIELDS(scalers, normalSequences))

}
