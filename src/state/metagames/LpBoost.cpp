/*
 * Keeps a single boost as a numerator in hundredths, where 100 is one time, together with its end.
 * Changes go through UpdateLPBoostState, which stores "none" in one form, 100 with an end of 0,
 * and then sends the event. AddLPBoost first looks at the current state to decide between
 * replacing and stacking.
 */
#include "state/metagames/LpBoost.h"

#include <algorithm>

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "events/EventSender.h"
#include "state/Changes.h"
#include "state/rules/TimeUtils.h"

namespace Korvane::BlackboardQueryUtils {

static constexpr int64_t NO_BOOST = 100;

// Both outputs are filled even when the answer is false.
bool GetLPBoostState(int64_t& multiplierNumerator, int64_t& endTimestamp) {
    multiplierNumerator = GetLPBoostMultiplierNumerator();
    endTimestamp = GetLPBoostEndTimestamp();
    return multiplierNumerator > NO_BOOST && TimeUtils::GetTimeStamp() < endTimestamp;
}

void UpdateLPBoostState(int64_t newMultiplierNumerator, int64_t newEndTimestamp) {
    const bool isNone = newEndTimestamp < TimeUtils::GetTimeStamp() || newMultiplierNumerator <= NO_BOOST;
    BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "clubDealLpBoost");
    GetLPBoostMultiplierNumerator.Set(isNone ? NO_BOOST : newMultiplierNumerator);
    GetLPBoostEndTimestamp.Set(isNone ? 0 : newEndTimestamp);
    EventSender::SendGlobalMetaEvent({"OnUpdateLPBoost"});
    Changes::Tell();
}

// On top of 150, adding 120 or adding 20 both give 170. The sum then lasts until the later of the
// two ends.
void AddLPBoost(int64_t addMultiplierNumerator, int64_t expireTimestamp) {
    int64_t numerator = 0, end = 0;
    if (!GetLPBoostState(numerator, end)) return UpdateLPBoostState(addMultiplierNumerator, expireTimestamp);
    // A small one is what it adds already, a large one has the one time in it.
    const int64_t added =
        addMultiplierNumerator < NO_BOOST ? addMultiplierNumerator : addMultiplierNumerator - NO_BOOST;
    UpdateLPBoostState(numerator + added, std::max(end, expireTimestamp));
}

}
