/*
 * Moves animators, weighted positions, splines and particles through frames of chosen length and
 * checks where they end up. BuildAnimated makes an object from JSON whose animator has a single
 * state, so no transition uses up a parameter and the tests can read what the components have set.
 * The Notebook on the same object records calls that content binds to events. SplineTest adds a
 * path of two curves and a bare object for the walkers, and its expected positions and numbers of
 * frames follow from the points of the path.
 */
#include <fmt/format.h>

#include <map>

#include "engine/motion/TestAssets.h"
#include "engine/motion/animator/Animator.h"
#include "engine/motion/particles/Particles.h"
#include "engine/ui/UiTest.h"
#include "ui/effects/WeightControllers.h"
#include "ui/effects/splines/SplineWalker.h"

using namespace RedoDoror;

namespace Test {

// Writes down what it is told.
class Notebook : public Component {
    OBJECT(Notebook)

    std::string notes;

    void Note(std::string text) { notes += text + ' '; }
    // Empties the notes as it returns them, so each check sees just what has come since the last
    // one.
    std::string Take() { return std::exchange(notes, ""); }
};
// Makes Note known by name, so that content can bind it with "call": "Note". Its parameter is a
// string, so events with numbers arrive as text, 2.5 as "2.5".
DESCRIBE(Notebook, Component, OPERATIONS(Note))

}

namespace {

struct EffectsTest : Test::UiTest {
    // An object with a notebook, an animator with these parameters, and the components.
    SceneObject& BuildAnimated(std::string_view parameters, std::string_view components) {
        // The parameters are JSON objects separated by commas and may be left empty. Doubled
        // braces are single ones in the result of fmt, and the lone pair is where the parameters
        // go.
        assets.Add<MotionGraph>("graph", fmt::format(R"({{"parameters": [{}], "layers": [{{"states": [
            {{"name": "Idle"}}]}}]}})",
                                                     parameters));
        Content content("test", &assets);
        // The components follow a comma, so unlike the parameters they must not be empty. A test
        // that needs none passes a plain Rectangle.
        const auto json = fmt::format(R"({{"name": "It", "components": [{{"type": "Test.Notebook"}},
            {{"type": "Animator", "graph": "graph"}}, {}]}})",
                                      components);
        SceneObject& built = BuildSceneObject(Json::Parse(json), nullptr, content);
        // Stops a mistake in the JSON here, where it would otherwise show up as some later check
        // that fails.
        EXPECT_EQ(content.GetFaults(), 0);
        return built;
    }

    ::Test::TestAssets assets;
};

}

TEST_F(EffectsTest, EventsOfContentSetTheParametersOfAnAnimator) {
    SceneObject& object = BuildAnimated(
        R"({"name": "Pressed", "kind": "Bool"}, {"name": "Click", "kind": "Trigger"}, {"name": "Lit", "kind": "Bool"},
           {"name": "Fill", "kind": "Float"}, {"name": "Level", "kind": "Int", "value": 4},
           {"name": "Win2", "kind": "Trigger"}, {"name": "Win-1", "kind": "Trigger"})",
        R"({"type": "RedoDoror.AnimatorButton"}, {"type": "RedoDoror.AnimatorSetBool", "propertyName": "Lit"},
           {"type": "RedoDoror.AnimatorSetFloat", "propertyName": "Fill"}, {"type": "RedoDoror.AnimatorSpeed",
           "speed": 2}, {"type": "RedoDoror.AnimatorSetInt", "propertyName": "Level"},
           {"type": "RedoDoror.AnimatorSetTrigger", "propertyName": "Win"})");
    const Animator& animator = *object.Get<Animator>();
    EXPECT_EQ(animator.speed, 2);
    const struct {
        const char *call, *with, *parameter;
        // Read with GetFloat whatever the kind of the parameter, so 1 also stands for a bool that
        // is true or a trigger that is set. The order of the rows matters, since they build on
        // each other: Lit goes to 1, to 0 and to 1 again, and Level goes from 4 to 5. The triggers
        // by index join the name and the number, "Win" and -1 to "Win-1".
        float value;
    } CASES[] = {
        {"OnButtonPress", "true", "Pressed", 1},
        {"OnButtonClick", "null", "Click", 1},
        {"Toggle", "null", "Lit", 1},
        {"Toggle", "null", "Lit", 0},
        {"SetTrue", "null", "Lit", 1},
        {"SetFloat", "0.25", "Fill", 0.25f},
        {"Increase", "null", "Level", 5},
        {"SetTriggerByIndex", "2", "Win2", 1},
        {"SetTriggerByIndex", "-1", "Win-1", 1},
    };
    for (const auto& [call, with, parameter, value] : CASES) {
        // Animators have operations of the same names, for parameters that are named.
        for (const auto& component : object.GetComponents())
            if (const Operation* const operation = component->GetClass().FindOperation(call);
                operation && !component->Cast<Animator>()) {
                std::vector<Value> arguments;
                // The type of the parameter decides how the JSON is read, so 2 becomes whatever
                // number the operation takes. An operation without parameters skips this loop, and
                // its "null" is not read.
                for (const Engine::Type* const type : operation->parameters) {
                    Content content("call");
                    type->Read(arguments.emplace_back(*type).Data(), Json::Parse(with), content);
                }
                operation->call(*component, arguments);
            }
        EXPECT_EQ(animator.GetFloat(parameter), value) << call;
    }
}

