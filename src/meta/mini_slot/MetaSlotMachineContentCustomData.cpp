/*
 * Offers this object's blackboard to a meta-game as its custom data, and lends its sound handler
 * to the sound manager from creation until destruction.
 */
#include "meta/mini_slot/MetaSlotMachineContentCustomData.h"

#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/SymbolSprite.h"
#include "state/metagames/GemJackpot.h"

namespace Korvane {

void MetaSlotMachineContentCustomData::InitCustomData(Ref<Blackboard> target) {
    if (!target) target = BlackboardQueryUtils::GetGemJackpotEnterInfo();
    // With neither a target nor the gem jackpot's info there is nothing to write to.
    if (!target) return;
    BlackboardUtils::SetOrCreateValue(target, "initializedContent", false);
    BlackboardUtils::SetOrCreateValue(target, "customData", Blackboard::Of(*sceneObject));
}

void MetaSlotMachineContentCustomData::OnCreate() {
    InitCustomData(nullptr);
    if (const auto& sounds = GSManager::Instance(); sounds && gsHandler) sounds->handlers.push_back(gsHandler);
}

void MetaSlotMachineContentCustomData::OnDestroy() {
    ClearSounds(gsHandler);
    // The manager may be gone by now, or may have come only after OnCreate; erasing a handler that
    // isn't in the list changes nothing.
    if (const auto& sounds = GSManager::Instance()) std::erase(*sounds->handlers, gsHandler);
}

DESCRIBE(MetaSlotMachineContentCustomData, MetaSlots,
         FIELDS(gsHandler, symbolCount, symbolSprite, symbolSortingOrder, symbolName), OPERATIONS(InitCustomData))

}
