/*
 * Stops the bars from counting while a Suspense lives, and sums up what the Untold objects hold
 * back, with events that make the bars read again.
 */
#include "views/effects/Suspense.h"

#include "blackboard/MainBlackboard.h"
#include "events/EventSender.h"
#include "state/StateValue.h"

namespace Korvane {

namespace {

constexpr BlackboardQueryUtils::StateValue<bool> BARS_COUNT{"/isPossibleUpdateNavi"};

void UpdateBars() {
    if (!MainBlackboard::Instance()) return;
    for (const char* const event : {"UpdateNaviCredit", "UpdateNaviGem"})
        EventSender::SendGlobalEvent("OnCreditEvent", {event});
}

}

Suspense::Suspense() {
    ++alive;
    BARS_COUNT.Set(false);
}

Suspense::~Suspense() {
    if (--alive > 0 || !MainBlackboard::Instance()) return;
    BARS_COUNT.Set(true);
    UpdateBars();
}

void Untold::Set(int64_t newCoins, int64_t newGems) {
    if (newCoins == coins && newGems == gems) return;
    // The exchange stores the new amount and returns the old, so the total moves by the
    // difference: from 500 to 200 it falls by 300, and what other objects hold back stays in it.
    allCoins += newCoins - std::exchange(coins, newCoins);
    allGems += newGems - std::exchange(gems, newGems);
    UpdateBars();
}

}
