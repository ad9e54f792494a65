/*
 * Checks the command queue, from JSON command sets through the table that turns a name into
 * commands to their run in ticks. Define builds the table, Queue also puts its one list in the
 * queue, and TicksToEnd runs the queue dry and counts. Most expectations follow from ticks of 0.02
 * against times of 0.05, which take three ticks to end.
 */
#include "engine/motion/physics/Body.h"
#include "slot/engines2/Stage.h"
#include "slot/engines2/commands/Body.h"
#include "slot/engines2/commands/CommandQueue.h"
#include "slot/engines2/commands/CommandSet.h"

namespace RedoDoror {

DESCRIBE(EventDiary, Component, OPERATIONS(Note))

class PushedBody : public Component, public IBody {
    OBJECT(PushedBody)

    Vector3 pushed;

    // Sums up the forces whatever their mode, so a test can count the pushes.
    void AddForce(Vector3 force, ForceMode) override { pushed = pushed + force; }
    Vector3 GetVelocity() const override { return {}; }
    void SetVelocity(Vector3) override {}
    float GetMass() const override { return 1; }
};
DESCRIBE(PushedBody, Component)

struct CommandsTest : StageTest {
    // The members below are ready by now, so "Raise" can refer to the Flag asset by name.
    CommandsTest() {
        assets.Add("Raise", R"({"type": "SetVariableBool", "target": "Flag", "boolValue": true})");
        assets.Add("Pause", R"({"type": "Wait", "time": 0.05})");
        assets.Add("Dawdle", R"({"type": "Wait", "time": 9, "skippable": true})");
    }
    void Define(const std::string& entries) {
        table.Build(&assets.Add<CommandSet>("Set", R"({"commandSet": [)" + entries + "]}"), *owner.Get<EventDiary>());
    }
    void Queue(const std::string& commands) {
        Define(R"({"name": "Go", "commandList": [{"overridenValue": [)" + commands + "]}]}");
        queue.Enqueue(table.Get("Go"));
    }
    int TicksToEnd() {
        int ticks = 0;
        // A result of 50 means that the queue did not end.
        for (; queue.Count() > 0 && ticks < 50; ++ticks) queue.Execute(0.02f);
        return ticks;
    }

    VariableBool& flag = assets.Add<VariableBool>("Flag", "{}");
    VariableInt& number = assets.Add<VariableInt>("Number", "{}");
    SceneObject& owner = Build(R"({"name": "Owner", "EventDiary": {}})");
    CommandTable table;
    CommandQueue queue;
};

TEST_F(CommandsTest, WhatEndsAtOnceTakesNoTickAndAListRunsAnewEachTime) {
    Queue(R"("Raise", {"type": "Wait"}, "Raise", "Pause")");
    queue.Enqueue(table.Get("Go"));
    queue.Enqueue(table.Get("Unknown"));
    queue.Execute(0.02f);
    EXPECT_TRUE(flag.value);
    // Two lists of four make 8 and the unknown name adds none. The first tick ends three commands
    // and leaves the pause running.
    EXPECT_EQ(queue.Count(), 5);
    // The first pause has had 0.02 and ends two ticks later at 0.06. The second gets 0.02 in that
    // same tick and needs two more.
    EXPECT_EQ(TicksToEnd(), 4) << "the second pause begins in the tick that ends the first";
}

TEST_F(CommandsTest, SkipStopsAtTheFirstThatRefusesAndAnInterruptedOneGoesOn) {
    Define(R"({"name": "Go", "commandList": [{"overridenValue": ["Dawdle", "Dawdle", "Pause", "Dawdle"]}]},
              {"name": "First", "commandList": [{"overridenValue": ["Raise"]}]})");
    queue.Enqueue(table.Get("Go"));
    queue.Skip();
    // The two skippable waits are gone. The pause refuses, which also keeps the wait behind it.
    EXPECT_EQ(queue.Count(), 2);
    queue.Execute(0.04f);
    queue.AddFirst(table.Get("First"));
    queue.Execute(0.02f);
    EXPECT_TRUE(flag.value);
    // The pause kept its 0.04 while the new command went first, so 0.02 more ends it. Begun anew,
    // it would still be in the queue.
    EXPECT_EQ(queue.Count(), 1);
}

TEST_F(CommandsTest, ASelectorPicksTheNearestList) {
    Define(
        R"({"name": "Go", "selector": "Number", "commandList": [{"overridenValue": ["Raise"]}, {"overridenValue": ["Raise", "Pause"]}]},
              {"name": "Empty"})");
    // Numbers outside the lists are moved to the nearest end: -5 picks the first and 7 the last.
    for (const auto& [selected, count] : {std::pair{-5, 1u}, {1, 2u}, {7, 2u}}) {
        number.value = selected;
        EXPECT_EQ(table.Get("Go").size(), count);
    }
    EXPECT_TRUE(table.Get("Empty").empty());
}

TEST_F(CommandsTest, WaitUntilNeedsAllConditions) {
    // The comparison has no effect on a flag, and the trigger without a parameter holds nothing
    // up.
    Queue(R"({"type": "WaitUntil", "conditions": [
        {"parameter": "Flag", "boolValue": true, "compareMethod": "LessThan"}, {"parameterType": "Trigger"},
        {"parameter": "Number", "parameterType": "Int", "compareMethod": "GreaterThan", "intValue": 2}]})");
    number.value = 3;
    EXPECT_EQ(TicksToEnd(), 50);
    flag.value = true;
    EXPECT_EQ(TicksToEnd(), 1);
}

TEST_F(CommandsTest, AForceFindsTheBodyBesideItsOwnerOrFails) {
    const std::string push = R"({"type": "AddForce", "force": [1, 0, 0], "time": 0.05})";
    const CapturedLog log;
    Queue(push);
    // Without a body the command ends in its first tick and leaves a message, so the queue is not
    // blocked.
    EXPECT_EQ(TicksToEnd(), 1);
    EXPECT_TRUE(log.Has("missing agent"));

    const auto& body = owner.Add<PushedBody>();
    Queue(push);
    EXPECT_EQ(TicksToEnd(), 3);
    // One push of 1 in each of the three ticks.
    EXPECT_EQ(body.pushed.x, 3);
}

TEST_F(CommandsTest, WindPushesAProjectileUntilItsDragHoldsIt) {
    Build(
        R"({"name": "Wind", "Collider": {"size": [900, 9, 9], "isZone": true}, "WindZone": {"windForce": [8, 0, 0]}})");
    const SceneObject& ball = Build(R"({"name": "Ball", "Body": {"gravityScale": 0}, "Collider": {"shape": "Ball"},
                                        "Projectile": {"projectileRigidbody": ".", "aerodynamicDrag": 1}})");
    // Enough frames for the speed to settle. Without gravity the ball stays in the low zone, which
    // is long in the wind's direction.
    Frames(200);
    EXPECT_NEAR(ball.Get<Body>()->GetVelocity().x, 4, 0.05);
}

}
