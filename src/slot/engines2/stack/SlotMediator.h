/*
 * Hands calls on to the one slot instance that the asset refers to. Most methods name a member of
 * SlotInstance and leave the rest to Forward, which tests the reference and otherwise answers with
 * an empty result. A method tests the reference itself where the empty result would mislead or
 * can't be made. The callbacks belong to the asset, so a listener can be added to them before an
 * instance is there.
 */
#pragma once

#include "slot/engines2/stack/SlotInstance.h"

namespace RedoDoror::Zerad {

// By this asset everything reaches a slot, without knowing its scene. While there is none, it does nothing and answers
// with none, or zero.
class SlotMediator : public Asset {
    OBJECT(SlotMediator)

    Ref<SlotInstance> instance;
    Callbacks<Ref<SlotInstance>> onSpinning, onStopping, onStopped;
    Callbacks<Ref<ReelInstance>> onSpinningReel, onStoppingReel, onPrepareStoppedReel, onStoppedReel;

    // Doesn't leave the fallback to Forward, so a slot that isn't there counts as Stopped whatever
    // the zero value of SpinState is.
    SpinState GetSpinState() const { return instance ? instance->GetSpinState() : SpinState::Stopped; }
    int columnCount() const { return Forward(&SlotInstance::columnCount); }
    int rowCount() const { return Forward(&SlotInstance::rowCount); }
    int layerCount() const { return Forward(&SlotInstance::layerCount); }

    void SetSpinState(SpinState state) const { Forward(&SlotInstance::SetSpinState, state); }
    void Initialize() const { Forward(&SlotInstance::Initialize); }
    void ClearLayer(int layer) const { Forward(&SlotInstance::ClearLayer, layer); }
    void SendEvent(const std::string& event) const { Forward(&SlotInstance::SendEvent, event); }
    void SendSymbolEvent(const std::string& event, int layer) const {
        Forward(&SlotInstance::SendLayerEvent, event, layer);
    }
    void Skip() const { Forward(&SlotInstance::Skip); }

    // The fallback is -1, because 0 would name a real reel.
    int GetReelIndex(ReelInstance& reel) const { return instance ? instance->GetReelIndex(reel) : -1; }
    // GetReelByIndex returns a reference, for which Forward could make no empty result, so the
    // address is taken here.
    ReelInstance* GetReelInstanceByIndex(int index, int layer) const {
        return instance ? &instance->GetReelByIndex(index, layer) : nullptr;
    }
    ReelInstance* GetReelInstance(Cell3 cell) const { return Forward(&SlotInstance::GetReel, cell); }
    SymbolInstance* GetSymbolInstance(Cell3 cell) const { return Forward(&SlotInstance::GetSymbol, cell); }
    void SetSymbol(Cell3 cell, SymbolInstance* symbol) const { Forward(&SlotInstance::SetSymbol, cell, symbol); }
    void AddSymbol(Cell3 cell, SymbolInstance& symbol) const { Forward(&SlotInstance::AddSymbol, cell, symbol); }
    void MoveSymbolLayer(Cell3 cell, int targetLayer) const {
        Forward(&SlotInstance::MoveSymbolLayer, cell, targetLayer);
    }

    // In the world.
    Vector3 GetSlotPosition() const { return instance ? instance->sceneObject->WorldPosition() : Vector3(); }
    // Zero is also the position of something at the origin, so a caller that must tell the two
    // apart looks at instance first.
    Vector3 GetReelPositionByIndex(int index, int layer) const {
        return Forward(&SlotInstance::GetReelPositionByIndex, index, layer);
    }
    Vector3 GetReelPosition(Cell3 cell) const { return Forward(&SlotInstance::GetReelPosition, cell); }
    Vector3 GetSymbolPosition(Cell3 cell) const { return Forward(&SlotInstance::GetSymbolPosition, cell); }

private:
    // Result follows from the member that is called: a pointer falls back to null, a number to 0,
    // and for void both branches are void. The arguments go on as lvalues, so nothing is moved out
    // of them.
    template <class Operation, class... A, class Result = std::invoke_result_t<Operation, SlotInstance&, A...>>
    Result Forward(Operation operation, A&&... arguments) const {
        return instance ? std::invoke(operation, *instance, arguments...) : Result();
    }
};

}
