#pragma once

#include "ui/context/ContextElement.h"
#include "views/timers/Countdown.h"

namespace Korvane {

// How a countdown looks: keys of the global string table, see TimeUtils::GetRemainingTimeText.
struct RemainingTimer {
    Ref<ContextElement> textElement;  // shows it
    std::string timeFormatKey;
    std::string outputFormatKey;   // what the time is put into; may be empty
    std::string warningFormatKey;  // the same from the warning on
    std::string expireText;        // shown at the end, in place of a time of 0
    bool useCommonTimer = false;   // only the days, as long as there are any
    Callback<void()> callback;     // at the end
};

// Counts down to a moment.
class RemainingTimerController : public Component {
    OBJECT(RemainingTimerController)

    void Init(RemainingTimer newTimer);
    // Once the object is active, if it isn't yet. A warning at 0 never comes.
    void StartTimer(int64_t newTarget, int64_t newWarning = 0);
    void StopTimer() { countdown.Stop(); }
    bool IsStarted() const { return countdown.IsRunning(); }

    // Starts over, also when it had come to its end.
    void OnEnable() override;
    void OnDisable() override { StopTimer(); }

private:
    bool IsInit() const { return timer.textElement && !timer.timeFormatKey.empty() && targetTimeStamp > 0; }
    void Show(int64_t left);
    void End();
    std::string GetTimeText() const;

    RemainingTimer timer;
    int64_t targetTimeStamp = 0;
    int64_t warningTimeStamp = 0;
    std::pair<int64_t, bool> shown;  // the second, and whether its warning
    Countdown countdown;
};

}
