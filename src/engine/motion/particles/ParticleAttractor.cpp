/*
 * Makes an attractor the one that given particles refer to, and describes its fields and
 * operation.
 */
#include "engine/motion/particles/ParticleAttractor.h"

#include "engine/motion/particles/Particles.h"

namespace Engine {

void ParticleAttractor::Attract(const Ref<Particles>& particles) { particles->attractor = this; }

DESCRIBE(ParticleAttractor, Component, FIELDS(after, onArrived), OPERATIONS(Attract))

}