TEST_F(EffectsTest, ChanceSetsParametersAfterEachWait) {
    // A fixed start for the random numbers, so the counts below come out the same in each run.
    Random::Seed(5);
    SceneObject& object = BuildAnimated(
        R"({"name": "Pose", "kind": "Int", "value": 9}, {"name": "Now", "kind": "Trigger"},
           {"name": "A", "kind": "Trigger"}, {"name": "B", "kind": "Trigger"})",
        R"({"type": "RedoDoror.AnimatorRandomInteger", "minTime": 1, "maxTime": 1, "key": "Pose", "minValue": 0,
            "maxValue": 3, "subKey": "Now"}, {"type": "RedoDoror.AnimatorRandomTrigger", "minTime": 1, "maxTime": 1,
            "value": [{"trigger": "A", "rate": 0.2}, {"trigger": "B", "rate": 0.5}]})");
    Animator& animator = *object.Get<Animator>();
    std::map<int, int> poses;
    int a = 0, b = 0;
    const auto wait = [&](double seconds) {
        // Makes frames of a quarter of a second, 3 for 0.75 and 4 for 1. The small margin keeps a
        // rounding error in the sum from adding a frame.
        for (double past = 0; past < seconds - 1e-6; past += 0.25) Frame(0.25);
    };
    // The changes come at whole seconds. After this start each look in the loop falls at 1.75,
    // 2.75 and so on, well clear of them, so there is exactly one change between two looks.
    wait(0.75);
    EXPECT_EQ(animator.GetInt("Pose"), 9) << "the first change comes after the first wait";
    for (int i = 0; i < 300; ++i) {
        wait(1);
        ++poses[animator.GetInt("Pose")];
        EXPECT_TRUE(animator.GetBool("Now"));
        a += animator.GetBool("A"), b += animator.GetBool("B");
        // No transition uses the triggers up, so they are reset by hand. Otherwise one hit would
        // be counted again in the following rounds.
        for (const char* trigger : {"Now", "A", "B"}) animator.ResetTrigger(trigger);
    }
    // The maximum of 3 is not reached itself: the poses are 0, 1 and 2.
    EXPECT_EQ(poses.size(), 3u);
    EXPECT_EQ(poses.begin()->first, 0);
    // The rates are limits for one draw and not separate chances. Below 0.2 comes A, 300 * 0.2 =
    // 60 times, and from there to 0.5 comes B, 300 * 0.3 = 90 times.
    EXPECT_NEAR(a, 60, 20);
    EXPECT_NEAR(b, 90, 25) << "half of the time neither comes";

    // 9 lies outside the range of the component, so any change that it still made in the next 3
    // seconds would be seen.
    object.Get<Animator>()->SetInt("Pose", 9);
    for (const auto& component : object.GetComponents())
        if (component->GetClass().name == "RedoDoror.AnimatorRandomInteger") component->SetEnabled(false);
    wait(3);
    EXPECT_EQ(animator.GetInt("Pose"), 9);
}

