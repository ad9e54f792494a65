/*
 * Scrolls a strip of segments past a pointer within a set time. SetDesiredSegment turns a segment
 * into a distance, Simulation takes that distance for the spin, and OnUpdate covers it frame by
 * frame until StopWheel. UpdateWheelRectInfo has to measure the segments first, since its length
 * and borders decide both the distance and where segments wrap round.
 */
#include "slot/engine/wheels/AnimationLinearWheel.h"

#include "core/random/WeightRandomGenerator.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"

namespace RedoDoror {

void AnimationLinearWheel::UpdateWheelRectInfo() {
    // With no segments the borders stay infinite and the length 0, which SetDesiredSegment and
    // MoveWheelSegments turn away.
    constexpr float FAR = std::numeric_limits<float>::infinity();
    totalWheelLength = 0;
    wheelTopBorder = -FAR;
    wheelBottomBorder = FAR;
    for (const auto& segment : segmentList) {
        totalWheelLength += segment->size();
        wheelTopBorder = std::max(wheelTopBorder, segment->upperBoundPosition());
        wheelBottomBorder = std::min(wheelBottomBorder, segment->lowerBoundPosition());
    }
}

// Counts the way from where the segment stands now and adds whole turns until it is long enough.
// On an upward wheel of length 400 with the pointer at 0, the segment at 100 and a minimum of two
// turns, it goes from -100 through 300 and 700 to 1100, the first to reach 800. With a length of 0
// the loop would never end.
void AnimationLinearWheel::SetDesiredSegment(int segmentIndex) {
    if (totalWheelLength <= 0) return;
    const float least = std::max(minimumSpinCount, 0.0f) * totalWheelLength;
    desiredDistance = (wheelPointerPosition - segmentList.at(segmentIndex)->position()) * direction();
    while (desiredDistance < least) desiredDistance += totalWheelLength;
}

void AnimationLinearWheel::Simulation() {
    simulationTime = 0;
    // A copy, so that a segment chosen during the spin counts only for the next one.
    spinDistance = desiredDistance;
    // Notes the segment that is there at the start, so that the first frame doesn't report it as a
    // change.
    PassPointer();
    SetSimulationState(true);
    onSpinLinearWheel();
}

// The flag outlasts a disabled component, and OnEnable goes by it. Time and distance stay
// untouched, so a halted spin goes on from where it was.
void AnimationLinearWheel::SetSimulationState(bool moves) {
    simulation = moves;
    SetCalled(Moment::Update, moves);
}

void AnimationLinearWheel::StopWheel() {
    SetSimulationState(false);
    // Comes after the state is cleared, so a listener may start the next spin from here.
    onStoppedLinearWheel();
}

float AnimationLinearWheel::GetFrameTime() {
    const Clock& clock = World::Current().clock;
    return std::min(clock.delta, clock.fixedDelta * static_cast<float>(clock.mostFixedSteps));
}

// The curve gives the speed, so the way is the area under it, scaled to make the full time yield
// exactly spinDistance. A constant curve with 1000 to go in 5 seconds gives 400 after 2. From
// animationTime on the share is 1, which also avoids dividing by a time of 0.
float AnimationLinearWheel::GetDistance(float time) const {
    const float part = time < animationTime ? time / animationTime : 1, whole = curve.GetArea(1);
    return spinDistance * (whole > 0 ? curve.GetArea(part) / whole : part);
}

void AnimationLinearWheel::OnUpdate() {
    const float before = GetDistance(simulationTime);
    simulationTime += GetFrameTime();
    // Each step is the difference of two total ways, so the steps add up to spinDistance at any
    // frame rate, and the last one doesn't overshoot.
    MoveWheelSegments((GetDistance(simulationTime) - before) * direction());
    UpdateCurrentSegment();
    if (simulationTime >= animationTime) StopWheel();
}

void AnimationLinearWheel::MoveWheelSegments(float displacement) {
    if (totalWheelLength <= 0) return;
    // A segment wraps once its middle passes the outer border. Four segments of 100 with middles
    // at 0, 100, 200 and 300 have borders at -50 and 350, so one that moves upward from 340 by 30
    // gets to 370 and comes in again at -30.
    for (const auto& segment : segmentList) {
        float position = segment->position() + displacement;
        while (upward && position > wheelTopBorder) position -= totalWheelLength;
        while (!upward && position < wheelBottomBorder) position += totalWheelLength;
        segment->MoveTo(position);
    }
}

int AnimationLinearWheel::GetCurrentSegment() {
    int current = lastSegmentIndex;
    // Doesn't stop at the first hit, because each segment has to be asked to notice that the
    // pointer has left it. Without a hit the last index stays.
    for (size_t i = 0; i < segmentList.size(); ++i)
        if (segmentList[i]->CheckWheelPointer(wheelPointerPosition)) current = static_cast<int>(i);
    return current;
}

bool AnimationLinearWheel::PassPointer() {
    lastSegmentIndex = GetCurrentSegment();
    if (lastSegmentIndex >= std::ssize(segmentList)) return false;
    const Ref<LinearWheelSegment>& current = segmentList[lastSegmentIndex];
    return current != std::exchange(lastSegment, current);
}

void AnimationLinearWheel::UpdateCurrentSegment() {
    if (PassPointer()) onChangedSegment(lastSegmentIndex);
}

// The exit event comes before the move, so its listeners still find the segment where it stopped.
// This doesn't end a running spin.
void AnimationLinearWheel::ResetWheel(bool resetPosition, bool resetSelection, bool invokeOnResetWheel) {
    for (const auto& segment : segmentList) {
        if (resetSelection) segment->ResetSegmentSelectionState();
        if (resetPosition) segment->ResetToInitialPosition();
        if (invokeOnResetWheel) segment->onResetWheel();
    }
}

// Lets the next spin go by another curve.
class AnimationLinearWheelRandomCurvePicker : public Component {
    OBJECT(AnimationLinearWheelRandomCurvePicker)

