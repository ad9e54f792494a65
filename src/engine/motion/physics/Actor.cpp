/*
 * Ties one scene object to one Bullet body. Attached colliders become parts, from which Build
 * makes the Bullet shape, and IsStale compares the copies kept there with the present state.
 * Follow carries the scene object's place to Bullet, and AfterStep carries the result of a step
 * back; both record it in seen, which tells moves by code from those of the simulation.
 * ShowBetween draws between the two transforms that AfterStep kept, and ShowReal restores the
 * later one.
 */
#include "engine/motion/physics/Actor.h"

namespace Engine {

namespace {

using Shape = ColliderForm::Shape;

// Shared by all actors without colliders, as a Bullet body needs some shape.
btEmptyShape nothing;

Vector3 ScaleOf(const Matrix& matrix) { return {Length(matrix.x), Length(matrix.y), Length(matrix.z)}; }

// Turning alone changes a scale by rounding.
bool AreClose(Vector3 a, Vector3 b) { return Length(a - b) <= 1e-4f * Length(a); }

// The third axis is computed from the other two, so that a mirrored matrix still gives a proper
// rotation. Bullet takes the numbers row by row, which makes the axes columns.
Quaternion RotationOf(const Matrix& matrix) {
    const Vector3 x = Normalized(matrix.x), y = Normalized(matrix.y), z = Cross(x, y);
    btQuaternion rotation;
    btMatrix3x3(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z).getRotation(rotation);
    return FromBullet(rotation);
}

std::unique_ptr<btConvexShape> MakeShape(const ColliderForm& form, Vector3 scale) {
    const Vector3 half = Vector3(std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)) * form.size * 0.5f;
    // Keeps a side of size 0 from making a solid without thickness.
    const auto atLeast = [](float length) { return std::max(length, 1e-4f); };
    const btVector3 sides(atLeast(half.x), atLeast(half.y), atLeast(half.z));
    // Flat shapes are solids of which all centers lie in the plane. They are so deep that none is pushed out of it.
    const btScalar widest = std::max(sides.x(), sides.y());
    switch (form.shape) {
    case Shape::Box: return std::make_unique<btBoxShape>(sides);
    case Shape::Ball:
    case Shape::Circle: return std::make_unique<btSphereShape>(widest);
    case Shape::Capsule:
        // Bullet wants the height between the centers of the caps. Half sides of 0.5 and 1 give a
        // radius of 0.5 and a height of 1, which is 2 in all. One wider than it is high becomes a
        // ball.
        return std::make_unique<btCapsuleShape>(sides.x(), std::max<btScalar>(0, 2 * (sides.y() - sides.x())));
    case Shape::Cylinder: return std::make_unique<btCylinderShape>(sides);
    case Shape::Rectangle: return std::make_unique<btBoxShape>(btVector3(sides.x(), sides.y(), widest));
    case Shape::Hull:
    case Shape::Polygon: break;
    }
    auto hull = std::make_unique<btConvexHullShape>();
    for (const Vector3 point : form.points) {
        const btVector3 corner = ToBullet(point * form.size * scale);
        // False puts off the bounding box, which is computed once after the last corner. A flat
        // corner is added twice, in front and behind, to make a prism.
        if (!form.IsFlat()) hull->addPoint(corner, false);
        else
            for (const btScalar z : {-widest, widest}) hull->addPoint({corner.x(), corner.y(), z}, false);
    }
    hull->recalcLocalAabb();
    // Bullet's default margin is a fixed length, which would be too thick around a small hull.
    hull->setMargin(0.001f * widest);
    return hull;
}

}

// Mass 0 means immovable to Bullet; Build sets the real one. There is no motion state, so poses
// are written and read directly on the body.
Actor::Actor(SceneObject& object, Body* body)
    : object(object), body(body), rigid(btRigidBody::btRigidBodyConstructionInfo(body ? 1 : 0, nullptr, &nothing)) {
    rigid.setUserPointer(this);
    rigid.setSleepingThresholds(0.1f, 0.2f);
}

