/*
 * Checks the linear wheels: where they stop, what they report on the way and how they carry on
 * after long frames and halts. WheelTest uses a plain wheel with ten fixed segments,
 * ExpandableWheelTest one that takes its segments from a pool and can widen its jackpots, and
 * WheelTasksTest drives the latter through graph tasks. The wheels move only while the world runs
 * frames, so tests set a target, start the spin and then run frames until IsSpinning is false.
 * Listeners collect the passed segments and count the stops for the checks afterwards.
 */
#include <gtest/gtest.h>

#include "core/pools/PooledObject.h"
#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "graph/BlackboardHolder.h"
#include "graph/tasks/Lists.h"
#include "slot/engine/wheels/ExpandableAnimationLinearWheel.h"

using namespace RedoDoror;

namespace {

struct WheelTest : testing::Test {
    WheelTest() {
        // The centers run from -450 to 450 in steps of 100, so a full round is 1000 long.
        for (int i = 0; i < 10; ++i) AddSegment(100 * static_cast<float>(i) - 450);
        wheel.onChangedSegment.listeners.Add([&](int segment) { passed.push_back(segment); });
        wheel.onStoppedLinearWheel.listeners.Add([&] { ++stops; });
    }
    void AddSegment(float at) {
        SceneObject& object = SceneObject::Create("Segment", wheel.sceneObject);
        // The height of 7 is there to show that spinning changes x alone.
        object.Add<Rectangle>().SetAnchoredPosition({at, 7});
        wheel.segmentList.push_back(&object.Add<HorizontalWheelSegment>());
        // The wheel's measures depend on its segments, so they are refreshed after each one is
        // added.
        wheel.UpdateWheelRectInfo();
    }
    void RunUntilStopped(float longestFrame) {
        // Random frame lengths make sure that the result does not depend on a fixed step. The
        // limit keeps a wheel that never stops from hanging the test.
        for (int i = 0; i < 20000 && wheel.IsSpinning(); ++i) world.Frame(Random::Range(0.001f, longestFrame));
        EXPECT_FALSE(wheel.IsSpinning());
    }

    World world;
    AnimationLinearWheel& wheel = SceneObject::Create("Wheel").Add<AnimationLinearWheel>();
    std::vector<int> passed;
    int stops = 0;
};

}

TEST_F(WheelTest, StopsOnTheDesiredSegmentHoweverLongAFrameTakes) {
    wheel.minimumSpinCount = 2;
    wheel.wheelPointerPosition = 20;
    for (const bool upward : {true, false})
        for (const float longestFrame : {0.002f, 0.02f, 0.4f})
            for (const float time : {0.25f, 1.0f}) {
                // The wheel is not reset between spins, so each one starts where the last ended.
                const int segment = Random::Range(0, 10);
                wheel.upward = upward;
                wheel.animationTime = time;
                passed.clear();
                wheel.SetDesiredSegment(segment);
                // Two full rounds are 2000, and the way to the segment adds at most one more. From
                // the start, segment 0 at -450 is 470 left of the pointer at 20: that makes 2470
                // to the right or 2530 to the left.
                EXPECT_GE(wheel.desiredDistance, 2000);
                EXPECT_LE(wheel.desiredDistance, 3000);
                wheel.Simulation();
                RunUntilStopped(longestFrame);
                EXPECT_NEAR(wheel.segmentList[segment]->position(), 20, 0.02);
                // At least two rounds have gone by, so passed has entries, and the last one must
                // be the target.
                EXPECT_EQ(passed.back(), segment);
                // No gaps, whoever was moved to the other end.
                for (int i = 0; i < 10; ++i) {
                    // Segments that leave one end come back at the other, so one pair of neighbors
                    // may be 900 apart the wrong way round. Adding a round turns -900 into 100.
                    const float gap = wheel.segmentList[(i + 1) % 10]->position() - wheel.segmentList[i]->position();
                    EXPECT_NEAR(gap < 0 ? gap + 1000 : gap, 100, 0.02);
                }
            }
    // Two directions, three frame lengths and two times make 12 spins with one stop each.
    EXPECT_EQ(stops, 12);
    EXPECT_EQ(wheel.segmentList[3]->rectTransform().GetAnchoredPosition().y, 7);
}

