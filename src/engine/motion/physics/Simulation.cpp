/*
 * Mirrors the scene's bodies and colliders into a Bullet world, steps that world and hands the
 * results back. A collider with a body joins that body's actor, while a zone or a collider without
 * a body gets an actor of its own. A step first takes over what changed in the scene, then lets
 * Bullet run, and tells components about touches only when everything else is done. Between steps
 * the layout stage shows moving actors part of the way, and the drawn stage puts their real places
 * back.
 */
#include "engine/motion/physics/Simulation.h"

namespace Engine {

namespace {

// Whether two things can have to do with each other at all.
struct Filter : btOverlapFilterCallback {
    explicit Filter(const Simulation& simulation) : simulation(simulation) {}

    // The order of the tests matters: GetCollider(0) needs an actor that isn't empty. Only one row
    // of layersThatTouch is read, so the table has to be symmetrical, as either actor may come
    // first. For layers 3 and 5 it is bit 5 of row 3, or bit 3 of row 5.
    bool needBroadphaseCollision(btBroadphaseProxy* first, btBroadphaseProxy* second) const override {
        const Actor &a = ActorOf(first), &b = ActorOf(second);
        if (a.IsEmpty() || b.IsEmpty() || a.IsFlat() != b.IsFlat()) return false;
        if (!a.IsDynamic() && !b.IsDynamic() && !a.IsZone() && !b.IsZone()) return false;
        // A zone has its own actor even when it belongs to a body, so the bodies are compared and
        // not the actors. Without the null test two colliders without a body would count as one.
        const Body* const body = a.GetCollider(0).GetBody();
        if (body && body == b.GetCollider(0).GetBody()) return false;
        const auto layer = [](const Actor& actor) { return actor.object.layer & 31; };
        return simulation.layersThatTouch[layer(a)] >> layer(b) & 1 && !a.Ignores(b) && !b.Ignores(a);
    }
    static Actor& ActorOf(btBroadphaseProxy* proxy) {
        return *static_cast<Actor*>(static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserPointer());
    }

