/*
 * Picks the stop sounds for a reel from the set of the current game mode, turbo or normal, and
 * leaves muting and the choice of the entry to Play.
 */
#include "slot/engine/sound/views/NDSStopReelSoundView.h"

namespace RedoDoror {

void NDSStopReelSoundView::OnPrepareStoppedReel(int reelIndex) {
    const NDSStopReelSoundSet& set = GetCurrentSoundSet();
    // Read anew at each stop; without the variable the spin counts as a normal one.
    const bool isTurbo = BlackboardUtils::FindVariable<bool>("./customData/isTurbo").Or(false);
    Play(reelIndex, isTurbo ? set.turboReelStopSounds : set.reelStopSounds, set.ignoreReels);
}

DESCRIBE_RECORD(NDSStopReelSoundSet, FIELDS(reelStopSounds, turboReelStopSounds, ignoreReels))
DESCRIBE(NDSStopReelSoundView, ReelStopSounds, FIELDS(reelStopSoundsList))

}
