/*
 * Turns the slot's message about a reel that prepares to stop into a call of the subclass, which
 * comes back through Play with its lists. Play chooses the entry and applies the mute, the ignored
 * reels and the pause between sounds. A flag set by the player's skip, and cleared by the next
 * spin, moves the stops to the last sound.
 */
#include "slot/engine/sound/views/ReelStopSounds.h"

#include "engine/object/World.h"

namespace RedoDoror {

ReelStopSounds::ReelStopSounds()
    : SlotChannelBehaviour(ON_SLOT_DETAIL_EVENT, {{ON_PREPARE_STOPPED_REEL_EVENT, [this](const EventData& event) {
                                                       OnPrepareStoppedReel(event.value.To<int>());
                                                   }}}) {
    Listen("OnContentUIDetailEvent", {{"SkipSpin", [this](const EventData&) { isSkipped = true; }}});
    ListenToSlot("OnSlotEvent", {{"SpinSlotMachine", [this](const EventData&) { isSkipped = false; }}});
}

void ReelStopSounds::Play(int reelIndex, const std::vector<std::string>& sounds, const std::vector<bool>& ignoreReels) {
    // With three sounds, reel 4 gets index min(4, 2) = 2, and after a skip even reel 0 does.
    const int last = static_cast<int>(sounds.size()) - 1, index = isSkipped ? last : std::min(reelIndex, last);
    const bool isIgnored = !ignoreReels.empty() && ignoreReels.at(index);
    if (isStopReelSoundMute || isIgnored || (isLastOnly && reelIndex != last)) return;
    // Reels silenced above never get here, so they don't start a new pause.
    if (silence > 0) {
        const double now = World::Current().clock.time;
        if (now < heardAt + silence) return;
        heardAt = now;
    }
    playSound(sounds.at(index));
}

DESCRIBE(ReelStopSounds, SlotChannelBehaviour, FIELDS(isStopReelSoundMute, isLastOnly, bonusIds, silence))

}
