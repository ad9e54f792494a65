#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "engine/object/SceneEvent.h"

namespace Korvane {

// Holds a close button back for some seconds, and counts them down in its place. It rests while it is inactive.
class CloseButtonTimer : public Component {
    OBJECT(CloseButtonTimer)

    SceneEvent<bool> onButtonState, onTimerState;  // which of the two shows
    SceneEvent<std::string> onChangeValue;         // the seconds that are left or begun
    float changeValueInterval = 0.2f;

    void StartTimer(float seconds);
    void StopTimer() { UseTimer(false); }

    void OnEnable() override { SetCalled(Moment::Update, useTimer); }
    void OnUpdate() override;

private:
    void UseTimer(bool uses);

    bool useTimer = false;
    float remainTime = 0;
    float untilNextValue = 0;
};

}
