/*
 * Turns a change of coins into a duration, and that into a speed that Step keeps until the target
 * changes.
 */
#include "lobby/ingame/counters/RollUp.h"

#include <algorithm>
#include <limits>

namespace Korvane {

double RollUp::Pace::GetDuration(int64_t change) const {
    const double units = static_cast<double>(change) / static_cast<double>(std::max<int64_t>(unit, 1));
    // With unit 100, minTime 1 and maxTime 10, a change of 400 takes 1 + 3 * 9 / 9 = 4 seconds,
    // before the limits apply.
    const double time = minTime + (units - 1) * (maxTime - minTime) / 9;
    return time < limitTime.x ? limitTime.x : std::min<double>(time, limitTime.y);
}

int64_t RollUp::Step(const Pace& pace, int64_t current, int64_t target, float seconds) {
    const auto left = static_cast<double>(target - current);
    if (current == 0 || target != oldTarget) {
        const double duration = pace.GetDuration(target - current);
        perSecond = duration > 0 ? left / duration : std::numeric_limits<double>::max();
        oldTarget = target;
    }
    // For a lower target left is negative, so the test below fails and the target is returned at
    // once.
    const double step = std::max(1.0, perSecond * seconds);
    if (step < left) return current + static_cast<int64_t>(step);
    oldTarget = 0;  // the same target may come again, from elsewhere
    return target;
}

}
