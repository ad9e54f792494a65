/*
 * Computes spring steps, rotations and placements in space. In products of quaternions and of
 * matrices the right factor acts first.
 */
#include "engine/base/Math.h"

namespace Engine {

float SmoothDamp(float value, float target, float& velocity, float seconds, float step) {
    const float pull = 2 / std::max(seconds, 1e-4f);
    // This is the exact solution of the spring's motion, so two half steps end where one whole
    // step does, apart from rounding.
    const float fading = std::exp(-pull * step);
    const float way = value - target, moved = (velocity + pull * way) * step;
    velocity = (velocity - pull * moved) * fading;
    return target + (way + moved) * fading;
}

Quaternion operator*(Quaternion a, Quaternion b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vector3 operator*(Quaternion q, Vector3 v) {
    const Vector3 axis{q.x, q.y, q.z};
    // A short form of q * v * inverse(q), valid only for a quaternion of length one.
    const Vector3 t = Cross(axis, v) * 2;
    return v + t * q.w + Cross(axis, t);
}

Quaternion Quaternion::Angles(Vector3 degrees) {
    return Axis({0, 1, 0}, degrees.y) * Axis({1, 0, 0}, degrees.x) * Axis({0, 0, 1}, degrees.z);
}

Vector3 Quaternion::Angles() const {
    // Rounding can push the sine slightly past 1, where asin gives NaN.
    const float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    Vector3 radians{std::asin(sinX), 0, 0};
    // Looking straight up or down, y and z turn around the same axis, so y gets the whole turn and
    // z stays 0.
    if (std::abs(sinX) > 0.9999f) {
        radians.y = 2 * std::atan2(y, w);
    } else {
        radians.y = std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y));
        radians.z = std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z));
    }
    // Negative angles move up by a full turn: -90 becomes 270.
    const auto degrees = [](float r) { return r < 0 ? r / DEGREES + 360 : r / DEGREES; };
    return {degrees(radians.x), degrees(radians.y), degrees(radians.z)};
}

Matrix Matrix::Placed(Vector3 position, Quaternion rotation, Vector3 scale) {
    if (rotation == Quaternion()) return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
    return {rotation * Vector3(scale.x, 0, 0), rotation * Vector3(0, scale.y, 0), rotation * Vector3(0, 0, scale.z),
            position};
}

Matrix operator*(const Matrix& outer, const Matrix& inner) {
    return {outer.Direction(inner.x), outer.Direction(inner.y), outer.Direction(inner.z), outer.Point(inner.origin)};
}

Matrix Matrix::Inverse() const {
    // Divided by the determinant, these are the rows of the inverse; the matrix stores columns,
    // hence the regrouping below.
    const Vector3 yz = Cross(y, z), zx = Cross(z, x), xy = Cross(x, y);
    const float determinant = Dot(x, yz);
    if (std::abs(determinant) < 1e-12f) return {{}, {}, {}, {}};
    const float s = 1 / determinant;
    Matrix inverse{Vector3(yz.x, zx.x, xy.x) * s, Vector3(yz.y, zx.y, xy.y) * s, Vector3(yz.z, zx.z, xy.z) * s, {}};
    // From p = A * q + origin follows q = A⁻¹ * p - A⁻¹ * origin.
    inverse.origin = inverse.Direction(origin) * -1;
    return inverse;
}

}
