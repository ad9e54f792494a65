/*
 * Drives particle emitters by hand with Advance and checks how many particles live, where they are
 * and when they reach an attractor. The fixture makes emitters that neither emit nor move by
 * themselves, so each test switches on just what it measures.
 */
#include "engine/motion/particles/Particles.h"

#include <gtest/gtest.h>

#include "engine/object/World.h"

using namespace Engine;

namespace {

struct ParticlesTest : testing::Test {
    Particles& Make(const std::function<void(Particles&)>& prepare) {
        // A fixed seed makes each run draw the same random numbers.
        Random::Seed(7);
        return SceneObject::Create("Fountain").Add<Particles>([&](Particles& p) {
            p.speed = 0;
            p.rate = 0;
            prepare(p);
        });
    }
    World world;
};

}

TEST_F(ParticlesTest, EmitsAtItsRateAndInBurstsUntilItsTurnIsOver) {
    Particles& particles = Make([](Particles& p) {
        p.duration = 1;
        p.loops = false;
        p.delay = 0.5f;
        p.rate = 8;
        // Longer than one step of 0.25 but shorter than two, so a particle is counted in the step
        // that emits it and in the next. The rate adds 8 * 0.25 = 2 in each step of the turn,
        // which starts after the delay of two steps.
        p.lifetime = 0.3f;
        p.bursts = {{0, 5}, {0.5f, {7, 7}}};
    });
    // After each quarter of a second: those of this one and of the one before.
    const size_t COUNTS[] = {0, 0, 5 + 2, 5 + 2 + 2, 2 + 7 + 2, 7 + 2 + 2, 2, 0};
    // It has to be a reference: the failure message gets the step's index from its address.
    for (const size_t& count : COUNTS) {
        particles.Advance(0.25f);
        EXPECT_EQ(particles.GetParticles().size(), count) << &count - COUNTS;
    }
    EXPECT_FALSE(particles.IsAlive());
    particles.Play();
    EXPECT_TRUE(particles.IsPlaying());
    particles.maximumCount = 3;
    // This reaches past the delay of 0.5, so the burst of 5 is due, but the maximum lets only 3
    // live.
    particles.Advance(0.6f);
    EXPECT_EQ(particles.GetParticles().size(), 3u);
    particles.sceneObject->SetActive(false);
    EXPECT_FALSE(particles.IsAlive());
}

TEST_F(ParticlesTest, TheyFlyFallAndBounce) {
    SceneObject& floor = SceneObject::Create("Floor");
    floor.transform.position.y = -1;
    Particles& particles = Make([&](Particles& p) {
        p.speed = 2;
        p.direction = 0;
        p.spread = 0;
        p.gravity = 10;
        p.floor = &floor;
    });
    particles.Emit(1);
    const Particle& particle = particles.GetParticles()[0];
    particles.Advance(0.25f);
    EXPECT_EQ(particle.position, Vector3(0.5f, -0.625f));
    // The speed down grows to 5 and would carry it to -0.625 - 1.25 = -1.875, below the floor at
    // -1. It is put on the floor and goes up at half the speed, 2.5, while its sideways speed
    // stays 2.
    particles.Advance(0.25f);
    EXPECT_EQ(particle.position, Vector3(1, -1));
    EXPECT_EQ(particle.velocity, Vector3(2, 2.5f));
}

TEST_F(ParticlesTest, StayInTheWorldOrMoveWithTheirObject) {
    for (const bool inWorld : {false, true}) {
        Particles& particles = Make([&](Particles& p) { p.inWorld = inWorld; });
        particles.sceneObject->transform.position.x = 3;
        particles.Emit(1);
        particles.sceneObject->transform.position.x = 8;
        // In the world it keeps the 3 where it was emitted; otherwise its position is relative to
        // the object and stays 0.
        EXPECT_EQ(particles.GetParticles()[0].position.x, inWorld ? 3 : 0);
    }
}

TEST_F(ParticlesTest, ArriveWhereTheyAreDrawnTo) {
    SceneObject& counter = SceneObject::Create("Counter");
    counter.transform.position = {10, 5};
    auto& attractor = counter.Add<ParticleAttractor>();
    int arrived = 0;
    attractor.onArrived.listeners.Add([&] { ++arrived; });
    Particles& particles = Make([](Particles& p) { p.lifetime = 1; });
    particles.sceneObject->transform.position = {2, 0};
    attractor.Attract(&particles);
    particles.Emit(3);
    // Nine steps bring them to 0.9 of their lifetime of 1, so they are near but not there. The
    // next 0.15 takes them past its end, and each of the three reports its arrival.
    for (int i = 0; i < 9; ++i) particles.Advance(0.1f);
    const Vector3 close = particles.GetParticles().at(0).position;
    EXPECT_GT(close.x, 6);
    EXPECT_LT(close.x, 8);
    EXPECT_EQ(arrived, 0);
    particles.Advance(0.15f);
    EXPECT_EQ(arrived, 3);
}
