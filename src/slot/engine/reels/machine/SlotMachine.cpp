/*
 * Gathers the changes of a frame into one late update, which merges the grids of the reels into
 * the machine's own and then tells the listeners. Without reels the old grid stays and nothing is
 * told.
 */
#include "slot/engine/reels/machine/SlotMachine.h"

#include "core/pools/PooledObject.h"

namespace RedoDoror {

void SlotMachine::SetDirty() {
    dirty = true;
    SetCalled(Moment::LateUpdate, true);
}

void SlotMachine::OnLateUpdate() {
    // Reset before the listeners run, so a change they make asks for another late update.
    dirty = false;
    SetCalled(Moment::LateUpdate, false);
    OnChangedSlotMachine();
}

BaseReel& SlotMachine::CreateReel() { return *Ref(reelPool->GetObject(true)->Get<BaseReel>()); }
BaseSymbol& SlotMachine::CreateSymbol() { return *Ref(symbolPool->GetObject(true)->Get<BaseSymbol>()); }

void SlotMachine::OnChangedSlotMachine() {
    if (reels.empty()) return;
    const Grid before = *this;
    Grid now = *reels.front();
    for (const auto& reel : reels) GridUtils::Merge(now, *reel);
    GridUtils::Copy(*this, now);

    // A grid that had no cells counts as new, even if its top is expanded.
    if (before.ColumnCount() * before.RowCount() == 0) OnChangedRect();
    else if (expandTopCount > before.expandTopCount) OnExpandedTop();
    else if (expandTopCount < before.expandTopCount) OnContractedTop();
    onChangedGrid(this);
}

Vector4 SlotMachine::GetClipRange() const { return GridUtils::GetClipRange(*this, cellSize(), spacing()); }

DESCRIBE(SlotMachine, BaseSlotMachine, FIELDS(onChangedGrid, onChangedRect, onExpandedTop, onContractedTop))

}