    const Simulation& simulation;
};

}

Simulation::Simulation(World& world) : filter(std::make_unique<Filter>(*this)) {
    gDeactivationTime = 0.5f;
    layersThatTouch.fill(~0u);
    broadphase.getOverlappingPairCache()->setOverlapFilterCallback(filter.get());
    // Bullet then refreshes the boxes of active objects only, which is why Update has to refresh
    // the box of an actor that the scene has moved.
    bullet.setForceUpdateAllAabbs(false);
    world.AddSystem(Stage::Physics, [this, &world] { Step(world.clock.fixedDelta); });
    world.AddSystem(Stage::Layout, [this, &world] {
        const Clock& clock = world.clock;
        // How far the clock is past the last fixed step: time 1.03, fixedTime 1.02 and fixedDelta
        // 0.02 give 0.5, halfway.
        const auto way = static_cast<float>((clock.time - clock.fixedTime) / clock.fixedDelta);
        for (Actor* actor : moving) actor->ShowBetween(Clamp01(way));
    });
    world.AddSystem(Stage::Drawn, [this] {
        for (Actor* actor : moving) actor->ShowReal();
    });
}

// Colliders that were added before their body sit on actors of their own. Adding them again moves
// them over; those without an actor aren't added yet and are passed by.
void Simulation::Add(Body& body) {
    actors.push_back(body.actor.get());
    for (Collider* collider : body.sceneObject->GetAllBelow<Collider>())
        if (collider->actor && collider->GetBody() == &body) {
            Remove(*collider);
            Add(*collider);
        }
}

// The colliders are collected first because removing one changes the list. They are added again
// only after the actor has left the list, and by then GetBody must no longer name this body, or
// they would attach to the dropped actor.
void Simulation::Remove(Body& body) {
    std::vector<Collider*> left;
    for (Collider* collider : colliders)
        if (collider->actor == body.actor.get()) left.push_back(collider);
    for (Collider* collider : left) Remove(*collider);
    Leave(*body.actor);
    body.actor->rigid.clearForces();
    std::erase(actors, body.actor.get());
    for (Collider* collider : left) Add(*collider);
}

void Simulation::Add(Collider& collider) {
    // Given once and kept when the collider is added again, so that Touches still knows its pairs
    // by the same key. Numbers start at 1, as 0 means none yet.
    if (!collider.number) collider.number = ++numbers;
    collider.wasZone = collider.isZone;
    Body* const body = collider.isZone ? nullptr : collider.GetBody();
    if (!body) {
        collider.own = std::make_unique<Actor>(*collider.sceneObject);
        actors.push_back(collider.own.get());
    }
    collider.actor = body ? body->actor.get() : collider.own.get();
    collider.actor->Attach(collider);
    colliders.push_back(&collider);
}

// Expects a collider that has been added. Leave comes before Detach because waking the neighbours
// needs the actor's shape. A body's actor stays in the list and joins the world again with the
// next update; a collider's own actor ends here.
void Simulation::Remove(Collider& collider) {
    std::erase(colliders, &collider);
    Actor& actor = *std::exchange(collider.actor, nullptr);
    Leave(actor);
    actor.Detach(collider);
    if (&actor != collider.own.get()) return;
    std::erase(actors, &actor);
    collider.own.reset();
}

void Simulation::Update() {
    for (size_t i = 0; i < colliders.size(); ++i)
        if (Collider& collider = *colliders[i]; collider.isZone != collider.wasZone) {
            Remove(collider);
            Add(collider);
        }
    for (Actor* actor : actors) Update(*actor);
}

// A stale actor leaves before it is built, so Bullet never holds a body whose shape is changing,
// and joins again below. Neighbours are woken last, by the box at the new place.
void Simulation::Update(Actor& actor) {
    const Matrix place = actor.object.WorldMatrix();
    if (actor.IsStale(place)) {
        Leave(actor);
        actor.Build(place);
    }
    const bool moved = actor.Follow(place);
    if (!actor.isInWorld) Join(actor);
    else if (moved) bullet.updateSingleAabb(&actor.rigid);
    if (moved) WakeAround(actor);
}

// Bullet asks the filter when a pair arises and then keeps the pair. Taking the actors out drops
// their pairs, so changed rules apply to all of them.
void Simulation::Regroup() {
    for (Actor* actor : actors) Leave(*actor);  // the next update brings them back
}

void Simulation::Join(Actor& actor) {
    actor.isInWorld = true;
    bullet.addRigidBody(&actor.rigid);
    // This has to follow addRigidBody, which puts static bodies to sleep. Bullet skips pairs in
    // which neither side is active, so a new zone must be awake for its first step.
    actor.rigid.forceActivationState(ACTIVE_TAG);
}

// Does nothing for an actor that is already out. The flag falls before the neighbours are woken,
// so the actor isn't among them.
void Simulation::Leave(Actor& actor) {
    if (!std::exchange(actor.isInWorld, false)) return;
    WakeAround(actor);
    std::erase(moving, &actor);
    bullet.removeRigidBody(&actor.rigid);
}

// What lay still on or beside something falls or is pushed when that moves or goes.
void Simulation::WakeAround(const Actor& actor) {
    if (actor.IsEmpty() || actor.IsZone()) return;
    btVector3 low, high, otherLow, otherHigh;
    actor.rigid.getAabb(low, high);
    // A twentieth of the size on every side: a box 2 high reaches 0.1 further up and down and so
    // finds what rests on it with a small gap.
    const btVector3 margin = (high - low) * 0.05f;
    for (Actor* other : actors) {
        if (!other->isInWorld || !other->IsDynamic() || other->rigid.isActive()) continue;
        other->rigid.getAabb(otherLow, otherHigh);
        if (TestAabbAgainstAabb2(low - margin, high + margin, otherLow, otherHigh)) other->rigid.activate(true);
    }
}

void Simulation::Step(float seconds) {
    Update();
    for (Actor* actor : actors) {
        // Set before every step, since addRigidBody gives a body the gravity of the Bullet world,
        // and since both factors may have changed.
        if (actor->IsDynamic()) actor->rigid.setGravity(ToBullet(gravity * actor->body->gravityScale));
        actor->BeforeStep();
    }
    // With 0 substeps Bullet takes the whole time as one step; the world's clock has already cut
    // it into fixed pieces.
    bullet.stepSimulation(seconds, 0);
    // Gathered before the loop below puts actors to sleep, as a pair remembers whether both sides
    // slept. Tell waits until after the loop because components may add or remove actors in
    // answer.
    touches.Gather(dispatcher);
    moving.clear();
    for (Actor* actor : actors)
        if (actor->AfterStep()) moving.push_back(actor);
        else if (!actor->body) actor->rigid.forceActivationState(ISLAND_SLEEPING);
    touches.Tell();
}

// Calls take for every hit, in no set order; whoever wants the nearest must compare.
void Simulation::Cast(bool flat, Vector3 from, Vector3 to, const HitTaker& take) {
    struct Callback : btCollisionWorld::RayResultCallback {
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool normalInWorld) override {
            const auto& actor = *static_cast<Actor*>(result.m_collisionObject->getUserPointer());
            // Despite its name m_hitNormalLocal may already be in world space; otherwise the
            // actor's rotation turns it there.
            const btVector3 normal = normalInWorld
                                         ? result.m_hitNormalLocal
                                         : actor.rigid.getWorldTransform().getBasis() * result.m_hitNormalLocal;
            const int part = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : 0;
            (*take)(actor.GetCollider(part), Lerp(from, to, static_cast<float>(result.m_hitFraction)),
                    FromBullet(normal));
            // With 1 returned and m_closestHitFraction left alone the ray keeps its full length,
            // so a near hit doesn't hide those behind it.
            return 1;
        }
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const Actor& actor = Filter::ActorOf(proxy);
            return !actor.IsEmpty() && actor.IsFlat() == flat;
        }

        bool flat;
        Vector3 from, to;
        const HitTaker* take;
    } callback;
    callback.flat = flat;
    callback.from = from;
    callback.to = to;
    callback.take = &take;
    Update();
    bullet.rayTest(ToBullet(from), ToBullet(to), callback);
}

}
