/*
 * Hands Play the stop sounds and silent reels of the current bonus or the base game. The list
 * needs one set more than bonusIds has entries, or at throws.
 */
#include "slot/engine/sound/views/StopReelSoundView.h"

#include "slot/engine/sound/SoundSets.h"

namespace RedoDoror {

void StopReelSoundView::OnPrepareStoppedReel(int reelIndex) {
    const StopReelSoundSet& set = reelStopSoundsList.at(CurrentSoundSet(bonusIds));
    Play(reelIndex, set.reelStopSounds, set.ignoreReels);
}

DESCRIBE_RECORD(StopReelSoundSet, FIELDS(reelStopSounds, ignoreReels))
DESCRIBE(StopReelSoundView, ReelStopSounds, FIELDS(reelStopSoundsList))

}