TEST_F(WheelTest, ASpinKeepsItsDistanceUnlessItIsStopped) {
    wheel.minimumSpinCount = 1;
    wheel.SetDesiredSegment(2);
    wheel.Simulation();
    world.Frame(0.02);
    // The wheel is already on its way to segment 2, so this must not change where it lands.
    wheel.SetDesiredSegment(7);
    RunUntilStopped(0.02f);
    EXPECT_NEAR(wheel.segmentList[2]->position(), 0, 0.05);
    wheel.Simulation();
    wheel.StopWheel();
    // StopWheel ends the spin without another frame and still tells the listeners, which makes the
    // second stop.
    EXPECT_TRUE(!wheel.IsSpinning() && stops == 2);
}

TEST_F(WheelTest, SegmentsHearOfThePointer) {
    std::string heard;
    LinearWheelSegment& segment = *wheel.segmentList[7];
    segment.onEnterSelection.listeners.Add([&] { heard += "enter "; });
    segment.onExitSelection.listeners.Add([&] { heard += "exit "; });
    segment.onResetWheel.listeners.Add([&] { heard += "reset "; });
    wheel.wheelPointerPosition = 10;
    wheel.SetDesiredSegment(7);
    wheel.Simulation();
    RunUntilStopped(0.02f);
    EXPECT_EQ(heard, "enter ");
    // The reset takes the selection from the segment before it reports itself, and puts it back at
    // its first place, -450 + 7 * 100 = 250.
    wheel.ResetWheel(true, true, true);
    EXPECT_EQ(heard, "enter exit reset ");
    EXPECT_EQ(segment.position(), 250);
}

TEST_F(WheelTest, ALongFrameDelaysTheWheelAndAHaltHoldsIt) {
    // A flat curve gives an even speed: 500 in one second.
    wheel.curve = Curve::Constant(1);
    wheel.animationTime = 1;
    wheel.desiredDistance = 500;
    wheel.Simulation();
    world.Frame(0.3);
    // A frame of 0.3 seconds counts as only 0.04, which moves the wheel by 20. The rest is not
    // made up for by a jump, the spin just ends later.
    EXPECT_NEAR(wheel.segmentList[0]->position(), -450 + 500 * 0.04, 0.01);
    wheel.SetSimulationState(false);
    world.Frame(0.01);
    EXPECT_NEAR(wheel.segmentList[0]->position(), -430, 0.01);
    wheel.SetSimulationState(true);
    RunUntilStopped(0.01f);
    // Neither the cut frame nor the halt costs any distance: -450 + 500 = 50.
    EXPECT_NEAR(wheel.segmentList[0]->position(), 50, 0.01);
}

namespace {

struct ExpandableWheelTest : testing::Test {
    ExpandableWheelTest() {
        SceneObject& original = SceneObject::Create("Segment");
        // Inactive, so that the original is no segment itself and only its copies are used.
        original.SetActive(false);
        original.Add<Rectangle>();
        original.Add<PooledObject>();
        original.Add<ExpandableHorizontalWheelSegment>();
        wheel.panelTransform = &SceneObject::Create("Panel").Add<Rectangle>();
        wheel.segmentPool =
            &SceneObject::Create("Pool").Add<ObjectPool>([&](ObjectPool& pool) { pool.original = &original; });
        wheel.stopCurve = {{0, 1, 0, 0}, {0.7f, 1, 0, -1}, {1, 0, -6, -6}};
        wheel.onStoppedLinearWheel.listeners.Add([&] { ++stops; });
        // Noted by value rather than by index, so that entries can be compared without knowing the
        // order in the list.
        wheel.onChangedSegment.listeners.Add([&](int segment) { passed.push_back(Segment(segment).segmentValue); });
    }
    ExpandableHorizontalWheelSegment& Segment(int i) {
        return *Ref(wheel.segmentList[i]->Cast<ExpandableHorizontalWheelSegment>());
    }
    std::string Values() {
        std::string values;
        for (size_t i = 0; i < wheel.segmentList.size(); ++i)
            values += std::to_string(Segment(static_cast<int>(i)).segmentValue) + " ";
        return values;
    }

