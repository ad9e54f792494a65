/*
 * Finds the data of a small machine by its slot index, and builds symbols from that data.
 */
#include "slot/engines2/meta/MetaSlots.h"

#include "slot/engine/records/SlotUtils.h"

namespace RedoDoror {

Ref<SlotData> MetaSlots::GetSlotData(int slotIndex) {
    const auto& slots = Instance();
    // A negative index becomes a huge one in the cast, so this single comparison turns away both
    // -1 and an index past the end.
    return slots && static_cast<size_t>(slotIndex) < slots->slotDataList.size() ? slots->slotDataList[slotIndex]
                                                                                : nullptr;
}

DESCRIBE(MetaSlots, Component, FIELDS(slotDataList))

}

namespace Korvane::MetaGameUtils {

Shared<SymbolInfo> GetSymbol(int slotIndex, int reelIndex, const BaseReelStrip& strip, int index) {
    return SlotUtils::GetSymbolOf(MetaSlots::GetSlotData(slotIndex), reelIndex, strip, index);
}

}
