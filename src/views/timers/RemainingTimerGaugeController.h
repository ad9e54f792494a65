#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "ui/context/ContextElement.h"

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
    void StopTimer() { filling.Stop(); }

    void OnEnable() override;
    void OnDisable() override { StopTimer(); }

private:
    Routine Fill();

    RemainingTimerGauge gauge;
    int64_t startTimestamp = 0;
    int64_t endTimestamp = 0;
    Routine filling;
};

}
