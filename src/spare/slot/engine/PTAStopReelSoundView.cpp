#include "core/events/ChannelBehaviour.h"
#include "slot/engine/sound/GSManager.h"

namespace ZaruDovido::Slot::PTA {  // pirate

namespace {

// The sounds of one slot machine, by reel. The last one counts for all further reels too.
struct StopReelSoundSet {
    RECORD(StopReelSoundSet)

    int slotIndex = 0;
    std::vector<std::string> reelStopSounds;
    std::vector<bool> ignoreReels;  // that stop in silence; may be shorter
};
DESCRIBE_RECORD(StopReelSoundSet, FIELDS(slotIndex, reelStopSounds, ignoreReels))

// Sounds the stopping reels of all slot machines that have a set.
class PTAStopReelSoundView : public ChannelBehaviour {
    OBJECT(PTAStopReelSoundView)

    bool isStopReelSoundMute = false;
    bool isLastOnly = false;  // only the reel of the last sound is heard
    std::vector<StopReelSoundSet> reelStopSoundsList;

    PTAStopReelSoundView()
        : ChannelBehaviour("OnSlotDetailEvent", {{"PrepareStoppedReel", [this](const EventData& event) {
                                                      OnPrepareStoppedReel(event.id, event.value.To<int>());
                                                  }}}) {}

    // The index is a place in the list.
    void SetIgnoreReelsBySlotIndex(int index, const List<bool>& ignoreReels) {
        reelStopSoundsList.at(index).ignoreReels.assign(ignoreReels.begin(), ignoreReels.end());
    }

private:
    void OnPrepareStoppedReel(int targetSlotIndex, int reelIndex) const {
        const auto set = std::ranges::find(reelStopSoundsList, targetSlotIndex, &StopReelSoundSet::slotIndex);
        if (isStopReelSoundMute || set == reelStopSoundsList.end()) return;
        const int last = static_cast<int>(set->reelStopSounds.size()) - 1, index = std::min(reelIndex, last);
        const bool isIgnored = index < std::ssize(set->ignoreReels) && set->ignoreReels.at(index);
        if (!isIgnored && (!isLastOnly || reelIndex == last)) GSManager::Play(set->reelStopSounds.at(index));
    }
};
DESCRIBE(PTAStopReelSoundView, ChannelBehaviour, FIELDS(isStopReelSoundMute, isLastOnly, reelStopSoundsList),
         OPERATIONS(SetIgnoreReelsBySlotIndex))

}

}
