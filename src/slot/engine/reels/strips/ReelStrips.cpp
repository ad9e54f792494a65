#include "slot/engine/reels/strips/ReelStrips.h"

namespace RedoDoror {

namespace {

template <class T>
Ref<T> At(const List<Ref<T>>& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : nullptr;
}

}

Ref<BaseReelStrip> ReelStrips::GetReelStrip(int reelIndex) const { return At(reelStrips, singleStrip ? 0 : reelIndex); }

void ReelStrips::SetReelStrip(int reelIndex, const BaseReelStrip& reelStrip) const {
    GetReelStrip(reelIndex)->CopyFrom(reelStrip);
}

Ref<ReelStrips> GlobalReelStrips::GetReelStrips(int stripsIndex) const { return At(stripsList, stripsIndex); }

DESCRIBE(ReelStrips, Component, FIELDS(singleStrip, reelStrips))
DESCRIBE(GlobalReelStrips, Component, FIELDS(index, stripsList))

}
