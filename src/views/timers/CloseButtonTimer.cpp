/*
 * Counts down frame by frame and, through its events, shows the time in place of a close button
 * until none is left.
 */
#include "views/timers/CloseButtonTimer.h"

#include "engine/object/World.h"

namespace Korvane {

void CloseButtonTimer::StartTimer(float seconds) {
    remainTime = seconds;
    // At 0, the first update writes the text without waiting for an interval.
    untilNextValue = 0;
    UseTimer(true);
}

void CloseButtonTimer::UseTimer(bool uses) {
    useTimer = uses;
    SetCalled(Moment::Update, uses);
    onButtonState(!uses);
    onTimerState(uses);
}

void CloseButtonTimer::OnUpdate() {
    const float passed = World::Current().clock.delta;
    remainTime -= passed;
    if ((untilNextValue -= passed) < 0) {
        untilNextValue = changeValueInterval;
        // Begun seconds count whole: 2.4 gives "3", 0.5 gives "1".
        onChangeValue(std::to_string(static_cast<int>(remainTime) + 1));
    }
    if (remainTime <= 0) StopTimer();
}

DESCRIBE(CloseButtonTimer, Component, FIELDS(onButtonState, onTimerState, onChangeValue, changeValueInterval),
         OPERATIONS(StartTimer, StopTimer))

}
