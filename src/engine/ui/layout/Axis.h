#pragma once

#include "engine/describe/Describe.h"

namespace Engine {

enum class Axis { Horizontal, Vertical };
ENUM_NAMES(Axis, Horizontal, Vertical)

// The part of a vector along an axis.
constexpr float Along(const Vector2& v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }
constexpr float& Along(Vector2& v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }

}
