/*
 * Places a segment along its wheel's axis and remembers whether the pointer is on it.
 */
#include "slot/engine/wheels/LinearWheelSegment.h"

namespace RedoDoror {

Rectangle& LinearWheelSegment::rectTransform() const {
    // Looked up at first use, since a wheel may ask for places before this segment's OnCreate.
    if (!rectangle) rectangle = sceneObject->GetOrAdd<Rectangle>();
    return *rectangle;
}

void LinearWheelSegment::MoveTo(float position) {
    Vector2 place = rectTransform().GetAnchoredPosition();
    // Changes only the coordinate along the axis.
    Along(place, axis) = position;
    rectTransform().SetAnchoredPosition(place);
}

bool LinearWheelSegment::CheckWheelPointer(float pointerPosition) {
    const bool isInside = Contains(pointerPosition);
    // Events fire only on a change, so asking in each frame is fine.
    if (isInside != std::exchange(isSelected, isInside)) (isInside ? onEnterSelection : onExitSelection)();
    return isInside;
}

void LinearWheelSegment::ResetSegmentSelectionState() {
    if (std::exchange(isSelected, false)) onExitSelection();
}

DESCRIBE(LinearWheelSegment, Component, FIELDS(onEnterSelection, onExitSelection, onResetWheel))
DESCRIBE(HorizontalWheelSegment, LinearWheelSegment)
DESCRIBE(VerticalWheelSegment, LinearWheelSegment)

}
