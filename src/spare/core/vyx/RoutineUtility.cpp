/*
 * Coroutines that run an action after a wait, or once in each frame while a condition holds.
 */
#include "spare/core/vyx/RoutineUtility.h"

namespace Vyx::Utils {

Routine RoutineUtility::CoExcuteAfterSeconds(float sec, Action action) {
    co_await Seconds(sec);
    action();
}

Routine RoutineUtility::CoExcuteAfterFrame(int frameCount, Action action) {
    // A count of 0 or less runs the action without waiting.
    for (int i = 0; i < frameCount; ++i) co_await NextFrame();
    action();
}

Routine RoutineUtility::CoExcuteAfterCondition(Condition condition, Action action) {
    while (!condition()) co_await NextFrame();
    action();
}

Routine RoutineUtility::CoExcuteWhileCondition(Condition condition, Action action) {
    // Tested before the first action, which may therefore not run at all.
    while (condition()) {
        action();
        co_await NextFrame();
    }
}

}
