#pragma once

#include "engine/object/Ref.h"

namespace Engine {

class Collider;

// Where a ray meets a collider.
struct RayHit {
    RECORD(RayHit)

    Ref<Collider> collider;
    Vector3 point;
    Vector3 normal;  // of its surface
    float distance = 0;

    bool operator==(const RayHit&) const = default;
};

// The same in the plane of x and y.
struct RayHit2 {
    RECORD(RayHit2)

    Ref<Collider> collider;
    Vector2 point;
    Vector2 normal;
    float distance = 0;

    bool operator==(const RayHit2&) const = default;
};

// A point at which two colliders touch.
struct Contact {
    RECORD(Contact)

    Vector3 point;
    Vector3 normal;      // away from the other's surface
    float distance = 0;  // below 0 they overlap

    bool operator==(const Contact&) const = default;
};

struct Contact2 {
    RECORD(Contact2)

    Vector2 point;
    Vector2 normal;
    float distance = 0;

    bool operator==(const Contact2&) const = default;
};

// Tells a component which other collider one of its own touches, and how.
struct Touch {
    RECORD(Touch)

    Ref<Collider> own;
    Ref<Collider> other;
    Vector3 velocity;  // at which the other came, seen from here
    std::vector<Contact> contacts;

    bool operator==(const Touch&) const = default;
};

struct Touch2 {
    RECORD(Touch2)

    Touch2() = default;
    explicit Touch2(const Touch& touch);

    Ref<Collider> own;
    Ref<Collider> other;
    Vector2 velocity;
    std::vector<Contact2> contacts;

    bool operator==(const Touch2&) const = default;
};

}
