#include "views/timers/SimpleReserveTimer.h"

#include "engine/object/SceneObject.h"
#include "state/rules/TimeUtils.h"

namespace Korvane {

void SimpleReserveTimer::SetReserveCallback(int64_t newTarget, Callback<void()> newCallback) {
    Stop();
    if (newTarget <= TimeUtils::GetTimeStamp()) return;
    targetTimeStamp = newTarget;
    callback = std::move(newCallback);
    if (sceneObject->IsActiveInScene()) OnEnable();
}

void SimpleReserveTimer::Stop() {
    callback = {};
    countdown.Stop();
}

void SimpleReserveTimer::ReserveTimeCall() { std::exchange(callback, {})(); }

void SimpleReserveTimer::OnEnable() {
    if (callback) countdown.Start(*this, targetTimeStamp, {}, Bind(this, &SimpleReserveTimer::ReserveTimeCall));
}

DESCRIBE(SimpleReserveTimer, Component)

}
