#pragma once

#include "state/StateValue.h"

// The lucky spin, "/gameSpinReel": a small machine with a reel of games, one of free spins and one of bets for them.
namespace Korvane::BlackboardQueryUtils {

// Adds its reels to those of the open game, from where a machine takes them.
void CreateLuckySpinReelStripsBB();
List<int> CalculateFreebieLuckySpinMultiplierBet(const List<int>& baseBetList);
// The number of spins from which on it is shown as a great one.
inline constexpr StateValue<int> GetHighlightSpinCountThreshold{"/values/gameSpin/highlightSpinCountThreshold"};

}
