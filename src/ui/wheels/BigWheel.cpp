/*
 * Spins a wheel with an impulse and steers it home with a damped spring. Simulation sets the way
 * to go, and fixed steps take off what was turned and apply the next torque. Both a wheel that has
 * come to rest and a skip end in Stop.
 */
#include "ui/wheels/BigWheel.h"

#include "engine/object/World.h"
#include "ui/spring/PIDUtils.h"
#include "ui/wheels/WheelAngle.h"

namespace RedoDoror {

Body& BigWheel::body() const { return *Ref(Get<Body>()); }

void BigWheel::Simulation(float initialTorque, float desiredAngle, int additionalRotationCount) {
    const Vector3 axis = Normalized(localRotationAxis);
    body().AddTorque(axis * initialTorque, ForceMode::Impulse, Space::Self);
    oldRotation = sceneObject->transform.rotation;
    desiredRotation = Quaternion::Angles(axis * desiredAngle);
    const auto turns = static_cast<float>(clockwise ? -additionalRotationCount : additionalRotationCount);
    // Clockwise, with a way round of -90 and 2 extra turns, this is -90 - 720 = -810 degrees, or
    // about -14.1 radians.
    angleLength = (GetWayRound(oldRotation, desiredRotation, axis, clockwise) + turns * 360) * DEGREES;
    simulation = true;
    SetCalled(Moment::FixedStep, true);
    onSpinBigWheel();
}

void BigWheel::OnFixedStep() {
    const Vector3 axis = Normalized(localRotationAxis);
    const Quaternion current = sceneObject->transform.rotation;
    const float turned = GetWheelAngle(oldRotation.Inverse() * current, axis);
    // A reading of 350 degrees counts as -10, which holds while the wheel turns less than half a
    // turn in a step.
    angleLength -= (turned > 180 ? turned - 360 : turned) * DEGREES;
    oldRotation = current;

    const auto spring = PIDUtils::CalcCoefficient(frequency, damping, World::Current().clock.fixedDelta);
    const Vector3 velocity = sceneObject->WorldRotation().Inverse() * body().GetAngularVelocity();
    const float pulling = std::min(std::abs(angleLength), maximumVelocityRatio * 2 * PI);
    const Vector3 torque = axis * std::copysign(pulling * spring.ksg, angleLength) - velocity * spring.kdg;
    // Both must be small: a wheel rushing past the target has little way left but a large damping
    // torque.
    if (pulling < angleThreshold && Length(torque) < sleepThreshold) Stop();
    else body().AddTorque(torque, ForceMode::Acceleration, Space::Self);
}

void BigWheel::SkipSimulation() {
    if (!simulation) return;
    sceneObject->transform.rotation = desiredRotation;
    Stop();
}

void BigWheel::Stop() {
    body().Sleep();
    simulation = false;
    SetCalled(Moment::FixedStep, false);
    // Raised last, so a listener may start a new spin without its being switched off again.
    onStoppedBigWheel();
}

DESCRIBE(BigWheel, Component,
         FIELDS(clockwise, frequency, damping, maximumVelocityRatio, sleepThreshold, angleThreshold, localRotationAxis,
                onSpinBigWheel, onStoppedBigWheel),
         OPERATIONS(Simulation, SkipSimulation))

}
