/*
 * Emits, moves and draws short-lived particles. While anything plays or lives, each late update
 * runs Advance, which moves the living particles, drops the expired ones, emits what has come due
 * and then tells the attractor. Places are kept in the emitter's space, or in the world's with
 * inWorld, and ToWorld and its inverse lead between that space and the world. Play, Stop and
 * EmitDue share the clock of the turn, on which a time below 0 is the delay.
 */
#include "engine/motion/particles/Particles.h"

#include "engine/draw/Shading.h"
#include "engine/object/SceneObject.h"
#include "engine/object/World.h"

namespace Engine {

namespace {

Vector2 Toward(float degrees) { return {std::cos(degrees * DEGREES), std::sin(degrees * DEGREES)}; }

}

void Particles::OnEnable() {
    Renderer::OnEnable();
    if (playsOnEnable) Play();
}

void Particles::OnDisable() {
    Renderer::OnDisable();
    Stop();
    Clear();
}

void Particles::Play() {
    // A second call during play doesn't start the turn anew.
    if (playing) return;
    playing = true;
    SetCalled(Moment::LateUpdate, true);
    time = -delay;
    pending = 0;
}

Matrix Particles::ToWorld() const { return inWorld ? Matrix() : sceneObject->WorldMatrix(); }

void Particles::Emit(int count) {
    // The reverse of ToWorld: particles that stay in the world are converted once, at birth, and
    // others keep the emitter's space until they are drawn.
    const Matrix toWorld = inWorld ? sceneObject->WorldMatrix() : Matrix();
    // Falls below 0 when more are alive than a lowered maximum allows; the loop then doesn't run.
    count = std::min(count, maximumCount - static_cast<int>(alive.size()));
    // Emit also works without Play, and the particles need the update to age.
    SetCalled(Moment::LateUpdate, true);
    for (int i = 0; i < count; ++i) {
        Vector2 from, toward = Toward(direction + Random::Range(-spread, spread));
        if (shape == EmitterShape::Rectangle) {
            from = shapeSize * Vector2(Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f));
        } else if (shape != EmitterShape::Point) {
            const Vector2 outward = Toward(Random::Range(0.0f, 360.0f));
            // Half the size is the radius. The root spreads points evenly over the area; without
            // it half of them would crowd into the inner quarter of the disc.
            from = shapeSize * 0.5f * outward * (shape == EmitterShape::Rim ? 1 : std::sqrt(Random::Value()));
            if (spread >= 180) toward = outward;
        }
        Particle& particle = alive.emplace_back();
        particle.position = toWorld.Point(from);
        particle.velocity = toWorld.Direction(Vector3(toward) * speed.Pick());
        particle.lifetime = particle.remaining = lifetime.Pick();
        // Draw applies no emitter scale to particles in the world, so it goes into their size
        // here.
        particle.size = size.Pick() * (inWorld ? Length(toWorld.x) : 1);
        particle.angle = angle.Pick();
        particle.spin = spin.Pick();
        particle.color = color;
    }
}

void Particles::EmitDue(float seconds) {
    while (playing && seconds > 0) {
        // A step ends where the delay or the turn ends. With 0.5 s of delay left, 0.75 s are split
        // into 0.5 without emission and 0.25 of the turn.
        const float step = std::min(seconds, time < 0 ? -time : std::max(duration - time, 0.0f)), before = time;
        time += step;
        seconds -= step;
        if (before < 0) continue;
        // A step includes its start but not its end, so a burst between two steps fires once. One
        // exactly at the duration fires with the last step, as none begins there.
        for (const ParticleBurst& burst : bursts)
            if (burst.at < time ? burst.at >= before : burst.at == time && time == duration)
                Emit(static_cast<int>(std::lround(burst.count.Pick())));
        // At a rate of 10, 0.25 s make 2.5: two are emitted and 0.5 is carried over. Whole ones
        // that find no room are lost, not put off.
        pending += rate * step;
        Emit(static_cast<int>(pending));
        pending -= std::floor(pending);
        if (time < duration) continue;
        // Without a duration the steps would be 0 long and the loop endless. The next turn starts
        // at 0, so the delay isn't repeated.
        playing = loops && duration > 0;
        time = 0;
    }
}

