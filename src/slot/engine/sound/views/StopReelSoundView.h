#pragma once

#include "slot/engine/sound/views/ReelStopSounds.h"

namespace RedoDoror {

// The sounds of one game mode, by reel.
struct StopReelSoundSet {
    RECORD(StopReelSoundSet)

    std::vector<std::string> reelStopSounds;
    std::vector<bool> ignoreReels;  // that stop in silence; may be empty
};

class StopReelSoundView : public ReelStopSounds {
    OBJECT(StopReelSoundView)

    std::vector<StopReelSoundSet> reelStopSoundsList;

    void OnPrepareStoppedReel(int reelIndex) override;
};

}
