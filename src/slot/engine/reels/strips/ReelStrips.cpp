/*
 * Finds or overwrites the strip of a reel within its set.
 */
#include "slot/engine/reels/strips/ReelStrips.h"

namespace RedoDoror {

Ref<BaseReelStrip> ReelStrips::GetReelStrip(int reelIndex) const {
    // With a single strip any reelIndex leads to place 0, even a negative one.
    const int i = singleStrip ? 0 : reelIndex;
    return i >= 0 && i < reelCount() ? reelStrips[i] : nullptr;
}

void ReelStrips::SetReelStrip(int reelIndex, const BaseReelStrip& reelStrip) const {
    // The reel must have a strip, as the result is dereferenced. With a single strip this changes
    // all reels.
    GetReelStrip(reelIndex)->CopyFrom(reelStrip);
}

DESCRIBE(ReelStrips, Component, FIELDS(singleStrip, reelStrips))
DESCRIBE(GlobalReelStrips, Component, FIELDS(index, stripsList))
DESCRIBE(MetaSlotMachineGlobalReelStrips, Component, FIELDS(index, stripsList))

}
