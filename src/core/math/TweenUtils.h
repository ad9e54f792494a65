/*
 * Gives one function per curve, each going from 0 to 1 apart from rounding, and applies them to
 * vectors. The curves don't clamp their time; VectorTween clamps what they return. The constants
 * at the end are function pointers to its instances, one for each curve.
 */
#pragma once

#include <cmath>
#include <numbers>

#include "core/Namespaces.h"
#include "engine/base/Math.h"

// Easing curves: how far a movement has come at a time from 0 to 1.
namespace Korvane::TweenUtils {

inline float TweenLinear(float t) { return t; }
inline float TweenInSine(float t) { return 1 - std::cos(t * std::numbers::pi_v<float> / 2); }
inline float TweenOutSine(float t) { return std::sin(t * std::numbers::pi_v<float> / 2); }
inline float TweenInOutSine(float t) { return (1 - std::cos(t * std::numbers::pi_v<float>)) / 2; }
inline float TweenInQuad(float t) { return t * t; }
// The In curve turned round in time and value: at 0.25 it is 1 - 0.75 * 0.75 = 0.4375.
inline float TweenOutQuad(float t) { return 1 - TweenInQuad(1 - t); }
// Both halves give 0.5 at t = 0.5, so the movement doesn't jump where they meet.
inline float TweenInOutQuad(float t) { return t < 0.5f ? 2 * t * t : 1 - TweenInQuad(2 - 2 * t) / 2; }
inline float TweenCollectMove(float t) { return TweenOutQuad(t); }
// These two overshoot.
inline float TweenInBack(float t) { return (2.70158f * t - 1.70158f) * t * t; }
inline float TweenOutBack(float t) { return 1 - TweenInBack(1 - t); }

// The same between two places, and never beyond them.
template <float (*CURVE)(float)>
Vector3 VectorTween(Vector3 from, Vector3 to, float t) {
    // The clamp cuts off the overshoot: TweenInBack is below 0 until t is about 0.63, so the
    // vector waits at from until then, and with TweenOutBack it rests at to from about 0.37 on.
    return from + (to - from) * Clamp01(CURVE(t));
}
inline constexpr auto VectorTweenLinear = VectorTween<TweenLinear>;
inline constexpr auto VectorTweenInSine = VectorTween<TweenInSine>;
inline constexpr auto VectorTweenOutSine = VectorTween<TweenOutSine>;
inline constexpr auto VectorTweenInOutSine = VectorTween<TweenInOutSine>;
inline constexpr auto VectorTweenInQuad = VectorTween<TweenInQuad>;
inline constexpr auto VectorTweenOutQuad = VectorTween<TweenOutQuad>;
inline constexpr auto VectorTweenInOutQuad = VectorTween<TweenInOutQuad>;
inline constexpr auto VectorTweenCollectMove = VectorTween<TweenCollectMove>;
inline constexpr auto VectorTweenInBack = VectorTween<TweenInBack>;
inline constexpr auto VectorTweenOutBack = VectorTween<TweenOutBack>;

}
