#pragma once

#include "engine/motion/physics/ForceMode.h"
#include "engine/object/Component.h"

namespace Engine {

class Actor;

// How a body moves. Changes take effect with the next step.
struct BodyForm {
    bool operator==(const BodyForm&) const = default;

    float mass = 1;
    float drag = 0;  // the share of its velocity that it loses in a second
    float angularDrag = 0.05f;
    float gravityScale = 1;
    bool isKinematic = false;  // moved by code alone: it pushes others, and nothing pushes it
    Vector3 moves{1, 1, 1};    // 0 holds it along that axis of the world
    Vector3 turns{1, 1, 1};    // 0 keeps it from turning about that axis
    float maximumAngularVelocity = 7;
};

// Moves its scene object as forces, gravity and what it touches make it, in fixed steps; between two steps it is drawn
// on its way from one to the other. It has the shape of the colliders on and below its scene object. With flat ones it
// keeps to the plane of x and y.
//
// Whoever moves the scene object moves the body with it. Angular velocities are in radians a second.
class Body : public Component, public BodyForm {
    OBJECT(Body)

    Body();
    ~Body() override;

    Vector3 GetVelocity() const;
    void SetVelocity(Vector3 velocity);
    Vector3 GetAngularVelocity() const;
    void SetAngularVelocity(Vector3 velocity);

    // Both wake it.
    void AddForce(Vector3 force, ForceMode mode = ForceMode::Force, Space space = Space::World);
    void AddTorque(Vector3 torque, ForceMode mode = ForceMode::Force, Space space = Space::World);
    // How hard it is to turn about each axis of its own, and how these axes lie in it.
    Vector3 GetInertia() const;
    Quaternion GetInertiaRotation() const { return {}; }

    // Puts it there in the next step, so that a kinematic one pushes what is in its way.
    void MoveTo(Vector3 position);
    void TurnTo(Quaternion rotation);

    // At rest until something touches, moves or pushes it. A body that has hardly moved for a while falls asleep by
    // itself.
    void Sleep();
    void Wake();
    bool IsSleeping() const;

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Simulation;
    std::unique_ptr<Actor> actor;
};

}
