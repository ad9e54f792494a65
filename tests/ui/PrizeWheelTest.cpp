/*
 * Turns one body by different wheel components and checks the angle or segment it comes to. The
 * fixture owns a world and a wheel without gravity; a test adds its component, and where the wheel
 * has to move, Run drives frames of random length, so that results can't hang on the frame rate.
 * Run adds up the turning frame by frame, since the angle alone can't tell 90 degrees from 450.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "ui/wheels/AnimationBigWheel.h"
#include "ui/wheels/BigWheel.h"
#include "ui/wheels/BigWheelSegments.h"
#include "ui/wheels/PBBigWheel.h"
#include "ui/wheels/WheelAngle.h"

using namespace RedoDoror;

namespace {

constexpr Vector3 Z{0, 0, 1};

struct PrizeWheelTest : testing::Test {
    PrizeWheelTest() {
        object.Add<Body>([](Body& body) {
            body.gravityScale = 0;
            body.maximumAngularVelocity = 50;
        });
    }
    float Angle() const { return GetWheelAngle(object.transform.rotation, Z); }
    void Turn(float angle) { object.transform.rotation = Quaternion::Axis(Z, angle); }
    // Until it stops; how far it has turned, in degrees.
    template <class F>
    float Run(F&& isSpinning, float longestFrame = 0.02f) {
        float turned = 0, before = Angle();
        // The limit lets a wheel that never rests fail at the check below instead of running on
        // forever.
        for (int i = 0; i < 20000 && isSpinning(); ++i) {
            world.Frame(Random::Range(0.001f, longestFrame));
            // The shorter way round: from 350 to 10 is -340, which becomes 20. It holds while a
            // frame turns the wheel by less than half a turn.
            const float step = std::remainder(Angle() - before, 360.0f);
            turned += step;
            before = Angle();
        }
        EXPECT_FALSE(isSpinning());
        return turned;
    }

    World world;
    SceneObject& object = SceneObject::Create("Wheel");
};

}

TEST_F(PrizeWheelTest, TheSpringBringsAWheelToItsAngle) {
    auto& wheel = object.Add<BigWheel>();
    int stops = 0;
    wheel.onStoppedBigWheel.listeners.Add([&] { ++stops; });
    struct Case {
        bool clockwise;
        float from, to;
        int turns;
        float way;
    };
    // Clockwise lowers the angle: from 0 down to 90 is -270, and two more turns make -990. The
    // other way, 30 to 90 is 60 and a turn, 420, and 90 to 30 goes on past 360, 300.
    for (const auto& [clockwise, from, to, turns, way] : {Case{true, 0, 90, 0, -270}, Case{true, 0, 90, 2, -990},
                                                          Case{false, 30, 90, 1, 420}, Case{false, 90, 30, 0, 300}}) {
        Turn(from);
        wheel.clockwise = clockwise;
        wheel.Simulation(clockwise ? -2.0f : 2.0f, to, turns);
        EXPECT_NEAR(Run([&] { return wheel.IsSpinning(); }), way, 0.5f);
    }
    wheel.Simulation(1, 45, 3);
    wheel.SkipSimulation();
    // The second skip finds nothing to end: four runs and one skip make five stops.
    wheel.SkipSimulation();
    EXPECT_NEAR(Angle(), 45, 0.001f);
    EXPECT_EQ(stops, 5);
}

TEST_F(PrizeWheelTest, ACurveLeadsAWheelToItsAngle) {
    auto& wheel = object.Add<AnimationBigWheel>();
    wheel.curve = Curve::Line(0, 0, 1, 1);
    wheel.animationTime = 0.5f;
    wheel.animationAngle = 1;
    wheel.desiredAngle = 80;
    Turn(100);
    wheel.Simulation();
    // The clock decides here, 0.1 seconds past animationTime. An animationAngle of 1 is one whole
    // turn: -20 from 100 to 80 and -360 more make -380.
    double end = world.clock.time + 0.6;
    EXPECT_NEAR(Run([&] { return world.clock.time < end; }), -380, 0.01f);
}

TEST_F(PrizeWheelTest, AFreeWheelLandsWellInsideOfItsTarget) {
    auto& wheel = object.Add<PBBigWheel>();
    wheel.spinForce = 100;
    wheel.drag = 0.5f;
    wheel.damping = 0.3f;
    int stops = 0;
    wheel.onStopped.listeners.Add([&] { ++stops; });
    for (int i = 0; i < 40; ++i) {
        wheel.segmentCount = i < 30 ? 6 : 2;
        wheel.target = Random::Range(0, wheel.segmentCount);
        wheel.Spin();
        EXPECT_FALSE(wheel.IsAsleep());
        Run([&] { return !wheel.IsAsleep(); }, i % 2 ? 0.02f : 0.2f);
        // Where it lies within the target segment, from 0 to 1: with 6 segments and target 2, 150
        // degrees gives 2.5 - 2 = 0.5. The bounds ask for the middle half.
        const float within = wheel.GetAngle() * static_cast<float>(wheel.segmentCount) / 360 - wheel.target;
        EXPECT_GT(within, 0.249f);
        EXPECT_LT(within, 0.751f);
    }
    EXPECT_EQ(stops, 40);
    // Beyond the last segment, so Spin doesn't start the wheel.
    wheel.target = 6;
    wheel.Spin();
    EXPECT_TRUE(wheel.IsAsleep());
}

TEST_F(PrizeWheelTest, KnowsTheSegmentUnderThePointer) {
    auto& segments = object.Add<BigWheelSegments>();
    segments.segmentCount = 8;
    // Eight segments of 45 degrees, each centred on its angle, so 340 still belongs to 0. The
    // anchor is added: 30 + 45 = 75 is nearest to 90, segment 2; 300 + 90 = 390 is 30 again,
    // segment 1.
    for (const auto& [angle, anchor, index] : {std::tuple(0, 0, 0), std::tuple(340, 0, 0), std::tuple(30, 0, 1),
                                               std::tuple(30, 45, 2), std::tuple(300, 90, 1)}) {
        Turn(static_cast<float>(angle));
        segments.anchorAngle = static_cast<float>(anchor);
        segments.reverse = false;
        EXPECT_EQ(segments.GetCurrentSegment(), index) << angle;
        segments.reverse = true;
        EXPECT_EQ(segments.GetCurrentSegment(), (8 - index) % 8) << angle;
    }
}
