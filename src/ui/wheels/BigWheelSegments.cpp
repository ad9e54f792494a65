/*
 * Watches a wheel between its start and stop events and reports changes of segment, found from its
 * present rotation.
 */
#include "ui/wheels/BigWheelSegments.h"

#include "engine/object/SceneObject.h"
#include "ui/wheels/WheelAngle.h"

namespace RedoDoror {

int BigWheelSegments::GetCurrentSegment() const {
    if (segmentCount <= 0) return 0;
    const auto count = static_cast<float>(segmentCount);
    // Half a segment is added so that a segment reaches to both sides of its centre. Of 8 with no
    // anchorAngle, 350 degrees gives 372.5, so 8 after floor and 0 after the remainder.
    const float angle = GetWheelAngle(sceneObject->transform.rotation, rotationAxis) + 180 / count + anchorAngle;
    const int segment = static_cast<int>(std::floor(angle / 360 * count)) % segmentCount;
    const int index = segment < 0 ? segment + segmentCount : segment;
    // Of 8 reversed, 3 becomes 5; 0 stays, as 8 would be out of range.
    return reverse && index != 0 ? segmentCount - index : index;
}

void BigWheelSegments::OnUpdate() {
    const int segment = GetCurrentSegment();
    if (segment != std::exchange(lastSegment, segment)) onChangedSegment(segment);
}

void BigWheelSegments::OnSpinBigWheel() {
    // Taken first, so the segment the wheel starts in is not reported as a change.
    lastSegment = GetCurrentSegment();
    simulation = true;
    SetCalled(Moment::Update, true);
}

void BigWheelSegments::OnStoppedBigWheel() {
    simulation = false;
    SetCalled(Moment::Update, false);
}

DESCRIBE(BigWheelSegments, Component, FIELDS(segmentCount, reverse, anchorAngle, rotationAxis, onChangedSegment),
         OPERATIONS(OnSpinBigWheel, OnStoppedBigWheel))

}
