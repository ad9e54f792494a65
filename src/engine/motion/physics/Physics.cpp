/*
 * Answers ray casts and changes gravity and layers for the simulation of the current world, which
 * is looked up anew on each call. All casts go through CastAllIn, which collects the hits, filters
 * them by layer and sorts them; the single casts take the first of that list.
 */
#include "engine/motion/physics/Physics.h"

#include "engine/motion/physics/Simulation.h"

namespace Engine {

namespace {

Simulation& Current() { return World::Current().Part<Simulation>(); }

template <class Hit>
std::vector<Hit> CastAllIn(bool flat, Vector3 origin, Vector3 direction, float distance, uint32_t layers) {
    std::vector<Hit> hits;
    // The direction is normalized, so the distance is in units of the world however long the
    // direction is.
    Current().Cast(flat, origin, origin + Normalized(direction) * distance,
                   [&](Collider& collider, Vector3 point, Vector3 normal) {
                       // A layer of 3 is tested against bit 3, a mask of 8. The 31 keeps the shift
                       // within the 32 bits.
                       if (layers >> (collider.sceneObject->layer & 31) & 1)
                           hits.push_back({&collider, point, normal, Length(point - origin)});
                   });
    // Hits come in no promised order; those equally far keep the one they came in.
    std::stable_sort(hits.begin(), hits.end(), [](const Hit& a, const Hit& b) { return a.distance < b.distance; });
    return hits;
}

template <class Hit>
std::optional<Hit> First(const std::vector<Hit>& hits) {
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}

}

Vector3 Physics::GetGravity() { return Current().gravity; }
void Physics::SetGravity(Vector3 gravity) { Current().gravity = gravity; }

std::vector<RayHit> Physics::CastAll(const Ray& ray, float distance, uint32_t layers) {
    return CastAllIn<RayHit>(false, ray.origin, ray.direction, distance, layers);
}

std::vector<RayHit2> Physics::CastAll(Vector2 origin, Vector2 direction, float distance, uint32_t layers) {
    return CastAllIn<RayHit2>(true, origin, direction, distance, layers);
}

std::optional<RayHit> Physics::Cast(const Ray& ray, float distance, uint32_t layers) {
    // Costs as much as finding all hits, since the nearest is known only after sorting.
    return First(CastAll(ray, distance, layers));
}

std::optional<RayHit2> Physics::Cast(Vector2 origin, Vector2 direction, float distance, uint32_t layers) {
    return First(CastAll(origin, direction, distance, layers));
}

void Physics::SetLayersTouch(int layer, int otherLayer, bool touch) {
    auto& layers = Current().layersThatTouch;
    // Sets the bit in both rows, so that the table reads the same from either layer. Numbers wrap
    // at 32: layer 33 counts as 1.
    for (const auto& [a, b] : {std::pair(layer & 31, otherLayer & 31), std::pair(otherLayer & 31, layer & 31)})
        layers[a] = touch ? layers[a] | 1u << b : layers[a] & ~(1u << b);
    Current().Regroup();
}

}