    World world;
    ExpandableAnimationLinearWheel& wheel = SceneObject::Create("Wheel").Add<ExpandableAnimationLinearWheel>();
    int stops = 0;
    std::vector<int> passed;  // by their values
};

}

TEST_F(ExpandableWheelTest, TakesItsSegmentsFromAPool) {
    wheel.Initialize({{1, 2, 3, 4, 5, 6, 7, 8}, {}, 0, 0});
    const Ref<LinearWheelSegment> first = wheel.segmentList[0], fourth = wheel.segmentList[3];
    wheel.Initialize({{1, 2, 3, 4, 5}, {}, 0, 0});
    EXPECT_EQ(Values(), "1 2 3 4 5 ");
    // Going from eight segments to five gives up the first three, so the fourth becomes the first
    // and is relabeled with value 1.
    EXPECT_EQ(wheel.segmentList[0], fourth);
    EXPECT_FALSE(first->IsActive());
    // Each unit is 82 long and positions are centers: 4.5 * 82 = 369. Segment 1 covers 82 to 164
    // and so holds 130, while nothing lies before 0.
    EXPECT_EQ(Segment(4).position(), 369);
    EXPECT_EQ(wheel.GetSegmentGameObject(130.0f), Segment(1).sceneObject);
    EXPECT_EQ(wheel.GetSegmentGameObject(-1.0f), nullptr);
}

TEST_F(ExpandableWheelTest, ScrollsEvenlyThenGlidesOntoAUnitOfAWidenedJackpot) {
    for (const bool upward : {true, false}) {
        stops = 0;
        wheel.upward = upward;
        // Values 3 and 7, at indexes 2 and 6, are jackpots. The wheel is to stop on index 6, at
        // unit 2 of it.
        wheel.Initialize({{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, {2, 6}, 6, 2});
        float before = Segment(0).position();
        for (int i = 0; i < 1000; ++i) {
            world.Frame(0.01);
            // A segment that changes ends jumps by the whole round of 820, ten units of 82. The
            // remainder hides that jump: a move of 3 that wraps shows as 817, which leaves 79, and
            // 82 - 79 is 3 again.
            const float moved = std::fmod(std::abs(Segment(0).position() - before), 82.0f);
            before = Segment(0).position();
            EXPECT_NEAR(std::min(moved, 82 - moved), 3, 0.05) << "also from one round to the next";
        }
        // One activation takes a jackpot from 1 unit to 2, but eight of them leave it at 8, where
        // growth ends.
        for (int i = 0; i < 8; ++i) wheel.ActivateFeature(ExpandableWheelFeatureType::ExpandJackpot);
        wheel.ActivateFeature(ExpandableWheelFeatureType::IncreaseValue);
        wheel.StopWheel();
        wheel.SetSimulationState(upward);  // a halted one glides too
        wheel.StopSpin();
        // Asking twice must not lead to a second stop, which the count below checks.
        wheel.StopSpin();
        passed.clear();
        for (int i = 0; i < 5000 && wheel.IsSpinning(); ++i) world.Frame(Random::Range(0.001f, 0.05f));
        EXPECT_EQ(stops, 1);
        EXPECT_GE(std::ssize(passed), 10);
        EXPECT_EQ(std::ranges::adjacent_find(passed), passed.end()) << "each is told once";
        // Both jackpots cover 8 units.
        const float length = 82 * 24;
        // Eight plain segments and two jackpots of 8 units make the 24 units of a round.
        for (int i = 0; i < 10; ++i) {
            const auto& segment = Segment(i);
            EXPECT_EQ(segment.additionalSegmentValue, 2);
            EXPECT_EQ(segment.jackpotSizeValue, segment.segmentValue % 4 == 3 ? 8 : 1);
            if (segment.segmentValue != 7) continue;
            // fmod keeps the sign, so two rounds are added first to get a positive place. The
            // pointer is at 0, and a place just under a full round is as near to it as one just
            // above 0.
            const float place = std::fmod(segment.GetStopPosition(2) + length * 2, length);
            EXPECT_NEAR(std::min(place, length - place), 0, 0.1);
        }
    }
}

namespace {

// A task runs on the wheel, with a blackboard for its results.
struct WheelTasksTest : ExpandableWheelTest {
    // The text starts inside the type's quotes: it gives the task's name, a closing quote and then
    // its fields. The list is executed once and no frame is run, so a task that needs time would
    // return Running.
    Status Run(const std::string& task) {
        Content content("graph.json");
        Owned<ActionList> list;
        TypeOf<Owned<ActionList>>().Read(
            &list, Json::Parse(R"({"actions": [{"type": "RedoDoror.Tasks.Actions.)" + task + "}]}"), content);
        EXPECT_EQ(content.GetFaults(), 0);
        return list->Execute(&wheel, &blackboard);
    }
    Blackboard& blackboard = *Blackboard::Of(*wheel.sceneObject->Add<BlackboardHolder>().sceneObject);
};

}

