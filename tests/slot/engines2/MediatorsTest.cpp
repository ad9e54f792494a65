/*
 * Checks the components and animator states that tie variables, texts, buttons, rectangles, popups
 * and pools together. A test builds one small scene from JSON, changes a variable, calls an action
 * or sets a trigger, runs some frames, and then reads the result from the components or from the
 * EventDiary. Frames matter here: animator states and tweens move on only as the world does, while
 * a change of a variable reaches its listeners at once.
 */
#include "core/pools/PooledObject.h"
#include "core/variables/VariableAsset.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/graphic/Label.h"
#include "slot/engines2/Stage.h"
#include "slot/engines2/layout/LayoutGroup.h"
#include "slot/machine/Awaiting.h"

namespace RedoDoror {

struct MediatorsTest : StageTest {
    // Shared by name with the JSON of the tests, where "Level" is this asset. Its starting 5 is
    // what listeners see first.
    VariableInt& level = assets.Add<VariableInt>("Level", R"({"overridenValue": 5})");
};

TEST_F(MediatorsTest, ListenersHearOnlyWhileTheyAreEnabled) {
    SceneObject& object = Build(R"({"name": "Listener", "EventDiary": {},
        "Animator": {"keepsState": true, "graph": {"parameters": {"Level": 0}, "states": {"Idle": 0}}},
        "AnimatorMediator": {"listeners": [{"animator": ".", "key": "Level", "parameterType": "Int", "value": "Level"}]},
        "EventListener": {"listeners": [
            {"value": "Level", "parameterType": "Int", "enableAction": "EnableBehaviour",
             "onIntValueChanged": [{"target": ".", "call": "Note"}]},
            {"value": "Level", "parameterType": "String", "valueType": "ByValue", "stringValue": "fixed",
             "onStringValueChanged": [{"target": ".", "call": "Note"}]}]}})");
    Frames(1);
    level.SetValue(6);
    object.SetActive(false);
    level.SetValue(7);
    object.SetActive(true);
    // With EnableBehaviour the first listener also notes the current value whenever it is enabled:
    // 5 at the start and 7 on its return. The second has no such action, so it speaks only at the
    // change to 6, and gives its own text instead of the level.
    EXPECT_EQ(object.Get<EventDiary>()->Take(), "5 6 fixed 7 ");
    // The animator's listener has no enableAction either. It missed the 7 while the object was
    // inactive and isn't brought up to date, and keepsState preserves the 6 it had.
    EXPECT_EQ(object.Get<Animator>()->GetInt("Level"), 6);
}

TEST_F(MediatorsTest, ATextFollowsItsArguments) {
    // The list argument is spread out, so [3, 4] and Level fill {0}, {1} and {2}. The source
    // string is put in the middle of the JSON and must therefore end with a comma or be empty.
    const auto make = [&](const std::string& source) -> Label& {
        return *Build(R"({"name": "Text", "Label": {}, "TextMediator": {"target": ".", "key": "WIN", )" + source + R"(
            "propertyInjector": {"type": "RichTextPropertyStrategy"},
            "args": [{"type": "VariableIntList", "overridenValue": [3, 4]}, "Level"]}})")
                    .Get<Label>();
    };
    const Label& label = make(
        R"("sourcesInjector": {"type": "StringTableObject", "stringTable": [{"key": "WIN", "value": "{0}-{1}-{2}"}]},)");
    // Without a string table the key can't be resolved, and the text falls back to the key itself,
    // marked in red.
    const Label& lost = make("");
    Frames(1);
    EXPECT_EQ(label.GetText(), "3-4-5");
    EXPECT_EQ(lost.GetText(), "<color=red>$WIN</color>");
    level.SetValue(9);
    EXPECT_EQ(label.GetText(), "3-4-9");
}

TEST_F(MediatorsTest, AButtonSpringsAndTellsItsStates) {
    SceneObject& object = Build(R"({"name": "Button", "EventDiary": {}, "ButtonMediator": {"scaleTarget": ".",
        "tween": {"type": "TweenPID", "frequency": 5, "damping": 1, "epsilon": 0.000001},
        "onPressed": [{"target": ".", "call": "Note", "with": "pressed"}], "onDisabled": [{"target": ".", "call": "Note"}]}})");
    Button& button = *object.Get<Button>();
    Frames(1);
    // Throws away what the first frame noted, so that the last expectation covers only the pointer
    // and the disabling.
    object.Get<EventDiary>()->Take();
    PointerEvent press;
    button.OnEnter(press);
    button.OnPress(press);
    // The press only sets the spring's goal of 0.95. The scale must still be near 1 here, which
    // shows that it moves over the following frames and doesn't jump.
    EXPECT_GT(object.transform.scale.x, 0.96f);
    Frames(50);
    EXPECT_NEAR(object.transform.scale.x, 0.95f, 0.002);
    button.SetInteractable(false);
    Frames(50);
    EXPECT_NEAR(object.transform.scale.x, 1, 0.002);
    // onDisabled has no fixed word and passes its flag: false while the button can be used, true
    // once it isn't interactable.
    EXPECT_EQ(object.Get<EventDiary>()->Take(), "false pressed false true ");
}

TEST_F(MediatorsTest, StatesActWhenEnteredOrWhenLeft) {
    const auto& flag = assets.Add<VariableBool>("Flag", "{}");
    // Held by a Ref and not a plain reference, because leaving the state destroys the object and
    // the last line has to see that it is gone.
    const Ref<SceneObject> object = &Build(R"({"name": "Actor", "Animator": {"graph": {"states": {"Idle": 0,
        "On": {"length": 1, "behaviours": [
            {"type": "SetVariableBool", "boolValue": "Flag", "setTo": "Toggle"},
            {"type": "SetVariableBool", "boolValue": "Flag", "setTo": "Toggle", "atExit": true},
            {"type": "DestroySceneObject", "atExit": true}]}}}}})");
    object->Get<Animator>()->SetTrigger("On");
    Frames(3);
    // Only the toggle without atExit has run by now. The other one turns the flag back when the
    // state is left.
    EXPECT_TRUE(flag.value);
    object->Get<Animator>()->SetTrigger("Idle");
    Frames(3);
    EXPECT_FALSE(flag.value);
    EXPECT_FALSE(object);
}

