#pragma once

#include "slot/engine/records/ContentCustomData.h"

namespace Korvane {

// The data of the small machines of a meta-game, which turn beside the machine that is open.
class MetaSlotMachineContentCustomData : public WeakComponentSingleton<MetaSlotMachineContentCustomData> {
    OBJECT(MetaSlotMachineContentCustomData)

    Ref<BlackboardHolder> gsHandler;
    List<Ref<SlotData>> slotDataList;
    int symbolCount = 0;
    Ref<SymbolSprite> symbolSprite;
    SymbolSortingOrder symbolSortingOrder;
    List<std::string> symbolName;

    // Makes its own blackboard the "customData" of that one, or else of the gem jackpot.
    void InitCustomData(Ref<Blackboard> target);
    // None while there is no such machine.
    static Ref<SlotData> GetSlotData(int slotIndex);

    void OnCreate() override;
    void OnDestroy() override;
};

}
