/*
 * Scrolls a reel and feeds it symbols from the front as others leave. UpdateStopDisplacement
 * measures the way and sets both patch counts, which UpdateEnds then uses up while locked.
 */
#include "spare/slot/engine/DefaultReelMovement.h"

#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace RedoDoror {

void DefaultReelMovement::Move(float seconds) {
    movement = {};
    if (IsResting()) return;
    Translate(seconds);
    if (!IsStopped() && !lockedOutOfBound) UpdateEnds();
}

void DefaultReelMovement::UpdateEnds() {
    BaseReel& reel = this->reel();
    if (!reel.IsOutOfBound()) return;
    while (reel.IsOutOfBound()) {
        // With srcPatchCount at 2, two more symbols come from the old place on the strip, and the
        // third pass swaps to the result.
        if (locked && srcPatchCount > 0) {
            --srcPatchCount;
        } else if (locked && reel.nextIndex >= 0) {
            // The exchange leaves 0 behind, so the shift is added once.
            reel.nextIndex += std::exchange(dstPatchCount, 0);
            reel.SwapIndex();
        }
        reel.PushFrontSymbol();
    }
    reel.UpdateSymbolsZOrder();
    reel.RemoveOutBoundSymbols();
}

void DefaultReelMovement::UpdateStopDisplacement() {
    BaseReel& reel = this->reel();
    const BaseSymbol& first = *reel.symbols.at(0);
    const SymbolLink& link = *first.symbolInfo->link;
    // A first symbol at offset 0 of a 3-row link leaves 2 rows to come.
    srcPatchCount = link.rowCount - link.rowOffset - 1;
    const int last = reel.nextIndex - 1;
    dstPatchCount = GetStripSymbol(last)->link->rowOffset;
    // Adds a row if both sides of the seam are blank or neither is.
    if (blankSolver && SymbolMask::HasBlank(*GetStripSymbol(reel.index - srcPatchCount)) ==
                           SymbolMask::HasBlank(*GetStripSymbol(last + dstPatchCount)))
        ++dstPatchCount;

    const auto rows = static_cast<float>(reel.RowCount() + srcPatchCount + dstPatchCount);
    Aim({0, reel.layoutOffset.y - first.rectTransform().GetAnchoredPosition().y - reel.layoutOffset.w * rows});
}

void DefaultReelMovement::UpdateManualDisplacement(int count) {
    Aim({0, (reel().cellSize().y + reel().spacing().y) * static_cast<float>(count)});
}

DESCRIBE(DefaultReelMovement, ActionReelMovement, FIELDS(locked, freeMove),
         OPERATIONS(UpdateStopDisplacement, UpdateManualDisplacement))

}
