#pragma once

#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::JBK {  // jelly

// The lollipop beside the reels, on whose meter prizes are added up.
class JBKTextUp : public Component {
    OBJECT(JBKTextUp)

    float time = 0.4f;
    Ref<FlightPool> flights;

    void InitText();
    // A prize flies here, and counts once it has arrived.
    Routine Collect(Ref<SceneObject> from, int64_t credit, Patience patience);
    int64_t GetPrize() const { return prize; }

private:
    Routine Count(float seconds);
    void SetCredit(int64_t credit);

    int64_t prize = 0, shown = 0;
    SoleRoutine counting;
};

}
