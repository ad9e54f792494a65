/*
 * Graph tasks that start, stop, change and query wheels, and two that convert between segments and
 * angles. Those for a certain wheel type build on WheelTask, which runs one call on its agent and
 * ends at once. Those for the expandable wheel build on ExpandableWheelTask, which looks the wheel
 * up on a scene object. An expandable wheel is initialized first, which also starts it, then given
 * features, then told to stop, and asked for its segment once it stands still.
 */
#include <fmt/format.h>

#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/wheels/ExpandableAnimationLinearWheel.h"
#include "ui/wheels/BigWheel.h"
#include "ui/wheels/PBBigWheel.h"
#include "ui/wheels/WheelAngle.h"

// What bonus graphs do with wheels. None of them waits for the wheel: it has events for that.
namespace RedoDoror::Tasks::Actions {

namespace {

// Subclasses supply only Run. The task is over in the same call, even though the wheel may go on
// moving for seconds.
template <class T>
class WheelTask : public ActionOn<T> {
protected:
    virtual void Run(T& wheel) = 0;

    void OnExecute() override {
        Run(*this->agent);
        // Comes after Run, so a value that Run saves is there when the graph goes on.
        this->EndAction();
    }
};

class SpinAnimationLinearWheel : public WheelTask<AnimationLinearWheel> {
    OBJECT(SpinAnimationLinearWheel)

    Parameter<int> target;  // bound to no variable: as far as the last time

    std::string info() const override { return fmt::format("Spin Animation Linear Wheel to {0}", target.Text()); }

protected:
    void Run(AnimationLinearWheel& wheel) override {
        // A plain value or a named variable chooses a segment. Otherwise desiredDistance stays as
        // it was. That is a distance and not a place, so from another starting point the wheel can
        // stop on another segment.
        if (!target.IsBound() || !target.GetVariableName().empty()) wheel.SetDesiredSegment(target);
        // Has to come last, because it copies the distance for the spin.
        wheel.Simulation();
    }
};
DESCRIBE(SpinAnimationLinearWheel, ActionTask, FIELDS(target))

class GetLinearWheelSegment : public WheelTask<AnimationLinearWheel> {
    OBJECT(GetLinearWheelSegment)

    Parameter<int> segmentIndex;
    Parameter<Ref<SceneObject>> saveAs;

    std::string info() const override {
        return fmt::format("{0} = Get Linear Wheel Segment at {1}", saveAs.Text(), segmentIndex.Text());
    }

protected:
    // The index counts in segmentList and throws when it is out of range.
    // ExpandableAnimationLinearWheel rotates that list while it scrolls, so there an index doesn't
    // stand for a fixed value, and a position has to be used instead.
    void Run(AnimationLinearWheel& wheel) override { saveAs = wheel.GetSegmentGameObject(segmentIndex.Get()); }
};
DESCRIBE(GetLinearWheelSegment, ActionTask, FIELDS(segmentIndex, saveAs))

class ResetAnimationLinearWheel : public WheelTask<AnimationLinearWheel> {
    OBJECT(ResetAnimationLinearWheel)

    Parameter<bool> resetPosition, resetSelection, invokeOnResetWheel;

    std::string info() const override { return "Reset Animation Linear Wheel"; }

protected:
    // The three switches are independent. With all of them off nothing happens.
    void Run(AnimationLinearWheel& wheel) override {
        wheel.ResetWheel(resetPosition, resetSelection, invokeOnResetWheel);
    }
};
DESCRIBE(ResetAnimationLinearWheel, ActionTask, FIELDS(resetPosition, resetSelection, invokeOnResetWheel))

// Does nothing, with success, where the wheel is of another kind.
class ExpandableWheelTask : public InstantOn<SceneObject> {
protected:
    virtual void Run(ExpandableAnimationLinearWheel& wheel) = 0;

    void Perform() override {
        // Looked up anew at each run, so the agent can be any scene object.
        if (auto* const wheel = agent->Get<ExpandableAnimationLinearWheel>()) Run(*wheel);
    }
};

class InitializeExpandableWheel : public ExpandableWheelTask {
    OBJECT(InitializeExpandableWheel)

    Parameter<List<int>> SegmentValuesList, JackpotIndexesList;
    Parameter<int> StopSegmentIndex, JackpotOffsetPosition;

    std::string info() const override { return "Set segment and jackpot values for Expandable Wheel"; }

protected:
    void Run(ExpandableAnimationLinearWheel& wheel) override {
        // The values go in by the order of the fields in ExpandableWheelData. Both lists have the
        // same type, and so do both numbers, so the compiler wouldn't notice a swap. The wheel
        // starts to scroll within this call.
        wheel.Initialize({SegmentValuesList, JackpotIndexesList, StopSegmentIndex, JackpotOffsetPosition});
    }
};
DESCRIBE(InitializeExpandableWheel, ActionTask,
         FIELDS(SegmentValuesList, JackpotIndexesList, StopSegmentIndex, JackpotOffsetPosition))

class StopSpinExpandableWheel : public ExpandableWheelTask {
    OBJECT(StopSpinExpandableWheel)

