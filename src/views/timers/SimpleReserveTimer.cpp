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
    checking.Stop();
}

void SimpleReserveTimer::ReserveTimeCall() { std::exchange(callback, {})(); }

void SimpleReserveTimer::OnEnable() {
    checking.Stop();
    if (callback) checking = CheckTime();
}

Routine SimpleReserveTimer::CheckTime() {
    while (TimeUtils::GetTimeStamp() < targetTimeStamp) co_await Seconds(0.33f);
    ReserveTimeCall();
}

DESCRIBE(SimpleReserveTimer, Component)

}
