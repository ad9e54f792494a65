#pragma once

#include "engine/base/Math.h"

namespace RedoDoror {

// How far a wheel's rotation has turned it about its axis: degrees from 0 to below 360, counterclockwise.
inline float GetWheelAngle(Quaternion rotation, Vector3 axis) {
    const float half = std::atan2(Dot({rotation.x, rotation.y, rotation.z}, Normalized(axis)), rotation.w);
    const float angle = half * 2 / DEGREES;
    return angle < 0 ? angle + 360 : angle < 360 ? angle : 0;
}

// From one rotation to another, the way round that the wheel turns: below 0 when that is clockwise.
inline float GetWayRound(Quaternion from, Quaternion to, Vector3 axis, bool clockwise) {
    const float angle = GetWheelAngle(from.Inverse() * to, axis);
    return clockwise && angle > 0 ? angle - 360 : angle;
}

}