void Particles::Move(Particle& particle, float seconds, const Matrix& fromWorld) const {
    particle.remaining -= seconds;
    particle.angle += particle.spin * seconds;
    // The limit keeps a strong drag or a long step from turning the velocity around.
    particle.velocity = particle.velocity * std::max(0.0f, 1 - drag * seconds);
    particle.velocity.y -= gravity * seconds;
    particle.position = particle.position + particle.velocity * seconds;
    if (attractor && particle.GetProgress() >= attractor->after) {
        const Vector3 target = fromWorld.Point(attractor->sceneObject->WorldPosition());
        // Covers the share of the way that this step has of the time left before it: with 0.5 s
        // left, a step of 0.1 s goes a fifth. The last step gets 1 and ends on the target.
        particle.position = Lerp(particle.position, target, seconds / std::max(particle.remaining + seconds, seconds));
        particle.velocity = {};
    }
    if (!floor) return;
    const Vector3 up = Normalized(fromWorld.Direction(floor->WorldMatrix().y));
    const float height = Dot(particle.position - fromWorld.Point(floor->WorldPosition()), up);
    const float rise = Dot(particle.velocity, up);
    // One that is already rising is left alone, or it would be thrown back down.
    if (height >= 0 || rise >= 0) return;
    particle.position = particle.position - up * height;
    // With a bounce of 0.5, a rise of -4 gets 6 added and becomes 2.
    particle.velocity = particle.velocity - up * (rise * (1 + bounce));
}

void Particles::Advance(float seconds) {
    const Matrix fromWorld = ToWorld().Inverse();
    for (Particle& particle : alive) Move(particle, seconds, fromWorld);
    const auto gone = std::erase_if(alive, [](const Particle& particle) { return particle.remaining <= 0; });
    // Comes after the move, so that new particles start with their whole lifetime.
    EmitDue(seconds);
    // Handlers run when no loop walks the particles any more, so they may emit or clear. The
    // attractor is tested each time, since a handler may take it away.
    for (size_t i = 0; i < gone && attractor; ++i) attractor->onArrived();
}

void Particles::OnLateUpdate() {
    Advance(World::Current().clock.delta);
    SetCalled(Moment::LateUpdate, IsAlive());
}

void Particles::Draw(const View& view) {
    if (alive.empty()) return;
    const Matrix toWorld = ToWorld();
    Shading shading(view, material, values);
    for (const Particle& particle : alive) {
        const float progress = particle.GetProgress();
        const Color tint = particle.color * colorOverLife(progress);
        const float across = particle.size * (sizeOverLife.keys.empty() ? 1 : sizeOverLife(progress));
        // Divides by the picture's width: at 64 wide, a size of 2 gives a scale of 1/32.
        const float unit = picture ? across / std::max(picture->GetSize().x, 1.0f) : across;
        const Matrix place =
            toWorld * Matrix::Placed(particle.position, Quaternion::Axis({0, 0, 1}, particle.angle), {unit, unit, 1});
        if (picture) shading.Add(*picture, place, tint);
        else shading.Add(nullptr, place, {-0.5f, -0.5f, 1, 1}, {}, tint);
    }
}

DESCRIBE_RECORD(ParticleBurst, FIELDS(at, count))
DESCRIBE(Particles, Renderer,
         FIELDS(duration, loops, playsOnEnable, delay, rate, bursts, maximumCount, shape, shapeSize, direction, spread,
                inWorld, lifetime, speed, size, angle, spin, color, gravity, drag, sizeOverLife, colorOverLife, floor,
                bounce, attractor, picture),
         OPERATIONS(Play, Stop, Clear, Emit))

}
