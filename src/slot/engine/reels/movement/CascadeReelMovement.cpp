/*
 * Counts the falling symbols of a reel and reports the reel as stopped when the last has landed.
 * Spin puts new symbols above the reel for the rows missing at its top and starts all of them.
 * Stop lands the old ones together and the new ones after each other in a routine, which a forced
 * stop hurries or replaces.
 */
#include "slot/engine/reels/movement/CascadeReelMovement.h"

#include "engine/object/World.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/symbols/movement/SymbolMovement.h"

namespace RedoDoror {

SymbolMovement& CascadeReelMovement::MovementOf(int row) const {
    return *Ref(reel().GetSymbol(reel().beginColumn, row)->movement());
}

void CascadeReelMovement::Spin() {
    BaseReel& reel = this->reel();
    spinState = SpinState::Spinning;
    OnSpin();

    reel.ReplaceLostSymbols();
    // Kept before beginRow becomes 0. With 2 rows missing and no top buffer, the new symbols wait
    // in rows -1 and -2.
    lastBeginRow = reel.beginRow;
    reel.ClearExpandTop();
    reel.beginRow = 0;
    reel.SwapIndex();
    for (int i = 1; i <= lastBeginRow; ++i) {
        reel.PushFrontSymbol();
        const Vector3 waiting = reel.CalcSymbolPosition(reel.beginColumn, 0, reel.beginColumn, -reel.topBuffer - i);
        reel.symbols.front()->rectTransform().SetAnchoredPosition3D(waiting);
    }
    reel.UpdateSymbolsZOrder();

    skip = false;
    spinning = floor = 0;
    for (int row = -reel.topBuffer; row < reel.endRow; ++row) {
        MovementOf(row).Spin();
        // The last row found moving wins: if rows 0 and 2 move, floor is 3.
        if (MovementOf(row).IsSpinning()) floor = row + 1;
    }
}

void CascadeReelMovement::Stop() {
    if (!IsSpinning()) return;
    spinState = SpinState::Stopping;
    if (spinning > 0) {
        stopping = StopSymbols();
    } else {
        OnPrepareStopped();
        Finish();
    }
}

Routine CascadeReelMovement::StopSymbols() {
    for (int row = std::max(lastBeginRow, 0); row < reel().endRow; ++row) MovementOf(row).Stop();

    const auto delays = reel().slotMachine->movement->movementType == 0 ? stopDelays : boostStopDelays;
    const int newSymbols = lastBeginRow + reel().topBuffer;
    for (int i = 0; i < newSymbols; ++i) {
        // With lastBeginRow 2 and no top buffer, row 1 lands first and row 0 after delays[0]. Rows
        // without a delay in the list don't wait.
        SymbolMovement& movement = MovementOf(lastBeginRow - 1 - i);
        if (!movement.IsSpinning()) continue;
        movement.Stop();
        const float delay = i < static_cast<int>(delays.size()) ? delays[i] : 0;
        for (float waited = 0; waited < delay && !skip; waited += World::Current().clock.delta) co_await NextFrame();
    }
}

void CascadeReelMovement::ForceStop() {
    skip = true;
    if (!enableForceSkip) return;
    if (spinning == 0) return Stop();
    // Ended first, or the routine would go on stopping symbols that are forced down below.
    stopping.Stop();
    for (int row = -reel().topBuffer; row < reel().endRow; ++row) MovementOf(row).ForceStop();
}

void CascadeReelMovement::OnPrepareStoppedSymbol(int row) {
    if (floor == row + 1) OnPrepareStopped();
}

void CascadeReelMovement::OnStoppedSymbol(int row) {
    --spinning;
    onStoppedSymbol(row);
    if (spinning == 0) Finish();
}

void CascadeReelMovement::Finish() {
    spinState = SpinState::Stopped;
    OnStopped();
}

DESCRIBE(CascadeReelMovement, ReelMovement, FIELDS(stopDelays, boostStopDelays, enableForceSkip, onStoppedSymbol))

}