void Actor::Attach(Collider& collider) {
    parts.push_back({&collider});
    stale = true;
}

void Actor::Detach(const Collider& collider) {
    std::erase_if(parts, [&](const Part& part) { return part.collider == &collider; });
    stale = true;
}

// Build adds the children in the order of parts, so Bullet's number is an index here. Without a
// compound the number means nothing and the first part is meant. There must be at least one.
Collider& Actor::GetCollider(int part) const {
    return *parts[compound && part >= 0 && part < static_cast<int>(parts.size()) ? part : 0].collider;
}

// One pair is enough to keep the whole actors apart. Only the lists of this side are asked.
bool Actor::Ignores(const Actor& other) const {
    for (const Part& own : parts)
        for (const Part& part : other.parts)
            if (own.collider->Ignores(*part.collider)) return true;
    return false;
}

// Multiplies the transforms on the way up to the actor's object, each parent's to the left. A
// collider on that object itself gets the identity.
Matrix Actor::PlaceOf(const Collider& collider) const {
    Matrix place;
    for (const SceneObject* at = collider.sceneObject; at && at != &object; at = at->GetParent())
        place = at->transform.ToParent() * place;
    return place;
}

bool Actor::IsStale(const Matrix& place) const {
    if (stale || layer != object.layer || (body && *body != form)) return true;
    // Moving and turning need no new shape, only a change of scale does.
    if (place != seen && !AreClose(scale, ScaleOf(place))) return true;
    return std::any_of(parts.begin(), parts.end(), [&](const Part& part) {
        return *part.collider != part.form || PlaceOf(*part.collider) != part.place;
    });
}

void Actor::Build(const Matrix& place) {
    stale = false;
    layer = object.layer;
    scale = ScaleOf(place);
    for (Part& part : parts) {
        part.form = *part.collider;
        part.place = PlaceOf(*part.collider);
        part.shape = MakeShape(part.form, scale * ScaleOf(part.place));
    }

    btCollisionShape* shape = parts.empty() ? &nothing : static_cast<btCollisionShape*>(parts[0].shape.get());
    // The compound points to shapes that the parts own, and those have just been replaced.
    compound.reset();
    // A single collider in the middle of its object is used directly. Any offset needs a compound,
    // because a Bullet shape has its center at the body's origin.
    if (parts.size() > 1 || (parts.size() == 1 && (parts[0].form.center != Vector3() || parts[0].place != Matrix()))) {
        compound = std::make_unique<btCompoundShape>(parts.size() > 8);
        for (const Part& part : parts)
            compound->addChildShape(
                btTransform(ToBullet(RotationOf(part.place)), ToBullet(scale * part.place.Point(part.form.center))),
                part.shape.get());
        shape = compound.get();
    }
    rigid.setCollisionShape(shape);
    if (!parts.empty()) {
        // Bullet has one friction and one bounce for a body, so the first collider decides for
        // all.
        rigid.setFriction(parts[0].form.friction);
        rigid.setRestitution(parts[0].form.bounce);
    }

    // IsZone looks at the first part, so an actor without a body must have one by now.
    int flags = IsZone() ? btCollisionObject::CF_NO_CONTACT_RESPONSE : 0;
    if (body) {
        form = *body;
        btVector3 turning(1, 1, 1);
        turning *= form.mass;
        if (!parts.empty()) shape->calculateLocalInertia(form.mass, turning);
        inertia = FromBullet(turning);
        // A kinematic body has mass 0 for Bullet, while the inertia of its real mass stays in the
        // field.
        rigid.setMassProps(form.isKinematic ? 0 : form.mass, turning);
        // Bullet keeps that share of the velocity over a second.
        rigid.setDamping(1 - std::exp(-form.drag), 1 - std::exp(-form.angularDrag));
        // Flat bodies move along x and y and turn about z alone, whatever the form allows beyond
        // that.
        const Vector3 plane = IsFlat() ? Vector3(1, 1, 0) : Vector3(1, 1, 1);
        const Vector3 axis = IsFlat() ? Vector3(0, 0, 1) : Vector3(1, 1, 1);
        rigid.setLinearFactor(ToBullet(form.moves * plane));
        rigid.setAngularFactor(ToBullet(form.turns * axis));
        rigid.updateInertiaTensor();
    }
    if (!IsDynamic()) flags |= body ? btCollisionObject::CF_KINEMATIC_OBJECT : btCollisionObject::CF_STATIC_OBJECT;
    // Replaces all flags, also the static one that setMassProps sets for mass 0, which would be
    // wrong for a kinematic body.
    rigid.setCollisionFlags(flags);
}

