#pragma once

#include "core/Namespaces.h"
#include "engine/motion/physics/Body.h"
#include "engine/object/SceneEvent.h"

namespace RedoDoror {

// Turns the body on its scene object, with a push and a spring, until it rests at a given angle.
class BigWheel : public Component {
    OBJECT(BigWheel)

    bool clockwise = true;
    float frequency = 1, damping = 1;  // of the spring
    float maximumVelocityRatio = 1;    // full turns beyond which the spring pulls no harder
    // It has arrived once the spring pulls no harder than that, and as little is left, in radians.
    float sleepThreshold = 0.01f, angleThreshold = 0.01f;
    Vector3 localRotationAxis{0, 0, 1};
    SceneEvent<> onSpinBigWheel, onStoppedBigWheel;

    void OnEnable() override { SetCalled(Moment::FixedStep, simulation); }
    void OnFixedStep() override;

    bool IsSpinning() const { return simulation; }
    // The angle is in degrees.
    void Simulation(float initialTorque, float desiredAngle, int additionalRotationCount);
    // To its end, if it spins.
    void SkipSimulation();

private:
    Body& body() const;
    void Stop();

    bool simulation = false;
    float angleLength = 0;  // still to turn, in radians
    Quaternion oldRotation, desiredRotation;
};

}
