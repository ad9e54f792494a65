/*
 * Checks the easing curves by known points, and then how the borders of a winning line find their
 * places. The second test builds the borders by hand, one for each of two columns, and wires them
 * to a grid, a linear ease and an animator. Wins are sent to the adapter by method name, as an
 * event would do it, and the test follows the first border from line to line while the world runs.
 */
#include "BuildScene.h"
#include "engine/motion/TestAssets.h"
#include "engine/object/World.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engines2/lines/WinLineBorders.h"

using namespace RedoDoror;
using namespace RedoDoror::Zerad;

namespace {

std::unique_ptr<TweenStrategy> MakeEase(std::string_view name) {
    // The class makes a plain object. Its ownership is released and taken over by the pointer to
    // the strategy in the same statement.
    std::unique_ptr<TweenStrategy> ease(Class::Find("TweenEase")->create().release()->Cast<TweenStrategy>());
    Content content("test");
    ReadFields(*ease, Json::Object{{"easeType", name}}, content);
    return ease;
}

}

TEST(WinLineBordersTest, EasesFollowTheirCurves) {
    // InOutCubic at 0.75 is 1 - 0.5^3 / 2 = 0.9375, and OutExpo at 0.2 is 1 - 2^-2 = 0.75. Elastic
    // and Back curves may leave the range from 0 to 1, so values such as 1.3536 and -0.0328 are
    // right. InBounce must end at 1.
    for (const auto& [name, time, expected] : {std::tuple{"Linear", 0.3f, 0.3f},
                                               {"OutSine", 0.5f, 0.7071f},
                                               {"InOutCubic", 0.75f, 0.9375f},
                                               {"OutExpo", 0.2f, 0.75f},
                                               {"OutElastic", 0.15f, 1.3536f},
                                               {"InOutBack", 0.25f, -0.0328f},
                                               {"OutBounce", 0.5f, 0.7656f},
                                               {"InBounce", 1.0f, 1.0f}})
        EXPECT_NEAR(MakeEase(name)->Evaluate(time), expected, 1e-3) << name;
}

TEST(WinLineBordersTest, TheFirstLineIsPlacedAndTheNextGlidedTo) {
    ::Test::TestAssets assets;
    auto& motion = assets.Add<MotionGraph>("border", R"({"parameters": {"Active": false}, "states": {"Idle": 0}})");
    World world;
    const auto ease = MakeEase("Linear");
    SymbolGridBasedPositionStrategy grid;
    grid.space = {100, 80};
    JsonVariableIntList2 lines;
    lines.value = {{0, 0}, {2, 1}};
    SceneObject& root = Build(R"({"name": "Lines", "WinLineBorders": {"maxRow": 3}, "WinLineBordersAdapter": {}})");
    auto& shown = *root.Get<WinLineBorders>();
    shown.paylines = &lines;
    for (int column = 0; column < 2; ++column) {
        WinLineBorder& border = *Build(R"({"name": "Border", "size": [10, 10],
            "WinLineBorder": {"rectTransform": ".", "duration": 0.2}})")
                                     .Get<WinLineBorder>();
        border.animator = &border.sceneObject->Add<Animator>([&](Animator& added) { added.graph = &motion; });
        border.positionStrategy = &grid;
        border.tween = ease.get();
        shown.borders.push_back(&border);
    }
    const auto show = [&](int line) {
        SymbolWin win;
        win.lineIndex = line;
        win.hitCount = 1;
        const Value arguments[] = {win};
        // The adapter is the last component in the content above, so back() finds it. Another
        // component written behind it would get the calls instead.
        Call(*root.GetComponents().back(), "SingleWin", arguments);
    };
    const auto place = [&] { return shown.borders[0]->rectTransform->GetAnchoredPosition(); };

    show(1);
    show(0);  // no line
    EXPECT_EQ(place(), Vector2(-50, 80));
    EXPECT_TRUE(shown.borders[0]->animator->GetBool("Active"));
    // The win has a hit count of 1, so only the first border lights up.
    EXPECT_FALSE(shown.borders[1]->animator->GetBool("Active"));
    show(2);
    world.Frame(0.05);
    // A quarter of the 0.2 s has passed, so the border has gone a quarter of the way from 80 to
    // -80: 80 - 160 / 4 = 40.
    EXPECT_NEAR(place().y, 40, 0.01);
    for (int i = 0; i < 5; ++i) world.Frame(0.05);
    EXPECT_EQ(place(), Vector2(-50, -80));
    Call(*root.GetComponents().back(), "SkipWin");
    EXPECT_FALSE(shown.borders[1]->sceneObject->IsActive());
}
