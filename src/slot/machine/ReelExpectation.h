#pragma once

#include "slot/machine/ReelWindow.h"

// What the player looks forward to while the reels of a window stop, as the deck of the open spin decides it.
namespace ZaruDovido::Slot {

// Begins anew with the cells that land with an effect, and the last free cell of a board.
void ExpectLandings(const ReelWindow& window);
// The same for so many symbols of each column that fall in from above: also awaited ones land with an effect.
void ExpectFallen(const ReelWindow& window, const std::vector<int>& counts);
// Marks the reels that may still complete a number of awaited symbols.
void ExpectSymbols(const ReelWindow& window);

inline bool IsExpected(const ReelWindow& window, const BaseReel& reel) {
    return window.data().expectation.expectations.at(reel.reelIndex);
}
// The awaited symbols that show before that column, where no more than one of their kind lacks.
std::vector<Ref<BaseSymbol>> FindAwaitedBefore(const ReelWindow& window, int column);
// The sound of the first kind that lacks no more than one before that column, where it has its own.
std::string GetSuspense(const ReelWindow& window, int column);

}
