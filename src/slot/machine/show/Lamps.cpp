#include "slot/machine/show/Lamps.h"

#include "slot/engine/sound/GSManager.h"

namespace ZaruDovido::Slot {

Routine Lamps::Light(int lit) {
    for (int i = 0; i < count(); ++i) {
        if (!Set(i, i < lit) || i >= lit) continue;
        GSManager::Play(isNumbered ? fmt::format("{} {}", sound, i + 1) : sound);
        co_await Seconds(0.1f);
    }
}

void Lamps::Show(int lit) {
    for (int i = 0; i < count(); ++i) Set(i, i < lit);
}

bool Lamps::Set(int index, bool isLit) const {
    Animator& lamp = *Ref(PlaceOf(index).Get<Animator>());
    if (lamp.GetBool("IsLit") == isLit) return false;
    lamp.SetBool("IsLit", isLit);
    return true;
}

DESCRIBE(Lamps, Component, FIELDS(sound, isNumbered), OPERATIONS(Light, Show))

}
