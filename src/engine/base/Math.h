#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace Engine {

struct Vector2 {
    float x = 0, y = 0;
    bool operator==(const Vector2&) const = default;
};

struct Vector3 {
    float x = 0, y = 0, z = 0;
    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v) : x(v.x), y(v.y) {}
    constexpr operator Vector2() const { return {x, y}; }
    bool operator==(const Vector3&) const = default;
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const Vector4&) const = default;
};

constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
constexpr Vector2 operator*(Vector2 a, float s) { return {a.x * s, a.y * s}; }
constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vector3 operator*(Vector3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
constexpr Vector4 operator+(Vector4 a, Vector4 b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
constexpr Vector4 operator-(Vector4 a, Vector4 b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
constexpr Vector4 operator*(Vector4 a, float s) { return {a.x * s, a.y * s, a.z * s, a.w * s}; }

constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Length(Vector2 v) { return std::sqrt(Dot(v, v)); }
inline float Length(Vector3 v) { return std::sqrt(Dot(v, v)); }
inline Vector3 Normalized(Vector3 v) {
    const float length = Length(v);
    return length > 1e-5f ? v * (1 / length) : Vector3();
}

constexpr float PI = 3.14159265f;
constexpr float DEGREES = PI / 180;  // one degree in radians

constexpr float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }
template <class T>
constexpr T Lerp(T a, T b, float t) {
    return a + (b - a) * Clamp01(t);
}

// A step of a value that a critically damped spring pulls to a target, which it reaches in about that many seconds.
// The velocity is kept between the steps.
float SmoothDamp(float value, float target, float& velocity, float seconds, float step);

// A rotation. Angles in degrees turn around x, y and z; a picture turns around z, counter-clockwise.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion Axis(Vector3 axis, float degrees) {
        const float half = degrees * DEGREES / 2;
        const Vector3 v = Normalized(axis) * std::sin(half);
        return {v.x, v.y, v.z, std::cos(half)};
    }
    // Turned around z first, then x, then y.
    static Quaternion Angles(Vector3 degrees);
    Vector3 Angles() const;
    Quaternion Inverse() const { return {-x, -y, -z, w}; }

    bool operator==(const Quaternion&) const = default;
};
Quaternion operator*(Quaternion a, Quaternion b);
Vector3 operator*(Quaternion rotation, Vector3 v);

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};
constexpr Color operator+(Color x, Color y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
constexpr Color operator-(Color x, Color y) { return {x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a}; }
constexpr Color operator*(Color x, float s) { return {x.r * s, x.g * s, x.b * s, x.a * s}; }
constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }

// x and y are the corner with the smallest coordinates; y grows upwards.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    constexpr bool Overlaps(const Rect& o) const {
        return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top();
    }
    bool operator==(const Rect&) const = default;
};

struct Bounds {
    Vector3 center, extents;
    bool operator==(const Bounds&) const = default;
};

struct Ray {
    Vector3 origin, direction;
    bool operator==(const Ray&) const = default;
};

// Where things stand in the world: p becomes x * p.x + y * p.y + z * p.z + origin.
struct Matrix {
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    static Matrix Placed(Vector3 position, Quaternion rotation, Vector3 scale);
    Vector3 Direction(Vector3 v) const { return x * v.x + y * v.y + z * v.z; }
    Vector3 Point(Vector3 p) const { return Direction(p) + origin; }
    // Flat axes (a scale of zero) are left out of the inverse instead of dividing by zero.
    Matrix Inverse() const;
    bool operator==(const Matrix&) const = default;
};
Matrix operator*(const Matrix& outer, const Matrix& inner);

}
