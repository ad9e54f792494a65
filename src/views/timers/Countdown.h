#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/time/Routine.h"

namespace Korvane {

class Element;

// The wait for a moment of the server's time, of which a component shows how much is left:
//
//     countdown.Start(*this, sale.endTimestamp, [this](int64_t left) { ShowTime(left); }, [this] { ShowNextSale(); });
class Countdown {
public:
    // Calls `show` with the milliseconds that are left, at once and several times a second, and `end` at the moment
    // itself: at once when that is over. `end` may start it again. It stops when the component is deactivated.
    void Start(Component& owner, int64_t moment, Callback<void(int64_t left)> show, Callback<void()> end = {});
    void Stop() { counting.Stop(); }
    bool IsRunning() const { return counting.IsRunning(); }

private:
    SoleRoutine counting;
};

// For its `show`: writes what is left, in seconds on the last day, or the text of a key that has a place for it.
Callback<void(int64_t left)> ShowTimeIn(const Element& text, const char* key = nullptr);

}
