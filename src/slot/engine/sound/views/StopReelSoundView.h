#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "graph/runtime/EventData.h"

namespace RedoDoror {

// The sounds of the reels; the last one counts for all further reels too.
struct StopReelSoundSet {
    RECORD(StopReelSoundSet)

    std::vector<std::string> reelStopSounds;
    std::vector<bool> ignoreReels;  // that stop in silence; may be empty
};

// Plays a sound for each reel that is about to stop.
class StopReelSoundView : public Component {
    OBJECT(StopReelSoundView)

    static constexpr std::string_view ON_SLOT_DETAIL_EVENT = "OnSlotDetailEvent";
    static constexpr std::string_view ON_PREPARE_STOPPED_REEL_EVENT = "PrepareStoppedReel";

    int slotIndex = 0;
    bool isStopReelSoundMute = false;
    bool isLastOnly = false;                           // only the reel of the last sound is heard
    std::vector<StopReelSoundSet> reelStopSoundsList;  // the base game's, then one for each of the bonuses
    std::vector<int> bonusIds;

    void OnEnable() override;
    void OnDisable() override;
    virtual void OnSlotDetailEvent(const EventData& eventData);
    virtual void OnPrepareStoppedReel(int reelIndex);
};

}
