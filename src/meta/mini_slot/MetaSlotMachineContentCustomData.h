#pragma once

#include "slot/engine/records/ContentCustomData.h"
#include "slot/engines2/meta/MetaSlots.h"

namespace Korvane {

// The data of the small machines of a meta-game, which turn beside the machine that is open.
class MetaSlotMachineContentCustomData : public MetaSlots {
    OBJECT(MetaSlotMachineContentCustomData)

    Ref<BlackboardHolder> gsHandler;
    int symbolCount = 0;
    Ref<SymbolSprite> symbolSprite;
    SymbolSortingOrder symbolSortingOrder;
    List<std::string> symbolName;

    // Makes its own blackboard the "customData" of that one, or else of the gem jackpot.
    void InitCustomData(Ref<Blackboard> target);

    void OnCreate() override;
    void OnDestroy() override;
};

}
