/*
 * Keeps heights, strip places and copies of the visible symbols of a window, to put them back
 * later.
 */
#include "slot/machine/ReelStanding.h"

#include "slot/engine/reels/BaseReel.h"

namespace ZaruDovido::Slot {

ReelStanding::ReelStanding(Ref<ReelWindow> window)
    : window(window), heights(window->data().visibleCounts.Copy()), places(List<int>::Empty()) {
    for (const auto& reel : window->machine().reels) places.push_back(reel->index);
    window->machine().VisitVisible([this](const BaseSymbol& symbol) {
        symbols.emplace_back(Cell{symbol.column, symbol.row}, symbol.symbolInfo->Clone());
    });
}

// The single symbols come last, over what the strips show at those places. They are cloned again,
// so the kept ones stay as they were.
void ReelStanding::Restore() const {
    window->SetHeights(heights);
    window->machine().Shuffle(places);
    for (const auto& [cell, symbol] : symbols) window->Replace(cell, symbol->Clone());
}

}
