/*
 * Enters a collider in the simulation while it is enabled, finds its body and keeps the list of
 * colliders that it ignores.
 */
#include "engine/motion/physics/Collider.h"

#include "engine/motion/physics/Simulation.h"

namespace Engine {

Collider::~Collider() = default;

// Walks up from its own scene object and passes over inactive bodies, so a collider may belong to
// one further up.
Body* Collider::GetBody() const {
    for (const SceneObject* at = sceneObject; at; at = at->GetParent())
        if (Body* body = at->Get<Body>(); body && body->IsActive()) return body;
    return nullptr;
}

void Collider::Ignore(Collider& other, bool ignores) {
    // Also drops colliders that are gone, and prevents duplicates when the same one is ignored
    // twice.
    std::erase_if(ignored, [&](const Ref<Collider>& each) { return !each || each == &other; });
    if (ignores) ignored.push_back(&other);
    if (!actor) return;
    // What they have had to do with each other so far is forgotten.
    Simulation& simulation = World::Current().Part<Simulation>();
    simulation.Remove(*this);
    simulation.Add(*this);
}

// Knows only its own list; the other collider may ignore this one without it.
bool Collider::Ignores(const Collider& other) const {
    return std::any_of(ignored.begin(), ignored.end(), [&](const Ref<Collider>& each) { return each == &other; });
}

void Collider::OnEnable() { World::Current().Part<Simulation>().Add(*this); }
void Collider::OnDisable() { World::Current().Part<Simulation>().Remove(*this); }

DESCRIBE(Collider, Component, FIELDS(shape, center, size, points, isZone, friction, bounce))

}
