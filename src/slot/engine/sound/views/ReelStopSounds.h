#pragma once

#include "core/events/ChannelBehaviour.h"

namespace RedoDoror {

// Plays a sound for each reel of a slot machine that is about to stop. Its subclasses have the sounds, in sets: the
// base game's, then one for each of the bonuses.
class ReelStopSounds : public SlotChannelBehaviour {
    OBJECT(ReelStopSounds)

    static constexpr std::string_view ON_SLOT_DETAIL_EVENT = "OnSlotDetailEvent";
    static constexpr const char* ON_PREPARE_STOPPED_REEL_EVENT = "PrepareStoppedReel";

    bool isStopReelSoundMute = false;
    bool isLastOnly = false;    // only the reel of the last sound is heard
    std::vector<int> bonusIds;  // those with a set
    float silence = 0;          // seconds after a stop in which no other is heard: those of a press are one

    virtual void OnPrepareStoppedReel(int reelIndex) = 0;

    // Plays the game sound of that id. The sound system sets it.
    inline static Callback<void(const std::string& handlerId)> playSound;

protected:
    ReelStopSounds();

    // The last sound counts for all further reels too, and for those that the player stops at once. The reels to ignore
    // stop in silence; there need be none.
    void Play(int reelIndex, const std::vector<std::string>& sounds, const std::vector<bool>& ignoreReels);

private:
    bool isSkipped = false;
    double heardAt = -INFINITY;
};

}
