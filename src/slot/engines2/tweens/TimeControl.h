/*
 * Gives the seconds to move by in the current frame: the world clock's delta, its realDelta, or 0
 * under Manual, which doesn't ask for the world.
 */
#pragma once

#include "core/Namespaces.h"
#include "engine/object/World.h"

namespace RedoDoror {

// The clock that something moves by.
enum class TimeControl { Manual, DeltaTime, UnscaledDeltaTime };
ENUM_NAMES(TimeControl, Manual, DeltaTime, UnscaledDeltaTime)

inline float GetDeltaTime(TimeControl control) {
    if (control == TimeControl::Manual) return 0;
    const Clock& clock = World::Current().clock;
    return control == TimeControl::DeltaTime ? clock.delta : clock.realDelta;
}

}
