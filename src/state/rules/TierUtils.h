#pragma once

#include <string>

#include "state/StateValue.h"

// The player's tier, a rank that is reached by reward points, and what it brings.
namespace Korvane::TierUtils {

int GetMeTier();
void SetTier(int tier);
// He has risen, and hasn't been told yet. Who tells him takes it back.
inline constexpr BlackboardQueryUtils::StateValue<bool> IsTierNew{"/me/isTierNew"};
int GetMaxTier();
inline bool IsMaxTier(int tier) { return tier >= GetMaxTier(); }
// Three tiers at a time look alike. The number tells them apart: 1 to 3, and 0 for the first two tiers.
constexpr int GetTierGroup(int tier) { return tier < 0 ? 0 : tier / 3; }
constexpr int GetTierNumber(int tier) { return tier < 2 ? 0 : (tier + 1) % 3 + 1; }
inline int GetMeTierGroup() { return GetTierGroup(GetMeTier()); }

// The tier that so many points in all have reached, and the points that it takes.
int GetTier(int64_t accRp);
int64_t GetTotalRP(int tier);
int64_t GetRequireRP(int tier);  // from there to the next

// How a tier multiplies coins.
double GetTierMultiplier(int tier);
std::string GetFrationMultiplierText(int tier);
int64_t GetTierFractionCoin(int64_t coin, int tier);
int64_t GetCurrentTierMultiplierValue(int64_t originCredit);
int64_t GetVipCoins(int tier);  // of the daily bonus
int64_t GetVipCoinsWithoutLounge(int tier);
int64_t GetTimeBonusCoins(int tier);             // the tier's share in the lobby's free coins
int64_t GetTimeBonusCoins(int tier, int level);  // all of them, but for events and the VIP lounge
int64_t GetDiffTimeBonusCoins(int fromTier, int targetTier);
int64_t GetRewardCoin(int64_t coin, double multiplier);

}
