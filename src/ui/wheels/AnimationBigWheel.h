#pragma once

#include "core/Namespaces.h"
#include "engine/motion/curve/Curve.h"
#include "engine/motion/physics/Body.h"

namespace RedoDoror {

// Turns the body on its scene object along a curve, about its z axis.
class AnimationBigWheel : public Component {
    OBJECT(AnimationBigWheel)

    Curve curve;  // how far it is, from 0 to 1 over the time
    float animationTime = 0;
    float animationAngle = 0;  // full turns on the way
    bool clockwise = true;
    float desiredAngle = 0;  // to stop at, in degrees

    void OnEnable() override { SetCalled(Moment::FixedStep, IsTurning()); }
    void OnFixedStep() override;

    void Simulation();
    bool IsTurning() const { return simulationTime < animationTime; }

private:
    float simulationTime = std::numeric_limits<float>::infinity();
    float targetAngle = 0;
    Quaternion startRotation;
};

}
