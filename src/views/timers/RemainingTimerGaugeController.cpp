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
    if (!gauge.gaugeElement || startTimestamp <= 0 || endTimestamp <= 0) return;
    countdown.Start(*this, endTimestamp, Bind(this, &RemainingTimerGaugeController::Show),
                    Bind(this, &RemainingTimerGaugeController::End));
}

void RemainingTimerGaugeController::Show(int64_t left) {
    const double total = static_cast<double>(endTimestamp - startTimestamp);
    const float rate = Clamp01(static_cast<float>(1 - static_cast<double>(left) / total));
    const float shown = gauge.isInvertGauge ? 1 - rate : rate;
    if (gauge.gaugeRateAnimator) gauge.gaugeRateAnimator->SetFloat(gauge.gaugeRateKey, shown);
    if (auto* const element = gauge.gaugeElement->Cast<IContextFloatProperty>()) element->SetFloatProperty(shown);
}

void RemainingTimerGaugeController::End() {
    if (endTimestamp > startTimestamp) Show(0);
    const auto callback = gauge.callback;  // it may set another
    callback();
}

DESCRIBE(RemainingTimerGaugeController, Component)

}
