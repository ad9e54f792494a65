/*
 * Runs a world step by step and checks how bodies fall, turn, touch, push and sleep, and what rays
 * find. The fixture's helpers create colliders and bodies, and Steps moves the world on by whole
 * physics steps. Feeler components gather touch and zone calls as short text, which the tests
 * compare after a number of steps.
 */
#include "engine/motion/physics/Physics.h"

#include <gtest/gtest.h>

#include "engine/motion/physics/Body.h"
#include "engine/motion/physics/Collider.h"
#include "engine/object/World.h"

using namespace Engine;
using Shape = ColliderForm::Shape;

namespace Test {

// Writes down what touches it.
class Feeler : public Component {
    OBJECT(Feeler)

    std::string notes;
    // Kept from the latest beginning, so a test can look at speeds and contacts after the steps
    // have run.
    Touch last;
    int stays = 0;

    void OnTouchBegin(const Touch& touch) override {
        notes += '+' + touch.other->sceneObject->name + ' ';
        last = touch;
    }
    void OnTouchStay(const Touch&) override { ++stays; }
    void OnTouchEnd(const Touch& touch) override { notes += '-' + touch.other->sceneObject->name + ' '; }
    void OnZoneEnter(Collider& other) override { notes += '>' + other.sceneObject->name + ' '; }
    void OnZoneLeave(Collider& other) override { notes += '<' + other.sceneObject->name + ' '; }
    // Hands over the notes and empties them, so each check sees just what came since the one
    // before.
    std::string Notes() { return std::exchange(notes, ""); }
};

struct PhysicsTest : testing::Test {
    static Collider& Make(const std::string& name, Vector3 at, Vector3 size, Shape shape = Shape::Box,
                          SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create(name, parent);
        object.transform.position = at;
        return object.Add<Collider>([&](Collider& c) {
            c.shape = shape;
            c.size = size;
        });
    }
    static Body& MakeBody(const std::string& name, Vector3 at, Vector3 size, Shape shape = Shape::Box) {
        // The collider is there before the body is added, and the body finds its shape on the same
        // object.
        return Make(name, at, size, shape).sceneObject->Add<Body>();
    }
    void Steps(int count) {
        // Each frame lasts exactly one fixed step, so the count of frames is the count of physics
        // steps.
        for (int i = 0; i < count; ++i) world.Frame(world.clock.fixedDelta);
    }
    static std::string Names(const auto& hits) {
        std::string names;
        for (const auto& hit : hits) names += hit.collider->sceneObject->name + ' ';
        return names;
    }

    World world;
};

DESCRIBE(Feeler, Component)

}

using namespace Test;

TEST_F(PhysicsTest, FallsInFixedStepsAndIsDrawnBetweenThem) {
    SceneObject& parent = SceneObject::Create("Parent");
    // The turned and doubled parent must not bend or stretch the fall, which is measured in the
    // world.
    parent.transform = {{0, 100, 0}, Quaternion::Angles({0, 0, 90}), {2, 2, 2}};
    SceneObject& object = SceneObject::Create("Ball", &parent);
    Body& body = object.Add<Body>();
    float drawn = 0;
    // Reads the position during the draw stage, where it is blended between steps; after the frame
    // the same call gives the stepped one.
    world.AddSystem(Stage::Draw, [&] { drawn = object.WorldPosition().y; });
    world.Frame(0.02);
    world.Frame(0.02);
    // Speed is updated before position: after the first step it is 9.81 * 0.02, after the second
    // 9.81 * 0.04, and each moves the ball for 0.02.
    const float first = 100 - 9.81f * 0.02f * 0.02f, second = first - 9.81f * 0.04f * 0.02f;
    EXPECT_NEAR(object.WorldPosition().y, second, 1e-4);
    EXPECT_NEAR(body.GetVelocity().y, -9.81f * 0.04f, 1e-4);
    world.Frame(0.005);
    EXPECT_NEAR(object.WorldPosition().y, second, 1e-4) << "code sees where it is";
    EXPECT_NEAR(drawn, first + (second - first) / 4, 1e-4)
        << "the player a quarter of a step further than the last one";
    object.SetWorldPosition({5, 50, 0});
    world.Frame(0.005);
    EXPECT_NEAR(drawn, 50, 1e-4) << "moved by code it jumps";
    // Together with the two frames of 0.005 this makes 0.03, enough for one step. The jump kept
    // the speed, so the third step falls at 9.81 * 0.06.
    world.Frame(0.02);
    EXPECT_NEAR(object.WorldPosition().y, 50 - 9.81f * 0.06f * 0.02f, 1e-4) << "and falls on from there";
}

