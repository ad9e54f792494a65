/*
 * Checks tweens from the course of a whole sequence down to single curves and properties. Most
 * tests use Make, which builds an object that moves over three points and writes each end of a
 * segment into the string course. They then run frames and compare course or the position. The
 * others call strategies directly, or build their own objects for colours, splines and pages.
 */
#include "core/variables/VariableAsset.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engines2/Stage.h"
#include "slot/engines2/tweens/TweenMediator.h"

namespace RedoDoror {

struct TweensTest : StageTest {
    TweensTest() {
        assets.Add("Linear", R"({"type": "TweenEase"})");
        assets.Add("Spring", R"({"type": "TweenPID", "frequency": 4, "damping": 1})");
    }
    // Moves its object from x = 0 over 1 to 2, and notes where each segment has ended.
    TweenMediator& Make(const std::string& fields, const std::string& tween = R"("Linear", "duration": 0.1)") {
        // The tween text is pasted behind its key, so it can bring more fields along: the default
        // one also sets the duration.
        const auto point = [&](int x) { return fmt::format(R"({{"value": [{}, 0, 0], "tween": {}}})", x, tween); };
        auto& made = *Build(fmt::format(R"({{"name": "Mover", "TweenVector3": {{"target": ".", {},
            "propertyInjector": {{"type": "PositionPropertyStrategy"}}, "sequence": [{}, {}, {}]}}}})",
                                        fields, point(0), point(1), point(2)))
                          .Get<TweenMediator>();
        // Points to the object made last. The listeners read through this member, so an earlier
        // tween that still ran would note the new object's position.
        place = &made.sceneObject->transform.position;
        course.clear();
        // Adds the rounded x when a segment ends, and the next listener a dot when the sequence
        // does. From 0 over 1 to 2 this gives "12.".
        made.onCompleteStep.listeners.Add([this] { course += std::to_string(std::lround(place->x)); });
        made.onCompleteSequence.listeners.Add([this] { course += '.'; });
        return made;
    }

    Vector3* place = nullptr;
    std::string course;
};

TEST_F(TweensTest, EachKindOfLoopTakesItsCourse) {
    // A segment of 0.1 s ends in its second frame of 0.06 s, and the time left over isn't carried
    // on. So 13 frames complete six segments, which is "12.12.12." for a plain loop. Circle has a
    // third segment back to 0, and PingPong returns over 1.
    for (const auto& [mode, loop, expected] : {std::tuple{"DoNothing", "Loop", "1"},
                                               {"Sequence", "None", "12."},
                                               {"Sequence", "Circle", "120."},
                                               {"Loop", "Loop", "12.12.12."},
                                               {"Loop", "Circle", "120.120."},
                                               {"Loop", "PingPong", "12.10.12."}}) {
        TweenMediator& tween = Make(fmt::format(R"("playMode": "{}", "loopType": "{}")", mode, loop));
        Frames(13, 0.06);
        EXPECT_EQ(course, expected) << mode << loop;
        // Switching the object off puts it back to the start, and also keeps this tween from
        // writing into the course of the next one.
        tween.sceneObject->SetActive(false);
        EXPECT_EQ(place->x, 0);
    }
}

TEST_F(TweensTest, StepsGoForthAndBackAlsoOnASpring) {
    for (const char* const strategy : {R"("Linear", "duration": 0.1)", R"("Spring")"}) {
        TweenMediator& tween = Make(R"("playMode": "Step", "enableAction": "DoNothing")", strategy);
        // Goes 0 to 1, 1 to 2, back to 1 and again to 2. The spring has no duration, so each step
        // gets 100 frames, or 2 s, to come to rest.
        for (const auto go :
             {&TweenMediator::Play, &TweenMediator::Play, &TweenMediator::Rewind, &TweenMediator::Play}) {
            (tween.*go)();
            Frames(100);
        }
        EXPECT_EQ(course, "1212") << strategy;
    }
}

