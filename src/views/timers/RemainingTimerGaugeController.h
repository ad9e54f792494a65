#pragma once

#include "ui/context/ContextElement.h"
#include "views/timers/Countdown.h"

namespace Engine {
class Animator;
}

namespace Korvane {

struct RemainingTimerGauge {
    Ref<ContextElement> gaugeElement;  // gets the part of the time that has passed, from 0 to 1
    Ref<Animator> gaugeRateAnimator;   // gets it too, if there is one
    std::string gaugeRateKey;          // as this parameter
    bool isInvertGauge = false;        // the part that is left
    Callback<void()> callback;         // at the end
};

// Fills a gauge between two moments.
class RemainingTimerGaugeController : public Component {
    OBJECT(RemainingTimerGaugeController)

    void Init(RemainingTimerGauge newGauge);
    // Once the object is active, if it isn't yet.
    void StartTimer(int64_t newStart, int64_t newEnd);
    void StopTimer() { countdown.Stop(); }

    void OnEnable() override;
    void OnDisable() override { StopTimer(); }

private:
    void Show(int64_t left);
    void End();

    RemainingTimerGauge gauge;
    int64_t startTimestamp = 0;
    int64_t endTimestamp = 0;
    Countdown countdown;
};

}
