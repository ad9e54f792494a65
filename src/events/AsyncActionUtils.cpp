/*
 * Runs timed actions as routines that advance with the frames. The position and scale variants all
 * end in Change, which waits out the delay, checks that its objects are still there and lets
 * ProgressiveActionCoroutine drive the tween. ProgressiveAction, DelayedAction and the two helpers
 * built on the latter start their routine on the agent; the other functions hand back one that the
 * caller has yet to start or await.
 */
#include "events/AsyncActionUtils.h"

#include "engine/base/Log.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"

namespace Korvane {

namespace {

// Where a movement begins or ends: a fixed place, or wherever a scene object is.
class Endpoint {
public:
    // Both constructors convert implicitly, so callers of Change can pass places or scene objects
    // as they are.
    Endpoint(Vector3 place) : place(place) {}
    Endpoint(SceneObject* object) : object(object), follows(true) {}

    // A followed object exists only while its Ref is set. Get dereferences that Ref, so ask this
    // first.
    bool Exists() const { return !follows || object; }
    Vector3 Get() const { return follows ? object->WorldPosition() : place; }

private:
    Vector3 place;
    Ref<SceneObject> object;
    bool follows = false;
};

using Apply = void (*)(SceneObject& moved, Vector3 value);
void ApplyPosition(SceneObject& moved, Vector3 position) { moved.SetWorldPosition(position); }
void ApplyScale(SceneObject& moved, Vector3 scale) { moved.transform.scale = scale; }

// The name is only a view and has to outlive the routine, which the literals passed below do.
Routine Change(Component* agent, std::string_view name, Apply apply, Ref<SceneObject> moved, Endpoint from, Endpoint to,
               float time, AsyncActionUtils::Tween tween, float delayBeforeStart, AsyncActionUtils::Action onComplete) {
    co_await Seconds(delayBeforeStart);
    // Checked after the delay, during which any of the three may go. Leaving here skips onComplete
    // too.
    if (!moved || !from.Exists() || !to.Exists()) {
        Log::Warning("{} failure. agent: {}, transform: {}", name, agent->Path(), moved ? moved->Path() : "");
        co_return;
    }
    // Asks again on each call, since an object can vanish midway. Then nothing more is applied,
    // but the time runs on and onComplete is still called at its end.
    const auto update = [=](float progress) {
        if (moved && from.Exists() && to.Exists()) apply(*moved, tween(from.Get(), to.Get(), progress));
    };
    // It ends with this one, also when that is stopped.
    const struct Movement {
        SoleRoutine routine;
        ~Movement() { routine.Stop(); }
    } movement{AsyncActionUtils::ProgressiveActionCoroutine(time, {}, update, onComplete)};
    co_await movement.routine;
}

}

// With a time of 0.5 and frames that end 0.2, 0.4 and 0.6 after the start, update gets 0, 0.4,
// 0.8, 1.2 and then 1. With a time of 0 the loop is skipped: start, update(0), update(1) and end
// run without a wait, and nothing is divided by zero.
Routine AsyncActionUtils::ProgressiveActionCoroutine(float time, Action start, std::function<void(float)> update,
                                                     Action end) {
    if (start) start();
    if (update) update(0);
    // Kept as a double, and only the difference becomes a float, so that small steps aren't lost
    // when the clock has run for long.
    const double startTime = World::Current().clock.time;
    for (float elapsed = 0; elapsed < time;) {
        co_await EndOfFrame();
        elapsed = static_cast<float>(World::Current().clock.time - startTime);
        if (update) update(elapsed / time);
    }
    if (update) update(1);
    if (end) end();
}

Routine AsyncActionUtils::ProgressiveAction(Component* agent, float time, Action start,
                                            std::function<void(float)> update, Action end) {
    return ProgressiveActionCoroutine(time, std::move(start), std::move(update), std::move(end)).Start(agent);
}

Routine AsyncActionUtils::MoveCoroutine(Component* agent, SceneObject* transform, Vector3 from, Vector3 to, float time,
                                        Tween tween, float delayBeforeStart, Action onComplete) {
    return Change(agent, "MoveCoroutine", ApplyPosition, transform, from, to, time, std::move(tween), delayBeforeStart,
                  std::move(onComplete));
}

Routine AsyncActionUtils::MoveCoroutine(Component* agent, SceneObject* transform, SceneObject* from, SceneObject* to,
                                        float time, Tween tween, float delayBeforeStart, Action onComplete) {
    return Change(agent, "MoveCoroutine", ApplyPosition, transform, from, to, time, std::move(tween), delayBeforeStart,
                  std::move(onComplete));
}

Routine AsyncActionUtils::ScalingCoroutine(Component* agent, SceneObject* transform, Vector3 from, Vector3 to,
                                           float time, Tween tween, float delayBeforeStart, Action onComplete) {
    return Change(agent, "ScalingCoroutine", ApplyScale, transform, from, to, time, std::move(tween), delayBeforeStart,
                  std::move(onComplete));
}

Routine AsyncActionUtils::ApplyMovement(Component* agent, SceneObject* transform, Vector3 from, Vector3 to, float time,
                                        Tween tween, float delayBeforeStart, Action onComplete) {
    // Needs a transform that isn't null, whereas MoveCoroutine would log a warning for one once
    // the delay is over.
    transform->SetWorldPosition(from);
    return MoveCoroutine(agent, transform, from, to, time, std::move(tween), delayBeforeStart, std::move(onComplete));
}

Routine AsyncActionUtils::ApplyMovement(Component* agent, SceneObject* transform, SceneObject* from, SceneObject* to,
                                        float time, Tween tween, float delayBeforeStart, Action onComplete) {
    transform->SetWorldPosition(from->WorldPosition());
    return MoveCoroutine(agent, transform, from, to, time, std::move(tween), delayBeforeStart, std::move(onComplete));
}

Routine AsyncActionUtils::ApplyScaling(Component* agent, SceneObject* transform, Vector3 from, Vector3 to, float time,
                                       Tween tween, float delayBeforeStart, Action onComplete) {
    transform->transform.scale = from;
    return ScalingCoroutine(agent, transform, from, to, time, std::move(tween), delayBeforeStart,
                            std::move(onComplete));
}

Routine AsyncActionUtils::DelayedActionCoroutine(float delay, Action action) {
    co_await Seconds(delay);
    if (action) action();
}

Routine AsyncActionUtils::DelayedAction(Component* agent, float delay, Action action) {
    return DelayedActionCoroutine(delay, std::move(action)).Start(agent);
}

Routine AsyncActionUtils::DelayedDestroy(Component* agent, float delay, SceneObject* go) {
    // Holds a Ref instead of the pointer, because the object may be gone before the delay is over.
    return DelayedAction(agent, delay, [target = Ref(go)] { Destroy(target); });
}

Routine AsyncActionUtils::DelayedActiveAnimator(Component* agent, float delay, Animator* anim, std::string key,
                                                bool isActive) {
    return DelayedAction(agent, delay, [target = Ref(anim), key = std::move(key), isActive] {
        if (target) target->SetBool(key, isActive);
    });
}

}
