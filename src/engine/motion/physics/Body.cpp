/*
 * Gives a scene object's body its velocities, pushes and sleep by passing them to the Bullet body
 * in its actor. The actor lives as long as the component, so velocities can be set while it is
 * disabled; enabling and disabling only add it to the simulation and remove it. Forces gather in
 * Bullet until the step, while impulses change the velocity at once.
 */
#include "engine/motion/physics/Body.h"

#include "engine/motion/physics/Simulation.h"

namespace Engine {

// The actor keeps a reference to the scene object, which must therefore be known during
// construction.
Body::Body() : actor(std::make_unique<Actor>(*sceneObject, this)) {}
// Stands here because the header only declares Actor, and deleting it needs the whole type.
Body::~Body() = default;

Vector3 Body::GetVelocity() const { return FromBullet(actor->rigid.getLinearVelocity()); }

void Body::SetVelocity(Vector3 velocity) {
    actor->rigid.setLinearVelocity(ToBullet(velocity));
    // Setting 0 doesn't wake a sleeping body.
    if (velocity != Vector3()) Wake();
}

Vector3 Body::GetAngularVelocity() const { return FromBullet(actor->rigid.getAngularVelocity()); }

void Body::SetAngularVelocity(Vector3 velocity) {
    actor->rigid.setAngularVelocity(ToBullet(velocity));
    if (velocity != Vector3()) Wake();
}

void Body::AddForce(Vector3 force, ForceMode mode, Space space) {
    if (space == Space::Self) force = sceneObject->WorldRotation() * force;
    Wake();
    switch (mode) {
    case ForceMode::Force: return actor->rigid.applyCentralForce(ToBullet(force));
    // Bullet divides by the mass again, so heavy and light bodies speed up alike.
    case ForceMode::Acceleration: return actor->rigid.applyCentralForce(ToBullet(force * mass));
    // An impulse of 10 on a mass of 2 adds 5. Setting a velocity passes by Bullet's linear factor,
    // so held axes are masked here.
    case ForceMode::Impulse: return SetVelocity(GetVelocity() + force * (1 / mass) * moves);
    case ForceMode::VelocityChange: return SetVelocity(GetVelocity() + force * moves);
    }
}

void Body::AddTorque(Vector3 torque, ForceMode mode, Space space) {
    const Quaternion rotation = sceneObject->WorldRotation();
    // Brought into the body's own axes, because the inertia is given along those.
    if (space == Space::World) torque = rotation.Inverse() * torque;
    // In its own space it is as hard to turn about each axis as the inertia says.
    const Vector3 resistance = GetInertia();
    if (mode == ForceMode::Acceleration) torque = torque * resistance;
    if (mode == ForceMode::Impulse) torque = torque * Vector3(1 / resistance.x, 1 / resistance.y, 1 / resistance.z);
    const Vector3 inWorld = rotation * torque;
    Wake();
    if (mode == ForceMode::Force || mode == ForceMode::Acceleration) actor->rigid.applyTorque(ToBullet(inWorld));
    else SetAngularVelocity(GetAngularVelocity() + inWorld * turns);
}

Vector3 Body::GetInertia() const {
    // The inertia is what Build last stored, so an active actor goes through Update before it is
    // read.
    if (IsActive()) World::Current().Part<Simulation>().Update(*actor);
    return actor->inertia;
}

// Only noted until BeforeStep; a later call before that replaces it.
void Body::MoveTo(Vector3 position) { actor->nextPosition = position; }
void Body::TurnTo(Quaternion rotation) { actor->nextRotation = rotation; }

void Body::Sleep() {
    // Cleared first, or the body would go on with its old motion when it wakes.
    actor->rigid.setLinearVelocity({0, 0, 0});
    actor->rigid.setAngularVelocity({0, 0, 0});
    actor->rigid.clearForces();
    actor->rigid.forceActivationState(ISLAND_SLEEPING);
}

void Body::Wake() { actor->rigid.activate(true); }

bool Body::IsSleeping() const { return !actor->rigid.isActive(); }

void Body::OnEnable() { World::Current().Part<Simulation>().Add(*this); }
void Body::OnDisable() { World::Current().Part<Simulation>().Remove(*this); }

DESCRIBE(Body, Component,
         FIELDS(mass, drag, angularDrag, gravityScale, isKinematic, moves, turns, maximumAngularVelocity),
         OPERATIONS(Sleep, Wake))

}
