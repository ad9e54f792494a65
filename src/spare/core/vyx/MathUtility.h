#pragma once

#include <span>

#include "engine/base/Math.h"
#include "engine/base/Random.h"

namespace Vyx::Utils {

using namespace Engine;

namespace MathUtility {

// A point of the curve that leaves the start towards the middle point and comes to the end from there.
constexpr Vector3 BezierCurve(Vector3 start, Vector3 curve, Vector3 end, float t) {
    return Lerp(Lerp(start, curve, t), Lerp(curve, end, t), t);
}

// An index, picked by the weights; -1 when there are none.
inline int WeightedRandom(std::span<const float> weights) {
    float sum = 0;
    for (const float weight : weights) sum += weight;
    const float random = Random::Range(0.0f, sum);
    sum = 0;
    for (size_t i = 0; i < weights.size(); ++i)
        if ((sum += weights[i]) > random) return static_cast<int>(i);
    return static_cast<int>(weights.size()) - 1;
}

}

namespace ConvertUtility {

// A box without its depth.
constexpr Rect ToRect(const Bounds& bounds) {
    const Vector3 corner = bounds.center - bounds.extents;
    return {corner.x, corner.y, 2 * bounds.extents.x, 2 * bounds.extents.y};
}

}

}
