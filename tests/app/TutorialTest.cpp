/*
 * Builds small scenes from JSON, puts state on the blackboards and drives the tutorial components
 * with messages or calls by name. What the components store or return is then compared with that
 * state.
 */
#include <gtest/gtest.h>

#include "BuildScene.h"
#include "engine/ui/layout/Rectangle.h"
#include "state/ServerValues.h"

using namespace RedoDoror;

struct TutorialTest : testing::Test, ::Test::ServerValues {};

TEST_F(TutorialTest, KnowsWhatAStepPointsAtWhileThatLives) {
    SceneObject& overlay = Build(R"({"name": "Overlay", "BlackboardHolder": {}, "TutorialManager": {}})");
    Blackboard& board = *Blackboard::Of(overlay);
    ::Test::SetState(board, "/tutorials/spin/category", "game");
    Blackboard* const entry = BlackboardUtils::CreateBlackboard("entry");
    entry->SetValue("key", "spin");
    BlackboardUtils::AddToBlackboardList(&main, "tutorial", entry);
    // A second Initialize must not append another entry: the list still has one, though both
    // messages reach the same manager.
    for (int i = 0; i < 2; ++i) Send(overlay, "Initialize");
    EXPECT_EQ(board.GetValue<BlackboardList>("game_tutorials").size(), 1u);

    SceneObject& button = Build(R"({"name": "Spin", "size": [80, 40], "TutorialTrigger": {"key": "spin"}})");
    const auto target = [&] {
        return BlackboardUtils::FindValue<Ref<Rectangle>>(&board, "game_tutorials/0/rectTransform").Get();
    };
    world.Frame(0.02);
    EXPECT_TRUE(target() && target()->sceneObject == &button);
    Destroy(button);
    // The frame ends the destroyed object's life, after which the stored Ref gives null instead of
    // a dangling pointer.
    world.Frame(0.02);
    EXPECT_FALSE(target());
}

TEST_F(TutorialTest, AGraphAsksForThePartsOfAStep) {
    Component& reader = *Build(R"({"name": "Reader", "TutorialProperty": {}})").GetComponents().front();
    ::Test::SetState(main, "/step/event", "OnSpin");
    const Value step[] = {BlackboardUtils::FindValue<Ref<Blackboard>>(&main, "step")};
    Call(reader, "SetTutorial", step);
    EXPECT_EQ(Call(reader, "eventName").Text(), "OnSpin");
    EXPECT_EQ(Call(reader, "showDelay"), Value(0.0f)) << "the step has none";
}
