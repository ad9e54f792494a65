/*
 * Works out directions, angles, shares and steps between amounts; Degrees and Inner both build on
 * Direction, so points too close together to have one give 0 in either.
 */
#include "core/math/MathUtils.h"

#include <cmath>
#include <numbers>

#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/layout/Rectangle.h"

namespace Korvane::MathUtils {

Vector2 Direction(Vector2 from, Vector2 to) {
    const Vector2 way = to - from;
    const float length = std::hypot(way.x, way.y);
    return length > 1e-5f ? way * (1 / length) : Vector2();
}

float Degrees(Vector2 from, Vector2 to) {
    const Vector2 direction = Direction(from, to);
    return std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float>;
}

float Inner(Vector2 a, Vector2 b) {
    // Multiplies x by x and y by y; the sum of both is the dot product, which for two vectors of
    // length 1 is the cosine.
    const Vector2 product = Direction({}, a) * Direction({}, b);
    return product.x + product.y;
}

bool IsPositionInTransform(const SceneObject& object, Vector2 screen) {
    const Rectangle* const rectangle = object.Get<Rectangle>();
    const auto place = rectangle ? Canvas::ScreenToLocal(object, screen) : std::nullopt;
    return place && rectangle->GetRect().Contains(*place);
}

float CalcProgress(int64_t a, int64_t b) {
    const double sum = static_cast<double>(a) + static_cast<double>(b);
    // Adds as doubles because two large int64_t amounts could overflow. 3 and 1 give 0.75; 0 and 0
    // count as even, which avoids 0 / 0.
    return a == b || sum < 1 ? 0.5f : std::min(static_cast<float>(static_cast<double>(a) / sum), 1.0f);
}

int64_t Lerp(int64_t a, int64_t b, float t) {
    using Exact = long double;
    // The cast drops the fraction: halfway from 0 to 5 is 2. A t of 1.5 is clamped and gives b.
    return static_cast<int64_t>(std::lerp(Exact(a), Exact(b), Exact(Clamp01(t))));
}

}
