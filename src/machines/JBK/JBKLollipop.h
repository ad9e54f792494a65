#pragma once

#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"

// The lollipop beside the reels, where prizes are added up, and what flies to and from it.
namespace ZaruDovido::Slot::JBK {

// Counts the meter beside it up.
class JBKTextUp : public Component {
    OBJECT(JBKTextUp)

    float time = 0.4f;

    void InitText();
    void Add(int64_t credit);
    int64_t GetPrize() const { return prize; }

private:
    Routine Count();
    void SetCredit(int64_t credit);

    int64_t prize = 0, shown = 0;
    Routine counting;
};

enum class FlyingType { PRIZE, POT, GAUGE };

class JBKFlying : public FlyingObject {
    OBJECT(JBKFlying)

    Ref<SceneObject> lollipop;
    Ref<Picture> star;

    // A prize flies from the other object to the lollipop, and adds to it. A pot's total and a lamp's star fly from
    // the lollipop to the other one.
    Routine Init(FlyingType type, Ref<SceneObject> other, int64_t credit = 0);

protected:
    void DispatchFlyEvent() override;

private:
    int64_t added = 0;
};

}
