/*
 * Holds the static tween for rotations and two strategies. One reads its progress from a curve.
 * The other is a spring that declares itself dynamic, so the base class moves it by velocity, with
 * coefficients worked out for the length of each step.
 */
#include "slot/engines2/tweens/TweenStrategy.h"

#include "engine/motion/curve/Curve.h"

namespace RedoDoror {

// Along the shorter arc, and beyond its ends where the strategy overshoots.
Quaternion TweenStrategy::UpdateTween(const Quaternion& start, const Quaternion& end, float time) const {
    if (!StaticTween()) return end;
    const Quaternion turn = start.Inverse() * end;
    // A quaternion and its negative are the same rotation. Where w is negative, the axis is
    // reversed and the angle taken from the size of w, so a turn of 270 degrees becomes one of 90
    // the other way.
    const Vector3 axis = Vector3(turn.x, turn.y, turn.z) * (turn.w < 0 ? -1 : 1);
    const float degrees = 2 * std::atan2(Length(axis), std::abs(turn.w)) / DEGREES;
    return start * Quaternion::Axis(axis, degrees * Evaluate(time));
}
DESCRIBE(TweenStrategy, Asset)

class TweenAnimationCurve : public TweenStrategy {
    OBJECT(TweenAnimationCurve)

    Curve animationCurve;

    float Evaluate(float time) const override { return animationCurve(time); }
};
DESCRIBE(TweenAnimationCurve, TweenStrategy, FIELDS(animationCurve))

// A damped spring.
class TweenPID : public TweenStrategy {
    OBJECT(TweenPID)

    float frequency = 0;
    float damping = 0;
    float epsilon = 0.001f;

    bool StaticTween() const override { return false; }
    float Epsilon() const override { return epsilon; }

protected:
    PIDUtils::Coefficients GetCoefficients(float deltaTime) const override {
        return PIDUtils::CalcCoefficient(frequency, damping, deltaTime);
    }
};
DESCRIBE(TweenPID, TweenStrategy, FIELDS(frequency, damping, epsilon))

}
