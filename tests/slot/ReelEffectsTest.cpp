/*
 * Checks the effects that accompany a reel: symbols sliding after an insertion or removal, motion
 * blur and spring while it spins and stops, and a clipping window that grows with it. The fixture
 * takes the first reel of a machine, and effects are made from JSON or by class name, as content
 * would do it. Reel events or direct calls start them; frames of chosen length then let a test
 * look at them half way and at the end.
 */
#include "engine/motion/animator/Animator.h"
#include "slot/TestMachine.h"
#include "ui/clipping/SpritePanel.h"

using namespace RedoDoror;

namespace {

struct ReelEffectsTest : TestMachine {
    // Make runs here, once the machine of the base class exists, so the reference is valid from
    // the start.
    Reel& reel = Make();

    Reel& Make() {
        for (int i = 0; i < 3; ++i) FillStrip(i, "0123456789");
        CreateReels();
        return static_cast<Reel&>(machine.GetReel(0));
    }
    // An effect on an object below the reel, as content has it.
    SceneObject& Add(const std::string& components) {
        Content content("effect");
        const Json object = Json::Parse(R"({"name": "Effect", "components": [)" + components + "]}");
        SceneObject& made = BuildSceneObject(object, reel.sceneObject, content);
        EXPECT_EQ(content.GetFaults(), 0);
        return made;
    }
    std::vector<float> Heights() {
        std::vector<float> heights;
        reel.VisitVisible([&](const BaseSymbol& symbol) {
            // Rounded, so that float noise of the tween does not matter. Rows are 110 apart, and
            // three of them stand at 110, 0 and -110.
            heights.push_back(std::round(symbol.rectTransform().GetAnchoredPosition().y));
        });
        return heights;
    }
};

}

TEST_F(ReelEffectsTest, SymbolsSlideToTheirNewRows) {
    for (const char* const slide : {"InsertSymbolsCurveTweener", "RemoveSymbolsCurveTweener"})
        reel.sceneObject->Add(*Class::Find(std::string("RedoDoror.") + slide), [&](Component& component) {
            Content content("slide");
            ReadFields(component, Json::Parse(R"({"curve": [[0, 0], [1, 1]], "animationTime": 0.1})"), content);
        });
    // Connects the reel's events to the tweeners by method name; without this, Insert and Remove
    // would not start a slide.
    reel.onInserted.calls.push_back({reel.sceneObject, "InsertReel", {}});
    reel.onRemoved.calls.push_back({reel.sceneObject, "RemoveReel", {}});
    using Rows = std::vector<float>;
    reel.Insert(2, 1, SymbolInfo{.symbol = 7});
    // The fourth row makes the column taller, so the upper three have to end 110 higher, at 220,
    // 110 and 0. They start from -110 at the lowest, where the new symbol overlaps the last one.
    EXPECT_EQ(Heights(), (Rows{110, 0, -110, -110}));
    world.Frame(0.05);
    EXPECT_EQ(Heights(), (Rows{165, 55, -55, -110}));
    // The next one begins where this one would have ended.
    reel.Remove(1, 1);
    EXPECT_EQ(Heights(), (Rows{220, 110, -110}));
    world.Frame(0.05);
    EXPECT_EQ(Heights(), (Rows{165, 55, -110}));
    // Together 0.11 seconds, a little more than the animation takes, so rounding of time cannot
    // leave it unfinished.
    world.Frame(0.06);
    EXPECT_EQ(Heights(), (Rows{110, 0, -110}));
}

