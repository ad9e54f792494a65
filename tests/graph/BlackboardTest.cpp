/*
 * Checks the typed variables of a blackboard, first on a board filled by code and then on one
 * built from JSON. A misfit of types has to show both in the result, as null, zero or false, and
 * as a line in the captured log. The second test follows a board from its content through a clone
 * to its destruction.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/content/SceneFile.h"
#include "engine/object/World.h"
#include "graph/BlackboardHolder.h"

using namespace Engine;

TEST(Blackboard, KeepsTheTypeOfEachVariable) {
    World world;
    CapturedLog log;
    Blackboard board;
    int changes = 0;
    Variable* const credit = board.GetOrAdd<int64_t>(Name("credit"));
    credit->Listen([&](Variable&) { ++changes; });
    // Only a real change calls the listener: 5 counts once although it is set twice, and 7 makes
    // the second change.
    credit->SetExact<int64_t>(5);
    credit->SetExact<int64_t>(5);
    EXPECT_TRUE(credit->Set(7));
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(board.GetValue<int64_t>("credit"), 7);
    // The type decides, not the value: 7 would fit an int, yet reading it as one gives 0.
    EXPECT_EQ(board.GetValue<int>("credit"), 0);
    EXPECT_EQ(board.GetOrAdd<int>(Name("credit")), nullptr);
    EXPECT_TRUE(log.Has("variable 'credit' is of type long, not int"));
    EXPECT_FALSE(credit->Set("text"));

    // A reference to a derived class stands for one to its base.
    Variable* const holder = board.GetOrAdd<Ref<BlackboardHolder>>(Name("holder"));
    EXPECT_EQ(board.GetVariable("holder", TypeOf<Ref<Component>>()), holder);
    EXPECT_EQ(board.GetVariable("holder", TypeOf<Ref<SceneObject>>()), nullptr);

    for (int i = 0; i < 100; ++i) board.SetValue("v" + std::to_string(i), i);
    // This Ref doesn't keep the variable alive; it turns empty on removal.
    const Ref<Variable> kept(board.GetVariable("v50"));
    board.RemoveVariable("v50");
    EXPECT_FALSE(kept);
    EXPECT_EQ(board.GetVariable("v50"), nullptr);
    EXPECT_EQ(board.GetValue<int>("v99"), 99);
}

TEST(Blackboard, IsFilledFromContentAndFoundByName) {
    World world;
    CapturedLog log;
    Content content("test.json");
    // The "." stands for the object itself. The unknown type "nothing" costs one log line and
    // leaves the other variables readable.
    SceneObject& object = BuildSceneObject(Json::Parse(R"({"name": "Animator_BB", "components": [
        {"type": "BlackboardHolder", "global": true, "variables": {
            "credit": {"long": 5000000000}, "self": {"Engine.SceneObject": "."}, "names": {"List<string>": ["a", "b"]},
            "bad": {"nothing": 1}}}]})"),
                                           nullptr, content);
    EXPECT_EQ(log.lines.size(), 1u);
    Blackboard* const board = Blackboard::FindGlobal("Animator_BB");
    ASSERT_NE(board, nullptr);
    EXPECT_EQ(board->GetValue<int64_t>("credit"), 5000000000);
    EXPECT_EQ(board->GetValue<Ref<SceneObject>>("self"), &object);
    // The clone's "self" must lead to the clone, not back to the object it was made from.
    SceneObject& copy = Clone(object);
    EXPECT_EQ(Blackboard::Of(copy)->GetValue<Ref<SceneObject>>("self"), &copy);
    Destroy(object);
    Destroy(copy);
    world.Frame(0.01);
    EXPECT_EQ(Blackboard::FindGlobal("Animator_BB"), nullptr);
}