TEST_F(EffectsTest, CallsOfClipsBecomeEventsAtOnceOrAtTheEndOfTheFrame) {
    SceneObject& object = BuildAnimated("", R"({"type": "RedoDoror.AnimationEventTrigger",
            "onTriggerFloat": [{"target": ".", "call": "Note"}]},
        {"type": "RedoDoror.AnimationSimpleEventTrigger", "onF": [{"target": ".", "call": "Note", "with": "F"}]},
        {"type": "RedoDoror.AnimationSimpleIntEventTrigger", "onA": [{"target": ".", "call": "Note"}],
            "onC": [{"target": ".", "call": "Note"}]},
        {"type": "RedoDoror.AnimationSimpleStringEventTrigger", "onB": [{"target": ".", "call": "Note"}]})");
    auto& notebook = *object.Get<::Test::Notebook>();
    // The first kind of trigger calls what is bound within Send itself, so the note is there
    // without a frame.
    Send(object, "TriggerAnimationEventFloat", Json::Parse("2.5"));
    EXPECT_EQ(notebook.Take(), "2.5 ");
    // The simple triggers wait for the end of the frame. They are three components, yet their
    // events must come out in the order in which they were sent and not one component after the
    // other. Nothing is bound to OnDi, so the 7 leaves no note.
    Send(object, "OnCi", Json::Parse("3"));
    Send(object, "OnAi", Json::Parse("4"));
    Send(object, "OnBs", Json::Parse(R"("five")"));
    Send(object, "OnCi", Json::Parse("6"));
    Send(object, "OnDi", Json::Parse("7"));
    // The names with an i or s at the end belong to the other components, so OnF has just one
    // receiver.
    EXPECT_EQ(Send(object, "OnF"), 1);
    EXPECT_EQ(notebook.Take(), "");
    Frame();
    EXPECT_EQ(notebook.Take(), "3 4 five 6 F ");
    // A second frame shows that the events waiting were dropped once they had been called.
    Frame();
    EXPECT_EQ(notebook.Take(), "");
}

TEST_F(EffectsTest, WeightsPlaceAnObjectBetweenTwoOthers) {
    SceneObject &from = SceneObject::Create("From"), &to = SceneObject::Create("To"), &it = SceneObject::Create("It");
    to.transform.position = {10, 0};
    auto& controller = it.Add<DirectionalWeightPositionController>([](auto& added) {
        added.width = 2;
        added.height = 3;
    });
    const auto place = [&](Vector3 weight) {
        controller.weight = weight;
        Frame();
        return it.transform.position;
    };
    EXPECT_EQ(place({1, 0.5f, 0}), Vector3()) << "not before both ends are known";
    controller.from = &from;
    controller.to = &to;
    // The weight's y goes from one end to the other, x to the side times the width, and z into
    // negative z times the height. So {1, 0.5, 0} is half of 10 along the way and 1 * 2 beside it.
    EXPECT_EQ(place({1, 0.5f, 0}), Vector3(5, 2, 0));
    EXPECT_EQ(place({0, 1, 1}), Vector3(10, 0, -3));
    // Both ends now lie at the same place, so there is no direction from which to take a side. The
    // x of the weight must then add nothing, while the height still counts.
    to.transform.position = {};
    EXPECT_EQ(place({1, 0.5f, 1}), Vector3(0, 0, -3)) << "without a way there is no side";
}

namespace {

struct SplineTest : EffectsTest {
    // From (0, 0) up to (0, 3) and to the right to (3, 3).
    BezierSpline& spline = SceneObject::Create("Path").Add<BezierSpline>([](BezierSpline& s) {
        // Two cubic curves share the point at index 3, so n curves take 3n + 1 points. The handles
        // lie at thirds of straight lines, which makes the pace along each curve even and the
        // expected positions easy to work out.
        s.points = {{0, 0}, {0, 1}, {0, 2}, {0, 3}, {1, 3}, {2, 3}, {3, 3}};
        // Three times Free, one mode for each of the points 0, 3 and 6 that the path runs through.
        // The handles beside such a point share its mode.
        s.modes = {3, BezierControlPointMode::Free};
    });
    SceneObject& object = SceneObject::Create("Walker");
};

void ExpectNear(Vector3 a, Vector3 b) { EXPECT_LT(Length(a - b), 1e-3f) << a.x << ' ' << a.y << ' ' << a.z; }

}

