#pragma once

#include <limits>

#include "engine/content/Asset.h"
#include "ui/spring/PIDUtils.h"

namespace RedoDoror {

// How a value gets from its start to its end: a static strategy by the time, a dynamic one by a velocity. It keeps
// nothing of those who use it. Used in the other way than its own, it gives the end at once.
class TweenStrategy : public Asset {
    OBJECT(TweenStrategy)

    virtual bool StaticTween() const { return true; }
    virtual float Epsilon() const { return std::numeric_limits<float>::denorm_min(); }
    // How far a static one has come, at a time from 0 to 1.
    virtual float Evaluate(float /*time*/) const { return 1; }

    template <class T>
    T UpdateTween(const T& start, const T& end, float time) const {
        return StaticTween() ? start + (end - start) * Evaluate(time) : end;
    }
    Quaternion UpdateTween(const Quaternion& start, const Quaternion& end, float time) const;

    // One step from the current value. Changes the velocity.
    template <class T>
    T UpdateTween(const T& current, const T& end, T& velocity, const T& desiredVelocity, float deltaTime) const {
        if (StaticTween()) return end;
        const T force = PIDUtils::CalcForce(current, end, velocity, desiredVelocity, GetCoefficients(deltaTime));
        velocity = velocity + force * deltaTime;
        return current + velocity * deltaTime;
    }
    template <class T>
    bool IsCompleteTween(const T& current, const T& end, const T& velocity, const T& desiredVelocity) const {
        return Error(end - current) < Epsilon() && Error(desiredVelocity - velocity) < Epsilon();
    }

protected:
    TweenStrategy() = default;
    virtual PIDUtils::Coefficients GetCoefficients(float /*deltaTime*/) const { return {}; }

private:
    static float Error(float v) { return std::abs(v); }
    static float Error(Vector2 v) { return Dot(v, v); }
    static float Error(Vector3 v) { return Dot(v, v); }
    static float Error(Vector4 v) { return v.x * v.x + v.y * v.y + v.z * v.z + v.w * v.w; }
    static float Error(Color v) { return Error(Vector4{v.r, v.g, v.b, v.a}); }
};

}
