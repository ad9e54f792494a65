#pragma once

#include "core/Namespaces.h"
#include "engine/base/Math.h"

// The one damped spring that pulls values to where they belong: numbers, vectors and colours. It is steady however long
// a step takes.
namespace RedoDoror::PIDUtils {

// What one step of that many seconds weighs distance and speed with.
struct Coefficients {
    float ksg, kdg;
};
constexpr Coefficients CalcCoefficient(float frequency, float damping, float dt) {
    const float stiffness = 36 * frequency * frequency * 0.25f;
    const float drag = 4.5f * frequency * damping;
    const float g = 1 / (1 + drag * dt + stiffness * dt * dt);
    return {stiffness * g, (drag + stiffness * dt) * g};
}

template <class T>
constexpr T CalcForce(T position, T desiredPosition, T velocity, T desiredVelocity, Coefficients by) {
    return (desiredPosition - position) * by.ksg + (desiredVelocity - velocity) * by.kdg;
}

// How far the value moves in the step. Changes the velocity.
template <class T>
constexpr T CalcDisplacement(T position, T desiredPosition, T& velocity, T desiredVelocity, float frequency,
                             float damping, float dt) {
    const Coefficients by = CalcCoefficient(frequency, damping, dt);
    velocity = velocity + CalcForce(position, desiredPosition, velocity, desiredVelocity, by) * dt;
    return velocity * dt;
}

}
