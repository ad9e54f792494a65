/*
 * Drives small lobby widgets by the names of their operations or by credit events, then lets
 * frames pass and looks at what the scene shows. Objects are built from JSON, and a frame lasts
 * 0.05 seconds, so twenty make up a second.
 */
#include <gtest/gtest.h>

#include "BuildScene.h"
#include "core/events/MessageDispatcher.h"
#include "engine/motion/TestAssets.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/control/Slider.h"
#include "state/ServerValues.h"

namespace Test::OfBarWidgets {

using namespace Korvane;

struct BarWidgetsTest : testing::Test, ServerValues {
    // Of its first component.
    static void Call(SceneObject& object, std::string_view operation, std::vector<Value> arguments = {}) {
        // The component under test must therefore come first in the JSON of its object.
        Engine::Call(*object.GetComponents()[0], operation, arguments);
    }
    static void Pass(int frames) {
        for (int i = 0; i < frames; ++i) World::Current().Frame(0.05);
    }
};

TEST_F(BarWidgetsTest, TheMarkerStopsOnItsTargetsAfterItsSweeps) {
    for (const int sweeps : {0, 1, 2}) {
        SceneObject& flag =
            ::Build(R"({"name": "Flag", "FourGodsFlagController": {"markerSlider": ".", "markerDuration": 1,
            "markerCurve": [[0, 0], [1, 1]], "markerAdditionalMoveCount": )" +
                    std::to_string(sweeps) + R"(}, "Slider": {"value": 0.3}})");
        for (const float target : {0.8f, 0.1f, 0.55f}) {
            Call(flag, "MoveMarker", {target});
            // These 1.1 seconds are just over the marker's duration of 1, so the extra sweeps have
            // to fit into that second too.
            Pass(22);
            EXPECT_NEAR(flag.Get<Slider>()->GetValue(), target, 1e-4) << sweeps;
        }
    }
}

TEST_F(BarWidgetsTest, ACardGlidesToItsLatestTarget) {
    SceneObject& table = ::Build(R"({"name": "Table", "RedOrBlackLogic": {}, "children": [
        {"name": "Card", "scale": [0.2, 0.2]}, {"name": "Red", "at": [100, 0]}, {"name": "Black", "at": [-100, 0]}]})");
    const Ref card = table.Find("Card");
    // The second call comes while the card is still on its way to Red, and the later target has to
    // win.
    for (const char* const target : {"Red", "Black"}) {
        Call(table, "MoveAndScale", {card, Ref(table.Find(target)), 200.0f});
        Pass(3);
        EXPECT_LT(std::abs(card->WorldPosition().x), 100);
    }
    Pass(30);
    // The values are compared exactly: the card must end on its target, at full scale, not merely
    // close to it.
    EXPECT_EQ(card->WorldPosition().x, -100);
    EXPECT_EQ(card->transform.scale.x, 1);
}

TEST_F(BarWidgetsTest, ALuckySymbolShowsTheGradeOfItsMultiplier) {
    SceneObject& symbol =
        ::Build(R"({"name": "Symbol", "LuckySpinSymbol": {"betList": ["0", "1", "2"], "betGradeRange": [2, 10, 50]},
                                      "children": [{"name": "0"}, {"name": "1"}, {"name": "2"}]})");
    // The grade is the last one whose bound the multiplier reaches: 9 is below 10 and stays at
    // grade 0, while 10 itself gives grade 1. A multiplier of 1, below the first bound of 2, still
    // shows grade 0.
    for (const auto& [bet, grade] : {std::pair{1, 0}, {9, 0}, {10, 1}, {20, 1}, {99, 2}}) {
        Call(symbol, "SetBetScale", {bet});
        for (int i = 0; i < 3; ++i) EXPECT_EQ(symbol.GetChildren()[i]->IsActive(), i == grade) << bet;
    }
}

TEST_F(BarWidgetsTest, ABetBonusGoesAWhileAfterTheLastChange) {
    TestAssets assets;
    const Ref animator =
        &::Build(R"({"name": "Bonus", "BetBonusControllerBase": {"isInstantDisplay": true, "displayingTime": 1}})")
             .Add<Animator>([&](Animator& added) {
                 added.graph = &assets.Add<MotionGraph>(
                     "bonus", R"({"parameters": {"isActive": false, "isLuckySpin": false}, "states": {}})");
             });
    Pass(1);
    for (int i = 0; i < 2; ++i) {
        MessageDispatcher::Dispatch("OnCreditEvent", {"UpdatedTotalBetCredit", 0, int64_t{100}});
        // Fifteen frames are 0.75 seconds. After the second round 1.5 seconds have gone since the
        // first event, so the display lasts only if each change starts its time anew.
        Pass(15);
        EXPECT_TRUE(animator->GetBool("isActive"));
    }
    // With these frames 1.1 seconds have passed since the last event, a little over the displaying
    // time.
    Pass(7);
    EXPECT_FALSE(animator->GetBool("isActive"));
}

}
