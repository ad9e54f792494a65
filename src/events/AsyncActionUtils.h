#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace Engine {
class Animator;
}

// Small timed actions that views run over several frames, as routines of a component that they name. A callback may be
// missing.
namespace Korvane::AsyncActionUtils {

using Action = std::function<void()>;
// Shapes a movement: from, to and the progress, which may pass 1 in its last frame.
using Tween = std::function<Vector3(Vector3, Vector3, float)>;

// Calls start, then update with the progress from 0 to exactly 1, once at the end of every frame, then end. The second
// form starts when it is started or awaited.
Routine ProgressiveAction(Component* agent, float time, Action start, std::function<void(float)> update, Action end);
Routine ProgressiveActionCoroutine(float time, Action start, std::function<void(float)> update, Action end);

// Moves a scene object in the world. Between two scene objects it follows them as they move. ApplyMovement puts it at
// the beginning at once, MoveCoroutine when the delay is over.
Routine ApplyMovement(Component* agent, SceneObject* transform, Vector3 from, Vector3 to, float time, Tween tween,
                      float delayBeforeStart = 0, Action onComplete = {});
Routine ApplyMovement(Component* agent, SceneObject* transform, SceneObject* from, SceneObject* to, float time,
                      Tween tween, float delayBeforeStart = 0, Action onComplete = {});
Routine MoveCoroutine(Component* agent, SceneObject* transform, Vector3 from, Vector3 to, float time, Tween tween,
                      float delayBeforeStart, Action onComplete);
Routine MoveCoroutine(Component* agent, SceneObject* transform, SceneObject* from, SceneObject* to, float time,
                      Tween tween, float delayBeforeStart, Action onComplete);

// The same for its scale.
Routine ApplyScaling(Component* agent, SceneObject* transform, Vector3 from, Vector3 to, float time, Tween tween,
                     float delayBeforeStart = 0, Action onComplete = {});
Routine ScalingCoroutine(Component* agent, SceneObject* transform, Vector3 from, Vector3 to, float time, Tween tween,
                         float delayBeforeStart, Action onComplete);

Routine DelayedAction(Component* agent, float delay, Action action);
Routine DelayedActionCoroutine(float delay, Action action);
Routine DelayedDestroy(Component* agent, float delay, SceneObject* go);
Routine DelayedActiveAnimator(Component* agent, float delay, Animator* anim, std::string key, bool isActive);

}
