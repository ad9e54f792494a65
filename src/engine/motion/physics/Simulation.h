#pragma once

#include "engine/motion/physics/Actor.h"
#include "engine/motion/physics/Touches.h"
#include "engine/object/World.h"

namespace Engine {

// All bodies and colliders of a world. Made with the first of them.
class Simulation {
public:
    explicit Simulation(World& world);

    void Add(Body& body);
    void Remove(Body& body);
    void Add(Collider& collider);
    void Remove(Collider& collider);

    // Takes over what has changed in the scene: before a step, and before anyone asks.
    void Update();
    void Update(Actor& actor);
    // Looks anew for who may touch whom.
    void Regroup();

    using HitTaker = std::function<void(Collider& collider, Vector3 point, Vector3 normal)>;
    void Cast(bool flat, Vector3 from, Vector3 to, const HitTaker& take);

    Vector3 gravity{0, -9.81f, 0};
    std::array<uint32_t, 32> layersThatTouch;

private:
    void Step(float seconds);
    void Join(Actor& actor);
    void Leave(Actor& actor);
    void WakeAround(const Actor& actor);

    std::unique_ptr<btOverlapFilterCallback> filter;
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld bullet{&dispatcher, &broadphase, &solver, &configuration};

    std::vector<Actor*> actors;
    std::vector<Collider*> colliders;
    std::vector<Actor*> moving;  // in the last step
    Touches touches;
    uint32_t numbers = 0;
};

}
