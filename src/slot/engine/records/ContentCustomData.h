#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "core/spin/SpinSequenceSource.h"
#include "engine/draw/SortingLayer.h"
#include "graph/BlackboardHolder.h"
#include "slot/engine/records/SlotData.h"

namespace RedoDoror {

class SymbolSprite;

// In which order the symbols are drawn.
struct SymbolSortingOrder {
    RECORD(SymbolSortingOrder)

    SortingLayer sortingLayerName = SortingLayer::Named("Base");
    List<int> orders;  // by symbol

    int Of(int symbol) const { return symbol >= 0 && symbol < static_cast<int>(orders.size()) ? orders[symbol] : 0; }
};

// Ends all that the handlers of a blackboard play.
void ClearSounds(BlackboardHolder* gsHandler);

// The data of the machine that is open. Its own blackboard is "./customData" for the graphs.
class ContentCustomData : public WeakComponentSingleton<ContentCustomData> {
    OBJECT(ContentCustomData)

    Ref<BlackboardHolder> gsHandler;  // the machine's sounds, by their names
    Ref<SpinSequenceSource> spinSequence;
    List<Ref<SlotData>> slotDataList;  // by slot: a game may have several side by side
    int symbolCount = 0;
    Ref<SymbolSprite> symbolSprite;
    SymbolSortingOrder symbolSortingOrder;
    List<std::string> symbolName;

    void OnCreate() override;
    void OnDestroy() override { ClearSounds(gsHandler); }

    // None when no machine is open, or when it has no such slot.
    static Ref<SlotData> GetSlotData(int slotIndex);
    static Ref<SpinSequenceSource> GetSpinSequence();
};

}
