#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/object/Component.h"
#include "graph/runtime/EventData.h"

namespace RedoDoror {

// The sounds of one game mode, by reel.
struct NDSStopReelSoundSet {
    RECORD(NDSStopReelSoundSet)

    std::vector<std::string> reelStopSounds;
    std::vector<std::string> turboReelStopSounds;
    std::vector<bool> ignoreReels;  // that stop in silence
};

// Plays a sound for each reel that is about to stop.
class NDSStopReelSoundView : public Component {
    OBJECT(NDSStopReelSoundView)

    static constexpr std::string_view ON_SLOT_DETAIL_EVENT = "OnSlotDetailEvent";
    static constexpr std::string_view ON_PREPARE_STOPPED_REEL_EVENT = "PrepareStoppedReel";

    int slotIndex = 0;
    bool isStopReelSoundMute = false;
    bool isLastOnly = false;
    std::vector<NDSStopReelSoundSet> reelStopSoundsList;  // the base game's, then one for each of the bonuses
    std::vector<int> bonusIds;

    void OnEnable() override;
    void OnDisable() override;
    virtual void OnSlotDetailEvent(const EventData& eventData);
    virtual void OnPrepareStoppedReel(int reelIndex);

    // -1 when the bonus has no sounds of its own.
    int FindBonus(int bonusId) const;
    const NDSStopReelSoundSet& GetBonusSound(int bonusId) const {
        return reelStopSoundsList.at(FindBonus(bonusId) + 1);
    }
    const NDSStopReelSoundSet& GetCurrentSoundSet() const;

    // Plays the game sound of that id. The sound system sets it.
    inline static Callback<void(const std::string& handlerId)> playSound;
};

}
