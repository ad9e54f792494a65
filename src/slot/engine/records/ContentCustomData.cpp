#include "slot/engine/records/ContentCustomData.h"

#include "blackboard/BlackboardUtils.h"
#include "blackboard/ContentBlackboard.h"

namespace RedoDoror {

void ContentCustomData::OnCreate() {
    Blackboard* const content = ContentBlackboard::Get();
    BlackboardUtils::SetOrCreateValue(content, "initializedContent", false);
    BlackboardUtils::SetOrCreateValue(content, "customData", Blackboard::Of(*sceneObject));
}

Ref<SlotData> ContentCustomData::GetSlotData(int slotIndex) {
    const auto& data = Instance();
    if (!data || slotIndex < 0 || slotIndex >= static_cast<int>(data->slotDataList.size())) return nullptr;
    return data->slotDataList[slotIndex];
}

Ref<SpinSequenceSource> ContentCustomData::GetSpinSequence() {
    const auto& data = Instance();
    return data ? data->spinSequence : nullptr;
}

DESCRIBE_RECORD(SymbolSortingOrder, FIELDS(sortingLayerName, orders))
DESCRIBE(ContentCustomData, Component,
         FIELDS(gsHandler, spinSequence, slotDataList, symbolCount, symbolSortingOrder, symbolName))

}
