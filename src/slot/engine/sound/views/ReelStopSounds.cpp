#include "slot/engine/sound/views/ReelStopSounds.h"

#include "core/events/MessageDispatcher.h"

namespace RedoDoror {

void ReelStopSounds::OnEnable() {
    MessageDispatcher::Register(ON_SLOT_DETAIL_EVENT, Bind(this, &ReelStopSounds::OnSlotDetailEvent));
}

void ReelStopSounds::OnDisable() {
    MessageDispatcher::UnRegister(ON_SLOT_DETAIL_EVENT, Bind(this, &ReelStopSounds::OnSlotDetailEvent));
}

void ReelStopSounds::OnSlotDetailEvent(const EventData& eventData) {
    if (eventData.id == slotIndex && eventData.name == ON_PREPARE_STOPPED_REEL_EVENT)
        OnPrepareStoppedReel(eventData.value.To<int>());
}

void ReelStopSounds::Play(int reelIndex, const std::vector<std::string>& sounds,
                          const std::vector<bool>& ignoreReels) const {
    const int last = static_cast<int>(sounds.size()) - 1, index = std::min(reelIndex, last);
    const bool isIgnored = !ignoreReels.empty() && ignoreReels.at(index);
    if (isStopReelSoundMute || isIgnored || (isLastOnly && reelIndex != last)) return;
    playSound(sounds.at(index));
}

DESCRIBE(ReelStopSounds, Component, FIELDS(slotIndex, isStopReelSoundMute, isLastOnly, bonusIds))

}
