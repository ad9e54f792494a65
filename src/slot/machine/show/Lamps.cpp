/*
 * Lights a row of children one by one or at once. The "IsLit" flags of the animators are the
 * record of what is lit, so Light sounds and waits only for lamps that it newly lights.
 */
#include "slot/machine/show/Lamps.h"

#include "slot/engine/sound/GSManager.h"

namespace ZaruDovido::Slot {

int Lamps::CountLit() const {
    int lit = 0;
    while (lit < count() && LampAt(lit).GetBool("IsLit")) ++lit;
    return lit;
}

Routine Lamps::Light(int lit) {
    wanted = lit;
    for (int i = 0; i < count(); ++i) {
        if (!Set(i, i < lit) || i >= lit) continue;
        GSManager::Play(isNumbered ? fmt::format("{} {}", sound, i + 1) : sound);
        co_await Seconds(0.1f);
        // Another call has set a different number during the wait, and the rest of the row is left
        // to it.
        if (wanted != lit) co_return;
    }
}

void Lamps::Show(int lit) {
    wanted = lit;
    for (int i = 0; i < count(); ++i) Set(i, i < lit);
}

void Lamps::Fizzle(int most) {
    // With 3 of 5 lit and 4 asked for, only the last two spark.
    const int first = CountLit(), end = std::min(first + most, count());
    for (int i = first; i < end; ++i) LampAt(i).SetTrigger("Fizzle");
    if (first < end) GSManager::Play(fizzle);
}

bool Lamps::Set(int index, bool isLit) const {
    Animator& lamp = LampAt(index);
    if (lamp.GetBool("IsLit") == isLit) return false;
    lamp.SetBool("IsLit", isLit);
    return true;
}

DESCRIBE(Lamps, Component, FIELDS(sound, isNumbered, fizzle), OPERATIONS(Light, Show))

}
