/*
 * Counts a number up on a text, one step a frame. Set() and Update() stop the running count first,
 * and only a count that runs to its end calls OnArrived().
 */
#include "slot/engine/content/CountUp.h"

#include <algorithm>

#include "engine/object/World.h"
#include "ui/context/ContextUtils.h"

namespace RedoDoror {

void CountUp::Set(ContextElement* text, int64_t newTarget) {
    counting.Stop();
    shownOn = text;
    current = target = newTarget;
    Show(current);
}

void CountUp::Update(ContextElement* text, int64_t unit, int64_t newTarget) {
    counting.Stop();
    shownOn = text;
    target = newTarget;
    Show(current);
    if (current >= target) return;
    const auto difference = static_cast<float>(target - current);
    // With the default fields and no extra time, 1000 more at a unit of 100 is ten units, which
    // takes 3 seconds, so the speed is 333 a second.
    counting = Count(static_cast<int64_t>(difference / GetDuration(difference / static_cast<float>(unit))));
}

void CountUp::Show(int64_t number) { ContextUtils::SetText(shownOn, Format(number)); }

float CountUp::GetDuration(float units) const {
    const float slope = (GetExtraTime(units) + timeY - timeX) / (maxCreditRate - minCreditRate);
    return std::clamp(timeX + (units - minCreditRate) * slope, minTime, maxTime);
}

Routine CountUp::Count(int64_t speed) {
    while (current < target) {
        co_await NextFrame();
        const float step = World::Current().clock.delta * static_cast<float>(speed);
        // At least 1, so that a slow count still moves, and at most what is left, so that it ends
        // exactly on the target.
        current += std::clamp<int64_t>(static_cast<int64_t>(step), 1, target - current);
        Show(current);
    }
    OnArrived();
}

DESCRIBE(CountUp, Component, FIELDS(minCreditRate, maxCreditRate, timeX, timeY, minTime, maxTime))

}
