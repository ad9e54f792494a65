#pragma once

#include "engine/motion/physics/Touch.h"

class btDispatcher;

namespace Engine {

class Component;

// Which colliders touch, and which are in the zone of another. Tells the components on both sides when that begins and
// ends, and in between.
class Touches {
public:
    void Gather(btDispatcher& dispatcher);
    void Tell();

private:
    struct Pair {
        uint64_t key;  // of both colliders, the lower number first
        Ref<Collider> first, second;
        bool inZone;
        bool asleep;
        Vector3 velocity;  // of the second, seen from the first
        size_t firstContact, contactCount;
    };
    enum class Phase { Begin, Stay, End };
    void Tell(const Pair& pair, Phase phase);
    void Tell(const Pair& pair, Phase phase, bool asSecond);

    std::vector<Pair> now, before;
    std::vector<Contact> contacts;  // seen from the first of each pair
    Touch touch;                    // kept for its room
};

}
