/*
 * Lets task trees command and question a slot by its mediator asset. Most tasks are a single call,
 * which has no effect while there is no instance; InitializeSlot waits for one instead. The tasks
 * on packed cells give up early without an instance, since the size they unpack with comes from
 * it. Both conditions share CompareSpinState.
 */
#include "slot/engines2/stack/SlotMediator.h"
#include "slot/engines2/tasks/StackTask.h"

// Tasks that drive a slot through its mediator.
namespace RedoDoror::Zerad {

namespace {

// Takes the size from the slot, which is 0 by 0 without an instance, so callers test for one
// first.
Cell3 CellOfSlot(const SlotMediator& slot, int packed, MajorOrder order, int layer) {
    const Cell cell = Cell::UnPack(slot.columnCount(), slot.rowCount(), packed, order);
    return {cell.column, cell.row, layer};
}

bool CompareSpinState(const SlotMediator& slot, CompareMethod method, SpinState state) {
    return OperationUtils::Compare(slot.GetSpinState(), state, method);
}

}

// Looks again each frame until an instance is there. Without the wait, the mediator would drop the
// call and the slot would stay uninitialised.
ACTION(InitializeSlot, "{0}.Init()", Ref<SlotMediator> mediator)->Routine {
    while (!mediator->instance) co_await NextFrame();
    mediator->Initialize();
};

ACTION(SendEventToSlot, "{0}.SendEvent({1})", Ref<SlotMediator> mediator, std::string eventName) {
    mediator->SendEvent(eventName);
};

ACTION(SendEventToSymbol, "{0}[{1}].SendEvent({2})", Ref<SlotMediator> mediator, int layer, std::string eventName) {
    mediator->SendSymbolEvent(eventName, layer);
};

ACTION(SkipSlot, "{0}.Skip()", Ref<SlotMediator> mediator) { mediator->Skip(); };

ACTION(ClearSlotLayer, "", Ref<SlotMediator> mediator, int layer) { mediator->ClearLayer(layer); };

ACTION(AddSymbolsToSlot, "{0}[{1}].AddSymbols({2}, {3})", Ref<SlotMediator> mediator, int layer, List<int> packedSpots,
       Ref<SceneObject> symbolTemplate, MajorOrder packedMajorOrder) {
    if (!mediator->instance) return;
    for (const int packed : packedSpots) {
        const Cell3 cell = CellOfSlot(*mediator, packed, packedMajorOrder, layer);
        // Tested before a symbol is taken from the pool, so that none is taken for a cell without
        // a reel.
        if (!mediator->GetReelInstance(cell)) continue;
        SymbolInstance& instance = SymbolInstancePool::GetSymbolInstance(*symbolTemplate);
        instance.Initialize();
        // Has to be asked before AddSymbol, which may change what the cell holds.
        const bool isCarried = mediator->GetSymbolInstance(cell) != nullptr;
        mediator->AddSymbol(cell, instance);
        // It comes from wherever the pool is, in that one's scale.
        if (isCarried) instance.sceneObject->transform = symbolTemplate->transform;
        // Comes last, so that the symbol isn't active before it has its place and scale.
        instance.sceneObject->SetActive(true);
    }
};

ACTION(MoveSymbolsLayerToSlot, "{0}.MoveLayer({1} to {2})", Ref<SlotMediator> mediator, int sourceLayer,
       int targetLayer, List<int> packedSpots, MajorOrder packedMajorOrder) {
    if (!mediator->instance) return;
    for (const int packed : packedSpots)
        mediator->MoveSymbolLayer(CellOfSlot(*mediator, packed, packedMajorOrder, sourceLayer), targetLayer);
};

CONDITION(CheckSpinState, "{0} {1} {2}", Ref<SlotMediator> mediator, CompareMethod compareMethod,
          SpinState spinState = SpinState::Stopped) {
    return CompareSpinState(*mediator, compareMethod, spinState);
};

CONDITION(CheckSpinStates, "{0} {1} {2}", List<Ref<SlotMediator>> mediators, CompareMethod compareMethod,
          SpinState spinState = SpinState::Stopped) {
    // True for an empty list too. A mediator without an instance is compared as Stopped.
    return std::ranges::all_of(mediators,
                               [&](const auto& slot) { return CompareSpinState(*slot, compareMethod, spinState); });
};

}