TEST_F(WheelTasksTest, DriveTheWheels) {
    EXPECT_EQ(Run(R"(InitializeExpandableWheel", "SegmentValuesList": [5, 6, 7], "JackpotIndexesList": [1])"),
              Status::Success);
    EXPECT_EQ(Values(), "5 6 7 ");
    Run(R"(ActivateWheelFeature", "FeatureType": "ExpandJackpot")");
    EXPECT_EQ(Segment(1).jackpotSizeValue, 2);
    // The widened jackpot reaches from 82 to 246 and so holds 200. At its old width that place
    // would belong to segment 2.
    Run(R"(GetExpandableWheelSegment", "WonPosition": 200, "saveAs": {"$": "segment"})");
    EXPECT_EQ(blackboard.GetValue<Ref<SceneObject>>("segment"), Segment(1).sceneObject);
    Run(R"(StopSpinExpandableWheel")");

    // Without a target, as far as the last time.
    wheel.desiredDistance = 123;
    Run(R"(SpinAnimationLinearWheel", "target": {"$": ""})");
    EXPECT_EQ(wheel.desiredDistance, 123);
    Run(R"(SpinAnimationLinearWheel", "target": 2)");
    EXPECT_NE(wheel.desiredDistance, 123);
}

TEST_F(WheelTasksTest, ConvertBetweenSegmentsAndAngles) {
    Run(R"(GetWheelSegmentAngle", "segment": 8, "index": 3, "saveAs": {"$": "angle"})");
    // Eight segments are 45 degrees each, so index 3 is at 135.
    EXPECT_EQ(blackboard.GetValue<float>("angle"), 135);
    // The index is the whole number of 45 degree steps, after wrapping: -10 is 350, which gives 7.
    // The half offset adds 22.5 first, so 337.5 becomes 360 and wraps to 0, while 22.4 becomes
    // 44.9 and stays 0.
    for (const auto& [angle, half, index] :
         {std::tuple(0.0f, false, 0), std::tuple(44.9f, false, 0), std::tuple(45.0f, false, 1),
          std::tuple(-10.0f, false, 7), std::tuple(337.5f, true, 0), std::tuple(22.4f, true, 0)}) {
        wheel.sceneObject->transform.rotation = Quaternion::Axis({0, 0, 1}, angle);
        Run(std::string(R"(ZAngleToSegmentIndex", "segment": 8, "halfOffset": )") + (half ? "true" : "false") +
            R"(, "saveAs": {"$": "index"})");
        EXPECT_EQ(blackboard.GetValue<int>("index"), index) << angle;
    }
}
