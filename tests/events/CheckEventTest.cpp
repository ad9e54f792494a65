/*
 * Checks conditions that wait for an event, and the lookup of types and the triggers next to them.
 * Read makes a condition from JSON and enables it on owner, Send dispatches an event at owner's
 * object, and Check asks whether the awaited one has come. Events count only while the condition
 * is enabled, and a true answer uses up what came, so the next one is false.
 */
#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "events/EventCondition.h"
#include "events/Trigger.h"
#include "graph/GraphOwner.h"
#include "wire/enums/Season.h"
#include "wire/messages/Forward.h"

using namespace Korvane;

namespace {

struct CheckEventTest : testing::Test {
    Owned<ConditionTask> Read(std::string_view json) {
        Content content("graph.json");
        Owned<ConditionTask> condition;
        TypeOf<Owned<ConditionTask>>().Read(&condition, Json::Parse(json), content);
        condition->Enable(&owner, owner.GetBlackboard());
        return condition;
    }
    bool Check(const Owned<ConditionTask>& condition) { return condition->Check(&owner, owner.GetBlackboard()); }
    void Send(std::string_view channel, const EventData& event) {
        MessageRouter::On(*owner.sceneObject).Dispatch(channel, event);
    }

    World world;
    // world has to stay above this, since members are made in the order of their declaration and
    // the object is created in that world.
    GraphOwner& owner = SceneObject::Create("Slot").Add<GraphOwner>();
};

}

TEST_F(CheckEventTest, WaitsForItsEventAndKeepsAValueOfItsKind) {
    const auto condition = Read(R"({"type": "Korvane.Task.Condition.CheckSlotEvent<long>", "eventName": "Win",
                                    "saveEventValue": {"$": "credit"}, "slotIndex": 1})");
    const auto credit = [&] { return owner.GetBlackboard()->GetValue<int64_t>("credit"); };
    EXPECT_EQ(condition->info(), "★ Event [Win](1)\n$credit = EventValue");
    // Three near misses: another slot, another spelling of the name and another channel.
    Send("OnSlotEvent", {"Win", 0, int64_t{5}});
    Send("OnSlotEvent", {"win", 1, int64_t{5}});
    Send("OnWinEvent", {"Win", 1, int64_t{5}});
    EXPECT_FALSE(Check(condition));
    Send("OnSlotEvent", {"Win", 1, int64_t{7}});
    // 8 is an int where the condition is for long, so the 7 stays. Two events before a check still
    // give a single true.
    Send("OnSlotEvent", {"Win", 1, 8});
    EXPECT_TRUE(Check(condition));
    EXPECT_FALSE(Check(condition));
    EXPECT_EQ(credit(), 7) << "a value of another kind is not stored";
    condition->Disable();
    Send("OnSlotEvent", {"Win", 1, int64_t{9}});
    EXPECT_EQ(credit(), 7);
}

TEST_F(CheckEventTest, WaitsForACertainValue) {
    const auto condition = Read(R"({"type": "Korvane.Task.Condition.CheckSystemEventValue<float>", "eventName": "Rate",
                                    "value": {"$": "rate"}})");
    // This is set after the condition was enabled, so the variable is looked up later and not
    // copied while reading the JSON. The double 2.0 doesn't equal the float 2, and neither does an
    // empty value.
    owner.GetBlackboard()->SetValue("rate", 2.0f);
    Send("OnSystemEvent", {"Rate", 3, 2.0});
    Send("OnSystemEvent", {"Rate", 3, 2.5f});
    Send("OnSystemEvent", {"Rate", 3, {}});
    EXPECT_FALSE(Check(condition));
    Send("OnSystemEvent", {"Rate", 3, 2.0f});
    EXPECT_TRUE(Check(condition));
    // NaN differs from itself under ==, yet here it has to count as the same value.
    const float nan = std::nanf("");
    owner.GetBlackboard()->SetValue("rate", nan);
    Send("OnSystemEvent", {"Rate", 0, nan});
    EXPECT_TRUE(Check(condition));
}