TEST_F(PhysicsTest, TakesForcesInAllModes) {
    const struct {
        ForceMode mode;
        float velocity, angularVelocity;  // after one step
    } CASES[] = {
        {ForceMode::Force, 0.02f * 2, 0.02f},
        {ForceMode::Impulse, 2, 1},
        {ForceMode::VelocityChange, 8, 6.4f},
        {ForceMode::Acceleration, 0.02f * 8, 0.02f * 6.4f},
    };
    for (const auto& [mode, velocity, angularVelocity] : CASES) {
        Body& body = MakeBody("Ball", {}, {4, 4, 4}, Shape::Ball);
        body.mass = 4;
        body.gravityScale = body.angularDrag = 0;
        body.sceneObject->transform.rotation = Quaternion::Angles({0, 0, 90});
        // The ball is turned by 90 degrees, so a push along its own x moves it along the world's
        // y.
        body.AddForce({8, 0, 0}, mode, Space::Self);
        EXPECT_NEAR(body.GetInertia().z, 0.4f * 4 * 2 * 2, 1e-3);
        body.AddTorque({0, 0, 6.4f}, mode);
        Steps(1);
        EXPECT_NEAR(body.GetVelocity().y, velocity, 1e-3) << int(mode);
        EXPECT_NEAR(body.GetAngularVelocity().z, angularVelocity, 1e-3) << int(mode);
        // The next ball starts at the same place, so this one has to be gone first or the two
        // would collide.
        Destroy(*body.sceneObject);
        Steps(1);
    }
}

// A damped spring turns a wheel to its mark, as prize wheels do it.
TEST_F(PhysicsTest, AWheelTurnedByTorqueComesToRestAndSleeps) {
    Body& wheel = SceneObject::Create("Wheel").Add<Body>([](Body& b) {
        b.gravityScale = 0;
        b.moves = {0, 0, 0};
        b.turns = {0, 0, 1};
    });
    wheel.AddTorque({0, 0, -10}, ForceMode::Impulse, Space::Self);
    // Critical damping would be 2 * sqrt(8.2297), about 5.74, so with 4.28 the spring swings
    // slightly past its mark before it settles.
    const float stiff = 8.2297f, damp = 4.2795f;
    // What is left to turn, in radians: two full turns and a quarter backwards, which ends at -810
    // degrees, the same as 270.
    float left = -(90 + 2 * 360) * DEGREES, last = 0;
    int steps = 0;
    for (; steps < 3000 && !wheel.IsSleeping(); ++steps) {
        // Capped at one turn, so that a mark far away doesn't pull harder and harder.
        const float error = std::min(std::abs(left), 2 * PI);
        const float torque = error * (left < 0 ? -stiff : stiff) - wheel.GetAngularVelocity().z * damp;
        // Both must be small: a wheel rushing through its mark has no error but a large damping
        // torque, and so is not stopped there.
        if (error < 0.01f && std::abs(torque) < 0.01f) wheel.Sleep();
        else wheel.AddTorque({0, 0, torque * wheel.GetInertia().z}, ForceMode::Force, Space::Self);
        Steps(1);
        const float now = wheel.sceneObject->transform.rotation.Angles().z;
        // The angle wraps around, so the difference is brought into half a turn either way: from 1
        // to 359 counts as -2, not 358. This holds while the wheel turns less than 180 degrees in
        // a step.
        left -= std::remainder(now - last, 360.0f) * DEGREES;
        last = now;
    }
    EXPECT_LT(steps, 500);
    EXPECT_NEAR(last, 270, 0.6);
    EXPECT_EQ(wheel.GetAngularVelocity(), Vector3());
    const Transform atRest = wheel.sceneObject->transform;
    Steps(50);
    EXPECT_EQ(wheel.sceneObject->transform, atRest);
}