TEST_F(TweensTest, BlendsPausesIsScrubbedAndLeavesWhatIsLocked) {
    TweenMediator& tween = Make(R"("interruptMode": "Blend", "constraints": {"y": true}, "enableAction": "DoNothing")");
    *place = {0.5f, 7};
    // Blend starts from the present place and not from the first point. Half of the 0.1 s leads
    // from 0.5 halfway to 1, which is 0.75, and y keeps its 7 because it is locked.
    tween.Play();
    Frames(1, 0.05);
    EXPECT_EQ(*place, Vector3(0.75f, 7));
    // Expected to leave the object where it is, unlike the same call below, once timeControl is
    // Manual.
    tween.SetPlayingOffset(0);
    tween.Pause();
    Frames(9);
    EXPECT_EQ(place->x, 0.75f);
    tween.timeControl = TimeControl::Manual;
    // With Reset the segment runs from its own start again, so an offset of 0.25 between 0 and 1
    // gives 0.25 and not a blend from 0.75.
    tween.interruptMode = TweenInterruptMode::Reset;
    tween.SetPlayingOffset(0.25f);
    EXPECT_EQ(place->x, 0.25f);
}

TEST_F(TweensTest, ALoopThatTakesNoTimeLeavesTheFrameAndItsEventsMayStopIt) {
    // Without a duration a segment ends at once, so a loop that went on for as long as time was
    // left would never return from the frame.
    TweenMediator& tween = Make(R"("playMode": "Loop", "loopType": "Circle")", R"("Linear")");
    Frames(1);
    EXPECT_LT(course.size(), 10u);
    // Stops the tween from within its own event. The step that raised it is still noted, but
    // neither another step nor the dot may follow.
    tween.onCompleteStep.listeners.Add(Bind(&tween, &TweenMediator::Stop));
    course.clear();
    Frames(5);
    EXPECT_EQ(course.size(), 1u);
}

TEST_F(TweensTest, AVariableChoosesTheSegment) {
    auto& step = assets.Add<VariableInt>("Step", "{}");
    TweenMediator& tween = Make(R"("enableAction": "DoNothing")");
    Content content("test", &assets);
    // The controller is found by its class name, and its mediator is set through the field's
    // description, as its type isn't known here.
    tween.sceneObject->Add(*Class::Find("TweenManualStepController"), [&](Component& added) {
        ReadFields(added, Json::Object{{"step", "Step"}}, content);
        *static_cast<Ref<TweenMediator>*>(added.GetClass().FindField("mediator")->at(&added)) = &tween;
    });
    // Value 2 chooses the segment from 1 to 2. The object jumps to its start at once and reaches
    // the end within 6 frames, 0.12 s. Value 0 takes it straight back to the first point.
    step.SetValue(2);
    EXPECT_EQ(place->x, 1);
    Frames(6);
    EXPECT_EQ(place->x, 2);
    step.SetValue(0);
    EXPECT_EQ(place->x, 0);
}

TEST_F(TweensTest, AWideElasticCurveSetsOutTowardsItsEnd) {
    // With amplitude 2 the wave has faded to 2 * 2^-0.5 = 1.4142 at a distance of 0.05. InElastic
    // shows it in full, OutElastic adds half of it to 1, which is 1.7071, and InOutElastic adds a
    // quarter, 1.3536.
    for (const auto& [ease, time, expected] :
         {std::tuple{"OutElastic", 0.05f, 1.7071f}, {"InOutElastic", 0.525f, 1.3536f}, {"InElastic", 0.95f, 1.4142f}}) {
        const auto& curve = assets.Add<TweenStrategy>(
            ease, fmt::format(R"({{"type": "TweenEase", "easeType": "{}", "overshootOrAmplitude": 2}})", ease));
        EXPECT_NEAR(curve.Evaluate(time), expected, 0.001) << ease;
    }
}