TEST_F(MediatorsTest, RectanglesAreEasedAndAligned) {
    SceneObject& object = Build(R"({"name": "Box", "size": [100, 200],
        "ReelLayoutGroup": {"autoUpdate": false, "childAlignment": "LowerCenter", "padding": {"left": 10, "right": 10, "top": 5, "bottom": 5}},
        "RectTransformCurveTweener": {"curve": [[0, 0], [1, 1]], "animationTime": 0.1, "reverseVertical": true},
        "SetRectTransform": {"reverseHorizontal": true}})");
    const auto& group = *object.Get<RedoDoror::Layout::LayoutGroup>();
    // Centred between the paddings: 10 + (100 - 10 - 10 - 50) / 2 = 25. Vertically the content
    // lies at the lower end: 200 - 5 - 100 = 95.
    EXPECT_EQ(group.GetStartOffset(Axis::Horizontal, 50), 25);
    EXPECT_EQ(group.GetStartOffset(Axis::Vertical, 100), 95);

    const Rectangle& box = *object.Get<Rectangle>();
    Frames(1, 0.05);
    Do(object, "Play", Json::Parse("[10, 20, 300, 100]"));
    Frames(1, 0.05);
    // Half of the 0.1 seconds has passed on a straight curve, so the size is halfway from 100 x
    // 200 to 300 x 100.
    EXPECT_EQ(box.GetSize(), Vector2(200, 150));
    Do(object, "Play", Json::Parse("[0, 0, 1, 1]"));
    // A new Play first brings the running one to its end, here position (10, 20) with the vertical
    // part reversed.
    EXPECT_EQ(box.GetAnchoredPosition(), Vector2(10, -20));
    Frames(3, 0.05);
    EXPECT_EQ(box.GetSize(), Vector2(1, 1));
    Do(object, "UpdateRectTransform", Json::Parse("[3, 4, 5, 6]"));
    EXPECT_EQ(box.GetAnchoredPosition(), Vector2(-3, 4));
    EXPECT_EQ(box.GetSize(), Vector2(5, 6));
}

TEST_F(MediatorsTest, AStateClosesItsPopupAndTellsTheCaller) {
    SceneObject& screen = Build(R"({"name": "Screen", "EventDiary": {}, "BlackboardHolder": {},
        "GraphOwner": {"graph": {"type": "EventTable", "on": {"Closed": "Note", "Leaving": "Note"}}},
        "children": [{"name": "Popup", "BlackboardHolder": {"variables": {"caller": {"Engine.SceneObject": ".."}}},
            "Animator": {"graph": {"states": {"Idle": 0, "Close": {"length": 1, "behaviours": [
                {"type": "SendEvent", "eventName": "Leaving"}, {"type": "CloseContentPopup", "eventName": "Closed"}]}}}}}]})");
    Frames(1);
    screen.GetBelow<Animator>()->SetTrigger("Close");
    Frames(3);
    // A note ends with a space even if it has no words, so two characters mean that both Leaving
    // and Closed reached the screen.
    EXPECT_EQ(screen.Get<EventDiary>()->Take().size(), 2u) << "two notes without words";
    EXPECT_FALSE(screen.Find("Popup"));
}

TEST_F(MediatorsTest, AStateTellsTheBarsAndGoesBackToItsPool) {
    const SceneObject& pool = Build(R"({"name": "Pool", "ObjectPool": {"template": "Spark"}, "children": [
        {"name": "Spark", "active": false, "PooledObject": {}, "Animator": {"graph": {"states": {"Idle": 0,
            "Fade": {"length": 1, "behaviours": [
                {"type": "SendMetaUIEvent", "eventName": "Faded"}, {"type": "ReturnToPoolSceneObject"}]}}}}}]})");
    // Must exist before the trigger is set, as it hears only events sent during its life.
    const ZaruDovido::Slot::EventWatch faded("OnMetaUIEvent", "Faded");
    SceneObject& spark = *pool.Get<ObjectPool>()->GetObject(true)->sceneObject;
    spark.Get<Animator>()->SetTrigger("Fade");
    Frames(3);
    EXPECT_TRUE(faded.heard);
    // Getting the same object again proves that the state gave it back to the pool instead of
    // destroying it.
    EXPECT_EQ(pool.Get<ObjectPool>()->GetObject(true)->sceneObject, &spark);
}

TEST_F(MediatorsTest, ASpriteIsFittedToARectangle) {
    SceneObject& object =
        Build(R"({"name": "Sprite", "size": [100, 30], "scale": [3, 3], "SpriteRenderer": {"sprite": {"emoji": "🍒"}},
        "SpriteSizeFitter": {"target": ".", "horizontalFit": "FitToTarget", "verticalFit": "FitToOrigin"}})");
    Frames(1);
    // The sprite's own width isn't fixed here, so the product is compared: scale times width has
    // to fill the 100 of the rectangle. FitToOrigin ignores the rectangle and the starting scale
    // of 3, and gives 1.
    EXPECT_FLOAT_EQ(object.transform.scale.x * object.Get<SpriteRenderer>()->sprite->GetSize().x, 100);
    EXPECT_EQ(object.transform.scale.y, 1);
}

}
