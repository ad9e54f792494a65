/*
 * Feeds Show with curve values over animationTime, and finishes with exactly 1, whether time runs
 * out or Skip cuts it short.
 */
#include "spare/slot/engine/CurveTweener.h"

#include "engine/object/World.h"

namespace RedoDoror {

Routine CurveTweener::Tween() {
    isRunning = true;
    for (float time = 0; time < animationTime; time += World::Current().clock.delta) {
        Show(curve(time / animationTime));
        co_await NextFrame();
    }
    isRunning = false;
    Show(1);
}

void CurveTweener::Skip() {
    // Cleared before Show, so a nested Skip does nothing.
    if (!std::exchange(isRunning, false)) return;
    tween.Stop();
    Show(1);
}

DESCRIBE(CurveTweener, Component, FIELDS(curve, animationTime), OPERATIONS(Skip))

}
