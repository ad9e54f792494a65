/*
 * Answers the news that a reel is about to stop with a sound. OnSlotDetailEvent drops the events
 * of other machines and of other names, then OnPrepareStoppedReel picks the list by game mode and
 * turbo and hands one id to playSound. It listens only between OnEnable and OnDisable, which must
 * name the same method.
 */
#include "core/spin/NDSStopReelSoundView.h"

#include "blackboard/BlackboardUtils.h"
#include "core/events/MessageDispatcher.h"

namespace RedoDoror {

void NDSStopReelSoundView::OnEnable() {
    MessageDispatcher::Register(ON_SLOT_DETAIL_EVENT, Bind(this, &NDSStopReelSoundView::OnSlotDetailEvent));
}

void NDSStopReelSoundView::OnDisable() {
    MessageDispatcher::UnRegister(ON_SLOT_DETAIL_EVENT, Bind(this, &NDSStopReelSoundView::OnSlotDetailEvent));
}

void NDSStopReelSoundView::OnSlotDetailEvent(const EventData& eventData) {
    if (eventData.id == slotIndex && eventData.name == ON_PREPARE_STOPPED_REEL_EVENT)
        OnPrepareStoppedReel(eventData.value.To<int>());
}

void NDSStopReelSoundView::OnPrepareStoppedReel(int reelIndex) {
    const NDSStopReelSoundSet& set = GetCurrentSoundSet();
    const bool isTurbo = BlackboardUtils::FindVariable<bool>("./customData/isTurbo").Or(false);
    const auto& sounds = isTurbo ? set.turboReelStopSounds : set.reelStopSounds;
    // Reels beyond the list share its last sound: with 3 sounds, reel 4 gets index 2. The list
    // needs at least one entry.
    const int last = static_cast<int>(sounds.size()) - 1, index = std::min(reelIndex, last);
    // ignoreReels has to reach as far as index, since at() throws beyond its end. isLastOnly
    // compares the reel itself, so with 3 sounds reel 2 is heard and reel 4 isn't.
    if (isStopReelSoundMute || set.ignoreReels.at(index) || (isLastOnly && reelIndex != last)) return;
    playSound(sounds.at(index));
}

int NDSStopReelSoundView::FindBonus(int bonusId) const {
    const auto found = std::find(bonusIds.begin(), bonusIds.end(), bonusId);
    return found == bonusIds.end() ? -1 : static_cast<int>(found - bonusIds.begin());
}

const NDSStopReelSoundSet& NDSStopReelSoundView::GetCurrentSoundSet() const {
    const auto bonus = BlackboardUtils::FindVariable<Ref<Blackboard>>("./bonus");
    // A bonus that isn't listed falls back to the base game, as -1 + 1 is entry 0.
    return bonus && *bonus ? GetBonusSound((*bonus)->GetValue<int>("bonusId")) : reelStopSoundsList.at(0);
}

DESCRIBE_RECORD(NDSStopReelSoundSet, FIELDS(reelStopSounds, turboReelStopSounds, ignoreReels))
DESCRIBE(NDSStopReelSoundView, Component,
         FIELDS(slotIndex, isStopReelSoundMute, isLastOnly, reelStopSoundsList, bonusIds))

}
