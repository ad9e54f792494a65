#include "views/timers/RemainingTimerController.h"

#include "engine/object/SceneObject.h"
#include "state/rules/TimeUtils.h"
#include "ui/context/ContextUtils.h"

namespace Korvane {

void RemainingTimerController::Init(RemainingTimer newTimer) {
    timer = std::move(newTimer);
    targetTimeStamp = warningTimeStamp = 0;
}

void RemainingTimerController::StartTimer(int64_t newTarget, int64_t newWarning) {
    targetTimeStamp = newTarget;
    warningTimeStamp = newWarning;
    StopTimer();
    if (sceneObject->IsActiveInScene()) OnEnable();
}

void RemainingTimerController::OnEnable() {
    if (!IsInit()) return;
    shown = {-1, false};
    countdown.Start(*this, targetTimeStamp, Bind(this, &RemainingTimerController::Show),
                    Bind(this, &RemainingTimerController::End));
}

std::string RemainingTimerController::GetTimeText() const {
    return TimeUtils::GetRemainingTimeText(targetTimeStamp, {.textKey = timer.timeFormatKey,
                                                             .textFormat = timer.outputFormatKey,
                                                             .warningTextFormat = timer.warningFormatKey,
                                                             .warningTimestamp = warningTimeStamp,
                                                             .useCommonTimer = timer.useCommonTimer});
}

// The text changes only with the second, or with the warning.
void RemainingTimerController::Show(int64_t left) {
    const std::pair due(left / 1000, TimeUtils::GetTimeStamp() > warningTimeStamp);
    if (std::exchange(shown, due) != due) ContextUtils::SetText(timer.textElement, GetTimeText());
}

void RemainingTimerController::End() {
    ContextUtils::SetText(timer.textElement, timer.expireText.empty() ? GetTimeText() : timer.expireText);
    const auto callback = timer.callback;  // it may set another
    callback();
}

DESCRIBE(RemainingTimerController, Component)

}
