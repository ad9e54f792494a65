/*
 * Adds up prizes that fly to a meter. The total grows when a flight ends, while the number on the
 * meter runs after it in a routine of its own.
 */
#include "machines/jelly/JBKLollipop.h"

#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::JBK {  // jelly

void JBKTextUp::InitText() {
    counting.Stop();
    SetCredit(prize = 0);
}

Routine JBKTextUp::Collect(Ref<SceneObject> from, int64_t credit, Patience patience) {
    co_await flights->Fly(from, sceneObject, MachineText("SIMPLE_NUM", {credit}), nullptr, patience);
    prize += credit;
    Ref(Get<Meter>())->animator->SetTrigger("Update");
    // Nobody waits for the count, so Collect ends with the total already right although the meter
    // may still lag behind.
    counting = Count(patience.IsOver() ? 0 : time);
}

Routine JBKTextUp::Count(float seconds) {
    // Starts from the number on show, so a prize that arrives midway causes no jump: from 100 to a
    // total of 300, half the way shows 200.
    return Glide(this, seconds, [this, from = shown](float part) {
        SetCredit(from + static_cast<int64_t>(static_cast<double>(prize - from) * part));
        GSManager::Play("Bonus Point Up");
    });
}

void JBKTextUp::SetCredit(int64_t credit) { Ref(Get<Meter>())->Show(MachineText("SIMPLE_NUM", {shown = credit})); }

DESCRIBE(JBKTextUp, Component, FIELDS(time, flights))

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
