#pragma once

#include "engine/object/Component.h"

namespace Engine {

class Actor;
class Body;

// What a collider is like. The last three shapes are flat: they lie in the plane of x and y, wherever they are along z,
// and meet only each other.
struct ColliderForm {
    enum class Shape { Box, Ball, Capsule, Cylinder, Hull, Rectangle, Circle, Polygon };

    bool IsFlat() const { return shape >= Shape::Rectangle; }
    bool operator==(const ColliderForm&) const = default;

    Shape shape = Shape::Box;
    Vector3 center;
    Vector3 size{1, 1, 1};        // a capsule and a cylinder stand upright along y
    std::vector<Vector3> points;  // the corners of a hull or a polygon, without hollows
    bool isZone = false;          // lets others through, but tells of them
    float friction = 0.5f;
    float bounce = 0;
};
ENUM_NAMES(ColliderForm::Shape, Box, Ball, Capsule, Cylinder, Hull, Rectangle, Circle, Polygon)

// Gives its scene object a surface for bodies and rays to meet. It belongs to the nearest body at or above it and moves
// with that; without one it stays where it is put. Its form may change at any time.
class Collider : public Component, public ColliderForm {
    OBJECT(Collider)

    ~Collider() override;

    Body* GetBody() const;
    // The two no longer touch, nor do the bodies that they belong to; or all do again.
    void Ignore(Collider& other, bool ignores = true);
    bool Ignores(const Collider& other) const;
    // Tells it from all others.
    uint32_t GetNumber() const { return number; }

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Simulation;

    uint32_t number = 0;
    Actor* actor = nullptr;      // its body's, or
    std::unique_ptr<Actor> own;  // where it has none
    bool wasZone = false;        // when it was given its actor
    std::vector<Ref<Collider>> ignored;
};

}
