#include "meta/mini_slot/MetaSlotMachineContentCustomData.h"

#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/SymbolSprite.h"
#include "state/metagames/GemJackpot.h"

namespace Korvane {

void MetaSlotMachineContentCustomData::InitCustomData(Ref<Blackboard> target) {
    if (!target) target = BlackboardQueryUtils::GetGemJackpotEnterInfo();
    BlackboardUtils::SetOrCreateValue(target, "initializedContent", false);
    BlackboardUtils::SetOrCreateValue(target, "customData", Blackboard::Of(*sceneObject));
}

Ref<SlotData> MetaSlotMachineContentCustomData::GetSlotData(int slotIndex) {
    const auto& data = Instance();
    return data && static_cast<size_t>(slotIndex) < data->slotDataList.size() ? data->slotDataList[slotIndex] : nullptr;
}

void MetaSlotMachineContentCustomData::OnCreate() {
    InitCustomData(nullptr);
    if (const auto& sounds = GSManager::Instance(); sounds && gsHandler) sounds->handlers.push_back(gsHandler);
}

void MetaSlotMachineContentCustomData::OnDestroy() {
    ClearSounds(gsHandler);
    if (const auto& sounds = GSManager::Instance()) std::erase(*sounds->handlers, gsHandler);
}

DESCRIBE(MetaSlotMachineContentCustomData, Component,
         FIELDS(gsHandler, slotDataList, symbolCount, symbolSprite, symbolSortingOrder, symbolName),
         OPERATIONS(InitCustomData))

}
