#include "engine/motion/particles/Particles.h"
#include "ui/effects/splines/BezierSpline.h"

namespace RedoDoror {

namespace {

// Sends the particles beside it along a path. At a speed of 0.5 they take two seconds from its start to its end.
class SplineFollowerParticles : public Component {
    OBJECT(SplineFollowerParticles)

    Ref<BezierSpline> spline;

    void OnLateUpdate() override {
        auto* const particles = spline ? Get<Particles>() : nullptr;
        if (!particles || particles->GetParticles().empty()) return;
        const Matrix fromWorld = particles->inWorld ? Matrix() : sceneObject->WorldMatrix().Inverse();
        for (Particle& particle : particles->GetParticles()) {
            const float way = particle.GetAge() * Length(particle.velocity);
            particle.position = fromWorld.Point(spline->GetPoint(spline->loop ? way - std::floor(way) : way));
        }
    }
};
DESCRIBE(SplineFollowerParticles, Component, FIELDS(spline))

}

}
