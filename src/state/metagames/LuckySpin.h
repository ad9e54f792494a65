#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/messages/Forward.h"

// The lucky spin, "/gameSpinReel": a small machine with a reel of games, one of free spins and one of bets for them.
namespace Korvane::BlackboardQueryUtils {

// Adds its reels to those of the open game, from where a machine takes them.
void CreateLuckySpinReelStripsBB();
List<int> CalculateFreebieLuckySpinMultiplierBet(const List<int>& baseBetList);
// The number of spins from which on it is shown as a great one.
inline constexpr StateValue<int> GetHighlightSpinCountThreshold{"/values/gameSpin/highlightSpinCountThreshold"};

}

namespace Korvane::LuckySpin {

// Whether the next time bonus is one.
bool IsNext();
// The games, the numbers of spins, and what multiplies the bet at the player's level.
List<List<int>> GetReels();
// The wait for the next time bonus.
void TakeCooltime(const ClientModels::GameSpinCollectFreeResponse& answer);
// That, and the free spins.
void Take(const ClientModels::GameSpinCollectFreeResponse& answer);
// In place of those free spins.
void TakeCoins(const ClientModels::GameSpinResult& result);

}
