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
    if (IsInit()) counting = CountDown();
}

Routine RemainingTimerController::CountDown() {
    const auto show = [this](const std::string& text) { ContextUtils::SetText(timer.textElement, text); };
    const auto left = [this] {
        return TimeUtils::GetRemainingTimeText(targetTimeStamp, timer.timeFormatKey, warningTimeStamp,
                                               timer.outputFormatKey, timer.warningFormatKey, timer.useCommonTimer);
    };
    std::pair<int64_t, bool> shown{-1, false};  // the text changes only with the second, or with the warning
    for (int64_t now; (now = TimeUtils::GetTimeStamp()) < targetTimeStamp;) {
        const std::pair due((targetTimeStamp - now) / 1000, now > warningTimeStamp);
        if (std::exchange(shown, due) != due) show(left());
        co_await Seconds(0.33f);
    }
    show(timer.expireText.empty() ? left() : timer.expireText);
    const auto callback = timer.callback;
    callback();
}

DESCRIBE(RemainingTimerController, Component)

}