TEST_F(CheckEventTest, TellsEnumerationsApart) {
    using namespace Korvane::ClientModels;
    const auto condition =
        Read(R"({"type": "Korvane.Task.Condition.CheckSystemEventValue<Korvane.ClientModels.WinType>",
                                    "eventName": "Won", "value": "MEGA"})");
    // Another member, another enumeration and a bare number each fail, because the kind and the
    // value both have to match.
    for (const Value& other : {Value(WinType::BIG), Value(PeriodTypes(3)), Value(3)}) {
        Send("OnSystemEvent", {"Won", 0, other});
        EXPECT_FALSE(Check(condition));
    }
    Send("OnSystemEvent", {"Won", 0, WinType::MEGA});
    EXPECT_TRUE(Check(condition));
}

TEST_F(CheckEventTest, KeepsWhateverComesAsAny) {
    const auto condition = Read(R"({"type": "Korvane.Task.Condition.CheckSystemEvent<any>", "eventName": "Said",
                                    "saveEventValue": {"$": "said"}})");
    for (const Value& said : {Value(7), Value("seven")}) {
        Send("OnSystemEvent", {"Said", 0, said});
        // An event without a value doesn't overwrite the one that was kept.
        Send("OnSystemEvent", {"Said", 0, {}});
        EXPECT_TRUE(Check(condition));
        EXPECT_EQ(owner.GetBlackboard()->GetValue<Value>("said"), said);
    }
}

TEST_F(CheckEventTest, ComparesAVariableOfTheBlackboardThatComes) {
    const auto wait = [&](std::string_view fields) {
        const auto condition = Read(R"({"type": "Korvane.Task.Condition.CheckContentEventBlackboardValue<any>",
                                        "eventName": "BeginSpin", )" +
                                    std::string(fields) + "}");
        // The blackboard travels as the value of the event, and the condition looks up
        // variableName in it.
        Send("OnContentEvent", {"BeginSpin", 0, Ref(owner.GetBlackboard())});
        return Check(condition);
    };
    owner.GetBlackboard()->SetValue("lines", 5);
    EXPECT_TRUE(wait(R"("variableName": "lines", "value": {"int": 5})"));
    EXPECT_FALSE(wait(R"("variableName": "lines", "value": {"long": 5})"));
    EXPECT_FALSE(wait(R"("variableName": "missing")")) << "nothing equals nothing else";
}

TEST(Kinds, AreKnownByTheirNamesAlone) {
    for (const char* name : {"RedoDoror.SpinState", "Korvane.SceneState", "Korvane.MetaGameType", "Korvane.SpinType",
                             "Engine.Space", "Engine.RayHit", "Engine.Touch2", "Engine.CurveKey"})
        EXPECT_TRUE(Type::Find(name)) << name;
}

TEST(Triggers, AComponentWaitsForAllOfSeveral) {
    World world;
    auto& listener = SceneObject::Create("Listener").Add<MessageRouter>();
    Korvane::EventsTrigger answered(&listener, {"OnYes", "OnNo"});
    Korvane::TimerTrigger shown(0.015f);
    const Routine waiting = WaitUntilTrigger(Korvane::TrueCase::ALL_TRUE, &answered, &shown).Start();
    // 0.05 seconds are well past the timer's 0.015, so only the event is still missing. Either of
    // its two names is enough, and triggerEvent tells which one came.
    for (int i = 0; i < 5; ++i) world.Frame(0.01);
    EXPECT_TRUE(waiting.IsRunning());
    listener.Dispatch("OnCustomEvent", {"OnNo"});
    for (int i = 0; i < 2; ++i) world.Frame(0.01);
    EXPECT_FALSE(waiting.IsRunning());
    EXPECT_EQ(answered.triggerEvent, "OnNo");
}
