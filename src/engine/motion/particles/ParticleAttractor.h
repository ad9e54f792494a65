#pragma once

#include "engine/object/Component.h"
#include "engine/object/SceneEvent.h"

namespace Engine {

class Particles;

// Draws particles to its scene object, where they arrive at the end of their lives.
class ParticleAttractor : public Component {
    OBJECT(ParticleAttractor)

    float after = 0.5f;      // the part of its life that a particle flies freely
    SceneEvent<> onArrived;  // for each one

    void Attract(const Ref<Particles>& particles);
};

}