    std::string info() const override { return "Stop Spinning Wheel"; }

protected:
    // Only begins the glide. The wheel reports its arrival with onStoppedLinearWheel, and a second
    // run during the glide changes nothing.
    void Run(ExpandableAnimationLinearWheel& wheel) override { wheel.StopSpin(); }
};
DESCRIBE(StopSpinExpandableWheel, ActionTask)

class ActivateWheelFeature : public ExpandableWheelTask {
    OBJECT(ActivateWheelFeature)

    ExpandableWheelFeatureType FeatureType = ExpandableWheelFeatureType::IncreaseValue;

    std::string info() const override { return TypeOf<ExpandableWheelFeatureType>().Text(&FeatureType); }

protected:
    // One step for each run: three runs with ExpandJackpot make the jackpots of a new wheel 4
    // units wide.
    void Run(ExpandableAnimationLinearWheel& wheel) override { wheel.ActivateFeature(FeatureType); }
};
DESCRIBE(ActivateWheelFeature, ActionTask, FIELDS(FeatureType))

class GetExpandableWheelSegment : public ExpandableWheelTask {
    OBJECT(GetExpandableWheelSegment)

    Parameter<float> WonPosition;
    Parameter<Ref<SceneObject>> saveAs;

    std::string info() const override {
        return fmt::format("{0} = Get Expandable Wheel Segment at {1}", saveAs.Text(), WonPosition.Text());
    }

protected:
    // The position is a place on the wheel's axis, not an index. Where no segment lies, saveAs
    // becomes null, so the graph has to expect that. While the wheel moves, the answer holds only
    // for this moment.
    void Run(ExpandableAnimationLinearWheel& wheel) override { saveAs = wheel.GetSegmentGameObject(WonPosition.Get()); }
};
DESCRIBE(GetExpandableWheelSegment, ActionTask, FIELDS(WonPosition, saveAs))

class SpinWheel : public WheelTask<BigWheel> {
    OBJECT(SpinWheel)

    Parameter<float> initialTorque, desiredAngle;
    Parameter<int> additionalRotationCount;

    std::string info() const override { return "Spin Wheel"; }

protected:
    void Run(BigWheel& wheel) override { wheel.Simulation(initialTorque, desiredAngle, additionalRotationCount); }
};
DESCRIBE(SpinWheel, ActionTask, FIELDS(initialTorque, desiredAngle, additionalRotationCount))

class SkipWheel : public WheelTask<BigWheel> {
    OBJECT(SkipWheel)

    std::string info() const override { return "Skip Wheel"; }

protected:
    void Run(BigWheel& wheel) override { wheel.SkipSimulation(); }
};
DESCRIBE(SkipWheel, ActionTask)

class SpinPBBigWheel : public WheelTask<PBBigWheel> {
    OBJECT(SpinPBBigWheel)

    Parameter<int> target;

    std::string info() const override { return fmt::format("Spin to {0}", target.Text()); }

protected:
    void Run(PBBigWheel& wheel) override {
        // Spin takes no argument, so the target has to be set before it.
        wheel.target = target;
        wheel.Spin();
    }
};
DESCRIBE(SpinPBBigWheel, ActionTask, FIELDS(target))

// Does nothing any more. Older graphs still have it.
class SpinPBWheel : public ActionTask {
    OBJECT(SpinPBWheel)

    Parameter<float> desiredAngle;

    std::string info() const override { return "DEPRECATED!!"; }

protected:
    // Ends at once, so that a graph which still has it goes on to its next task.
    void OnExecute() override { EndAction(); }
};
DESCRIBE(SpinPBWheel, ActionTask, FIELDS(desiredAngle))

// Between the segments of a round wheel and its angles.
class GetWheelSegmentAngle : public InstantTask {
    OBJECT(GetWheelSegmentAngle)

    Parameter<int> index, segment;  // which of how many
    Parameter<float> saveAs;

protected:
    // With 8 segments, index 3 gives 45 * 3, which is 135. The division is done in floating point,
    // so 7 segments give about 51.43 each and not 51. The count has to be above 0, and an index
    // beyond it gives an angle of 360 or more.
    void Perform() override { saveAs = 360 / static_cast<float>(segment) * static_cast<float>(index); }
};
DESCRIBE(GetWheelSegmentAngle, InstantTask, FIELDS(index, segment, saveAs))

class ZAngleToSegmentIndex : public InstantOn<SceneObject> {
    OBJECT(ZAngleToSegmentIndex)

    Parameter<int> segment;   // how many there are
    bool halfOffset = false;  // each has its angle in its middle
    Parameter<int> saveAs;

protected:
    void Perform() override {
        // At least 1, as the count is a divisor below.
        const int count = std::max(segment.Get(), 1);
        const float width = 360 / static_cast<float>(count);
        constexpr float NEARLY = 0.01f;  // a rotation doesn't keep the angle where a segment begins to the last digit
        const float angle = GetWheelAngle(agent->transform.rotation, {0, 0, 1}) + (halfOffset ? width / 2 : 0) + NEARLY;
        // Cuts down to whole widths. With 8 segments of 45, an angle of 134.995 becomes 135.005
        // and gives 3, where it would give 2 without NEARLY. With halfOffset, 350 becomes 372.51
        // and gives 8, which the remainder turns into 0: the second half of the first segment's
        // range lies before its angle.
        saveAs = static_cast<int>(angle / width) % count;
    }
};
DESCRIBE(ZAngleToSegmentIndex, InstantTask, FIELDS(segment, halfOffset, saveAs))

}

}
