#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/object/Component.h"

// Small helpers that know nothing of the game.
namespace Vyx::Utils {

using namespace Engine;

// Actions for later, on a component, or on none for as long as the program runs.
namespace RoutineUtility {

using Action = Callback<void()>;
using Condition = Callback<bool()>;

// These start when they are awaited or started.
Routine CoExcuteAfterSeconds(float sec, Action action);
Routine CoExcuteAfterFrame(int frameCount, Action action);
// As soon as the condition holds.
Routine CoExcuteAfterCondition(Condition condition, Action action);
// In each frame, until the condition ceases to hold.
Routine CoExcuteWhileCondition(Condition condition, Action action);

inline Routine ExcuteAfterSeconds(Component* host, float sec, Action action) {
    return CoExcuteAfterSeconds(sec, std::move(action)).Start(host);
}
inline Routine ExcuteAfterFrame(Component* host, int frameCount, Action action) {
    return CoExcuteAfterFrame(frameCount, std::move(action)).Start(host);
}
inline Routine ExcuteAfterCondition(Component* host, Condition condition, Action action) {
    return CoExcuteAfterCondition(std::move(condition), std::move(action)).Start(host);
}
inline Routine ExcuteWhileCondition(Component* host, Condition condition, Action action) {
    return CoExcuteWhileCondition(std::move(condition), std::move(action)).Start(host);
}

}

}
