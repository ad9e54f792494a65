#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"

namespace RedoDoror {

// The strips of all reels for one kind of game, such as the free spins.
class ReelStrips : public Component {
    OBJECT(ReelStrips)

    bool singleStrip = false;  // one for all reels
    List<Ref<BaseReelStrip>> reelStrips = List<Ref<BaseReelStrip>>::Empty();

    int reelCount() const { return static_cast<int>(reelStrips.size()); }
    // None where there is no such strip.
    Ref<BaseReelStrip> GetReelStrip(int reelIndex) const;
    void SetReelStrip(int reelIndex, const BaseReelStrip& reelStrip) const;
};

// All sets of strips of a machine, one of which its reels use at a time.
template <class T>
class ReelStripsSets : public WeakComponentSingleton<T> {
public:
    int index = 0;
    List<Ref<ReelStrips>> stripsList = List<Ref<ReelStrips>>::Empty();

    int stripsCount() const { return static_cast<int>(stripsList.size()); }
    // None where there is no such set.
    Ref<ReelStrips> GetReelStrips(int stripsIndex) const {
        return stripsIndex >= 0 && stripsIndex < stripsCount() ? stripsList[stripsIndex] : nullptr;
    }
    Ref<ReelStrips> GetReelStrips() const { return GetReelStrips(index); }
};

class GlobalReelStrips : public ReelStripsSets<GlobalReelStrips> {
    OBJECT(GlobalReelStrips)
};

// Those of the small machines beside the game, a set for each.
class MetaSlotMachineGlobalReelStrips : public ReelStripsSets<MetaSlotMachineGlobalReelStrips> {
    OBJECT(MetaSlotMachineGlobalReelStrips)
};

}
