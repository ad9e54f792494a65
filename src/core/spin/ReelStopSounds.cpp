/*
 * Listens for slot events while enabled and passes the coming reel stops of its own machine to
 * OnPrepareStoppedReel. GetCurrentSet gives the number of the sound set for the present mode, and
 * Play decides from the lists it is given whether a reel is heard and with which sound.
 */
#include "core/spin/ReelStopSounds.h"

#include "blackboard/BlackboardUtils.h"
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

int ReelStopSounds::FindBonus(int bonusId) const {
    const auto found = std::find(bonusIds.begin(), bonusIds.end(), bonusId);
    return found == bonusIds.end() ? -1 : static_cast<int>(found - bonusIds.begin());
}

int ReelStopSounds::GetCurrentSet() const {
    const auto bonus = BlackboardUtils::FindVariable<Ref<Blackboard>>("./bonus");
    // With bonusIds 7 and 9, bonus 9 gives set 2; no bonus and an unlisted one both give 0.
    return bonus && *bonus ? FindBonus((*bonus)->GetValue<int>("bonusId")) + 1 : 0;
}

void ReelStopSounds::Play(int reelIndex, const std::vector<std::string>& sounds,
                          const std::vector<bool>& ignoreReels) const {
    const int last = static_cast<int>(sounds.size()) - 1, index = std::min(reelIndex, last);
    // An empty list silences no reel. Any other must reach as far as index, even while the sounds
    // are muted, as this is looked up first.
    const bool isIgnored = !ignoreReels.empty() && ignoreReels.at(index);
    if (isStopReelSoundMute || isIgnored || (isLastOnly && reelIndex != last)) return;
    playSound(sounds.at(index));
}

DESCRIBE(ReelStopSounds, Component, FIELDS(slotIndex, isStopReelSoundMute, isLastOnly, bonusIds))

}
