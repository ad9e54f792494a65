#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "slot/engine/records/SlotData.h"

namespace RedoDoror {

class BaseReelStrip;

// The slots of the small machines of a meta-game. They are the classic engine's, but turn beside the open game, so
// their data stands apart from that one's.
class MetaSlots : public WeakComponentSingleton<MetaSlots> {
    OBJECT(MetaSlots)

    List<Ref<SlotData>> slotDataList;

    // None while there is no such machine.
    static Ref<SlotData> GetSlotData(int slotIndex);
};

}

namespace Korvane::MetaGameUtils {

// A new symbol as a reel of such a machine shows that place of its strip.
Shared<SymbolInfo> GetSymbol(int slotIndex, int reelIndex, const BaseReelStrip& strip, int index);

}
