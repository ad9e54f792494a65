#pragma once

#include "engine/object/SceneEvent.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"

namespace RedoDoror {

// The machine of the games: its reels and symbols come from pools, and it tells once a frame when its grid has changed.
class SlotMachine : public BaseSlotMachine {
    OBJECT(SlotMachine)

    SceneEvent<Ref<BaseSlotMachine>> onChangedGrid;
    SceneEvent<Vector4> onChangedRect, onExpandedTop, onContractedTop;  // with the clip range

    void OnEnable() override { SetCalled(Moment::LateUpdate, dirty); }
    void OnLateUpdate() override;

    using BaseSlotMachine::CreateReel;
    BaseReel& CreateReel() override;
    BaseSymbol& CreateSymbol() override;
    Vector4 GetClipRange() const override;
    void SetDirty() override;

protected:
    virtual void OnChangedSlotMachine();
    virtual void OnChangedRect() { onChangedRect(GetClipRange()); }
    virtual void OnExpandedTop() { onExpandedTop(GetClipRange()); }
    virtual void OnContractedTop() { onContractedTop(GetClipRange()); }

private:
    bool dirty = false;
};

}
