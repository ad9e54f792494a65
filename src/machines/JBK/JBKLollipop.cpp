/*
 * Keeps a running prize total and moves credit to and from it. A prize in flight hands its credit
 * to the total through DispatchFlyEvent and Add. Add raises prize at once while the meter glides
 * after it, so prize can be ahead of shown until the count ends.
 */
#include "machines/JBK/JBKLollipop.h"

#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::JBK {

void JBKTextUp::InitText() {
    counting.Stop();
    SetCredit(prize = 0);
}

void JBKTextUp::Add(int64_t credit) {
    prize += credit;
    Ref(Get<Meter>())->animator->SetTrigger("Update");
    counting.Stop();
    counting = Count();
}

Routine JBKTextUp::Count() {
    // Glides from what is shown rather than from the old total, so an Add in the middle of a count
    // goes on without a jump: with 100 shown and a prize of 300, half way gives 200.
    return Glide(this, time, [this, from = shown](float part) {
        SetCredit(from + static_cast<int64_t>(static_cast<double>(prize - from) * part));
        GSManager::Play("Bonus Point Up");
    });
}

void JBKTextUp::SetCredit(int64_t credit) { Ref(Get<Meter>())->Show(MachineText("SIMPLE_NUM", {shown = credit})); }

Routine JBKFlying::Init(FlyingType type, Ref<SceneObject> other, int64_t credit) {
    // Stays 0 for a pot or a gauge, so that their flights leave the total alone.
    added = type == FlyingType::PRIZE ? credit : 0;
    if (type == FlyingType::GAUGE) Dress({}, star);
    else Dress(MachineText("SIMPLE_NUM", {credit}));
    return type == FlyingType::PRIZE ? Launch(other, lollipop) : Launch(lollipop, other);
}

void JBKFlying::DispatchFlyEvent() {
    if (added > 0) Ref(lollipop->Get<JBKTextUp>())->Add(added);
}

DESCRIBE(JBKTextUp, Component, FIELDS(time))
DESCRIBE(JBKFlying, FlyingObject, FIELDS(lollipop, star))

namespace {

// It wobbles when it is tapped.
class JBKJellyBear : public Component {
    OBJECT(JBKJellyBear)

    Ref<SceneObject> choicePopup;  // unless this is open
    Ref<Animator> animator;

    void PressJellyBear() {
        if (!choicePopup->IsActive()) animator->SetTrigger("Click");
    }
};
DESCRIBE(JBKJellyBear, Component, FIELDS(choicePopup, animator), OPERATIONS(PressJellyBear))

}

}
