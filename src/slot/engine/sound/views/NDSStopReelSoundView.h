#pragma once

#include "slot/engine/sound/SoundSets.h"
#include "slot/engine/sound/views/ReelStopSounds.h"

namespace RedoDoror {

// The sounds of one game mode, by reel.
struct NDSStopReelSoundSet {
    RECORD(NDSStopReelSoundSet)

    std::vector<std::string> reelStopSounds;
    std::vector<std::string> turboReelStopSounds;
    std::vector<bool> ignoreReels;  // that stop in silence
};

// Has other sounds for turbo spins.
class NDSStopReelSoundView : public ReelStopSounds {
    OBJECT(NDSStopReelSoundView)

    std::vector<NDSStopReelSoundSet> reelStopSoundsList;

    void OnPrepareStoppedReel(int reelIndex) override;

    const NDSStopReelSoundSet& GetBonusSound(int bonusId) const {
        return reelStopSoundsList.at(FindSoundSet(bonusIds, bonusId));
    }
    const NDSStopReelSoundSet& GetCurrentSoundSet() const { return reelStopSoundsList.at(CurrentSoundSet(bonusIds)); }
};

}
