#pragma once

#include "state/StateValue.h"

// The boost of league points that a club deal brings for a time, "/clubDealLpBoost".
namespace Korvane::BlackboardQueryUtils {

inline constexpr StateValue<int64_t> GetLPBoostMultiplierNumerator{"/clubDealLpBoost/multiplierNumerator", 100};
inline constexpr StateValue<int64_t> GetLPBoostEndTimestamp{"/clubDealLpBoost/expireTimestamp"};
// Whether it is on.
bool GetLPBoostState(int64_t& multiplierNumerator, int64_t& endTimestamp);

// Tells who shows it. One that has ended, or multiplies by no more than one time, is none.
void UpdateLPBoostState(int64_t newMultiplierNumerator, int64_t newEndTimestamp);
// On top of the one that is on.
void AddLPBoost(int64_t addMultiplierNumerator, int64_t expireTimestamp);

}