TEST_F(PhysicsTest, TellsOfEachTouchOnce) {
    for (const bool flat : {false, true}) {
        Collider& floor = Make("floor", {0, -1, 0}, {20, 2, 20}, flat ? Shape::Rectangle : Shape::Box);
        Feeler& floorFeeler = floor.sceneObject->Add<Feeler>();
        // The flat coin lies 300 away in z and still lands, as flat shapes touch whatever their
        // depth.
        Body& coin = MakeBody("coin", {0, 1, flat ? 300.0f : 0}, {1, 1, 1}, flat ? Shape::Circle : Shape::Ball);
        Feeler& feeler = coin.sceneObject->Add<Feeler>();
        // The coin's lower edge is 0.5 above the floor, a fall of about 0.32 seconds or 16 steps,
        // so after 10 nothing has touched.
        Steps(10);
        EXPECT_EQ(feeler.Notes(), "");
        Steps(100);
        EXPECT_EQ(feeler.Notes(), "+floor ") << flat;
        EXPECT_EQ(floorFeeler.Notes(), "+coin ") << flat;
        // Falling 0.5 gives sqrt(2 * 9.81 * 0.5) = 3.13. Each side gets the other's velocity
        // relative to itself, and a normal that points towards itself, hence the opposite signs.
        EXPECT_NEAR(feeler.last.velocity.y, 3.13f, 0.2f) << "the floor came up to it";
        EXPECT_NEAR(floorFeeler.last.velocity.y, -3.13f, 0.2f);
        ASSERT_FALSE(feeler.last.contacts.empty());
        EXPECT_NEAR(feeler.last.contacts[0].normal.y, 1, 1e-3);
        EXPECT_NEAR(floorFeeler.last.contacts[0].normal.y, -1, 1e-3);
        EXPECT_NEAR(coin.sceneObject->transform.position.y, 0.5f, 0.02f);
        EXPECT_NEAR(coin.sceneObject->transform.position.z, flat ? 300 : 0, 1e-3);
        EXPECT_TRUE(coin.IsSleeping());
        const int stays = std::exchange(feeler.stays, 0);
        EXPECT_GT(stays, 20);
        Steps(10);
        EXPECT_EQ(feeler.stays, 0) << "what sleeps is left in peace";
        floor.sceneObject->SetActive(false);
        Steps(30);
        EXPECT_EQ(feeler.Notes(), "-floor ");
        EXPECT_LT(coin.sceneObject->transform.position.y, 0) << "it wakes when the floor goes";
        Destroy(*coin.sceneObject);
        Destroy(*floor.sceneObject);
        Steps(1);
    }
}

TEST_F(PhysicsTest, ZonesLetThroughAndTellWhoComesAndGoes) {
    Collider& zone = Make("zone", {10, 0, 0}, {2, 2, 2});
    zone.isZone = true;
    Feeler& zoneFeeler = zone.sceneObject->Add<Feeler>();
    Body& carriage = MakeBody("carriage", {0, 0, 0}, {1, 1, 1});
    carriage.isKinematic = true;
    Feeler& feeler = carriage.sceneObject->Add<Feeler>();
    for (int i = 0; i < 40; ++i) {
        carriage.sceneObject->transform.position.x += 0.5f;
        Steps(1);
        // By now the carriage is at x = 10, in the middle of the zone. With their half sizes of 1
        // and 0.5 they overlap from 8.5 to 11.5.
        if (i == 19) {
            EXPECT_EQ(zoneFeeler.Notes(), ">carriage ");
        }
    }
    EXPECT_EQ(zoneFeeler.Notes(), "<carriage ");
    EXPECT_EQ(feeler.Notes(), ">zone <zone ");
}

