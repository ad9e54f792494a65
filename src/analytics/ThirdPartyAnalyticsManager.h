#pragma once

#include "engine/base/List.h"

// Tells the attribution service what a player is worth.
namespace Korvane::ThirdPartyAnalyticsManager {

// What the player has to spend in all to reach the next section, in whole units of the currency.
inline Engine::List<int> revenueSection{1, 3, 5, 6, 7, 8};
inline void UpdateRevenueSection(const Engine::List<int>& thresholds) {
    if (!thresholds.IsNone()) revenueSection = thresholds;
}

}
