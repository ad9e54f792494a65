#pragma once

#include <cstdint>

#include "core/Namespaces.h"
#include "engine/base/Math.h"

namespace Engine {
class SceneObject;
}

namespace Korvane::MathUtils {

// The index as if the list went round: -1 is the last. As it is for an empty list.
constexpr int NormalizeArrayIndex(int index, int size) { return size < 1 ? index : (index % size + size) % size; }

// Of length 1, or zero between points that are as good as the same.
Vector2 Direction(Vector2 from, Vector2 to);
// From -180 to 180, with 0 along x.
float Degrees(Vector2 from, Vector2 to);
// The cosine of the angle between them; 0 when one has no direction.
float Inner(Vector2 a, Vector2 b);
// Whether a place on the screen is within the object's rectangle.
bool IsPositionInTransform(const SceneObject& object, Vector2 screen);

// The share that the first has of both; a half while they are even.
float CalcProgress(int64_t a, int64_t b);
// Exact at both ends, however large the amounts.
int64_t Lerp(int64_t a, int64_t b, float t);

}
