#include "slot/engine/sound/views/StopReelSoundView.h"

#include "core/events/MessageDispatcher.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/views/SoundSets.h"

namespace RedoDoror {

void StopReelSoundView::OnEnable() {
    MessageDispatcher::Register(ON_SLOT_DETAIL_EVENT, Bind(this, &StopReelSoundView::OnSlotDetailEvent));
}

void StopReelSoundView::OnDisable() {
    MessageDispatcher::UnRegister(ON_SLOT_DETAIL_EVENT, Bind(this, &StopReelSoundView::OnSlotDetailEvent));
}

void StopReelSoundView::OnSlotDetailEvent(const EventData& eventData) {
    if (eventData.id == slotIndex && eventData.name == ON_PREPARE_STOPPED_REEL_EVENT)
        OnPrepareStoppedReel(eventData.value.To<int>());
}

void StopReelSoundView::OnPrepareStoppedReel(int reelIndex) {
    const StopReelSoundSet& set = reelStopSoundsList.at(CurrentSoundSet(bonusIds));
    const int last = static_cast<int>(set.reelStopSounds.size()) - 1, index = std::min(reelIndex, last);
    const bool ignored = !set.ignoreReels.empty() && set.ignoreReels.at(index);
    if (isStopReelSoundMute || ignored || (isLastOnly && reelIndex != last)) return;
    GSManager::Play(set.reelStopSounds.at(index));
}

DESCRIBE_RECORD(StopReelSoundSet, FIELDS(reelStopSounds, ignoreReels))
DESCRIBE(StopReelSoundView, Component, FIELDS(slotIndex, isStopReelSoundMute, isLastOnly, reelStopSoundsList, bonusIds))

}
