#pragma once

#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/motion/curve/Curve.h"
#include "engine/motion/curve/Gradient.h"
#include "engine/motion/particles/ParticleAttractor.h"
#include "engine/motion/particles/Range.h"

namespace Engine {

struct Particle {
    float GetAge() const { return lifetime - remaining; }
    float GetProgress() const { return lifetime > 0 ? Clamp01(GetAge() / lifetime) : 1; }

    Vector3 position;  // seen from the emitter, or in the world for one that leaves them there
    Vector3 velocity;
    float lifetime = 0;  // in seconds
    float remaining = 0;
    float size = 1;
    float angle = 0;  // in degrees
    float spin = 0;
    Color color;
};

// So many particles at once, at a time of each turn.
struct ParticleBurst {
    RECORD(ParticleBurst)

    float at = 0;
    Range count = 10;
};

// Where particles begin: in the middle, anywhere on a disc or a rectangle, or along the disc's rim.
enum class EmitterShape { Point, Disc, Rim, Rectangle };
ENUM_NAMES(EmitterShape, Point, Disc, Rim, Rectangle)

// Lets off small pictures that fly, change and vanish. Without anything alive it costs nothing.
class Particles : public Renderer {
    OBJECT(Particles)

    float duration = 5;  // of one turn, in seconds
    bool loops = true;
    bool playsOnEnable = true;
    float delay = 0;  // before the first turn
    float rate = 10;  // particles a second
    std::vector<ParticleBurst> bursts;
    int maximumCount = 1000;

    EmitterShape shape = EmitterShape::Point;
    Vector2 shapeSize{1, 1};
    float direction =
        90;  // in degrees; on a disc or its rim they fly outwards instead, unless the spread is less than 180
    float spread = 25;     // to both sides of it
    bool inWorld = false;  // a particle stays behind when the emitter moves

    Range lifetime = 5;
    Range speed = 5;
    Range size = 1;
    Range angle = 0;
    Range spin = 0;  // degrees a second
    Color color;
    float gravity = 0;   // how much faster they fall each second
    float drag = 0;      // the share of its velocity that a particle loses in a second
    Curve sizeOverLife;  // times its size, from 0 to 1
    Gradient colorOverLife;
    Ref<SceneObject> floor;  // they bounce off the plane across its y axis
    float bounce = 0.5f;
    Ref<ParticleAttractor> attractor;

    Ref<Picture> picture;  // a size of 1 makes it a unit wide; none draws squares

    void Play();
    // Those that are alive go on.
    void Stop() { playing = false; }
    void Clear() { alive.clear(); }
    void Emit(int count);
    bool IsPlaying() const { return playing; }
    bool IsAlive() const { return playing || !alive.empty(); }
    // All that are alive, to be changed at will.
    std::vector<Particle>& GetParticles() { return alive; }

    // Moves on at once, beside the frames.
    void Advance(float seconds);

    void OnEnable() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    void Draw(const View& view) override;

private:
    void EmitDue(float seconds);
    void Move(Particle& particle, float seconds, const Matrix& fromWorld) const;
    Matrix ToWorld() const;  // from where its particles have their places

    std::vector<Particle> alive;
    bool playing = false;
    float time = 0;     // in this turn; below 0 during the delay
    float pending = 0;  // the part of a particle that is due
};

}
