#include "views/timers/RemainingTimerGaugeController.h"

#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneObject.h"
#include "state/rules/TimeUtils.h"
#include "ui/context/ContextProperties.h"

namespace Korvane {

void RemainingTimerGaugeController::Init(RemainingTimerGauge newGauge) {
    gauge = std::move(newGauge);
    startTimestamp = endTimestamp = 0;
}

void RemainingTimerGaugeController::StartTimer(int64_t newStart, int64_t newEnd) {
    startTimestamp = newStart;
    endTimestamp = newEnd;
    StopTimer();
    if (sceneObject->IsActiveInScene()) OnEnable();
}

void RemainingTimerGaugeController::OnEnable() {
    if (gauge.gaugeElement && startTimestamp > 0 && endTimestamp > 0) filling = Fill();
}

Routine RemainingTimerGaugeController::Fill() {
    const auto total = static_cast<double>(endTimestamp - startTimestamp);
    const auto elapsed = [this] { return static_cast<double>(TimeUtils::GetTimeStamp() - startTimestamp); };
    // The full gauge is seen before the end is told.
    for (double passed = elapsed(); passed < total;) {
        passed = elapsed();
        const auto rate = static_cast<float>(passed / total);
        const float shown = Clamp01(gauge.isInvertGauge ? 1 - rate : rate);
        if (gauge.gaugeRateAnimator) gauge.gaugeRateAnimator->SetFloat(gauge.gaugeRateKey, shown);
        if (auto* const element = gauge.gaugeElement->Cast<IContextFloatProperty>()) element->SetFloatProperty(shown);
        co_await Seconds(0.33f);
    }
    const auto callback = gauge.callback;
    callback();
}

DESCRIBE(RemainingTimerGaugeController, Component)

}
