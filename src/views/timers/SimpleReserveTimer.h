#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "views/timers/Countdown.h"

namespace Korvane {

// Calls back once, when a moment has come. Disabled before that, it forgets it.
class SimpleReserveTimer : public Component {
    OBJECT(SimpleReserveTimer)

    // In place of an earlier reservation. Waits for the object to become active; nothing for a moment that is over.
    void SetReserveCallback(int64_t newTarget, Callback<void()> newCallback);
    void Stop();
    // Calls back now.
    void ReserveTimeCall();
    bool ExistReserve() const { return static_cast<bool>(callback); }

    void OnEnable() override;
    void OnDisable() override { Stop(); }

private:
    int64_t targetTimeStamp = 0;
    Callback<void()> callback;
    Countdown countdown;
};

}