TEST_F(SplineTest, APathIsMeasuredInTheWorld) {
    spline.sceneObject->transform.position = {10, 0};
    spline.sceneObject->transform.scale = {2, 2, 2};
    const struct {
        float t;
        // Half of t belongs to each curve. At 0.25 the local point is (0, 1.5), which scale and
        // position turn into (10, 3). At 0.5 the direction is already that of the second curve,
        // and a t of 2 is held at the end. Directions have length 1 despite the scale.
        Vector3 point, direction;
    } CASES[] = {{0, {10, 0}, {0, 1}}, {0.25f, {10, 3}, {0, 1}}, {0.5f, {10, 6}, {1, 0}}, {2, {16, 6}, {1, 0}}};
    for (const auto& [t, point, direction] : CASES) {
        ExpectNear(spline.GetPoint(t), point);
        ExpectNear(spline.GetDirection(t), direction);
    }
    EXPECT_NEAR(spline.GetLength(), 12, 1e-3);
    // Receives the place on the path. (12, 6) is a third of the way along the second curve, so t
    // is 0.5 + 0.5 / 3, about 0.667.
    float t = 0;
    ExpectNear(spline.FindNearestPointTo({12, 7}, t, 12), {12, 6});
    EXPECT_NEAR(t, 0.667f, 0.01f);
    EXPECT_EQ(spline.MoveAlong(0.3f, 5, 0), 0.3f);
}

TEST_F(SplineTest, HandlesKeepToTheirMode) {
    // The handle before the point stays and the one after it gives way: (0, 2) mirrored at (0, 3)
    // is (0, 4).
    spline.SetControlPointMode(3, BezierControlPointMode::Mirrored);
    EXPECT_EQ(spline.GetControlPoint(4), Vector3(0, 4));
    spline.SetControlPoint(4, {2, 3});
    EXPECT_EQ(spline.GetControlPoint(2), Vector3(-2, 3));
    // Index 4 is a handle, so this sets the mode of point 3 beside it. Aligned handles share a
    // line but keep their own lengths: handle 2 is 2 away from the point, so it goes to (0, 1)
    // although the other one is now 5 away.
    spline.SetControlPointMode(4, BezierControlPointMode::Aligned);
    spline.SetControlPoint(4, {0, 8});
    ExpectNear(spline.GetControlPoint(2), {0, 1});
    spline.SetControlPoint(3, {1, 3});
    EXPECT_EQ(spline.GetControlPoint(4), Vector3(1, 8)) << "they go with their point";

    // The first and the last point become one place, so moving point 6 below also moves point 0. A
    // curve added later must end there again.
    spline.SetLoop(true);
    EXPECT_EQ(spline.points.back(), spline.points.front());
    spline.SetControlPoint(6, {5, 5});
    EXPECT_EQ(spline.points.front(), Vector3(5, 5));
    spline.AddCurve();
    EXPECT_EQ(spline.GetCurveCount(), 3);
    EXPECT_EQ(spline.points.back(), Vector3(5, 5));
    EXPECT_EQ(spline.modes.size(), 4u);
}

TEST_F(SplineTest, AWalkerTravelsTheWayRound) {
    auto& walker = object.Add<SplineWalker>([&](SplineWalker& w) { w.spline = &spline; });
    const auto stand = [&](float position) {
        walker.position = position;
        Frame();
        return object.transform.position;
    };
    ExpectNear(stand(1.25f), {3, 3});
    ExpectNear(object.WorldRotation() * Vector3(0, 0, 1), {1, 0, 0});
    // Written to the field, this does not join the ends of the path, it just makes positions wrap.
    // Both 1.25 and -0.75 then mean 0.25, where 1.25 was held at the end before.
    spline.loop = true;
    ExpectNear(stand(1.25f), {0, 1.5f});
    ExpectNear(stand(-0.75f), {0, 1.5f});

    const struct {
        // The sign of the velocity picks the direction and not the distance to the target. From
        // 0.8 to 0.2 with 2 the walker passes the end, 0.2 + 0.2 = 0.4. A way of 0.4 takes 0.4 * 7
        // * 3 / 2 = 4.2 seconds, or 420 frames, and one of 0.6 takes 630.
        float from, to, velocity, way;
    } CASES[] = {{0.8f, 0.2f, 2, 0.4f}, {0.2f, 0.8f, -2, 0.4f}, {0.2f, 0.8f, 2, 0.6f}};
    for (const auto& [from, to, velocity, way] : CASES) {
        walker.position = from;
        walker.MoveTo(to, velocity, 4);
        int frames = 0;
        // Ends at exact equality, so the walker must land on the target itself and not just close
        // to it. The limit keeps a walker that misses it from running forever.
        for (; walker.position != to && frames < 1000; ++frames) Frame(0.01);
        // Each curve is 3 long, with a speed of 3 all along, and there are 7 points.
        EXPECT_NEAR(static_cast<float>(frames), way * 7 * 3 / 2 * 100, 3) << from << " to " << to;
    }
    // With no velocity it would never arrive, so it is put at the target at once, without a frame.
    walker.MoveTo(0.4f, 0, 1);
    EXPECT_EQ(walker.position, 0.4f);
}

