/*
 * Turns Bullet's contact manifolds into begin, stay and end calls on the components of both
 * colliders. Gather reads the manifolds after a step into pairs that point into one shared list of
 * contacts. Tell then compares these pairs with those of the step before and keeps them for the
 * next time, so the two must take turns, once per step.
 */
#include "engine/motion/physics/Touches.h"

#include "engine/motion/physics/Actor.h"
#include "engine/object/Guard.h"

namespace Engine {

void Touches::Gather(btDispatcher& dispatcher) {
    now.clear();
    contacts.clear();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        const auto& a = *static_cast<Actor*>(manifold.getBody0()->getUserPointer());
        const auto& b = *static_cast<Actor*>(manifold.getBody1()->getUserPointer());
        const bool inZone = a.IsZone() || b.IsZone();
        for (int j = 0; j < manifold.getNumContacts(); ++j) {
            // A gap of 0.01 counts if an impulse was at work, and is skipped without one. For a
            // zone no gap counts.
            const btManifoldPoint& point = manifold.getContactPoint(j);
            // What rests on another may be a hair above it.
            if (point.getDistance() > 0 && (inZone || point.getAppliedImpulse() <= 0)) continue;
            Collider *first = &a.GetCollider(point.m_index0), *second = &b.GetCollider(point.m_index1);
            const bool swapped = first->GetNumber() > second->GetNumber();
            if (swapped) std::swap(first, second);
            // The same key whichever body Bullet names first: colliders 7 and 3 give 3 in the
            // upper half and 7 in the lower. It is widened before the shift, or the upper half
            // would be lost.
            const uint64_t key = uint64_t{first->GetNumber()} << 32 | second->GetNumber();
            // Only points in a row share an entry, so a pair can turn up more than once; Tell
            // keeps the first.
            if (now.empty() || now.back().key != key) {
                // If a stands still and b comes with -3, the first sees -3; after a swap the first
                // is b, and sees a come with 3.
                const Vector3 velocity = FromBullet(b.velocityBefore - a.velocityBefore) * (swapped ? -1.0f : 1.0f);
                const bool asleep = !a.rigid.isActive() && !b.rigid.isActive();
                now.push_back({key, first, second, inZone, asleep, velocity, contacts.size(), 0});
            }
            ++now.back().contactCount;
            // Bullet's normal points from the second body to the first, so a swap turns it round.
            contacts.push_back({FromBullet(point.getPositionWorldOnB()),
                                FromBullet(point.m_normalWorldOnB) * (swapped ? -1.0f : 1.0f), point.getDistance()});
        }
    }
}

// Walks both sorted lists side by side. With keys 1, 2, 4 before and 2, 3, 4 now, 1 ends, 2 stays,
// 3 begins and 4 stays.
void Touches::Tell() {
    const auto isEarlier = [](const Pair& a, const Pair& b) { return a.key < b.key; };
    const auto isSame = [](const Pair& a, const Pair& b) { return a.key == b.key; };
    std::stable_sort(now.begin(), now.end(), isEarlier);
    now.erase(std::unique(now.begin(), now.end(), isSame), now.end());
    auto old = before.begin();
    for (const Pair& pair : now) {
        for (; old != before.end() && old->key < pair.key; ++old) Tell(*old, Phase::End);
        const bool known = old != before.end() && old->key == pair.key;
        if (known) ++old;
        Tell(pair, known ? Phase::Stay : Phase::Begin);
    }
    for (; old != before.end(); ++old) Tell(*old, Phase::End);
    before.swap(now);
}

void Touches::Tell(const Pair& pair, Phase phase) {
    // Two sleeping sides get no stay calls, but still hear of begin and end.
    if (phase == Phase::Stay && pair.asleep) return;
    Tell(pair, phase, false);
    Tell(pair, phase, true);
}

void Touches::Tell(const Pair& pair, Phase phase, bool asSecond) {
    Collider* const own = asSecond ? pair.second : pair.first;
    Collider* const other = asSecond ? pair.first : pair.second;
    if (!own || !other) return;
    bool told = false;
    // Runs when the first interested component turns up, and once for each side. The pair is kept
    // as the first collider sees it, so velocity and normals are turned round for the second.
    const auto fill = [&] {
        if (std::exchange(told, true)) return;
        const float side = asSecond ? -1.0f : 1.0f;
        touch.own = own;
        touch.other = other;
        touch.velocity = pair.velocity * side;
        touch.contacts.clear();
        // An ended pair comes from the step before, and Gather has since refilled the contacts
        // that its indexes meant.
        if (phase == Phase::End) return;
        for (size_t i = 0; i < pair.contactCount; ++i) {
            touch.contacts.push_back(contacts[pair.firstContact + i]);
            touch.contacts.back().normal = touch.contacts.back().normal * side;
        }
    };
    const auto tell = [&](Component& component) {
        if (!pair.inZone) fill();
        switch (phase) {
        case Phase::Begin: return pair.inZone ? component.OnZoneEnter(*other) : component.OnTouchBegin(touch);
        case Phase::Stay: return pair.inZone ? component.OnZoneStay(*other) : component.OnTouchStay(touch);
        case Phase::End: return pair.inZone ? component.OnZoneLeave(*other) : component.OnTouchEnd(touch);
        }
    };
    const unsigned hook = phase == Phase::Stay ? Component::Stays : Component::Touches;
    const auto tellAll = [&](SceneObject& object) {
        // The size is asked anew each time, because a called component may add or remove others.
        for (size_t i = 0; i < object.GetComponents().size(); ++i) {
            Component& component = *object.GetComponents()[i];
            if (component.IsActive() && component.GetClass().hooks & hook) Guarded(component, [&] { tell(component); });
        }
    };
    Body* const body = own->GetBody();
    tellAll(*own->sceneObject);
    // The body's object hears of it too, but not twice when the collider sits on the same object.
    if (body && body->sceneObject != own->sceneObject) tellAll(*body->sceneObject);
}

}
