#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "core/spin/SpinSequenceSource.h"
#include "graph/runtime/BlackboardHolder.h"
#include "slot/engine/records/SlotData.h"

namespace RedoDoror {

// In which order the symbols are drawn.
struct SymbolSortingOrder {
    RECORD(SymbolSortingOrder)

    std::string sortingLayerName = "Base";
    List<int> orders;  // by symbol
};

// The data of the machine that is open. Its own blackboard is "./customData" for the graphs.
class ContentCustomData : public WeakComponentSingleton<ContentCustomData> {
    OBJECT(ContentCustomData)

    Ref<BlackboardHolder> gsHandler;  // the machine's sounds, by their names
    Ref<SpinSequenceSource> spinSequence;
    List<Ref<SlotData>> slotDataList;  // by slot: a game may have several side by side
    int symbolCount = 0;
    SymbolSortingOrder symbolSortingOrder;
    List<std::string> symbolName;

    void OnCreate() override;

    // None when no machine is open, or when it has no such slot.
    static Ref<SlotData> GetSlotData(int slotIndex);
    static Ref<SpinSequenceSource> GetSpinSequence();
};

}