TEST_F(SplineTest, AWalkerLeavesAPointWhoseHandleLiesOnIt) {
    // The first handle lies on its point, so the speed of the curve at the start is 0. A step that
    // is divided by that speed has no finite size there, yet the walker must set off with a small
    // one.
    spline.points = {{0, 0}, {0, 0}, {3, 0}, {3, 0}};
    auto& walker = object.Add<SplineWalker>([&](SplineWalker& w) { w.spline = &spline; });
    walker.MoveTo(1, 1, 4);
    Frame(0.01);
    EXPECT_GT(walker.position, 0);
    EXPECT_LT(walker.position, 0.2f) << "it doesn't jump to the end";
}

TEST_F(SplineTest, AFlatWalkerShowsItsSector) {
    SceneObject& animated = BuildAnimated(R"({"name": "Rotation", "kind": "Int"})", R"({"type": "Rectangle"})");
    object.Add<SplineWalker2D>([&](SplineWalker2D& w) {
        w.spline = &spline;
        w.applyRotation = true;
        w.animator = animated.Get<Animator>();
    });
    // Each sector is a quarter turn around up, right, down or left, numbered in the direction of
    // negative angles. The angles 44, 46 and 134 lie close to the borders at 45 and 135 degrees.
    for (const auto& [angle, sector] : {std::pair(0, 0), {44, 0}, {46, 3}, {-46, 1}, {-90, 1}, {180, 2}, {134, 3}}) {
        const Vector3 way = Quaternion::Axis({0, 0, 1}, static_cast<float>(angle)) * Vector3(0, 1, 0);
        spline.points = {{}, way, way * 2, way * 3};
        Frame();
        EXPECT_EQ(animated.Get<Animator>()->GetInt("Rotation"), sector) << angle;
        // The walker's own y axis points along the path, where the walker in space turns its z
        // axis that way.
        ExpectNear(object.transform.rotation * Vector3(0, 1, 0), way);
    }
}

TEST_F(SplineTest, ParticlesFlyAlongIt) {
    // The path hangs below the source, so it starts at 7 - 6 = 1 in the world and ends at 4. A
    // rate of 0 leaves the two particles emitted by hand as the only ones.
    SceneObject& source = Build(R"({"name": "Source", "at": [7, 7], "components": [
        {"type": "Particles", "rate": 0, "speed": 0.5, "lifetime": 5},
        {"type": "RedoDoror.SplineFollowerParticles", "spline": "Path"}], "children": [
        {"name": "Path", "at": [-6, -7], "components": [
            {"type": "RedoDoror.BezierSpline", "points": [[0, 0], [1, 0], [2, 0], [3, 0]]}]}]})");
    auto& particles = *source.Get<Particles>();
    particles.Emit(2);
    // The speed of 0.5 is a share of the path per second, so 5 frames of 0.1 cover a quarter of
    // it. After 2 seconds the particles are at the end and stay there, as their lifetime is 5.
    for (const float way : {0.25f, 0.5f, 0.75f, 1.0f, 1.0f}) {
        for (int i = 0; i < 5; ++i) Frame(0.1);
        // Stops the test if the particles are gone, since the loop below would then check nothing.
        ASSERT_EQ(particles.GetParticles().size(), 2u);
        for (const Particle& particle : particles.GetParticles())
            ExpectNear(source.WorldMatrix().Point(particle.position), {1 + way * 3, 0});
    }
}