TEST_F(TweensTest, PropertiesAreReadAsTheyWereWritten) {
    Component& object =
        *Build(R"({"name": "Thing", "SpriteRenderer": {}, "SplineWalker": {}, "CanvasGroup": {}})").Get<Component>();
    // Makes a new strategy on each call, so a value that is read back must have been kept by the
    // component.
    const auto strategy = [&](const std::string& kind) -> const PropertyStrategy& {
        return assets.Add<PropertyStrategy>(kind, R"({"type": ")" + kind + R"(PropertyStrategy"})");
    };
    // A spline percentage wraps round, 1.25 to 0.25 and -0.25 to 0.75, but exactly 1 stays 1, so
    // that an end can be reached. A colour has no single value: it reads as 0.
    for (const auto& [kind, written, read] : {std::tuple{"SplinePercent", 1.25f, 0.25f},
                                              {"SplinePercent", -0.25f, 0.75f},
                                              {"SplinePercent", 1, 1},
                                              {"CanvasGroupAlpha", 0.5f, 0.5f},
                                              {"SpriteColor", 0.5f, 0}}) {
        strategy(kind).SetSingle(object, written);
        EXPECT_EQ(strategy(kind).GetSingle(object), read) << kind;
    }
    strategy("SpriteColor").SetColor(object, {1, 0, 0, 1});
    EXPECT_EQ(strategy("SpriteColor").GetColor(object), Color(1, 0, 0, 1));
    // A strategy that has no colour answers white.
    EXPECT_EQ(strategy("Scale").GetColor(object), Color(1, 1, 1, 1));
}

TEST_F(TweensTest, PagesAndRotations) {
    const auto& pages = assets.Add<PropertyStrategy>("Pages", R"({"type": "PagePositionPropertyStrategy"})");
    auto& row = *Build(R"({"name": "Row", "size": [1000, 10], "children": [
        {"name": "0"}, {"name": "1"}, {"name": "2"}, {"name": "3"}, {"name": "4"}]})")
                     .Get<Rectangle>();
    // Five pages share a width of 1000, so each is 200 wide and page 2 is in the middle. Page 4
    // puts the row at (2 - 4) * 200 = -400, and a row at 200 shows page 2 - 200 / 200 = 1. The y
    // is passed on as it is.
    pages.SetVector3(row, {4, 3});
    EXPECT_EQ(row.GetAnchoredPosition(), Vector2(-400, 3));
    row.SetAnchoredPosition({200, 0});
    EXPECT_EQ(pages.GetVector3(row).x, 1);

    const auto& linear = assets.Add<TweenStrategy>("Linear", R"({"type": "TweenEase"})");
    // Takes the short way through 0: from 340, which is -20, to 60 the middle is 20. Averaging the
    // angles would give 200.
    const Quaternion half = linear.UpdateTween(Quaternion::Angles({0, 0, 340}), Quaternion::Angles({0, 0, 60}), 0.5f);
    EXPECT_NEAR(half.Angles().z, 20, 0.01);
}

TEST_F(TweensTest, APointMayBeAComponentThatAnotherObjectLends) {
    const auto& lent = assets.Add<VariableComponent>("Lent", "{}");
    SceneObject& leader = Build(
        R"({"name": "Leader", "Image": {"color": [1, 0, 0, 1]}, "DynamicComponent": {"source": ".", "target": "Lent"}})");
    const SceneObject& follower = Build(R"({"name": "Follower", "Image": {}, "TweenColor": {"target": ".",
        "propertyInjector": {"type": "ImageColorPropertyStrategy"}, "constraints": {"a": true}, "sequence": [
            {"value": [0, 0, 0, 0], "duration": 0.1, "tween": "Linear"}, {"targetMode": "Dynamic", "dynamicReference": "Lent"}]}})");
    Frames(2);
    // Changed in the middle of the segment: the follower must end at the new green, so the lent
    // component is read while the tween runs. Its own alpha is locked and stays 1.
    leader.Get<Image>()->color = {0, 1, 0, 0};
    Frames(6);
    EXPECT_EQ(follower.Get<Image>()->color, Color(0, 1, 0, 1));
    Destroy(leader);
    // A frame after the leader is gone the variable must be empty, so that it doesn't refer to a
    // destroyed component.
    Frames(1);
    EXPECT_FALSE(lent.value);
}

}