void Actor::SetPose(Vector3 position, Quaternion rotation) {
    if (IsFlat()) {
        // Flat shapes all lie at z 0 in Bullet, so they meet wherever their objects are along z.
        position.z = 0;
        rotation = Quaternion::Axis({0, 0, 1}, rotation.Angles().z);
    }
    rigid.setWorldTransform(btTransform(ToBullet(rotation), ToBullet(position)));
}

bool Actor::Follow(const Matrix& place) {
    if (place == seen && isInWorld) return false;
    seen = place;
    SetPose(place.origin, object.WorldRotation());
    // With both transforms equal Bullet sees a jump, not a motion with a velocity.
    rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
    rigid.forceActivationState(ACTIVE_TAG);
    // Keeps ShowBetween from drawing the object on the way across the jump.
    hasMoved = false;
    return true;
}

void Actor::BeforeStep() {
    velocityBefore = rigid.getLinearVelocity();
    if (!nextPosition && !nextRotation) return;
    // Whichever of the two wasn't asked for stays as the scene object has it.
    SetPose(nextPosition.value_or(seen.origin), nextRotation.value_or(object.WorldRotation()));
    // A kinematic body keeps the old transform here: Bullet takes its velocity from the difference
    // and pushes others with it.
    if (IsDynamic()) rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
    rigid.activate(true);
}

bool Actor::AfterStep() {
    // Has to be read before the requests are cleared.
    const bool wasPut = nextPosition || nextRotation;
    nextPosition.reset();
    nextRotation.reset();
    hasMoved = wasPut || (IsDynamic() && rigid.isActive());
    if (!hasMoved) return false;

    const btScalar turning = rigid.getAngularVelocity().length();
    // Keeps the axis and shortens the speed: 14 with a maximum of 7 is halved.
    if (turning > form.maximumAngularVelocity)
        rigid.setAngularVelocity(rigid.getAngularVelocity() * (form.maximumAngularVelocity / turning));

    before = object.transform;
    const btTransform& pose = rigid.getWorldTransform();
    Vector3 position = FromBullet(pose.getOrigin());
    // Bullet has it at 0; the scene object keeps its own depth.
    if (IsFlat()) position.z = seen.origin.z;
    if (position != seen.origin) object.SetWorldPosition(position);
    object.SetWorldRotation(FromBullet(pose.getRotation()));
    after = object.transform;
    // Without this, Follow would take the step's own move for one made by code.
    seen = object.WorldMatrix();
    return true;
}

void Actor::ShowBetween(float way) {
    // Where code has put it since, it is shown as it is.
    if (!hasMoved || object.transform != after) return;
    const Quaternion a = before.rotation, b = after.rotation;
    // A quaternion and its negative are the same rotation. Turning the sign where the product is
    // negative takes the shorter way round.
    const float side = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w < 0 ? -1.0f : 1.0f;
    btQuaternion rotation = ToBullet(a) * (1 - way) + ToBullet(b) * (way * side);
    object.transform.position = Lerp(before.position, after.position, way);
    object.transform.rotation = FromBullet(rotation.normalize());
    isShownBetween = true;
}

void Actor::ShowReal() {
    if (std::exchange(isShownBetween, false)) object.transform = after;
}

}
