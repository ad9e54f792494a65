#pragma once

#include "views/View.h"

namespace Korvane::Shopping {

// A tap is a spin, and holding it begins automatic spins, which the next press ends. It only tells its popup, by
// "OnDailySpin"; the popup spins, and goes on while IsAuto.
class DailySpinButtonController : public View {
    OBJECT(DailySpinButtonController)

    Ref<View> owner;
    float holdSeconds = 0.65f;

    bool IsAuto() const { return isAuto; }
    // Ready for the next press.
    void ForceStopAuto();

    void OnPointerDown();
    void OnPointerUp();
    void OnPointerCancel() { holding.Stop(); }

private:
    void BeginAuto();
    void SetIsAuto(bool value);
    void Spin(const char* sound);

    bool isAuto = false;
    SoleRoutine holding;
};

}
