#pragma once

// Only for the files beside it: it brings in Bullet.
#include <btBulletDynamicsCommon.h>

#include <optional>

#include "engine/motion/physics/Body.h"
#include "engine/motion/physics/Collider.h"
#include "engine/object/SceneObject.h"

namespace Engine {

inline btVector3 ToBullet(Vector3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(Quaternion q) { return {q.x, q.y, q.z, q.w}; }
inline Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quaternion FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

// A body with its colliders as Bullet has it; or a collider without one, which stays where it is put. A zone is always
// by itself and follows its scene object.
class Actor {
public:
    explicit Actor(SceneObject& object, Body* body = nullptr);

    void Attach(Collider& collider);
    void Detach(const Collider& collider);
    bool IsEmpty() const { return parts.empty(); }
    bool IsFlat() const { return !parts.empty() && parts.front().collider->IsFlat(); }
    bool IsZone() const { return !body && parts.front().collider->isZone; }
    bool IsDynamic() const { return body && !body->isKinematic; }
    bool Ignores(const Actor& other) const;
    // By the number that Bullet has for a part of its shape.
    Collider& GetCollider(int part) const;

    // Whether its shape or the way it moves is no longer what was built. Place is that of its scene object in the
    // world.
    bool IsStale(const Matrix& place) const;
    void Build(const Matrix& place);
    // Goes where its scene object has been put since. False when that hasn't moved.
    bool Follow(const Matrix& place);
    void BeforeStep();
    // Takes its scene object along. False when it hasn't moved.
    bool AfterStep();
    // Puts the scene object between the places of the last two steps, to be drawn there, and back.
    void ShowBetween(float way);
    void ShowReal();

    SceneObject& object;
    Body* const body;
    btRigidBody rigid;
    bool isInWorld = false;
    Vector3 inertia;
    btVector3 velocityBefore{0, 0, 0};  // the last step
    std::optional<Vector3> nextPosition;
    std::optional<Quaternion> nextRotation;

private:
    struct Part {
        Collider* collider;
        ColliderForm form;
        Matrix place;  // from the collider's scene object to the actor's
        std::unique_ptr<btConvexShape> shape;
    };
    Matrix PlaceOf(const Collider& collider) const;
    void SetPose(Vector3 position, Quaternion rotation);

    std::vector<Part> parts;
    std::unique_ptr<btCompoundShape> compound;
    BodyForm form;
    int layer = 0;
    bool stale = true;
    Vector3 scale;
    Matrix seen;              // where the scene object was when both were last together
    Transform before, after;  // the scene object's, of the last step that has moved it
    bool hasMoved = false;
    bool isShownBetween = false;
};

}
