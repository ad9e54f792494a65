/*
 * Publishes the open machine's data to graphs and sounds, and answers static queries about it. On
 * creation it links its own blackboard into the content blackboard, fills in the slot list there
 * and adds its sound handlers to the GSManager. The queries go through the singleton instance and
 * return null without one.
 */
#include "slot/engine/records/ContentCustomData.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/SymbolSprite.h"

namespace RedoDoror {

void ContentCustomData::OnCreate() {
    Blackboard* const content = ContentBlackboard::Get();
    // Set to false for each machine that is created, so a value left by the one before does not
    // carry over.
    BlackboardUtils::SetOrCreateValue(content, "initializedContent", false);
    Blackboard* const own = Blackboard::Of(*sceneObject);
    BlackboardUtils::SetOrCreateValue(content, "customData", own);
    // What graphs read of the slots. They share the counts, and may change them.
    BlackboardUtils::SetOrCreateList(own, Name("slotDataList"), "SlotData", slotDataList.size(),
                                     [&](Blackboard& slot, size_t i) {
                                         // Every place in slotDataList must be filled, as the
                                         // entry is used without a check.
                                         const SlotData& data = *slotDataList[i];
                                         BlackboardUtils::SetOrCreateValue(&slot, "column", data.column);
                                         BlackboardUtils::SetOrCreateValue(&slot, "row", data.row);
                                         BlackboardUtils::SetOrCreateValue(&slot, "visibleCounts", data.visibleCounts);
                                     });
    // Without a sound manager or a gsHandler the machine still opens, with no handlers added.
    if (const auto& sounds = GSManager::Instance(); sounds && gsHandler) sounds->handlers.push_back(gsHandler);
}

void ClearSounds(BlackboardHolder* gsHandler) {
    if (!gsHandler) return;
    // The blackboard may hold variables of other types and handlers that are not set; both are
    // passed over.
    for (const auto& [id, variable] : gsHandler->GetBlackboard().GetVariables())
        if (variable->Is<Owned<GSHandler>>() && !variable->IsNone()) variable->Get<Owned<GSHandler>>()->Clear();
}

Ref<SlotData> ContentCustomData::GetSlotData(int slotIndex) {
    const auto& data = Instance();
    // Checked for the sign first, then against the size as an int, so a negative index gives null
    // too.
    if (!data || slotIndex < 0 || slotIndex >= static_cast<int>(data->slotDataList.size())) return nullptr;
    return data->slotDataList[slotIndex];
}

Ref<SpinSequenceSource> ContentCustomData::GetSpinSequence() {
    const auto& data = Instance();
    return data ? data->spinSequence : nullptr;
}

DESCRIBE_RECORD(SymbolSortingOrder, FIELDS(sortingLayerName, orders))
DESCRIBE(ContentCustomData, Component,
         FIELDS(gsHandler, spinSequence, slotDataList, symbolCount, symbolSprite, symbolSortingOrder, symbolName))

}
