/*
 * Sets a wheel turning to a fixed end: Simulation works out start and angle, and fixed steps
 * follow the curve until the time is up.
 */
#include "ui/wheels/AnimationBigWheel.h"

#include "engine/object/World.h"
#include "ui/wheels/WheelAngle.h"

namespace RedoDoror {

namespace {

constexpr Vector3 AXIS{0, 0, 1};

}

void AnimationBigWheel::Simulation() {
    const Quaternion rotation = sceneObject->transform.rotation;
    // A way round of -90 degrees with animationAngle 2 clockwise gives -90 - 720 = -810.
    targetAngle = GetWayRound(rotation, Quaternion::Axis(AXIS, desiredAngle), AXIS, clockwise) +
                  (clockwise ? -360 : 360) * animationAngle;
    startRotation = sceneObject->WorldRotation();
    simulationTime = 0;
    SetCalled(Moment::FixedStep, true);
}

void AnimationBigWheel::OnFixedStep() {
    simulationTime += World::Current().clock.fixedDelta;
    const bool arrives = simulationTime >= animationTime;
    // Once arrived the curve is read at exactly 1, which also avoids dividing by an animationTime
    // of 0.
    const float way = curve(arrives ? 1 : simulationTime / animationTime);
    Ref(Get<Body>())->TurnTo(startRotation * Quaternion::Axis(AXIS, targetAngle * way));
    if (arrives) SetCalled(Moment::FixedStep, false);
}

DESCRIBE(AnimationBigWheel, Component, FIELDS(curve, animationTime, animationAngle, clockwise, desiredAngle),
         OPERATIONS(Simulation))

}