TEST_F(ReelEffectsTest, WhatFollowsTheReelStopsWithIt) {
    MotionGraph graph;
    Content content("graph");
    graph.Load(R"({"parameters": [{"name": "blur", "kind": "Float"}]})", content);
    SceneObject& effect = Add(R"({"type": "Rectangle"}, {"type": "Animator"},
        {"type": "RedoDoror.ReelMotionBlur", "animator": ".", "parameter": "blur",
         "maximumVelocityMagnitude": 3000},
        {"type": "RedoDoror.ReelStopSpringEffect", "rectTransform": "."})");
    // The effect's class is known by name alone, so its reel is set through the class's field.
    // Index 2 follows the order of the components in the JSON above.
    Component& blur = *effect.GetComponents()[2];
    *static_cast<Ref<BaseReel>*>(blur.GetClass().FindField("reel")->at(static_cast<Object*>(&blur))) = &reel;
    Animator& animator = *effect.Get<Animator>();
    animator.graph = &graph;
    // The graph was assigned after the animator was built, so it has to be reset before its
    // parameter can be used.
    animator.Reset();
    Rectangle& frame = *effect.Get<Rectangle>();
    frame.SetAnchoredPosition({5, 6});

    auto& moves = *reel.movement->Cast<VerticalReelMovement>();
    moves.Spin();
    for (int i = 0; i < 5; ++i) world.Frame(0.02);
    EXPECT_FLOAT_EQ(animator.GetFloat("blur"), 1);
    // Switching off and on must not lose the blur while the reel keeps its speed; one frame has to
    // bring it back to 1.
    effect.SetActive(false);
    effect.SetActive(true);
    world.Frame(0.02);
    EXPECT_FLOAT_EQ(animator.GetFloat("blur"), 1) << "back from a pool, at the same speed";
    reel.nextIndex = 5;
    moves.Stop();
    const Value itsReel[] = {Ref<BaseReel>(&reel)};
    Component& spring = *effect.GetComponents().back();
    Call(spring, "OnBeginSpring", itsReel);
    float highest = 0;
    // The limit of 300 frames keeps a reel that does not stop from hanging the test.
    for (int i = 0; i < 300 && !moves.IsStopped(); ++i) {
        world.Frame(0.013);
        highest = std::max(highest, frame.GetAnchoredPosition().y);
    }
    EXPECT_GT(highest, 100);
    // The spring lifts the frame by a lot and then returns it to the 6 where it started.
    EXPECT_NEAR(frame.GetAnchoredPosition().y, 6, 1);
    // Beginning anew takes no place on the way for its own.
    frame.SetAnchoredPosition({5, 60});
    Call(spring, "OnBeginSpring", itsReel);
    // Stopping sets the exact resting place at once, (5, 6) from the first beginning and not the
    // 60 it was moved to.
    Call(spring, "OnStopSpring", itsReel);
    EXPECT_EQ(frame.GetAnchoredPosition(), Vector2(5, 6));
    world.Frame(0.02);
    EXPECT_EQ(animator.GetFloat("blur"), 0);
}

TEST_F(ReelEffectsTest, ItsWindowGrowsWithTheReel) {
    SceneObject& effect =
        Add(R"({"type": "Rectangle"}, {"type": "RedoDoror.SpritePanel", "clipRange": [0, 0, 100, 320]},
        {"type": "RedoDoror.ExpandReelCurveTweener", "panel": ".", "rectTransform": ".", "reverseVertical": true,
         "curve": [[0, 0], [1, 1]], "animationTime": 0.1})");
    const SpritePanel& panel = *effect.Get<SpritePanel>();
    Rectangle& frame = *effect.Get<Rectangle>();
    frame.SetSize({100, 320});
    reel.onExpandedTop.calls.push_back({&effect, "Play", {}});
    reel.onContractedTop.calls.push_back({&effect, "PlayImmediatly", {}});
    reel.ExpandTop(1);
    world.Frame(0.05);
    // The first two values are the centre and the last two the size. Half of one 110 row adds 55
    // to the height, so the centre moves by 27.5; the frame moves as far the other way.
    EXPECT_EQ(panel.clipRange, Vector4(0, -27.5f, 100, 375));
    EXPECT_EQ(frame.GetAnchoredPosition(), Vector2(0, 27.5f));
    world.Frame(0.06);
    EXPECT_EQ(panel.clipRange, Vector4(0, -55, 100, 430));
    EXPECT_EQ(frame.GetSize(), Vector2(100, 430));
    reel.ClearExpandTop();
    // Contracting is connected to the immediate variant, so no frame is needed.
    EXPECT_EQ(panel.clipRange, Vector4(0, 0, 100, 320));
    // Also when it is hidden meanwhile, it ends where it should.
    reel.ExpandTop(1);
    effect.SetActive(false);
    EXPECT_EQ(panel.clipRange, Vector4(0, -55, 100, 430));
}