TEST_F(PhysicsTest, AKinematicBodyPushesAndAnIgnoredOneDoesNot) {
    Make("floor", {0, -1, 0}, {40, 2, 20}).friction = 0;
    Body& bar = MakeBody("bar", {-3, 1, 0}, {1, 2, 2});
    bar.isKinematic = true;
    Body& coin = MakeBody("coin", {0, 0.5f, 0}, {1, 1, 1});
    Body& ghost = MakeBody("ghost", {0, 0.5f, 5}, {1, 1, 20});
    // The ghost's length of 20 in z puts it in the way of both bar and coin, and it overlaps the
    // coin from the start, so this must be set before the first step. Telling one side is enough.
    ghost.Get<Collider>()->Ignore(*bar.Get<Collider>());
    ghost.Get<Collider>()->Ignore(*coin.Get<Collider>());
    for (int i = 0; i < 100; ++i) {
        bar.MoveTo(bar.sceneObject->WorldPosition() + Vector3(0.05f, 0, 0));
        Steps(1);
    }
    // A hundred moves of 0.05 take the bar from -3 to 2. Its front is then at 2.5, and the coin,
    // half a unit wide on each side, is at about 3.
    EXPECT_NEAR(bar.sceneObject->transform.position.x, 2, 1e-3);
    EXPECT_GT(coin.sceneObject->transform.position.x, 2.9f);
    EXPECT_NEAR(ghost.sceneObject->transform.position.x, 0, 0.05f);
}

TEST_F(PhysicsTest, RaysFindCollidersTheNearestFirst) {
    SceneObject& area = SceneObject::Create("area");
    area.transform = {{100, 0, 0}, {}, {0.5f, 0.5f, 1}};
    Make("far", {0, 0, 4}, {10, 10, 0.1f}, Shape::Box, &area);
    Collider& near = Make("near", {0, 0, 2}, {20, 20, 0.1f}, Shape::Box, &area);
    near.isZone = true;
    near.sceneObject->layer = 3;
    Make("off", {0, 0, 3}, {20, 20, 0.1f}, Shape::Box, &area).SetEnabled(false);
    // Lies in the path of the rays along z, but those pass it by; the flat cast further down finds
    // it.
    Make("flat", {100, 0, 0}, {10, 10, 0}, Shape::Rectangle);
    const Ray ray{{102, 0, -10}, {0, 0, 1}};
    EXPECT_EQ(Names(Physics::CastAll(ray, 100)), "near far ");
    // The near face is at 2 - 0.05 = 1.95 and the ray starts at -10. The far one is 13.95 away,
    // out of reach for a length of 12.
    EXPECT_NEAR(Physics::Cast(ray, 100)->distance, 11.95f, 1e-3);
    EXPECT_NEAR(Physics::Cast(ray, 100)->normal.z, -1, 1e-3);
    EXPECT_EQ(Names(Physics::CastAll(ray, 100, ~(1u << 3))), "far ");
    EXPECT_EQ(Names(Physics::CastAll(ray, 12)), "near ");
    // Halved by its parent, the far box reaches from 97.5 to 102.5 and is missed at 103; unscaled
    // it would reach to 105.
    EXPECT_EQ(Names(Physics::CastAll({{103, 0, -10}, {0, 0, 1}}, 100)), "near ") << "they are scaled with their parent";
    area.transform.position.x = 0;
    // No step runs between the move and the cast, so rays must see new positions at once.
    EXPECT_FALSE(Physics::Cast(ray)) << "moved just now";
    const auto hit = Physics::Cast(Vector2(80, 1), Vector2(1, 0));
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->point.x, 95, 1e-2);
    EXPECT_NEAR(hit->normal.x, -1, 1e-3);
}

TEST_F(PhysicsTest, LayersCanPassThroughEachOther) {
    Collider& ground = Make("floor", {0, -1, 0}, {20, 2, 20});
    Body& coin = MakeBody("coin", {0, 1, 0}, {1, 1, 1});
    ground.sceneObject->layer = 2;
    Steps(60);
    EXPECT_GT(coin.sceneObject->transform.position.y, 0);
    // The coin already rests on the floor, so the change has to reach a touch that exists, not
    // just new ones.
    Physics::SetLayersTouch(0, 2, false);
    Steps(60);
    EXPECT_LT(coin.sceneObject->transform.position.y, -2);

    Body& other = MakeBody("other", {5, 1, 0}, {1, 1, 1});
    other.sceneObject->layer = 3;
    Steps(60);
    EXPECT_GT(other.sceneObject->transform.position.y, 0);
    // Here the pair setting stays and the object changes its layer instead, which must also end
    // the touch it rests on.
    other.sceneObject->layer = 0;
    Steps(60);
    EXPECT_LT(other.sceneObject->transform.position.y, -2) << "on another layer now";
}