    Curve baseCurve;  // for whoever compares them
    std::vector<Curve> curves;
    Ref<WeightRandomGeneratorBase> randomGenerator;
    Ref<AnimationLinearWheel> linearWheel;

    // Call it between spins. GetDistance reads the curve in each frame, so after a change halfway
    // the steps would no longer add up to spinDistance.
    void Pick() {
        if (linearWheel) linearWheel->curve = curves.at(randomGenerator->TakeOne());
        else Log::Error("[AnimationLinearWheelRandomCurvePicker] Linear Wheel is not assigned ({})", Path());
    }
};

enum class SegmentAnimatorEventType { Trigger, Boolean, GotoState };
ENUM_NAMES(SegmentAnimatorEventType, Trigger, Boolean, GotoState)

// For those who make a wheel: which parameters or states of its segments' animators stand for their events. The game
// doesn't read it.
class AnimationLinearWheelHelper : public Component {
    OBJECT(AnimationLinearWheelHelper)

    Ref<AnimationLinearWheel> linearWheel;
    Ref<SceneObject> segmentsParent;
    SegmentAnimatorEventType onEnterEventType{}, onExitEventType{}, onResetEventType{};
    std::vector<std::string> onEnterSelection, onExitSelection, onResetWheel;
};

DESCRIBE(AnimationLinearWheelHelper, Component,
         FIELDS(linearWheel, segmentsParent, onEnterEventType, onEnterSelection, onExitEventType, onExitSelection,
                onResetEventType, onResetWheel))
DESCRIBE(AnimationLinearWheel, Component,
         FIELDS(curve, animationTime, upward, wheelPointerPosition, minimumSpinCount, desiredDistance, segmentList,
                onSpinLinearWheel, onStoppedLinearWheel, onChangedSegment),
         OPERATIONS(SetDesiredSegment, Simulation, SetSimulationState, StopWheel, UpdateWheelRectInfo))
DESCRIBE(AnimationLinearWheelRandomCurvePicker, Component, FIELDS(baseCurve, curves, randomGenerator, linearWheel),
         OPERATIONS(Pick))

}
