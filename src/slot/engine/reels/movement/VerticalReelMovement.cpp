/*
 * Scrolls a reel along its strip and measures the way left when a result is to come in. While the
 * reel isn't stopped, each Move translates it and then refreshes the bounds of its symbols. To
 * stop, the front or back variant finds the place of the result with GetTargetIndex, sets the
 * displacement anew, adds the rows of symbols that are cut off, and patches the strip so that the
 * result follows what is visible now.
 */
#include "slot/engine/reels/movement/VerticalReelMovement.h"

#include "slot/engine/records/SlotData.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"

namespace RedoDoror {

namespace {

// How many cells of a symbol are above that one.
int CellsAbove(const SymbolLink& link) { return link.rowCount - link.rowOffset - 1; }

}

void VerticalReelMovement::Move(float seconds) {
    // Cleared before the check, so that a stopped reel keeps no movement from the last frame.
    movement = {};
    if (IsStopped()) return;
    Translate(seconds);
    if (!lockedOutOfBound) UpdateEnds();
}

void VerticalReelMovement::UpdateEnds() { reel().UpdateSymbolsBounds(); }

int VerticalReelMovement::GetTargetIndex() const {
    const int rows = reel().slotMachine->GetSlotData()->row;
    // The subtraction may go below zero: nextIndex 1, beginRow 0, 3 rows and a topBuffer of 1 give
    // -3, which is place 27 on a strip of 30.
    return reel().strip()->CalcIndex(reel().nextIndex + reel().beginRow - rows - reel().topBuffer);
}

void VerticalReelMovement::UpdateDisplacement(int symbolCount, float offset) {
    const float height = reel().cellSize().y + reel().spacing().y;
    // Positive counts lead upwards. With cells of 100, a spacing of 10 and nothing left, -3 rows
    // and an offset of 5 make -325.
    Aim(displacement + Vector3(0, height * static_cast<float>(symbolCount) + offset));
}

void VerticalReelMovement::ForceUpdateDisplacement(int symbolCount, float offset) {
    displacement = {};
    UpdateDisplacement(symbolCount, offset);
}

void VerticalReelMovement::UpdateFrontStopDisplacement() {
    BaseReel& reel = this->reel();
    const BaseSymbol& first = *reel.symbols.at(0);
    // The symbol that is coming in is completed, then follows the result, from the pivot of its lowest symbol upwards.
    const int rest = CellsAbove(*first.symbolInfo->link);
    // A first symbol of 3 cells with a rowOffset of 0 has 2 cells above, so the patch joins the
    // strip 2 places before reel.index.
    const int src = reel.strip()->CalcIndex(reel.index - rest);
    // The lowest place that the reel covers once it stands. Its symbol may reach further down, by
    // its rowOffset.
    const int last = GetTargetIndex() + reel.RowCount() + reel.topBuffer - 1;
    int below = GetStripSymbol(last)->link->rowOffset;
    // If both ends of the join are blank, or neither is, one more place of the strip is taken in,
    // and the way below grows by one row with it.
    if (blankSolver &&
        SymbolMask::HasBlank(*GetStripSymbol(src)) == SymbolMask::HasBlank(*GetStripSymbol(last + below)))
        ++below;

    // This has to come first, as it discards the way that was left. The offset makes up for how
    // far the first symbol is from its layout position.
    ForceUpdateDisplacement(-reel.RowCount(), reel.layoutOffset.y - first.rectTransform().GetAnchoredPosition().y);
    UpdateDisplacement(-(rest + below), 0);
    reel.frontPatch.SetPatch(src, reel.strip()->CalcIndex(last + below));
}

void VerticalReelMovement::UpdateBackStopDisplacement() {
    BaseReel& reel = this->reel();
    const BaseSymbol& last = *reel.symbols.at(reel.symbols.size() - 1);
    // The mirror of the front stop: the result comes from below, so the cells that its top symbol
    // has above this place must pass too.
    const int top = GetTargetIndex() + reel.topBuffer;
    int above = CellsAbove(*GetStripSymbol(top)->link);
    if (blankSolver && SymbolMask::HasBlank(*last.symbolInfo) == SymbolMask::HasBlank(*GetStripSymbol(top - above)))
        ++above;

    const float height = reel.cellSize().y + reel.spacing().y;
    // Positive rows, as the reel now moves up. The position of the last symbol is the measure
    // here, not that of the first.
    ForceUpdateDisplacement(reel.RowCount(), height * static_cast<float>(reel.expandTopCount) - reel.layoutOffset.y -
                                                 last.rectTransform().GetAnchoredPosition().y);
    UpdateDisplacement(above, 0);
    reel.backPatch.SetPatch(reel.backIndex(), reel.strip()->CalcIndex(top - above));
}

DESCRIBE(VerticalReelMovement, ActionReelMovement,
         OPERATIONS(UpdateFrontStopDisplacement, UpdateBackStopDisplacement, UpdateDisplacement,
                    ForceUpdateDisplacement))

}
