#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

// The few named events that the device's trackers get: the attribution service, and the one for app analytics. Each
// hears only the names that ProductSettings lists.
namespace Korvane::ThirdPartyAnalyticsManager {

// Under its own name, and with "aos_" before it.
void SendEvent(const std::string& eventName);
void SendPurchaseEvent(Blackboard* product, Blackboard* purchaseResponse);
// "purchase_3" when a purchase has brought the player into the third section, or is his first.
void SendConversionValueEvent(double revenue, double lifetimeSpend);

// What the player has to spend in all to reach the next section, in whole units of the currency.
inline List<int> revenueSection{1, 3, 5, 6, 7, 8};
inline void UpdateRevenueSection(const List<int>& thresholds) {
    if (!thresholds.IsNone()) revenueSection = thresholds;
}

}
