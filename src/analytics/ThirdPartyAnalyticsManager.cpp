/*
 * Passes a few milestones to the two device trackers, among them a purchase and the spending
 * section it brings the player to. SendPurchaseEvent reports the sale and then has
 * SendConversionValueEvent decide whether a section event follows through SendEvent.
 */
#include "analytics/ThirdPartyAnalyticsManager.h"

#include "analytics/Columns.h"
#include "analytics/trackers/AdjustManager.h"
#include "analytics/trackers/FIREventManager.h"

namespace Korvane::ThirdPartyAnalyticsManager {

namespace {

int GetSection(int64_t spent) {
    // The section is the index of the first threshold above the sum, but at least 1. With 1, 3, 5,
    // 6, 7, 8, a sum of 6 stops at 7 and gives 4; 0 gives 1. The thresholds must ascend.
    const auto above = std::ranges::find_if(revenueSection, [&](int threshold) { return threshold > spent; });
    return std::max(static_cast<int>(above - revenueSection.begin()), 1);
}

}

void SendEvent(const std::string& eventName) {
    for (const std::string& name : {eventName, "aos_" + eventName}) {
        AdjustManager::SendEvent(name);
        FIREventManager::SendEvent(name);
    }
}

void SendPurchaseEvent(Blackboard* product, Blackboard* purchaseResponse) {
    const BiEventUtils::ColumnSource response(purchaseResponse);
    const double price = BiEventUtils::ColumnSource(product).Double("price");
    AdjustManager::SendRevenueEvent("purchase", price, std::to_string(response.Long("purchaseId")));
    FIREventManager::SendEvent("purchase");
    SendConversionValueEvent(price, response.Double("lifetimeSpend"));
}

void SendConversionValueEvent(double revenue, double lifetimeSpend) {
    const int64_t spent = std::llround(lifetimeSpend), before = spent - std::llround(revenue);
    // The empty test must come first, because back() needs an element. A player who had already
    // reached the last threshold has no section left to enter.
    if (revenueSection.empty() || before >= revenueSection.back()) return;
    // Spending 4.99 for a total of 5.98 gives 6 now and 1 before, so section 1 becomes 4 and only
    // "purchase_4" is sent, not the sections between.
    if (before == 0 || GetSection(before) < GetSection(spent))
        SendEvent("purchase_" + std::to_string(GetSection(spent)));
}

}
