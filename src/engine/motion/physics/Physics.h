#pragma once

#include <optional>

#include "engine/motion/physics/Touch.h"

namespace Engine {

// What concerns all bodies and colliders of the current world.
namespace Physics {

constexpr uint32_t ALL_LAYERS = ~0u;

Vector3 GetGravity();
void SetGravity(Vector3 gravity);

// The first collider along a ray; zones count too. Layers are those of the scene objects, a bit each.
std::optional<RayHit> Cast(const Ray& ray, float distance = 1e6f, uint32_t layers = ALL_LAYERS);
// All of them, the nearest first.
std::vector<RayHit> CastAll(const Ray& ray, float distance = 1e6f, uint32_t layers = ALL_LAYERS);
// The same among flat colliders.
std::optional<RayHit2> Cast(Vector2 origin, Vector2 direction, float distance = 1e6f, uint32_t layers = ALL_LAYERS);
std::vector<RayHit2> CastAll(Vector2 origin, Vector2 direction, float distance = 1e6f, uint32_t layers = ALL_LAYERS);

// Whether scene objects of two layers touch each other; all do to begin with.
void SetLayersTouch(int layer, int otherLayer, bool touch);

}

}
