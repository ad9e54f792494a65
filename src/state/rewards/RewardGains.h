#pragma once

#include "core/Namespaces.h"

namespace Engine {
class Blackboard;
}

// What the state owns more by the result of a reward, each named in the table of kinds.
namespace Korvane::RewardGains {

void GainCoins(Blackboard* result);
void GainPoints(Blackboard* result);
void GainGems(Blackboard* result);
void GainTier(Blackboard* result);
void GainDailyBoost(Blackboard* result);
void GainLpBoost(Blackboard* result);
// It lasts from now, whatever was left of it.
void ExtendExpMultiplier(Blackboard* result);

void GainDailySpins(Blackboard* result);
void GainMegaSpins(Blackboard* result);
void GainSpins(Blackboard* result);
void GainPlays(Blackboard* result);
void GainScratcher(Blackboard* result);

// Packs of another collecting game are worth nothing in the one that is on.
void GainPacks(Blackboard* result);
void GainCards(Blackboard* result);
void GainRaidEnergy(Blackboard* result);
void GainArenaEnergy(Blackboard* result);
void GainPokerTickets(Blackboard* result);
void GainFinders(Blackboard* result);
void GainHogBoosters(Blackboard* result);
void GainLoungeDays(Blackboard* result);
void GainDepots(Blackboard* result);
void GainWildPuzzles(Blackboard* result);

}
