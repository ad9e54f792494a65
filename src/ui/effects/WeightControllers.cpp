/*
 * Places or scales scene objects by weights that change over time. Place() turns three weights
 * into a point between two ends, for positions and scales alike. The controllers work it out anew
 * in each late update, so they follow ends that move. A helper can raise the weights in place of a
 * clip, and the trigger component finds the two ends through IFromToTransformPair.
 */
#include "ui/effects/WeightControllers.h"

#include "engine/motion/animator/Animator.h"
#include "engine/object/World.h"

namespace RedoDoror {

namespace {

// From (0, 0, 0) to (10, 0, 0), a width of 2 and weights of (1, 0.5, 0) give (5, 2, 0): half the
// way, and 2 to the left of it. The sideways part uses the direction alone, so width doesn't grow
// with the distance.
template <class Controller>
Vector3 Place(Vector3 from, Vector3 to, const Controller& by) {
    constexpr Vector3 BACK{0, 0, -1};
    const Vector3 way = to - from;
    return from + way * by.weight.y + Cross(Normalized(way), BACK) * (by.width * by.weight.x) +
           BACK * (by.height * by.weight.z);
}

}

void DirectionalWeightPositionController::OnLateUpdate() {
    if (from && to) sceneObject->SetWorldPosition(Place(from->WorldPosition(), to->WorldPosition(), *this));
}

void DirectionalWeightScaleController::OnLateUpdate() { sceneObject->transform.scale = Place(from, to, *this); }

DESCRIBE(DirectionalWeightPositionController, Component, FIELDS(from, to, weight, width, height))
DESCRIBE(DirectionalWeightScaleController, Component, FIELDS(from, to, weight, width, height))

namespace {

// Takes all weights of a controller from 0 to 1, without a clip.
class SimpleDirectionalWeightPositionHelper : public Component {
    OBJECT(SimpleDirectionalWeightPositionHelper)

    Ref<DirectionalWeightPositionController> controller;
    float time = 0;  // in seconds

    void OnLateUpdate() override {
        if (!controller || !controller->from || !controller->to || controller->weight.y >= 1) return;
        // The step is this frame's share of the whole time: 0.02 of 0.5 seconds gives 0.04. A time
        // of 0 would divide by zero, so it gives the full step of 1.
        const float step = time > 0 ? World::Current().clock.delta / time : 1;
        controller->weight = controller->weight + Vector3(step, step, step);
    }
};
DESCRIBE(SimpleDirectionalWeightPositionHelper, Component, FIELDS(controller, time))

// Moves its scene object along a line in the world, and beyond its ends. It doesn't scale.
class WeightScaleController : public Component {
    OBJECT(WeightScaleController)

    Vector3 from, to;
    float weight = 0;

    void OnLateUpdate() override { sceneObject->SetWorldPosition(from + (to - from) * weight); }
};
DESCRIBE(WeightScaleController, Component, FIELDS(from, to, weight))

// Lets a clip that brings its scene object from one to another set off the animators of both.
class FromToAnimatorSetTrigger : public Component {
    OBJECT(FromToAnimatorSetTrigger)

    void SetTriggerFrom(const std::string& triggerName) { Set(&IFromToTransformPair::From, triggerName); }
    void SetTriggerTo(const std::string& triggerName) { Set(&IFromToTransformPair::To, triggerName); }

private:
    // The end is passed as a pointer to a member function, so both triggers share one lookup.
    // Without a pair, an object at that end or an animator on it, nothing happens.
    void Set(SceneObject* (IFromToTransformPair::*end)() const, const std::string& triggerName) {
        const auto* const pair = Get<IFromToTransformPair>();
        SceneObject* const object = pair ? (pair->*end)() : nullptr;
        if (auto* const animator = object ? object->Get<Animator>() : nullptr) animator->SetTrigger(triggerName);
    }
};
DESCRIBE(FromToAnimatorSetTrigger, Component, OPERATIONS(SetTriggerFrom, SetTriggerTo))

}

}
