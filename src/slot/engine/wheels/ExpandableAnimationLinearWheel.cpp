/*
 * Builds a strip of pooled segments from a list of values and moves it in two phases. Initialize
 * fills the strip and starts an endless Loop, and StopSpin turns that into a Glide over a measured
 * way, which ends in the base class's StopWheel. The motion field decides which phase OnUpdate
 * runs. Two lists hold the same segments: segmentList is kept in order along the axis and rotates
 * as the wheel scrolls, while segments keeps the order of the values.
 */
#include "slot/engine/wheels/ExpandableAnimationLinearWheel.h"

#include "core/graph/FieldAs.h"
#include "core/pools/PooledObject.h"

namespace RedoDoror {

ExpandableHorizontalWheelSegment& ExpandableAnimationLinearWheel::MakeSegment() {
    SceneObject& object = *segmentPool->GetObject(true)->sceneObject;
    object.SetParent(panelTransform->sceneObject, false);
    return *Ref(object.Get<Segment>());
}

void ExpandableAnimationLinearWheel::Initialize(const ExpandableWheelData& data) {
    stopSegmentIndex = data.StopSegmentIndex;
    jackpotOffsetPosition = data.JackpotOffsetPosition;
    currentJackpotSize = 0;
    segments.clear();
    jackpots.clear();

    // Segments of an earlier round are used again. Surplus ones go back to the pool, and missing
    // ones are made below.
    while (segmentList.size() > data.SegmentValuesList.size()) {
        Ref(segmentList.front()->Get<PooledObject>())->ReturnToPool();
        segmentList.erase(segmentList.begin());
    }
    // Positions are middles, so the first lies half a width after the edge. With firstPosition at
    // -164 the middles are -123, -41, 41 and so on.
    float position = firstPosition + Segment::MinSegmentWidth / 2;
    for (size_t i = 0; i < data.SegmentValuesList.size(); ++i) {
        if (i == segmentList.size()) segmentList.push_back(&MakeSegment());
        Segment& segment = *Ref(segmentList[i]->Cast<Segment>());
        segment.rectTransform().SetAnchoredPosition({position, SegmentYPosition});
        segment.segmentValue = data.SegmentValuesList[i];
        segment.additionalSegmentValue = 0;
        // Back to one unit before UpdateWheelRectInfo measures, or jackpots widened in the last
        // round would count as too long.
        segment.jackpotSizeValue = 1;
        segments.push_back(&segment);
        if (std::ranges::find(data.JackpotIndexesList, static_cast<int>(i)) != data.JackpotIndexesList.end())
            jackpots.push_back(&segment);
        position += Segment::MinSegmentWidth;
    }
    UpdateWheelRectInfo();
    StartSpin();
}

void ExpandableAnimationLinearWheel::StartSpin() {
    motion = Motion::Loop;
    // Has to come before Simulation, which takes over desiredDistance.
    SetWheelPath(wheelSpeed, regularSpeedCurve);
    Simulation();
}

void ExpandableAnimationLinearWheel::SetWheelPath(float distance, const Curve& speed) {
    desiredDistance = distance;
    curve = speed;
}

void ExpandableAnimationLinearWheel::StopSpin() {
    if (motion != Motion::Loop) return;
    const float stop = segments.at(stopSegmentIndex)->GetStopPosition(jackpotOffsetPosition);
    // Two turns, less the place where the unit begins now, bring that unit to 0. On an upward
    // wheel of length 820 with the unit at 246 the way is 1394, and 246 + 1394 is 1640, exactly
    // two lengths. It is measured with the present widths, so jackpots have to be widened before
    // this.
    SetWheelPath(2 * totalWheelLength - stop * direction(), stopCurve);
    distanceTraveled = 0;
    // Set here because Simulation isn't called again, which would announce a second spin.
    spinDistance = desiredDistance;
    motion = Motion::Glide;
    SetSimulationState(true);
}

void ExpandableAnimationLinearWheel::StopWheel() {
    if (motion == Motion::None) AnimationLinearWheel::StopWheel();
}

void ExpandableAnimationLinearWheel::OnUpdate() {
    switch (motion) {
    case Motion::None: return AnimationLinearWheel::OnUpdate();
    case Motion::Loop: return Loop();
    case Motion::Glide: return Glide();
    }
}

void ExpandableAnimationLinearWheel::Loop() {
    float displacement = -GetDistance(simulationTime);
    simulationTime += GetFrameTime();
    if (simulationTime >= animationTime) {
        displacement += std::exchange(spinDistance, desiredDistance);
        simulationTime = animationTime > 0 ? std::fmod(simulationTime, animationTime) : 0;
    }
    MoveWheelSegments((displacement + GetDistance(simulationTime)) * direction());
    UpdateCurrentSegment();
}

// Here the curve is read by the share of the way, not of the time. With 1394 to go, 5 seconds and
// a frame of 0.02, a step is 5.576 at speed 1 and 2.788 at speed 0.5. The curve has to begin above
// LEAST_SPEED, or the wheel arrives in the first frame.
void ExpandableAnimationLinearWheel::Glide() {
    // By then it is as good as there.
    constexpr float LEAST_SPEED = 0.001f;
    const float rest = spinDistance - distanceTraveled, speed = curve(distanceTraveled / spinDistance);
    const float step = GetFrameTime() * speed * spinDistance / stopAnimationTime;
    // As the speed falls to 0 the steps would never cover the rest, so the last step takes all of
    // it and the unit lands exactly.
    const bool arrives = speed <= LEAST_SPEED || step >= rest;
    MoveWheelSegments((arrives ? rest : step) * direction());
    UpdateCurrentSegment();
    distanceTraveled += step;
    if (!arrives) return;
    // StopWheel does nothing while a motion is set.
    motion = Motion::None;
    StopWheel();
}

// The first segment only shifts by the displacement, and the others are lined up from its edge, so
// the list has to be in order along the axis. With that edge at 0 and widths of 82, 246 and 82,
// the middles are 41, 205 and 369.
void ExpandableAnimationLinearWheel::Arrange(float displacement) {
    if (segmentList.empty()) return;
    float edge = segmentList.front()->lowerBoundPosition() + displacement;
    for (const auto& segment : segmentList) {
        segment->MoveTo(edge + segment->size() / 2);
        edge += segment->size();
    }
}

// Segments that crossed the border stand together at one end of the list. They move back by one
// wheel length, and the list is rotated to match, which keeps the order that Arrange needs. Four
// segments of 82 between 0 and 328, moved up by 10, send the last middle from 297 to -31, right
// before the first.
void ExpandableAnimationLinearWheel::MoveWheelSegments(float displacement) {
    Arrange(displacement);
    const auto outside = std::ranges::count_if(segmentList, [&](const auto& segment) {
        const float edge = segment->upperBoundPosition();
        return upward ? edge > wheelTopBorder : edge < wheelBottomBorder;
    });
    const auto first = upward ? segmentList.end() - outside : segmentList.begin();
    for (auto moved = first; moved != first + outside; ++moved)
        (*moved)->MoveTo((*moved)->position() - totalWheelLength * direction());
    std::rotate(segmentList.begin(), upward ? first : first + outside, segmentList.end());
}

// Neighbours share an edge and both contain it, so there the lower one is returned. A position
// inside a unit is unambiguous.
SceneObject* ExpandableAnimationLinearWheel::GetSegmentGameObject(float position) const {
    for (const auto& segment : segmentList)
        if (segment->Contains(position)) return segment->sceneObject;
    return nullptr;
}

void ExpandableAnimationLinearWheel::ActivateFeature(ExpandableWheelFeatureType type) {
    switch (type) {
    case ExpandableWheelFeatureType::IncreaseValue: return IncreaseSectorValues();
    case ExpandableWheelFeatureType::ExpandJackpot: return ExpandJackpotWidth(false);
    }
}

// The increase is kept apart from the value itself and lasts until the next Initialize.
void ExpandableAnimationLinearWheel::IncreaseSectorValues() {
    for (const auto& segment : segments) segment->additionalSegmentValue += SegmentValueIncreaseFactor;
}

void ExpandableAnimationLinearWheel::ExpandJackpotWidth(bool reset) {
    if (currentJackpotSize == MaxJackpotSize) return;
    ++currentJackpotSize;
    // The width is one unit more than the steps taken: after the third step a jackpot covers 4
    // units, or 328, and after the seventh and last 8.
    for (const auto& segment : jackpots) segment->jackpotSizeValue = reset ? 1 : currentJackpotSize + 1;
    Arrange(0);
    // Measured after the segments have their new places, because wrapping and StopSpin rely on the
    // new length.
    UpdateWheelRectInfo();
}

DESCRIBE(ExpandableHorizontalWheelSegment, HorizontalWheelSegment,
         FIELDS(segmentValue, additionalSegmentValue, jackpotSizeValue))
DESCRIBE(ExpandableAnimationLinearWheel, AnimationLinearWheel,
         FIELDS(firstPosition, stopAnimationTime) +
             FIELDS_AS((panelTransform, _panelTransform), (segmentPool, _segmentPool), (wheelSpeed, _wheelSpeed),
                       (regularSpeedCurve, _regularSpeedCurve), (stopCurve, _stopCurve)),
         OPERATIONS(StartSpin, StopSpin, ActivateFeature, IncreaseSectorValues, ExpandJackpotWidth))

}
